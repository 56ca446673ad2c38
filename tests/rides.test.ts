/*
 * Lets one user publish a tour and another join it, each with a phone of their own. The
 * organiser's entries come first, since the rider searches by their words and pays by their
 * figures. A failed payment is followed by a good one, which opens the chat room where both must
 * meet. The way back from there finally shows whether the app knows that the rider has joined.
 */
import { expect, test } from 'vitest'
import { addPhotos, at, front, go, newPhone, pick, rewriteReplies, signIn, tap } from './support/browser'

const year = new Date().getFullYear() + 1

test('somebody offers a tour; a rider finds it, pays at the second try, and both talk in its room', async () => {
  const [organiser, rider] = [await newPhone({ reducedMotion: 'reduce' }), await newPhone({ reducedMotion: 'reduce' })]
  await Promise.all([organiser, rider].map(rewriteReplies))
  await signIn(organiser, '13800000003')
  await signIn(rider, '13800000001')
  // Needs the whole placeholder, as '请输入您的紧急联系人' is also the beginning of the one for that
  // person's telephone number and would match both fields.
  const fill = async (phone: typeof rider, fields: Record<string, string>) => {
    for (const [field, text] of Object.entries(fields)) await front(phone).getByPlaceholder(field, { exact: true }).fill(text)
  }

  await go(organiser, 'pageD/ridingIndex/ridingIndex')
  await tap(organiser, '发布活动')
  await tap(organiser, '自驾骑游团')
  await organiser.getByText('我知道了').tap()
  await at(organiser, 'pageD/addActiveInfo/addActiveInfo')
  // Of the 300 in all, 100 are due on joining; the rider is later shown the remaining 200.
  await fill(organiser, {
    微信号或绑定电话号码: 'tour', 请输入总费用: '300', 请输入报名费: '100', '总费用含午餐、晚餐及景区门票...': '午饭',
    请输入活动主题: '古北水镇看长城', 请输入车辆要求: '灯光正常', 请选择保险天数: '2',
  })
  await pick(organiser, '出发时间', `${year}年`, '06月', '12日', '08时')
  // Only the day is chosen; the other columns stay as the picker has them.
  await pick(organiser, '结束时间', '13日')
  await tap(organiser, '集合地点')
  await front(organiser).getByText('地图当前位置').waitFor()
  await tap(organiser, '确定')
  await at(organiser, 'pageD/addActiveInfo/addActiveInfo')
  await addPhotos(organiser, '封面图片')
  await front(organiser).getByLabel('同意免责协议').tap()
  await tap(organiser, '立即发布')
  await at(organiser, 'pageD/myAddActivity/myAddActivity')
  await organiser.getByText('稍后邀请').tap()

  await go(rider, 'pageD/ridingIndex/ridingIndex')
  await fill(rider, { '搜索活动主题，地点...': '水镇' })
  await tap(rider, '搜索')
  await front(rider).getByText('主题：古北水镇看长城').tap()
  await at(rider, 'pageD/activeApply/activeApply')
  await front(rider).getByText('余款200元').waitFor()
  await tap(rider, '我要报名')
  await fill(rider, {
    请输入您的姓名: '林远', 请输入您的身份证号: '11010519491231002X', 请输入您的联系方式: '13800000001', 请输入您的紧急联系人: '家人',
    请输入您的紧急联系人电话号码: '13800000009', 请输入您的车牌号码: '京A12345',
  })
  await front(rider).getByLabel('同意合同').tap()
  // The form is not filled in again after the failure, so its entries and the consent must still
  // be there for the second try, and the sum must be the same.
  for (const outcome of ['支付失败', '支付成功']) {
    await tap(rider, '报名并支付')
    await rider.getByText('支付宝支付', { exact: true }).tap()
    await rider.locator('.stand-in', { hasText: '¥125' }).getByText(outcome, { exact: true }).tap()
  }
  await rider.getByText('立即进入').tap()
  await at(rider, 'pageA/talk/talk')
  await fill(rider, { 在此输入信息: '我从密云过来' })
  await tap(rider, '发送')

  await go(organiser, 'pages/message/message')
  await tap(organiser, '古北水镇看长城')
  await at(organiser, 'pageA/talk/talk')
  await front(organiser).getByText('我从密云过来').waitFor()

  // The title counts the people in the room: the organiser and the rider make two.
  await rider.getByText('古北水镇看长城(2)').tap()
  await at(rider, 'pageB/organizers/organizers')
  await front(rider).getByText('13800000003').waitFor()
  await rider.goBack()
  await at(rider, 'pageA/talk/talk')

  await rider.goBack()
  await at(rider, 'pageD/timeoutApply/timeoutApply')
  await rider.goBack()
  await at(rider, 'pageD/activeApply/activeApply')
  // The page may still show its former state on return, so the button is given time to vanish;
  // whoever has joined must not be invited to join again.
  await expect.poll(() => front(rider).getByText('我要报名').count()).toBe(0)
})
