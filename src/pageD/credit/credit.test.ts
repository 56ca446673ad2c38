import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { calm, front, open, sentTo, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { fundAuthOrderAppFreeze } from '../../api/order'
import { updateAliUserId } from '../../api/user'
import { comeBack, openOtherApp } from '../../platform/app'
import { toast } from '../../platform/dialogs'
import { front as page, run } from '../../platform/stack/pageStack'
import { askProvider } from '../../platform/provider'

const { teacher } = people
const account = () => db.select().from(users).where(eq(users.id, teacher)).get()!

/** Somebody says yes in the Alipay app, which opens this one again. */
async function alipayAnswers(nickName: string) {
  comeBack((await askProvider<string>('alipay', { nickName, address: '' }))!.result)
  run(page.value, 'show')
  await calm()
}

test('Alipay is bound when it was asked for here, then freezes one yuan, and the score shows', async () => {
  await open('pageD/credit/credit', {}, { as: teacher })
  await alipayAnswers('方明')
  expect(sentTo(updateAliUserId)).toEqual([])

  await tap('开始认证')
  openOtherApp.answers(true)
  await tap('去授权>')
  expect(decodeURIComponent(openOtherApp.asked[0]![0])).toMatch(/scope=auth_user&redirect_uri=.*\/lbUser\/selectAliUserLogin$/)
  await alipayAnswers('方明')
  expect(account()).toMatchObject({ lbAlipayNickname: '方明', lbIfSesameAuthentication: 1 })

  await tap('去授权>')
  await tap('支付失败')
  expect(front().textContent).not.toContain('恭喜认证成功')
  await tap('去授权>')
  await tap('支付成功')
  expect(sentTo(fundAuthOrderAppFreeze).at(-1)).toEqual({ aliUserId: account().lbAlipayId, price: '1.00' })
  expect(front().textContent).toContain(`恭喜认证成功！${account().lbSesameCredit}`)
})

test('nobody binds an Alipay account that Alipay has not just vouched for, or that is somebody else’s', async () => {
  await open('pageD/credit/credit', {}, { as: people.collector })
  const bind = async (aliUserId: string) => (await updateAliUserId({ userId: people.collector, aliUserId, aliName: '', aliImg: '' })).message
  expect(await bind('2088999')).toBe('授权已失效，请重试')

  await tap('开始认证')
  openOtherApp.answers(true)
  await tap('去授权>')
  await alipayAnswers('陈家树')
  expect(toast.asked.at(-1)?.[0]).toBe('该支付宝账号已绑定其他用户')
})
