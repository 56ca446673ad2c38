import { eq } from 'drizzle-orm'
import sharp from 'sharp'
import { idcertificates } from '../../../src/api/user'
import { signature } from '../../../src/api/vehicle'
import { Accepted, answer } from '../../answer'
import { db } from '../../database'
import { inTurn } from '../../limit'
import { refuse } from '../../refusal'
import { settings } from '../../settings'
import { users, type User } from '../../tables'
import { deletePapers, isPaperOf, metadataOf } from '../../files/uploads'

/** In place of the recognition: what it reads on somebody's papers, nothing when they can't be read. */
function recognised({ lbName, lbIdCard }: User) {
  switch (settings.papers) {
    case 'unreadable': return undefined
    case 'otherName': return { name: '张三', id_number: lbIdCard }
    case 'otherNumber': return { name: lbName, id_number: '110101199003070089' }
    default: return { name: lbName, id_number: lbIdCard }
  }
}

answer(idcertificates, async ({ userId, idCardUrl = '', drivingLicenceImg = '', name, id_number }, asker) => {
  const user = asker.sender(userId)
  if (user.lbAuthStatus !== 2) refuse('请先完成实名认证')
  if (!idCardUrl) refuse('请上传身份证正面照片')
  if (!drivingLicenceImg) refuse('请上传驾驶证照片')
  if (!isPaperOf(user.id, idCardUrl) || !isPaperOf(user.id, drivingLicenceImg)) refuse('照片已失效，请重新上传')

  /** The page reads in `code1` what to do, or what should have stood there. */
  const refused = (message: string, code1: string | null, result: object | null = null) =>
    asker.context.json({ code: 500, message, code1, result })
  const shown = id_number === undefined ? recognised(user) : { name: name?.trim(), id_number: id_number.trim().toUpperCase() }
  if (!shown) return refused('证件信息识别失败，请手动填写', 'manual_input', { name: user.lbName })
  if (shown.id_number !== user.lbIdCard) return refused('身份证正面照片身份证号与当前用户身份证号不符!', user.lbIdCard)
  if (shown.name !== user.lbName) return refused('身份证正面照片姓名与当前用户姓名不符!', user.lbName)

  db.update(users).set({ lbIdCardUrl: idCardUrl, lbDrivingLicenceImg: drivingLicenceImg }).where(eq(users.id, user.id)).run()
  await deletePapers(user.id)
  return new Accepted('证件审核通过，请继续下单', null)
})

/** Async, so that no picture at all fails like a broken one. */
async function looks(data: Buffer) {
  const picture = sharp(data, { limitInputPixels: 1e7 })
  await metadataOf(picture)
  return picture.stats()
}

answer(signature, async ({ userId, data = '' }, asker) => {
  const user = asker.sender(userId)
  const [, encoded = ''] = /^data:image\/\w+;base64,([\w+/]+=*)$/.exec(data) ?? []
  // Says "jpeg" whatever it is.
  const picture = await inTurn(`pictures of ${user.id}`, () => looks(Buffer.from(encoded, 'base64'))).catch(() => refuse('签名图片无效，请重新签名'))
  if (picture.channels.every(({ stdev }) => stdev === 0)) refuse('请完善签名信息')
  // The account may have been closed while the picture was looked at.
  asker.sender(userId)
  db.update(users).set({ lbSignaTure: data }).where(eq(users.id, user.id)).run()
  await deletePapers(user.id)
})
