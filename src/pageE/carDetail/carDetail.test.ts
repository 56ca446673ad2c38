import { expect, test } from 'vitest'
import { bikes, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import {
  insertCommentReport, insertLeaveReply, insertVehicleReport, selectLeaveCommentList, selectSecondRemCar, selectSecondVehicle, type UsedVehicle,
} from '../../api/usedCar'
import { userInfo } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { call } from '../../platform/phone'
import { pickColumns } from '../../platform/pickers'
import { share } from '../../platform/share'

const shown = () => front().textContent.replace(/\s+/g, '')
const opened = () => openPage.asked.splice(0)

/** The page alone: what it opens is only written down. */
async function look(vehicleId: string, as: string | undefined = people.rider) {
  await open('pageE/carDetail/carDetail', { vehicleId }, { as })
  openPage.answers(...Array<undefined>(20))
}

test('answers what a buyer asks, and a gap is a dash', async () => {
  await look(bikes.usedForSale)
  for (const text of ['￥45000购入价：￥72800', '苍隼R600曜石黑出售中跑车·599cc', '过户次数0次', '车牌归属京B', '旧时光车房联系车主', '已上传行驶证无重大事故',
    '用户留言(7)', '在线聊聊立即购车']) expect(shown()).toContain(text)

  const { result } = await selectSecondVehicle({ vehicleid: bikes.usedForBoth, userid: '' })
  const gaps = Object.fromEntries(Object.keys(result).map(key => [key, null])) as unknown as UsedVehicle
  fails(selectSecondVehicle, { body: { code: 200, message: '', result: { ...gaps, id: '1', lb_uploading_user_id: people.rider } } })
  await look('1')
  expect(shown()).toContain('车牌归属--')
  expect(shown()).toContain('租下试骑立即购车')
  expect(shown()).not.toMatch(/null|undefined|NaN/)
})

test.each([
  ['立即购车', people.rider, ['pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: bikes.usedForBoth }]],
  ['立即购车', people.phoneless, ['pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: bikes.usedForBoth }]],
  ['立即购车', people.paperless, ['pageB/order/uploadIdCard']],
  ['立即购车', people.unsigned, ['pageB/signature/signature']],
  ['租下试骑', people.rider, ['pageE/rent/rent', { vehicleId: bikes.usedForBoth }]],
  ['租下试骑', people.unsigned, ['pageB/signature/signature']],
  ['联系车主', people.rider, ['pageA/talk/talk', {
    homeNum: expect.any(String) as string, title: '老陈的车库', memberuuid: 'mt1002', noReadOnlyCount: '0', ifCarMaster: '1', showLink: '0', sell: '0',
    carId: bikes.usedForBoth,
  }]],
])('"%s" leads user %s on', async (button, user, page) => {
  await look(bikes.usedForBoth, user)
  confirm.answers(true)
  await tap(button)
  expect(opened()).toEqual([page])
})

test.each(['立即购车', '联系车主'])('whoever leaves after "%s" stays away, however late the answer comes', async button => {
  await open('pages/index/index', {}, { as: people.rider })
  void openPage('pageE/carDetail/carDetail', { vehicleId: bikes.usedForBoth })
  await calm()
  screen().getByText(button).click()
  pressBack()
  await calm()
  expect(shownPage()).toBe('pages/index/index')
})

test('a second look buys the same motorcycle, though its record doesn’t name it', async () => {
  const { result } = await selectSecondVehicle({ vehicleid: bikes.usedForBoth, userid: people.rider })
  fails(selectSecondVehicle, { body: { code: 200, message: '', result: { ...result, id: undefined } } })
  await open('pages/index/index', {}, { as: people.rider })
  for (const _ of ['first', 'second']) {
    void openPage('pageE/carDetail/carDetail', { vehicleId: bikes.usedForBoth })
    await calm()
    await tap('立即购车')
    expect([shownPage(), sentTo(selectSecondVehicle).at(-1)]).toMatchObject(['pageE/confirmOrder/confirmOrder', { vehicleid: bikes.usedForBoth }])
    for (const _ of ['order', 'motorcycle']) {
      pressBack()
      await calm()
    }
  }
})

test('calls the seller, and shares a card with price and condition, once more with another picture', async () => {
  await look(bikes.usedForBoth)
  confirm.answers(false, true)
  call.answers(undefined)
  await tap('电话聊聊')
  await tap('电话聊聊')
  expect([confirm.asked[0]?.[0].text, call.asked]).toEqual(['车主的手机号13800000002', [['13800000002']]])

  share.answers('failed', 'failed')
  await tap('分享')
  const title = expect.stringMatching(/^岚驰 M300 岩石灰 {3}￥16800\r\n/) as string
  expect(share.asked.map(([card]) => card)).toEqual(['/pictures/moto-scooter-grey-3.webp', expect.any(String)].map(imageUrl =>
    ({ to: 'chat', title, imageUrl, path: `pageE/carDetail/carDetail?vehicleId=${bikes.usedForBoth}` })))
})

test('a favourite is kept and given up', async () => {
  await look(bikes.usedForSale, people.nurse)
  await tap('收藏')
  await tap('已收藏')
  expect([screen().getByText('收藏').getAttribute('aria-pressed'), toast.asked]).toEqual(['false', []])
})

test('a reply reaches whom it answers, and stands there on coming back', async () => {
  await open('pageE/carDetail/carDetail', { vehicleId: bikes.usedForSale }, { as: people.rider })
  const [question] = [...front().querySelectorAll<HTMLElement>('article.level-0')]
  await tap([...question!.querySelectorAll('button')].find(button => button.textContent === '回复')!)
  expect(shownPage()).toBe('pageE/leaveMessage/leaveMessage')
  for (const text of ['  ', '长'.repeat(1001), '可以走物流']) {
    await type('在这里输入您想说的吧！', text)
    await tap('确认发布')
  }
  expect(toast.asked).toEqual([['请输入您想说的'], ['内容不能超过1000字'], ['发布成功']])
  expect(sentTo(insertLeaveReply)).toMatchObject([{ comdetails: '  ' }, {}, { commentbackstatus: '0', comdetails: '可以走物流', username: '远方有风' }])
  await calm()
  expect([shownPage(), shown().includes('远方有风：可以走物流')]).toEqual(['pageE/carDetail/carDetail', true])
})

test('a seller gets from the notice to the question', async () => {
  await open('pageE/leaveMessage/leaveMessage', { vehicleId: bikes.usedForSale, ifComment: '0' }, { as: people.rider })
  await type('在这里输入您想说的吧！', '周末能看车吗')
  await tap('确认发布')
  await open('pageA/noticeList/noticeList', { type: '2' }, { as: people.collector })
  await tap('远方有风在您的“苍隼 R600 曜石黑”下留言：周末能看车吗')
  await tap('查看车辆')
  expect([shownPage(), shown()]).toEqual(['pageE/carDetail/carDetail', expect.stringContaining('周末能看车吗')])
})

test('likes are counted anew, and a thousand entries come in portions', async () => {
  await look(bikes.usedForSale)
  const [button] = front().querySelectorAll<HTMLElement>('.like')
  const before = Number(button!.textContent)
  await tap(button!)
  expect([toast.asked.at(-1), Number(front().querySelector('.like')!.textContent)]).toEqual([['点赞成功'], before + 1])

  const { result } = await selectLeaveCommentList({ userid: '', vehicleid: bikes.usedForSale, page: 0, size: 1 })
  const list = Array.from({ length: 1000 }, (_, n) => ({ ...result.list[0]!, lbVehicleLeaveComment: { ...result.list[0]!.lbVehicleLeaveComment, id: String(n) } }))
  fails(selectLeaveCommentList, { body: { code: 200, message: '', result: { list, total: 1000 } } })
  await look(bikes.usedForSale)
  const entries = () => front().querySelectorAll('article[class^=level]').length
  expect([entries(), shown().includes('用户留言(1000)')]).toEqual([12, true])
  await tap('展开更多')
  expect(entries()).toBe(62)
})

test('a report names its reason, and asks again when it was refused', async () => {
  await look(bikes.usedForSale)
  pickColumns.answers([1], [3], undefined)
  fails(insertVehicleReport, refusal('系统繁忙'))
  await tap(screen().getAllByText('举报')[0]!)
  expect(pickColumns.asked.map(([{ selected }]) => selected)).toEqual([[1], [1], [3]])
  expect(toast.asked.at(-1)).toEqual(['系统繁忙'])

  pickColumns.answers([1])
  await tap(screen().getAllByText('举报')[1]!)
  expect(sentTo(insertCommentReport)).toMatchObject([{ commentback: '0', reportid: '2' }])
  expect(toast.asked.at(-1)).toEqual(['举报成功'])
})

test('others follow page by page, and each opens on top', async () => {
  await open('pageE/carDetail/carDetail', { vehicleId: bikes.usedForSale }, { as: people.rider })
  await toEnd()
  await toEnd()
  expect(sentTo(selectSecondRemCar).map(({ pageNum }) => pageNum)).toEqual(['0', '1'])
  await tap('铁雀 S400 雪峰白')
  expect(shown()).toContain('￥19800')
  pressBack()
  await calm()
  expect(shown()).toContain('￥45000')
})

test('one that is gone says so; without the network everything can be tried again', async () => {
  await look(bikes.underReview)
  expect(toast.asked).toEqual([['该车辆不存在']])
  fails(selectSecondVehicle, 'offline')
  await look(bikes.usedForBoth)
  fails(selectSecondVehicle)
  fails(userInfo, 'offline')
  await tap('加载失败，点击重试')
  fails(userInfo)
  await tap('联系车主')
  expect(opened()).toMatchObject([['pageA/talk/talk', { title: '老陈的车库' }]])
})
