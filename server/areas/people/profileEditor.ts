import { eq } from 'drizzle-orm'
import { updateUser } from '../../../src/api/user'
import { longest } from '../../../src/pageD/personal/rules'
import { experienceLevels, experienceOf } from '../../../src/shared/people/person'
import { withoutMark } from '../../../src/shared/people/staff'
import { answer, type Sent } from '../../answer'
import { db } from '../../database'
import { weChatLink } from '../../people/linkedAccounts'
import { vouched } from '../../provider'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { users, type User } from '../../tables'
import { storedPictures } from '../../files/uploads'

/** What was not sent stays as it is, what was sent empty is emptied. */
function text(sent: string | undefined, caption: string, most: number) {
  if (sent === undefined) return undefined
  if (sent.trim().length > most) refuse(`${caption}不能超过${most}字`)
  return sent.trim() || null
}

/** Others know somebody by it. */
function name(sent: string | undefined) {
  const given = text(sent && withoutMark(sent), '昵称', longest.name)
  return given === null ? refuse('请填写昵称') : given
}

/** Nobody else's host learns who looks at the profile. */
const picture = (sent: string | undefined) => sent === undefined ? undefined : storedPictures(sent)[0]

function changes(sent: Sent<typeof updateUser>): Partial<User> {
  const { lbMaxDisplacement: displacement, lbDriveExperience: experience, lbEmergencyContactPhone: phone } = sent
  if (displacement && !/^\d{1,4}$/.test(displacement)) refuse('请填写正确的排量')
  if (experience && !experienceLevels.includes(experienceOf(experience))) refuse('请选择驾驶经验')
  if (phone && !/^[\d\s+-]+$/.test(phone)) refuse('请填写正确的紧急联系人手机号码')
  checkWords(sent.lbNickname, sent.lbWechatNickname, sent.lbAlipayNickname, sent.lbAutograph, sent.lbNowModels)
  return {
    lbNickname: name(sent.lbNickname),
    lbWechatNickname: name(sent.lbWechatNickname),
    lbAlipayNickname: name(sent.lbAlipayNickname),
    lbHeadUrl: picture(sent.lbHeadUrl),
    lbWechatUrl: picture(sent.lbWechatUrl),
    lbAlipayUrl: picture(sent.lbAlipayUrl),
    lbBackgroundImage: sent.lbBackgroundImage === '' ? null : picture(sent.lbBackgroundImage),
    lbProvince: text(sent.lbProvince, '常驻城市', 20),
    lbCity: text(sent.lbCity, '常驻城市', 20),
    lbAutograph: text(sent.lbAutograph, '个性签名', longest.lbAutograph),
    lbNowModels: text(sent.lbNowModels, '现有车型', longest.lbNowModels),
    lbDriveExperience: text(experience, '驾驶经验', 2),
    lbMaxDisplacement: displacement === undefined ? undefined : Number(displacement) || null,
    lbEmergencyContactName: text(sent.lbEmergencyContactName, '紧急联系人姓名', longest.lbEmergencyContactName),
    lbEmergencyContactPhone: text(phone, '紧急联系人手机号码', longest.lbEmergencyContactPhone),
  }
}

/** An account is linked with WeChat when WeChat itself has just said who this is. */
const link = ({ lbAppOpenid }: Sent<typeof updateUser>, user: User, asker: Asker) =>
  lbAppOpenid && lbAppOpenid !== user.lbAppOpenid ? weChatLink(user, vouched(asker.context, lbAppOpenid) ?? refuse('授权已失效，请重试')) : {}

/** Whatever else is sent, such as a role, a real name or a phone number, is not for this page to change. */
answer(updateUser, ({ id, ...sent }, asker) => {
  const user = asker.sender(id)
  const changed = { ...changes(sent), ...link(sent, user, asker) }
  if (Object.values(changed).every(value => value === undefined)) return
  db.update(users).set(changed).where(eq(users.id, user.id)).run()
})
