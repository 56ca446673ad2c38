/*
 * Drives the profile editor through its screen and checks what reaches the server, the local
 * storage and the chat. Answers for pickers, dialogs and file choosers are queued before the tap
 * that needs them, and replies are scripted with fails before the request goes out. Afterwards
 * sentTo and the asked lists tell what was sent and shown. The cases run from default values to
 * refusals, failed uploads and a profile that can't be read.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { KvtChatServer } from '../../api/chat'
import { updateUser, userInfo } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { relaunch } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { stored } from '../../platform/storage'

const openEditor = (as: string) => open('pageD/personal/editInfo', {}, { as })
const submit = '立即提交'

test('begins with the first name that somebody has, and gives it and the avatar to every account', async () => {
  // The text 'null' counts as a missing value: the nickname is taken from another name column, the
  // city shows its placeholder, and the emergency contact is sent as an empty text. Experience '1'
  // is shown as 中级.
  db.update(users).set({ lbAlipayNickname: 'null', lbEmergencyContactName: 'null', lbCity: 'null', lbDriveExperience: '1' }).where(eq(users.id, people.photographer)).run()
  await openEditor(people.photographer)
  expect(screen().getByDisplayValue('牧野')).toBeTruthy()
  expect(front().textContent).toMatch(/请选择您的常住地址.*中级/s)

  // [18, 0] picks 广东省 and 广州市. The [2] queued further down turns 中级 into 高级.
  pickColumns.answers([18, 0])
  await tap('常驻城市')
  pickColumns.answers([2])
  await tap('摩托车驾驶经验')
  await type('请填写排量', '900')
  await tap(submit)
  const avatar = '/pictures/avatar-12.webp'
  expect(sentTo(updateUser)).toEqual([expect.objectContaining({
    id: people.photographer, lbNickname: '牧野', lbWechatNickname: '牧野', lbAlipayNickname: '牧野', lbHeadUrl: avatar, lbWechatUrl: avatar, lbAlipayUrl: avatar,
    lbProvince: '广东省', lbCity: '广州市', lbDriveExperience: '高级', lbMaxDisplacement: '900', lbEmergencyContactName: '', lbBackgroundImage: '',
  })])
  expect(toast.asked.at(-1)).toEqual(['操作成功'])
  // The chat, too, knows the new name from now on.
  expect(JSON.parse(stored('userInfo')!)).toMatchObject({ id: people.photographer, lbWechatNickname: '牧野' })
  expect(sentTo(KvtChatServer)).toEqual([{ UUID: `mt${people.photographer}`, name: '牧野', img: avatar }])
})

test('what was refused can be mended, and the phone number is changed elsewhere', async () => {
  await openEditor(people.rider)
  await type('请填写昵称', ' ')
  await tap(submit)
  expect(toast.asked).toEqual([['请填写昵称']])
  confirm.answers(true)
  await tap('手机号码')
  expect(confirm.asked).toHaveLength(1)
  await type('请填写昵称', '远方')
  await tap(submit)
  // The blank name is on record as well, so it was the reply that refused it, and the form stayed
  // usable for a second try.
  expect(sentTo(updateUser).map(({ lbNickname }) => lbNickname)).toEqual([' ', '远方'])
})

test('an avatar that could not be stored changes nothing', async () => {
  await openEditor(people.rider)
  const before = front().querySelector('img')!.src
  fails({ path: '/UploadFile/uploadFile' }, { status: 500 })
  choosePictures.answers([new File(['x'], 'x.png', { type: 'image/png' })])
  await tap('我的头像')
  await calm()
  // The old picture must still be there next to the one message, so the new avatar may show only
  // after its upload succeeded.
  expect([front().querySelector('img')!.src, toast.asked]).toEqual([before, [['图片上传失败，请重新选择']]])
})

test('the background is one picture, which a new one replaces', async () => {
  await openEditor(people.photographer)
  for (const name of ['a', 'b']) {
    // The same file is chosen twice, so only the scripted path tells the two uploads apart.
    fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: `/uploads/${name}.png` } })
    choosePictures.answers([new File(['x'], 'x.png', { type: 'image/png' })])
    await tap(screen().getByLabelText('添加照片'))
  }
  expect(choosePictures.asked).toEqual([[{ count: 1 }], [{ count: 1 }]])
  await tap(submit)
  expect(sentTo(updateUser).at(-1)!.lbBackgroundImage).toBe('/uploads/b.png')
})

test.each([['refused', refusal('稍后再试')], ['lost', 'offline' as const]])('an empty form never replaces a profile that was %s', async (_, fault) => {
  await openEditor(people.rider)
  // Set after the first opening, so that only the relaunched page meets the fault. Without a
  // profile there must be no submit button, since blank fields would be saved over the stored
  // ones.
  fails(userInfo, fault)
  await relaunch('pageD/personal/editInfo')
  await calm()
  expect(screen().queryByText(submit)).toBeNull()
})
