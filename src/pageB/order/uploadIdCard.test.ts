/*
 * Drives the page where pictures of an ID card and a driving licence are handed in, through its
 * buttons and fields, and compares what goes to idcertificates with the user's row in the
 * database. The page is opened on top of a motorcycle's page, so a success shows as a return to
 * the page below. Answers for the picture chooser, dialogs and pickers are queued before the tap
 * that asks for them. settings.papers decides what the papers are taken to say; it is shared by
 * the tests and has to be reset after each one.
 */
import { eq } from 'drizzle-orm'
import sharp from 'sharp'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { calm, fails, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { settings } from '../../../server/settings'
import { users } from '../../../server/tables'
import { idcertificates } from '../../api/user'
import { pickDate } from '../../platform/datePicker'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

/**
 * The licence text is both the name of its upload button and the toast shown when that picture is
 * missing.
 */
const [idCard, licence] = ['请上传身份证正面', '请上传驾驶证照片']
const profile = () => db.select().from(users).where(eq(users.id, people.paperless)).get()!
const lastToast = () => toast.asked.at(-1)?.[0]

/**
 * A real PNG, encoded once when the module loads; new Uint8Array(photo) copies its bytes for each
 * File.
 */
const photo = await sharp({ create: { width: 90, height: 70, channels: 3, background: '#a33' } }).png().toBuffer()

async function choose(...papers: string[]) {
  for (const paper of papers) {
    choosePictures.answers([new File([new Uint8Array(photo)], 'paper.png', { type: 'image/png' })])
    await tap(screen().getByRole('button', { name: paper }))
  }
}

beforeEach(async () => {
  await open('pageA/carDetail/carDetail', { vehicleId: '2003' }, { as: people.paperless })
  void openPage('pageB/order/uploadIdCard')
  await calm()
})
afterEach(() => { settings.papers = undefined })

// The second fault has a body that says 200 under an HTTP status of 500, so a page that read only
// the body would take x.png as uploaded. The third reports success but has no address to keep.
test.each([
  ['no network', 'offline'],
  ['an error that looks like a reply', { status: 500, body: { code: 200, message: '', result: '/uploads/x.png' } }],
  ['a reply without an address', { body: { code: 200, message: '' } }],
] as const)('%s fails an upload, and its slot is free again', async (_, fault) => {
  fails({ path: '/UploadFile/uploadFileWatermark' }, fault)
  await choose(idCard)
  expect(lastToast()).toBe('上传失败')
  await tap('确认提交')
  expect(sentTo(idcertificates)).toEqual([{ userId: people.paperless, idCardUrl: '', drivingLicenceImg: '' }])
  // This needs no expect: getByRole in choose() throws unless the button of the empty slot is
  // back.
  await choose(idCard)
})

test('a picture that is taken away is not sent; both papers lead back to the motorcycle', async () => {
  await choose(idCard, licence)
  // The second delete button belongs to the licence, so the ID card stays and only the licence is
  // chosen again below.
  await tap(screen().getAllByLabelText('删除照片')[1]!)
  await tap('确认提交')
  expect(lastToast()).toBe('请上传驾驶证照片')
  await choose(licence)
  await tap('确认提交')
  expect(shownPage()).toBe('pageA/carDetail/carDetail')
  const { idCardUrl, drivingLicenceImg } = sentTo(idcertificates).at(-1)!
  expect(profile()).toMatchObject({ lbIdCardUrl: idCardUrl, lbDrivingLicenceImg: drivingLicenceImg })
})

test.each([
  ['otherName', '您的证件姓名与实人认证姓名', 'lbName'],
  ['otherNumber', '您证件的身份证号与实人认证身份证号', 'lbIdCard'],
] as const)('papers of somebody else are refused: %s', async (papers, start, field) => {
  settings.papers = papers
  confirm.answers(true)
  await choose(idCard, licence)
  await tap('确认提交')
  expect(confirm.asked[0]?.[0].text).toBe(`${start}${profile()[field]}不相符，请您核对证件后重新上传照片！`)
  expect(shownPage()).toBe('pageB/order/uploadIdCard')
})

test('what cannot be read is typed, and must be the verified name and number', async () => {
  settings.papers = 'unreadable'
  // Read before anything is sent, so that the refused attempt can be shown to have left the stored
  // picture alone.
  const { lbIdCard, lbIdCardUrl } = profile()
  await choose(idCard, licence)
  // The first answer is for the dialog that leads to the form, the second for the failure dialog
  // further down, confirm.asked[1].
  confirm.answers(true, true)
  await tap('确认提交')
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入姓名').value).toBe('唐宁')

  await tap('确认提交')
  expect(screen().getByText('请选择性别')).toBeTruthy()
  // The check digit is wrong: the weighted sum of the first 17 digits is 166, which leaves 1
  // modulo 11 and calls for a final 0, not 1. The form stops it, so the count of requests stays at
  // one.
  await type('请输入身份证号', '110101199003070071')
  await tap('确认提交')
  expect(screen().getByText('身份证号格式错误')).toBeTruthy()
  expect(sentTo(idcertificates)).toHaveLength(1)

  pickColumns.answers([1])
  await tap(screen().getByPlaceholderText('请选择性别'))
  // Months count from 0, so this is 1 June 2021, sent as 20210601. Likewise the picker's index 1
  // is sent as gender '3'.
  pickDate.answers(new Date(2021, 5, 1))
  await tap(screen().getByPlaceholderText('请选择初次领证日期'))
  await type('请输入准驾车型', 'E')
  // Here the check digit fits (sum 168, remainder 3, final 9), so the format passes and the
  // refusal is about it not being the verified number.
  await type('请输入身份证号', '110101199003070089')
  await tap('确认提交')
  expect(confirm.asked[1]?.[0].title).toBe('失败提示')
  expect(profile().lbIdCardUrl).toBe(lbIdCardUrl)

  await type('请输入身份证号', lbIdCard!)
  await tap('确认提交')
  expect(sentTo(idcertificates).at(-1)).toMatchObject({ id_number: lbIdCard, gender: '3', gender_name: '女', vehicle_type: 'E', issue_date: '20210601' })
  expect(shownPage()).toBe('pageA/carDetail/carDetail')
})

test('a gender that was recognised isn’t asked for again, though its name is missing', async () => {
  const read = { name: '唐宁', id_number: profile().lbIdCard, gender: 3, vehicle_type: 'E', issue_date: '20210601' }
  fails(idcertificates, { body: { code: 500, code1: 'manual_input', message: '证件信息识别失败，请手动填写', result: read } })
  await choose(idCard, licence)
  confirm.answers(true, false)
  await tap('确认提交')
  await tap('确认提交')
  // The empty object matches whatever the first request held, but the array still demands exactly
  // two requests. The number 3 that was read goes out as the string '3'.
  expect(sentTo(idcertificates)).toMatchObject([{}, { gender: '3', issue_date: '20210601' }])
})

test('pictures that the rider has not stored here are no papers', async () => {
  // Neither address belongs to the paperless user: one carries another user's id, the other lies
  // outside /uploads/. The API is called directly, since the page would send what its own uploads
  // returned.
  const pictures = { idCardUrl: `/uploads/papers-${people.rider}-1.png`, drivingLicenceImg: '/pictures/paper-licence.webp' }
  expect(await idcertificates({ userId: people.paperless, ...pictures })).toMatchObject({ code: 500, message: '照片已失效，请重新上传' })
})
