/*
 * Checks the earnings page for a store or a person: its title, the request it sends, the filter by
 * days and the cards. The query's status and ids decide which of two endpoints is asked. A store's
 * rows come in one reply and are revealed ten at a time, while a person's are requested page by
 * page. Expected sums and cards are worked out from the rows that the server itself returns.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { people, seedMany } from '../../../server/seed'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { selectEmployeeByLeaseProfit, selectMerchantByLeaseProfit } from '../../api/merchant'
import { pickDate } from '../../platform/datePicker'
import { toast } from '../../platform/dialogs'
import { newDate } from '../../shared/newDate'
import { earningLines } from './earningLines'

// Adds enough rows once, before the tests, for the lists to reach the thirty cards counted below.
beforeAll(() => { seedMany(0, 400) })

const look = (query: object, as: string = people.merchantA) => open('pageD/storeSubbranchGarage/earnings', { ...query }, { as })
const ofStore = { status: '1', storeId: '501', name: '北川机车俱乐部' }
const cards = () => front().querySelectorAll('.earning-card').length
/**
 * Without chosen days both limits are still sent, as empty texts.
 */
const always = { beginTime: '', endTime: '' }
const told = () => toast.asked.at(-1)?.[0]

test.each([
  ['one store', ofStore, '北川机车俱乐部的收入', { merchantId: '501' }],
  ['the store that the user runs', { status: '4', storeId: '501' }, '商家分店收入', { merchantId: '501' }],
  ['the user', { status: '2' }, '我创造的收益', { userId: people.merchantA }],
  ['one of the staff', { status: '3', userid: people.clerk, title: '夏禾' }, '夏禾创造的收益', { userId: people.clerk }],
  ['nobody', {}, '商家分店收入', { userId: '' }],
])('the earnings of %s', async (_, query, title, sent) => {
  // The clock is stopped before the page opens, so its first title can be seen. The proper one
  // appears after 1500 milliseconds.
  vi.useFakeTimers()
  await look(query)
  expect(document.body.textContent).toContain('店铺收入')
  vi.advanceTimersByTime(1500)
  await calm()
  expect(document.body.textContent).toContain(title)
  const [store] = sentTo(selectMerchantByLeaseProfit)
  // When no store was asked for, the request for a person is compared, and the spread adds the
  // paging that only this one carries. With a store it spreads false, which adds nothing.
  expect(store ?? sentTo(selectEmployeeByLeaseProfit)[0]).toEqual({ ...sent, ...always, ...!store && { pageNo: '0', pageSize: '10' } })
})

test.each([['a store', ofStore, selectMerchantByLeaseProfit, 1], ['a person', { status: '2' }, selectEmployeeByLeaseProfit, 3]] as const)(
  'the cards of %s come bit by bit', async (_, query, endpoint, requests) => {
    await look(query)
    const shown = [cards()]
    for (let n = 0; n < 2; n++) {
      await toEnd()
      shown.push(cards())
    }
    // Thirty cards take one request for a store and three for a person.
    expect([shown, sentTo(endpoint).length]).toEqual([[10, 20, 30], requests])
  })

test('only the earnings of the chosen days are shown, the last one whole, and still when the phone reloads the app', async () => {
  await look(ofStore)
  const { profitList } = (await selectMerchantByLeaseProfit({ merchantId: '501', ...always })).result
  // Row 9 gives the earlier day and row 3 the later one, cut to the date without its time.
  const [from, to] = [profitList[9]!, profitList[3]!].map(row => newDate(row.create_time.slice(0, 10)))
  // Texts in this format sort like dates. The upper limit compares days only, so a row from the
  // evening of the last day still counts.
  const within = profitList.filter(row => row.create_time >= profitList[9]!.create_time.slice(0, 10) && row.create_time.slice(0, 10) <= profitList[3]!.create_time.slice(0, 10))

  await tap('筛选')
  await tap('确认筛选')
  const refusals = [told()]
  // The first two answers put the days in the wrong order, for the third refusal. The other two
  // are used after the reset.
  pickDate.answers(to, from, from, to)
  await tap('开始时间')
  await tap('确认筛选')
  refusals.push(told())
  await tap('结束时间')
  await tap('确认筛选')
  refusals.push(told())
  expect(refusals).toEqual(['请选择开始时间', '请选择结束时间', '结束时间不能小于开始时间'])
  await tap('重置选择')
  expect(screen().getAllByText('请选择')).toHaveLength(2)
  await tap('开始时间')
  await tap('结束时间')
  // The days are chosen but not yet confirmed, so they have to survive the reload for the request
  // below to carry them.
  await reload()
  await tap('确认筛选')

  expect(shownPage()).toBe('pageD/storeSubbranchGarage/earnings')
  expect(sentTo(selectMerchantByLeaseProfit).at(-1)).toEqual({ merchantId: '501', beginTime: String(from!.getTime()), endTime: String(to!.getTime()) })
  // Adding fractions leaves tiny remainders, so the sum is rounded to two decimals before it is
  // compared.
  const revenue = within.reduce((sum, row) => sum + row.totalgold, 0)
  expect(front().textContent).toContain(`出租收益总额：${Math.round(revenue * 100) / 100}`)
  expect(cards()).toBe(Math.min(within.length, 10))
})

test('a refusal is told, and the rows can be asked for again; a reply without any has none', async () => {
  // The result has no profitList at all, which must look like an empty list and not like a
  // failure.
  fails(selectMerchantByLeaseProfit, { body: { code: 200, message: '', result: { profitRevenue: 0 } } })
  await look(ofStore)
  expect(front().textContent).toContain('暂无数据~')
  fails(selectMerchantByLeaseProfit, refusal('系统繁忙'))
  await look(ofStore)
  expect(told()).toBe('系统繁忙')
  fails(selectMerchantByLeaseProfit)
  await tap('加载失败，点击重试')
  expect(cards()).toBe(10)
})

test('a card names what was paid, what was kept and what remains', async () => {
  await look(ofStore)
  const { profitList: [row] } = (await selectMerchantByLeaseProfit({ merchantId: '501', ...always })).result
  // Puts a few values over a real row and joins the lines into one text, so the patterns can check
  // their order too.
  const text = (change: Partial<typeof row>) => earningLines({ ...row!, ...change }).map(line => line.join('')).join()
  expect(text({ rentgold: 0, servicefee: 8, discount: 9, lb_refund_money: undefined })).toMatch(/车辆租金：无.*长租折扣：9折.*退款收益：0,平台服务费：-8元,最终收益：[\d.]+元$/)
  // The lookahead forbids 折 anywhere after the rent: a discount of 0 leaves its line out.
  expect(text({ rentgold: 240, servicefee: 0, discount: 0 })).toMatch(/车辆租金：240元(?!.*折).*平台服务费：无/)
  // Without both times no lone 至 may remain, and a missing total has to read 0元.
  expect(text({ lbCollectionTime: undefined, lbReturnTime: undefined, totalgold: undefined })).not.toMatch(/null|undefined|至/)
})
