import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { front, open, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { doChores } from '../../../server/chores'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { insuranceNotices, orders } from '../../../server/tables'
import { affirmInsure, queryRidingInsuranceList } from '../../api/user'
import { toast } from '../../platform/dialogs'

const openList = (as: string) => open('pageB/casualty/casualty', {}, { as })
const notice = (text: string) => [...front().querySelectorAll<HTMLElement>('.card')].filter(card => card.textContent.includes(text))

test('staff take out a policy for each accepted order that has one, and cancel it with the order', async () => {
  const insured = db.select().from(orders).where(eq(orders.lbIfRidingInsurance, 2)).all().find(({ lbStatus }) => lbStatus === 8)!
  doChores()
  doChores()
  await openList(people.staff)
  const [card, ...others] = notice(insured.lbVehiclePlate)
  expect(others).toEqual([])
  expect(card!.textContent).toContain('投保通知未投保')
  const button = card!.querySelector('button')!
  button.click()
  await tap(button)
  expect(sentTo(affirmInsure)).toHaveLength(1)
  expect(toast.asked.at(-1)?.[0]).toBe('投保成功')
  expect(card!.textContent).toContain('已投保')
  expect(card!.querySelector('button')).toBeNull()
  // A colleague who has the list from before hears that this rider is insured.
  const { id } = db.select().from(insuranceNotices).where(eq(insuranceNotices.recordId, insured.id)).get()!
  expect((await affirmInsure({ userId: people.staff, type: 2, id })).message).toBe('该投保通知已被确认或取消')

  db.update(orders).set({ lbStatus: 12 }).where(eq(orders.id, insured.id)).run()
  doChores()
  await openList(people.staff)
  expect(notice(insured.lbVehiclePlate)[0]!.textContent).toMatch(/^取消投保通知\d/)
})

test('25 notices come on three pages, and to nobody but the staff', async () => {
  db.delete(insuranceNotices).run()
  const recordIds = db.select({ id: orders.id }).from(orders).all().slice(0, 25)
  db.insert(insuranceNotices).values(recordIds.map(({ id }) => ({ recordId: id }))).run()
  await openList(people.staff)
  for (const _ of [1, 2, 3]) await toEnd()
  expect(screen().getAllByText('投保通知')).toHaveLength(25)
  expect(sentTo(queryRidingInsuranceList).map(({ pageNum }) => pageNum)).toEqual(['0', '1', '2'])

  await openList(people.owner)
  expect(toast.asked.at(-1)?.[0]).toBe('无权查看或操作')
  const { id } = db.select().from(insuranceNotices).get()!
  expect((await affirmInsure({ userId: people.owner, type: 2, id })).code).toBe(500)
})
