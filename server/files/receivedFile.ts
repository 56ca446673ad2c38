import { createWriteStream } from 'node:fs'
import { pipeline } from 'node:stream/promises'
import { refuse } from '../refusal'

const most = 200 * 2 ** 20

/** The content of a form's field `file`, piece by piece as it comes. */
async function* fileIn({ headers, body }: Request, count: (length: number) => void) {
  const [, boundary] = /boundary="?([^";]+)/.exec(headers.get('content-type') ?? '') ?? []
  if (!boundary || !body) return
  let rest = Buffer.from('\r\n')
  let isHead = false
  let isFile = false
  let size = 0
  let parts = 0
  for await (const chunk of body) {
    rest = Buffer.concat([rest, chunk])
    for (let at = 0; at >= 0;) {
      const end = isHead ? '\r\n\r\n' : `\r\n--${boundary}`
      at = rest.indexOf(end)
      // The end may have begun in this chunk and go on in the next. A head is read as a whole.
      const passed = rest.subarray(0, at >= 0 ? at : isHead ? 0 : Math.max(rest.length - end.length, 0))
      if (isHead) isFile = / name="file"/.test(passed.toString('latin1'))
      else if (isFile) {
        size += passed.length
        if (size > most) refuse('文件不能超过200M')
        count(passed.length)
        yield passed
      }
      rest = rest.subarray(passed.length + (at >= 0 ? end.length : 0))
      if (at >= 0) isHead = !isHead
      // An empty piece holds nothing back: millions of them would fill the memory.
      if (at >= 0 && !isHead && ++parts > 100) refuse('请选择文件')
    }
    if (isHead && rest.length > 10_000) refuse('请选择文件')
  }
  if (!isHead) refuse('文件不完整，请重新上传')
}

/** Writes a form's field `file` to the disk as it comes: a few videos in memory would leave none for others. `count` may refuse each piece. */
export async function receiveFile(request: Request, path: string, count: (length: number) => void) {
  if (Number(request.headers.get('content-length')) > most + 2 ** 20) refuse('文件不能超过200M')
  await pipeline(fileIn(request, count), createWriteStream(path))
}
