import { afterEach, expect, test, vi } from 'vitest'
import { FileRequest } from '../../../tests/support/fileRequest'
import { masked } from '../../platform/dialogs'
import { storeFiles } from './storeFiles'

/** Each upload waits until the test answers it. */
let answers: Record<string, (reply: Response) => void> = {}
const stored = (name: string) => answers[name]!(Response.json({ code: 200, message: '', result: `/uploads/${name}` }))

/** In an object: a promise would be awaited with it. */
async function choose() {
  answers = {}
  vi.stubGlobal('XMLHttpRequest', FileRequest)
  vi.stubGlobal('fetch', (_url: string, { body }: { body: FormData }) =>
    new Promise<Response>(resolve => { answers[(body.get('file') as File).name] = resolve }))
  const addresses = storeFiles(['1', '2', '3'].map(name => new File([name], name)))
  await expect.poll(() => Object.keys(answers)).toHaveLength(3)
  return { addresses }
}

afterEach(() => vi.unstubAllGlobals())

test('pictures keep the order of choice, whatever order the answers come in', async () => {
  const { addresses } = await choose()
  for (const name of ['3', '1', '2']) stored(name)
  expect(await addresses).toEqual(['/uploads/1', '/uploads/2', '/uploads/3'])
})

test.each([
  ['an error status', new Response('{"code":200,"result":"/uploads/1"}', { status: 500 })],
  ['a result that is no address', Response.json({ code: 200, message: '', result: null })],
])('%s for one picture means none of them, and taps are kept away until the last has settled', async (_, failure) => {
  const { addresses } = await choose()
  answers['1']!(failure)
  stored('2')
  await new Promise(resolve => setTimeout(resolve))
  expect(masked.value).toBe(true)
  stored('3')
  expect(await addresses).toBeUndefined()
  expect(masked.value).toBe(false)
})
