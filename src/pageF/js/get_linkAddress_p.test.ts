import { expect, test, vi } from 'vitest'
import type { Region } from '../../api/mall'
import { get_linkAddressOther } from './get_linkAddress_p'

test('a column takes the answer to its own question only', async () => {
  const answers: ((reply: Response) => void)[] = []
  const bodies: unknown[] = []
  vi.stubGlobal('fetch', (_: string, { body }: { body: string }) => {
    bodies.push(JSON.parse(body))
    return new Promise<Response>(resolve => answers.push(resolve))
  })
  const column = () => ({ info: [] as Region[] })
  const picker = { linkAddress_area: [column(), column(), column()] }
  const [, cities] = picker.linkAddress_area
  const filled = vi.fn()
  const found = (name: string) => Response.json({ code: 200, message: '', result: [{ id: 1, name }] })

  const first = get_linkAddressOther(picker, 'city', { id: '11' }, filled)
  cities!.info = [] // another province has been tapped
  const second = get_linkAddressOther(picker, 'city', { id: '31' }, filled)
  answers[1]!(found('上海市'))
  answers[0]!(found('北京市'))
  await Promise.all([first, second])
  expect(bodies).toEqual([{ id: '11' }, { id: '31' }])
  expect(cities!.info).toEqual([{ id: 1, name: '上海市' }])

  for (const nothing of [{ code: 500, message: '', result: null }, { code: 200, message: '' }]) {
    const asked = get_linkAddressOther(picker, 'district', { id: '1' }, filled)
    answers.at(-1)!(Response.json(nothing))
    await asked
  }
  expect(picker.linkAddress_area[2]!.info).toEqual([])
  expect(filled).toHaveBeenCalledTimes(1)
})
