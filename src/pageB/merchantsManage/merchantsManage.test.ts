import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { branchId, people } from '../../../server/seed'
import { merchants } from '../../../server/tables'
import { addEmployee, addMerchant, joinMerchant, selectMerchantNumber } from '../../api/merchant'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage, pressBack } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const numberOf = (id: string) => db.select().from(merchants).where(eq(merchants.id, id)).get()!.merchantNumber!

/** From the mine tab, which opens the entry page for whoever has no merchant. */
async function enter(button: string, as: string = people.rider) {
  await open('pages/mine/mine', {}, { as })
  await tap('商家管理')
  await tap(button)
}

async function later(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await calm()
  vi.useRealTimers()
}

test('an application needs names and both pictures; then the entry page is left, too', async () => {
  await enter('创建商户')
  await tap('立即申请')
  await type('请输入您的商家名称', '花溪摩托')
  await tap('立即申请')
  await type('请输入您的姓名', '林远')
  await tap('立即申请')
  for (const [n, slot] of ['门头店照片', '营业执照'].entries()) {
    for (const address of [`/uploads/old${n}.jpeg`, `/uploads/${n}.jpeg`]) {
      fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: address } })
      choosePictures.answers([new File(['.'], `${n}.png`)])
      await tap(screen().getByRole('group', { name: slot }).querySelector<HTMLElement>('.add')!)
    }
    if (!n) await tap('立即申请')
  }
  expect(toast.asked.map(([text]) => text)).toEqual(['商家名称必填', '拥有人姓名必填', '门头店照片必填', '营业执照必填'])
  expect(sentTo(addMerchant)).toEqual([])

  await tap('多店管理')
  await tap('单店管理')
  confirm.answers(true)
  await tap('立即申请')
  expect(sentTo(addMerchant)).toEqual([{
    merchantName: '花溪摩托', ownerName: '林远', merchantId: '0', merchantType: '1', shopPhoto: '/uploads/0.jpeg', businessLicense: '/uploads/1.jpeg', userId: people.rider,
  }])
  await expect.poll(shownPage).toBe('pages/mine/mine')
})

test('the number of a single store leads right into it', async () => {
  await enter('加入商户')
  await tap('申请加入')
  expect(toast.asked).toEqual([['查无此商户', { icon: 'success' }]])
  await type('请输入要加入的商户号', numberOf('502'))
  confirm.answers(false, true)
  await tap('申请加入')
  expect([confirm.asked[0]![0].text, sentTo(joinMerchant)]).toEqual(['您申请加入[浦江骑行]', []])
  vi.useFakeTimers()
  await tap('申请加入')
  expect(sentTo(joinMerchant)).toHaveLength(1)
  await later(1500)
  expect(shownPage()).toBe('pages/mine/mine')
})

test('a merchant with several stores asks for one of them', async () => {
  await enter('加入商户')
  await type('请输入要加入的商户号', numberOf('501'))
  await tap('申请加入')
  expect(confirm.asked).toEqual([])
  expect(front().textContent).toContain('北川机车俱乐部A级商家')
  confirm.answers(true)
  await tap('立即加入')
  expect(toast.asked).toEqual([['请选择店铺']])

  pickColumns.answers([1])
  await tap('选择分店')
  expect(pickColumns.asked[0]![0].columns).toEqual([['北川机车俱乐部', '北川机车俱乐部-通州店']])
  confirm.answers(true)
  vi.useFakeTimers()
  await tap('立即加入')
  expect(confirm.asked.at(-1)![0].text).toBe('您申请加入[北川机车俱乐部-通州店]')
  expect(sentTo(addEmployee).at(-1)).toEqual({ merchantId: branchId, userId: people.rider })
  await later(1500)
  expect(shownPage()).toBe('pages/mine/mine')
})

test('whoever has left before the merchant is found is asked nothing more', async () => {
  for (const store of ['501', '502']) {
    await enter('加入商户')
    await type('请输入要加入的商户号', numberOf(store))
    screen().getByText('申请加入').click()
    pressBack()
    await calm()
    expect([shownPage(), sentTo(selectMerchantNumber).length, confirm.asked]).toEqual(['pageB/merchantsManage/merchantsManage', 1, []])
  }
})

test('whoever has no verified name is led to where it is given; any other refusal is only read', async () => {
  await enter('加入商户', people.unverified)
  vi.useFakeTimers()
  await tap('申请加入')
  expect(toast.asked).toEqual([['您未进行实名认证，请实名认证之后再创建/加入商家']])
  await later(1500)
  expect(openPage.asked.at(-1)).toEqual(['pageA/map/attestationId'])

  await enter('加入商户')
  fails(selectMerchantNumber, { body: { code: 600, message: '暂停加入', result: null } })
  vi.useFakeTimers()
  await tap('申请加入')
  await later(1500)
  expect(shownPage()).toBe('pageB/joinMerchants/joinMerchants')
})
