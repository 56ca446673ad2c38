import { baseUrl, envelope, read, timeout } from './http'

/** Where files go: pictures and videos; e-signatures; identity papers, which get a watermark. */
export const upload = `${baseUrl}/UploadFile/uploadFile`
export const uploads = `${baseUrl}/UploadFile/uploadFileXinqQian`
export const uploadzip = `${baseUrl}/UploadFile/uploadFileWatermark`

export interface Upload {
  /** Told how much of the file has gone, from 0 to 1. */
  progress?: (share: number) => void
  signal?: AbortSignal
}

/** Sends a file. A video takes several minutes: only this kind of request tells whether it still moves. */
export async function sendFile(url: string, file: File, { progress, signal }: Upload = {}) {
  const body = new FormData()
  body.set('file', file)
  const request = new XMLHttpRequest()
  const giveUp = () => request.abort()
  let patience: ReturnType<typeof setTimeout>
  function wait() {
    clearTimeout(patience)
    patience = setTimeout(giveUp, timeout)
  }
  await new Promise<void>((resolve, reject) => {
    request.upload.onprogress = ({ loaded, total }) => {
      wait()
      progress?.(loaded / total)
    }
    request.onload = () => resolve()
    request.onerror = request.onabort = () => reject(new Error('the file did not arrive'))
    signal?.addEventListener('abort', giveUp)
    wait()
    request.open('POST', url)
    request.send(body)
  }).finally(() => {
    clearTimeout(patience)
    signal?.removeEventListener('abort', giveUp)
  })
  return { statusCode: request.status, data: await read(url, request.responseText) }
}

/** Stores a file and gives its address, or nothing. Doesn't tell the user: each page has its own words. */
export async function storeFile(file: File, url = upload, watched?: Upload): Promise<string | undefined> {
  try {
    const { statusCode, data } = await sendFile(url, file, watched)
    const address = statusCode === 200 ? envelope(data)?.result : undefined
    if (typeof address === 'string' && /^(https?:\/)?\//.test(address)) return address
    console.warn('upload refused', statusCode)
  } catch (error) {
    console.warn('upload failed', error)
  }
  return undefined
}
