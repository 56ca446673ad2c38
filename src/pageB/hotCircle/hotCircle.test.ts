import { fireEvent } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, tap, type } from '../../../tests/support/app'
import { clubs, people } from '../../../server/seed'
import { insertMember, selectHotCircleList, selectItCircleList, selectMsCircleList, selectRlCircleList } from '../../api/circle'
import { toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'

const openDirectory = () => open('pageB/hotCircle/hotCircle', {}, { as: people.rider })
const box = '搜索您要找的圈子...'
const rowOf = (name: string) => screen().getAllByText(name).map(found => found.closest('article')).find(Boolean)!
const names = () => [...front().querySelectorAll('article h3')].map(name => name.textContent)

async function search(text: string) {
  await type(box, text)
  fireEvent.blur(screen().getByPlaceholderText(box))
  await calm()
}

test('each tab keeps its own search, for further looks and on coming back; leaving the box without a change asks nothing', async () => {
  await openDirectory()
  await search('鹿野')
  await search('鹿野 ')
  expect(sentTo(selectHotCircleList).map(({ synthesis }) => synthesis)).toEqual(['', '鹿野'])
  expect(names()).toEqual(expect.arrayContaining(['鹿野-X500', '鹿野-X300']))

  await tap('地域')
  expect(screen().getByPlaceholderText<HTMLInputElement>(box).value).toBe('')
  await search('杭')
  await tap(rowOf('杭州'))
  expect(openPage.asked.at(-1)).toEqual(['pageD/circle/circle', { id: clubs.region }])
  await goBack()
  await calm()
  expect(names()).toEqual(['杭州'])
  await tap('热门')
  expect(sentTo(selectRlCircleList).map(({ areaid }) => areaid)).toEqual(['', '杭'])
  expect(sentTo(selectHotCircleList).at(-1)).toMatchObject({ synthesis: '鹿野', page: '0' })
})

test('an index has its rows under their letters, a brand leads to its circles, and what failed can be tried again', async () => {
  await openDirectory()
  fails(selectItCircleList, refusal('系统繁忙', 500))
  await tap('兴趣')
  fails(selectItCircleList)
  await tap('加载失败，点击重试')
  const groups = [...front().querySelectorAll('.letter-index section')].map(group => [group.querySelector('h2')!.textContent, group.querySelectorAll('article').length])
  expect(groups.map(([letter]) => letter).join('')).toMatch(/^A?B?C?D?E?F?G?H?J?K?L?M?N?O?P?Q?R?S?T?W?X?Y?Z?$/)
  expect(groups).toContainEqual(['Z', 1]) // 周末山路
  expect(sentTo(selectItCircleList).at(-1)).toMatchObject({ size: '999' })

  await tap('车型')
  expect(sentTo(selectMsCircleList)).toHaveLength(1)
  await tap('鹿野')
  expect(openPage.asked.at(-1)).toEqual(['pageA/circleList/circleList', { title: '鹿野', id: expect.any(String) as string }])
})

test('an index comes back whole after a reload', async () => {
  await openDirectory()
  await tap('兴趣')
  await reload()
  expect(names()).toContain('咖啡骑士')
})

test('a circle is joined once, shows it in every list and opens; a refusal leaves all as it was', async () => {
  await openDirectory()
  await tap('兴趣')
  const joinButton = () => rowOf('女骑士联盟').querySelector('button.join-button')
  fails(insertMember, refusal('该圈子不存在'))
  await tap(joinButton() as HTMLElement)
  expect([toast.asked, Boolean(joinButton())]).toEqual([[['该圈子不存在']], true])

  fails(insertMember)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  fireEvent.click(joinButton()!)
  await tap(rowOf('新手答疑').querySelector<HTMLElement>('button.join-button')!)
  expect(sentTo(insertMember)).toEqual(Array(2).fill({ circleid: clubs.interest, userid: people.rider }))
  expect([toast.asked.at(-1), joinButton()]).toEqual([['加入成功'], null])
  expect(openPage.asked).toEqual([])
  vi.advanceTimersByTime(1500)
  vi.useRealTimers()
  await calm()
  expect(openPage.asked).toEqual([['pageD/circle/circle', { id: clubs.interest }]])
})
