import { beforeEach, expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { orderIn } from '../../../server/seed/orders'
import { orderBy } from '../../../server/orders/step'
import { overtimeAndOutrange, ownerConsentReturnVehicle, takeVehicleConfirmorderId } from '../../api/order'
import { choose, confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage } from '../../platform/pages'

const photo = '/uploads/1.webp'
const toasts = () => toast.asked.map(([text]) => text)

async function addPictures(list: string, count = 1) {
  const section = screen().getByText(list).closest('section')!
  choosePictures.answers(Array.from({ length: count }, (_, n) => new File(['.'], `${n}.png`)))
  await tap(section.querySelector<HTMLElement>('[aria-label="添加照片"]')!)
}

const upload = { path: '/UploadFile/uploadFile' }
const isStored = { body: { code: 200, message: '', result: photo } }
beforeEach(() => fails(upload, isStored))

const pickUp = async (equipment: string) => {
  await open('pages/order/order', {}, { as: people.rider })
  void openPage('pageB/order/confirmCar', { orderId: orderIn(24), equipment })
  await calm()
}

test('the pick-up needs a reading that is a number and its photo, sends what was seen, and leads back', async () => {
  await pickUp('2')
  for (const reading of ['', '12km']) {
    await type('请输入里程数', reading)
    await tap('确认取车')
  }
  await type('请输入里程数', '0120')
  await tap('确认取车')
  expect(toasts()).toEqual(['请输入里程数', '请输入里程数', '请上传照片'])

  await addPictures('上传里程照片:')
  fails(upload, 'offline')
  await addPictures('上传装备损伤照片:', 2)
  await tap('确认取车')
  expect(toasts().slice(-2)).toEqual(['上传失败', '还有照片未上传，请点击重试'])
  fails(upload, isStored)
  await tap('点击重试')
  confirm.answers(false, true, true)
  await tap('确认取车')
  fails(takeVehicleConfirmorderId, refusal('订单状态已变更', 506))
  await tap('确认取车')
  expect(toasts().at(-1)).toBe('订单状态已变更')
  fails(takeVehicleConfirmorderId)

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('确认取车')
  const sent = { orderId: orderIn(24), oldMileageNum: '120', oldMileageNumImg: photo, renterEquipmentImg: `${photo},${photo}` }
  expect(sentTo(takeVehicleConfirmorderId)).toEqual([sent, sent])
  expect(orderBy(orderIn(24))).toMatchObject({ lbStatus: 9, lbRenterVehicleMileage: 120 })
  vi.advanceTimersByTime(1500)
  await calm()
  expect(shownPage()).toBe('pages/order/order')
})

test('a phone that reloads the app for its camera loses no notes', async () => {
  await pickUp('1')
  expect(front().textContent).not.toContain('装备')
  await type('请输入里程数', '6200')
  await addPictures('上传里程照片:')
  await reload()
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入里程数').value).toBe('6200')
  expect(screen().getByLabelText('查看第1张')).toBeTruthy()
})

const refund = '同意还车，同意退押'
const keep = '同意还车，暂不退押金'

test.each<[what: string, button: string, reading: string, confirmed: boolean[], charged: boolean | undefined, sent: object | undefined]>([
  ['no fee: the deposit goes back after a last question', refund, '6300', [true, true, true], undefined, { status: '1' }],
  ['… which can stop it', refund, '6300', [true, true, false], undefined, undefined],
  ['no fee, and the deposit is kept', keep, '6300', [true, true], undefined, { status: '1', type: '1' }],
  ['a fee that is charged', refund, '9999.5', [true, true], true, { status: '0' }],
  ['a fee that is waived, and the deposit is kept', keep, '9999.5', [true, true], false, { status: '1', type: '1' }],
  ['a fee, and the owner wants to think', refund, '9999.5', [true, true], undefined, undefined],
])('%s', async (_, button, reading, confirmed, charged, decision) => {
  await open('pageB/agreeReturn/agreeReturn', { orderId: orderIn(10), equipment: '2' }, { as: people.owner })
  await type('请输入里程数', reading)
  await addPictures('上传里程照片:')
  confirm.answers(...confirmed)
  choose.answers(charged)
  fails(ownerConsentReturnVehicle, refusal('下次再说'))
  await tap(button)
  const seen = { orderId: orderIn(10), userId: people.owner, lbOwnerMileageImg: photo, returnMileageNum: reading }
  expect(sentTo(overtimeAndOutrange)).toEqual([seen])
  expect(sentTo(ownerConsentReturnVehicle)).toEqual(decision ? [{ ...seen, ...decision }] : [])
  expect(confirm.asked).toHaveLength(confirmed.length)
  expect(choose.asked.map(([{ text }]) => text)).toEqual(reading === '6300' ? [] : [expect.stringMatching(/^本订单超里程[\d.]+公里,产生超程费[\d.]+元，是否扣除超程费？$/)])
})

test.each([null, { type: null, liyou: null, money: null }])('a check that brings %j has found no fee', async result => {
  await open('pageB/agreeReturn/agreeReturn', { orderId: orderIn(10) }, { as: people.owner })
  await type('请输入里程数', '6300')
  await addPictures('上传里程照片:')
  fails(overtimeAndOutrange, { body: { code: 200, message: '', result } })
  confirm.answers(true, true, false)
  await tap(refund)
  expect([confirm.asked.length, choose.asked]).toEqual([3, []])
})

test('a fee above the deposit must be paid first: the owner reads how much, and sees the order in the list', async () => {
  await open('pageB/agreeReturn/agreeReturn', { orderId: orderIn(10) }, { as: people.owner })
  await type('请输入里程数', '99999')
  await addPictures('上传里程照片:')
  await addPictures('上传车辆损伤照片:', 15)
  await tap(screen().getAllByLabelText('添加照片').at(-1)!)
  expect(toasts()).toEqual(['最多只能上传15张图片'])
  confirm.answers(true, true)
  choose.answers(true)
  await tap(refund)
  expect(confirm.asked.at(-1)![0]).toMatchObject({ title: '补缴提示', text: expect.stringContaining('元') as string })
  expect(shownPage()).toBe('pages/order/order')
  expect(orderBy(orderIn(10)).lbStatus).toBe(20)
})
