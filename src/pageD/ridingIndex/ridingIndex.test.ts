/*
 * Checks the list of rides: paging, search by keyword and city, the return from a ride, and what a
 * guest may do. The rows on the page are compared with the page numbers and cities sent to the
 * server. Changing the keyword or the city starts again at page '0', while coming back from a ride
 * must not lose rows already loaded.
 */
import { within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { people, trips } from '../../../server/seed'
import { calm, fails, front, open, screen, sentTo, tap, toEnd, type } from '../../../tests/support/app'
import { selectActivities } from '../../api/activity'
import { pickColumns } from '../../platform/pickers'
import { goBack, openPage } from '../../platform/pages'
import { share } from '../../platform/share'

const page = 'pageD/ridingIndex/ridingIndex'
const themes = () => [...front().querySelectorAll('.ride-facts b')].map(theme => theme.textContent)
const asked = () => sentTo(selectActivities).map(({ city, type, pageNo }) => [city, type, pageNo])

test('rides come ten at a time, and those of a keyword and a city from the beginning', async () => {
  await open(page)
  expect(themes()).toHaveLength(10)
  await toEnd()
  await toEnd()
  // Ten rows and then three. The second scroll asks for page '2', which adds nothing.
  expect(themes()).toHaveLength(13)
  await type('搜索活动主题，地点...', '妙峰山')
  // Typing alone sends no request; only the tap on 搜索 does.
  expect(asked().map(([, , pageNo]) => pageNo)).toEqual(['0', '1', '2'])
  await tap('搜索')
  expect(themes()).toEqual(['主题：周末骑行：妙峰山四十二弯'])

  await type('搜索活动主题，地点...', '')
  pickColumns.answers([8, 0, 0])
  await tap('切换城市')
  expect(asked().at(-1)).toEqual(['上海市', '', '0'])
  expect(themes()).toEqual(['主题：滨江夜骑第八十次'])
})

test('coming back keeps the rows, even when they can\'t be read again', async () => {
  await open(page, {}, { as: people.rider })
  await toEnd()
  await tap('主题：坝上草原三日')
  expect(openPage.asked.at(-1)).toEqual(['pageD/activeApply/activeApply', { id: trips.open, states: '进行中' }])
  // Has to be in place before goBack, since the return itself reads the list again. Two requests
  // were made before and two after, and the failed ones leave the 13 rows alone.
  fails(selectActivities, 'offline')
  goBack()
  await calm()
  expect([themes().length, sentTo(selectActivities).length]).toEqual([13, 4])
})

test('a guest only reads the list, but may share from it', async () => {
  fails({ path: '/regions.json' }, 'offline')
  await open(page)
  // The first test has this button without signing in, so it is the unread regions that take it
  // away here.
  expect(screen().queryByText('切换城市')).toBeNull()
  // Both answers are used by a single tap: when the first way of sharing fails, a second one is
  // tried.
  share.answers('failed', 'failed')
  const [row] = [...front().querySelectorAll<HTMLElement>('.ride-card')].filter(card => card.textContent.includes('收工夜骑'))
  await tap(within(row!).getByLabelText('分享'))
  expect(share.asked).toHaveLength(2)
  expect(share.asked[0]![0]).toMatchObject({ title: '收工夜骑，环城一圈', path: `pageD/activeApply/activeApply?id=${trips.casual}&states=进行中` })
  expect(openPage.asked).toEqual([])
  for (const entry of ['主题：收工夜骑，环城一圈', '已报名', '发布活动', '已发布']) {
    await tap(entry)
    expect(openPage.asked.at(-1)![0]).toBe('pages/login/APPlogin')
    // Back to the list, as the next entry can only be tapped there.
    goBack()
    await calm()
  }
})
