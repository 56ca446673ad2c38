import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { calm, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { authentication } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { pressBack } from '../../platform/pages'

const submit = async () => {
  await tap('提交认证')
  return toast.asked.at(-1)?.[0]
}

test('the form says what is missing or wrong, keeps what was typed, and leads back to where it was asked for', async () => {
  await open('pages/mine/mine', {}, { as: people.unverified })
  await tap('未实名认证')
  await tap('立即认证')
  expect(await submit()).toBe('请输入您的姓名')
  expect(sentTo(authentication)).toEqual([
    { userId: people.unverified, name: '', idCard: '', sex: '2', stature: '', lbNowDrivingModel: '', driveExperience: '0' },
  ])

  await type('请输入您的姓名', '满'.repeat(100_000))
  expect(await submit()).toBe('请输入正确的姓名')
  await type('请输入您的姓名', '何小满')
  // Too short, no such day, not born yet, wrong last sign.
  for (const idCard of ['11010519491231002', '110105194902310021', '110105209912310021', '110105194912310021']) {
    await type('请输入您的身份证号码', idCard)
    expect(await submit()).toBe('请输入正确的身份证号码')
  }
  await type('请输入您的身份证号码', '11010519491231002x')
  expect(await submit()).toBe('请输入正确的身高')

  await type('请输入您的身高', '168')
  await type('请输入您的现有车型', '铁雀 S400')
  await tap('暂无车辆')
  await tap('女')
  await tap('高级')
  expect(await submit()).toBe('认证成功')
  expect(sentTo(authentication).at(-1)).toMatchObject({ name: '何小满', sex: '3', lbNowDrivingModel: '', driveExperience: '2' })

  await tap('去租车')
  expect(shownPage()).toBe('pages/mine/mine')
  expect(screen().getByText('已实名')).toBeTruthy()
})

test('an ID number verifies one account; a model typed later takes back that there is none; who has left the form stays away', async () => {
  const idCard = '110101199003070070'
  db.update(users).set({ lbIdCard: idCard }).where(eq(users.id, people.rider)).run()
  db.update(users).set({ lbAuthStatus: 0 }).where(eq(users.id, people.paperless)).run()
  await open('pageA/map/attestationId', {}, { as: people.paperless })
  await tap('暂无车辆')
  await type('请输入您的现有车型', '鹿野 X500')
  expect(screen().getByLabelText<HTMLInputElement>('暂无车辆').checked).toBe(false)
  await type('请输入您的姓名', '唐宁')
  await type('请输入您的身份证号码', idCard)
  await type('请输入您的身高', '168')
  expect(await submit()).toBe('该身份证号已认证其他账号')

  await type('请输入您的身份证号码', '110101199003070089')
  screen().getByText('提交认证').click()
  pressBack()
  await calm()
  expect(toast.asked.at(-1)?.[0]).toBe('认证成功')
  expect(shownPage()).toBe('pages/index/index')
})
