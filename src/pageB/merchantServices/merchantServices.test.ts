import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { addService, selectByMerchantIdService, updateService } from '../../api/merchant'
import { merchantIntroduce } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'
import { pressBack } from '../../platform/pages'
import { fixedServices } from '../../shared/merchants/fixedServices'

const look = (id = '501', as: string = people.merchantA) => open('pageB/merchantServices/merchantServices', { id }, { as })
const ticks = () => [...front().querySelectorAll<HTMLInputElement>('.tick')].map(({ checked }) => checked)
/** The merchant's own services, as the page in front shows them. */
const own = () => shownPage() === 'pageB/addService/addService'
  ? screen().queryAllByPlaceholderText<HTMLInputElement>('请输入服务名称').map(({ value }) => value)
  : [...front().querySelectorAll('label span')].slice(fixedServices.length).map(name => name.textContent)
const offered = async () => (await merchantIntroduce({ merchantId: '501' })).result.serviceNum
async function back() {
  await pressBack()
  await calm()
}
/** Into the last row. */
async function write(name: string, text: string) {
  fireEvent.input(screen().getAllByPlaceholderText('请输入服务名称').at(-1)!, { target: { value: name } })
  fireEvent.input(screen().getAllByPlaceholderText('请在此输入您的服务内容详情~').at(-1)!, { target: { value: text } })
  await calm()
}

test('a merchant’s first save stores the platform’s four, whatever is ticked; the next one replaces them', async () => {
  await look('503', people.merchantC)
  expect(ticks()).toEqual([false, false, false, false])
  await tap('确认保存')
  const sent = fixedServices.map(({ serviceName, serviceIntroduce }) => ({ serviceName, serviceType: 1, servicecIntroduce: serviceIntroduce }))
  expect(sentTo(addService)).toEqual([{ merchantId: '503', mapList: JSON.stringify(sent) }])

  await look('503', people.merchantC)
  expect(ticks()).toEqual([true, true, true, true])
  await tap('确认保存')
  expect([sentTo(addService), sentTo(updateService).length, toast.asked.at(-1)]).toEqual([[], 1, ['操作成功']])
})

test('its own services are written on a page of their own, and riders see those on offer once they are saved', async () => {
  await look()
  expect([own(), ticks().slice(4), await offered()]).toEqual([['夜间取还车', '机场接送'], [true, false], 5])
  await tap('去添加')
  await tap('添加服务栏')
  await write('路书', ' ')
  await tap('添加服务栏')
  expect([own(), toast.asked.at(-1)]).toEqual([['夜间取还车', '机场接送', '路书'], ['请先将内容填写完整']])
  await write('路书', '一本')
  await tap('添加服务栏')
  await write('写了一半', '')
  await back()
  expect([own(), ticks().slice(4)]).toEqual([['夜间取还车', '机场接送', '路书'], [true, false, true]])

  await tap(screen().getAllByRole('checkbox').at(-1)!)
  await tap('去添加')
  await tap(screen().getAllByLabelText('删除')[0]!)
  await back()
  expect([own(), ticks().slice(4), await offered()]).toEqual([['机场接送', '路书'], [false, false], 5])
  await tap('确认保存')
  expect(await offered()).toBe(4)

  await look()
  expect(own()).toEqual(['机场接送', '路书'])
  await tap('去添加')
  for (const button of screen().getAllByLabelText('删除').reverse()) await tap(button)
  await back()
  expect(own()).toEqual([])
  await look()
  expect(own(), 'given up without saving').toEqual(['机场接送', '路书'])
})

test('what is typed while the phone reloads the app is handed over, too', async () => {
  await look()
  await tap(screen().getAllByRole('checkbox')[0]!)
  await tap('去添加')
  await tap('添加服务栏')
  await write('路书', '一本')
  await reload()
  await back()
  expect([shownPage(), own(), ticks()[0]]).toEqual(['pageB/merchantServices/merchantServices', ['夜间取还车', '机场接送', '路书'], false])
})

test('nothing can be saved or handed over before the services have come', async () => {
  fails(selectByMerchantIdService, refusal('系统繁忙'))
  await look()
  expect(screen().queryByText('确认保存')).toBeNull()
  fails(selectByMerchantIdService)
  await tap('重试')
  fails(selectByMerchantIdService, 'offline')
  await tap('去添加')
  await back()
  expect(own()).toEqual(['夜间取还车', '机场接送'])
})

test.each([['a branch’s principal', people.principal, '501'], ['a stranger', people.merchantB, '501'], ['a branch', people.principal, '511']])(
  'services are for the merchant’s owner: %s', async (_, as, merchantId) => {
    await look(merchantId, as)
    const replies = [await selectByMerchantIdService({ merchantId }), await addService({ merchantId, mapList: '[]' }), await updateService({ merchantId, mapList: '[]' })]
    expect(replies.map(({ code }) => code)).toEqual([500, 500, 500])
  })
