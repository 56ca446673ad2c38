import { expect, test, vi } from 'vitest'
import { people } from '../../../server/seed/people'
import { calm, fails, front, open, refusal, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { updateVehicleInfo } from '../../api/user'
import { vehicleDetails } from '../../api/vehicle'
import { actionSheet, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { useStore } from '../../store'

const item = (select: string, config_name: string) => ({ select, config_name })

test('an owner changes what the motorcycle has, whatever its list holds', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const configure = JSON.stringify([item('请选择', 'ABS系统'), item('有', '护杠')])
  await open('pageA/carSet/carSet', { id: '2010', configure, carInfo: 'null', update: 'true' }, { as: people.owner })
  actionSheet.answers(0, 1, undefined)
  await tap('ABS系统')
  await tap('护杠')
  await tap('护杠')
  await type('请输入您的车辆详细配置信息', '高风挡')
  fails(updateVehicleInfo, refusal('内容包含敏感词'))
  await tap('确定')
  fails(updateVehicleInfo)
  await tap('确定')
  expect(toast.asked).toEqual([['内容包含敏感词'], ['修改成功']])
  expect(sentTo(updateVehicleInfo)[1]).toEqual({
    id: '2010', lb_rent_day: '', lb_daily_limit_distance: '', lb_vehicle_other_configuration: '高风挡',
    lb_vehicle_configuration: JSON.stringify([item('有', 'ABS系统'), item('无', '护杠')]),
  })
})

test('an owner takes the text out again', async () => {
  for (const [carInfo, text] of [['', '高风挡'], ['高风挡', '']] as const) {
    await open('pageA/carSet/carSet', { id: '2010', carInfo, update: 'true' }, { as: people.owner })
    await type('请输入您的车辆详细配置信息', text)
    await tap('确定')
    expect((await vehicleDetails({ vehicleId: '2010' })).result.lb_vehicle_other_configuration).toBe(text)
  }
})

test('for a new motorcycle the follow-up page finds it in the store; what is given up on the way stays out', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  const openNew = async () => {
    void openPage('pageA/carSet/carSet')
    await calm()
  }
  await openNew()
  actionSheet.answers(0)
  await tap('ABS系统')
  await tap('确定')
  expect(shownPage()).toBe('pages/mine/mine')
  expect(useStore().setCarSet).toMatchObject({ configList: { length: 15, 0: item('有', 'ABS系统'), 1: item('请选择', '手机支架') }, carInfo: '' })
  await openNew()
  expect(front().textContent).toContain('有 ABS系统')
  actionSheet.answers(1)
  await tap('ABS系统')
  expect(useStore().setCarSet).toMatchObject({ configList: { 0: item('有', 'ABS系统') } })
})
