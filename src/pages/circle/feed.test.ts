import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { insertCircleMutuallyArr, selectCircleArticle, selectCircleDynamic, selectCircleVideo, selectMutuallyList } from '../../api/circle'
import { addDynamic, hotCircle } from '../../api/publish'
import { selectUserBannedState } from '../../api/user'
import { choosePictures } from '../../platform/media'
import { confirm, toast } from '../../platform/dialogs'
import { locate } from '../../platform/location'
import { openPage, pressBack } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

const look = (as: string | undefined = people.rider) => open('pages/circle/index', {}, { as })
const rows = () => front().querySelectorAll('.post-row').length

test('each tab counts its own pages, and whoever comes back finds it as it was', async () => {
  locate.answers(undefined)
  await look()
  await toEnd()
  await tap('摩友圈')
  const before = rows()
  await toEnd()
  expect(rows()).toBeGreaterThan(before)
  await tap('视频')
  await tap('摩友圈')
  await toEnd()
  const pages = (endpoint: Parameters<typeof sentTo>[0]) => sentTo(endpoint).map(({ page }) => page)
  expect(pages(selectCircleVideo)).toEqual(['0'])
  expect(pages(selectCircleDynamic)).toEqual(['0', '1', '0', '1', '2'])
  expect(pages(selectCircleArticle).slice(0, 2)).toEqual(['0', '1'])
  expect(front().textContent).toMatch(/我的圈子.*创建圈子.*热门圈子.*热门动态/s)
})

test('the feed has a city of its own: found where the home tab has none, and changed for itself alone', async () => {
  locate.answers({ longitude: 120.15, latitude: 30.27 })
  await look()
  expect(sentTo(selectCircleArticle).map(({ location }) => location)).toEqual(['', '杭州'])
  await tap('摩友圈')
  pickColumns.answers([8, 0]) // a province that is a city
  await tap('杭州市')
  expect(screen().getByText('上海市')).toBeTruthy()
  expect([sentTo(selectCircleDynamic).at(-1)!.location, sentTo(hotCircle).at(-1)!.city]).toEqual(['上海', '上海'])
  expect(useStore().region.cityL).toBe('杭州市')
})

test('whoever follows nobody is shown riders, batch by batch, and follows the ticked ones together', async () => {
  locate.answers(undefined)
  await look(people.paperless)
  await tap('关注')
  await tap('关注他们')
  expect(toast.asked.at(-1)).toEqual(['请选择被关注人'])
  await tap(screen().getAllByRole('checkbox')[0]!)
  await tap('换一批')
  await tap('全部关注')
  fails(insertCircleMutuallyArr, refusal('系统繁忙'))
  await tap('关注他们')
  fails(insertCircleMutuallyArr)
  await tap('关注他们')
  const [refused, sent] = sentTo(insertCircleMutuallyArr).map(({ focusid }) => focusid!.split(','))
  expect([sent, new Set(sent).size]).toEqual([refused, 5])
  expect([toast.asked.at(-1), front().querySelectorAll('.followed-card').length > 0]).toEqual([['关注成功'], true])
})

test('after the last riders come the first again', async () => {
  locate.answers(undefined)
  await look(people.paperless)
  await tap('关注')
  const names = () => screen().getAllByRole('checkbox').map(({ textContent }) => textContent).join()
  const first = names()
  for (let i = 0; i < 9 && (!i || names() !== first); i++) await tap('换一批')
  expect(names()).toBe(first)
  expect(sentTo(selectMutuallyList).at(-1)!.page).toBe('0')
})

const write = async () => {
  await tap('发布')
  await tap('写动态')
}

test('who has no circle is led to the circles of the feed', async () => {
  locate.answers(undefined)
  await look(people.mall)
  confirm.answers(true)
  await write()
  expect([shownPage(), front().textContent]).toEqual(['pages/circle/index', expect.stringContaining('热门动态')])
})

test('a dynamic keeps its text until it is accepted, and then leads the feed', async () => {
  locate.answers(undefined)
  await look()
  await write()
  await type('分享这一刻途中的快乐...', '山顶见，\n带水')
  await tap('发布')
  expect(toast.asked.at(-1)).toEqual(['请选择要发布的圈子'])
  pickColumns.answers([1])
  await tap('请选择圈子')
  fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: '/uploads/a.jpeg' } })
  choosePictures.answers([new File(['1'], '1'), new File(['2'], '2')])
  await tap('添加照片')
  openPage.answers({ name: '地图当前位置', address: '浙江省杭州市西湖区', point: { longitude: 120, latitude: 30 } })
  await tap('所在位置')
  await tap('发布')
  expect(sentTo(addDynamic).at(-1)).toEqual({
    circleid: expect.stringMatching(/^\d+$/) as string, dynamiccontent: '山顶见，\n带水', picture: '/uploads/a.jpeg,/uploads/a.jpeg',
    location: '浙江省杭州市西湖区', userid: people.rider, ifactivity: '2',
  })
  expect(toast.asked.at(-1)![0]).toBe('发表成功')
  await pressBack()
  await pressBack()
  await tap('摩友圈')
  expect(front().querySelector('.post-row p')!.textContent).toBe('山顶见，\n带水')
})

test('a banned user is told until when', async () => {
  locate.answers(undefined)
  await look(people.banned)
  expect(sentTo(selectUserBannedState)).toHaveLength(1)
  await tap('发布')
  expect([openPage.asked, toast.asked.at(-1)![0]]).toEqual([[], expect.stringMatching(/^您已被禁言到\d{4}/)])
  fails(selectUserBannedState, { body: { code: 200, message: '', result: { bannedState: 2, bannedDuration: null } } }) // for ever
  await look(people.rider)
  await tap('发布')
  expect([openPage.asked, toast.asked.at(-1)]).toEqual([[], ['您已被禁言']])
})
