import { expect, test } from 'vitest'
import { front, open, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { selectHotCircleList, selectRlCircleList } from '../../api/circle'
import { useStore } from '../../store'

const openPicker = () => open('pageB/checkCircle/checkCircle', {}, { as: people.owner })
const rows = () => [...front().querySelectorAll<HTMLElement>('.circle-row')]
const ticked = () => rows().filter(row => row.getAttribute('aria-checked') === 'true')
const names = (chosen: HTMLElement[]) => chosen.map(row => row.querySelector('h3')!.textContent)
const handedOver = async () => {
  await tap('确定选择')
  const { idArr, idArrName } = useStore()
  return { ids: idArr, names: idArrName }
}

test('hands over exactly what is ticked, in step; further pages keep the ticks', async () => {
  await openPicker()
  const [first, second, third] = rows()
  await tap(first!)
  await tap(third!)
  await tap(second!)
  await tap(third!)
  await toEnd()
  expect(sentTo(selectHotCircleList).map(({ page, size }) => [page, size])).toEqual([['0', '7'], ['1', '7']])
  expect(names(ticked())).toEqual(names([first!, second!]))
  const chosen = await handedOver()
  expect(chosen.names).toEqual(names([first!, second!]))
  expect(new Set(chosen.ids).size).toBe(2)
})

test('all of a tab are ticked and unticked at once; another tab begins without a choice', async () => {
  await openPicker()
  await tap('全选')
  await tap('地域圈子')
  expect(sentTo(selectRlCircleList)).toHaveLength(1)
  expect([screen().getByText(/圈子数量/).textContent, ticked()]).toEqual([expect.stringContaining('（8）'), []])
  await tap('全选')
  await tap(rows()[0]!)
  expect(ticked()).toHaveLength(7)
  expect((await handedOver()).names).toEqual(names(rows().slice(1)))
})
