import { expect, test, vi } from 'vitest'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { carRidingEquipment, deleteEquipment, insertEquipment, selectEquipmentById, updateEquipment } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { viewPictures } from '../../platform/media'
import { goBack, openPage } from '../../platform/pages'
import { refusedGear } from '../../shared/vehicles/ridingGear'
import { useStore } from '../../store'

const photo = (name: string) => `/uploads/${name}.webp`
const helmet = { equipmentName: '全盔', equipmentRent: '20', equipmentBrand: '屿风', equipmentSize: 'L', equipmentImg: [photo('a')] }
const gearOf = async (vehicleId: string) => (await carRidingEquipment({ vehicleId })).result ?? []
const told = () => toast.asked.at(-1)?.[0]

test('renters read what gear there is and look at its photos', async () => {
  await open('pageA/cyclyEquipList/cyclyEquipList', { id: bikes.full, role: 'false' })
  expect(front().textContent).toMatch(/装备名称\s*全盔\s*装备租金\s*20\s*元\/天\s*装备品牌\s*屿风\s*装备尺码\s*L/)
  expect(front().querySelectorAll('input')).toHaveLength(0)
  expect(screen().queryAllByRole('button').map(button => button.textContent).filter(Boolean)).toEqual([])
  viewPictures.answers(undefined)
  await tap(screen().getAllByLabelText('查看第1张')[1]!)
  expect(viewPictures.asked).toEqual([[['/pictures/gear-gloves.webp'], 0]])
})

test.each([
  [{ equipmentImg: [], equipmentRent: '' }, '请上传装备图片'],
  [{ equipmentRent: ' ', equipmentName: '' }, '请上传装备租金'],
  [{ equipmentRent: '1.2.3' }, '请输入正确的装备租金'],
  [{ equipmentName: ' ', equipmentSize: '' }, '请上传装备名称'],
  [{ equipmentSize: '', equipmentBrand: '' }, '请上传装备尺码'],
  [{ equipmentBrand: '' }, '请上传装备品牌'],
  [{ equipmentBrand: '屿'.repeat(100_000) }, '装备信息不能超过50字'],
  [{ equipmentRent: '0' }, undefined],
])('gear with %j: %s', (changes, refused) => expect(refusedGear({ ...helmet, ...changes })).toBe(refused))

test('an owner adds, changes and takes away gear', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const id = '2010'
  await open('pageA/cyclyEquipList/cyclyEquipList', { id }, { as: people.owner })
  expect(front().textContent).toContain('暂无数据')
  await tap('添加装备栏')
  expect(shownPage()).toBe('pageA/cyclyEquip/cyclyEquip')
  await tap('确定')
  expect(told()).toBe('请上传装备图片')

  const sent = {
    vehicleId: id, equipmentNameArr: ['全盔', '手套'], equipmentRentArr: ['20', '8'], equipmentSizeArr: ['L', 'M'], equipmentBrandArr: ['屿风', '鹿野'],
    equipmentImgArr: `${photo('a')},${photo('b')};${photo('c')}`,
  }
  await insertEquipment(sent)
  await insertEquipment(sent) // because the first answer was lost
  expect(await gearOf(id)).toMatchObject([
    { equipmentName: '全盔', equipmentRent: 20, equipmentBrand: '屿风', equipmentSize: 'L', equipmentImg: `${photo('a')},${photo('b')}` },
    { equipmentName: '手套', equipmentImg: photo('c') },
  ])
  await goBack()
  await calm()

  await tap(screen().getAllByText('装备名称')[1]!)
  expect(shownPage()).toBe('pageA/updateCycly/updateCycly')
  await type('请输入装备租金', '12.5')
  await tap('修改')
  expect([told(), sentTo(updateEquipment)]).toEqual(['修改成功', [expect.objectContaining({ vehicleId: id, lbRidingEquipmentName: '手套', lbRidingEquipmentImg: photo('c') })]])
  await goBack()
  await calm()
  expect(screen().getAllByText('12.5')).toHaveLength(1)

  confirm.answers(false, true, true)
  const remove = () => tap(screen().getAllByText('删除该装备')[0]!)
  await remove()
  fails(deleteEquipment, refusal('请稍后再试'))
  await remove()
  expect([told(), (await gearOf(id)).length]).toEqual(['请稍后再试', 2])
  fails(deleteEquipment)
  await remove()
  expect([told(), (await gearOf(id)).map(item => item.equipmentName)]).toEqual(['删除成功', ['手套']])
})

test('for a new motorcycle the follow-up page finds the gear in the store, without the rows left empty', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  useStore().SET_CAREQUIPMENT([helmet])
  void openPage('pageA/cyclyEquip/cyclyEquip')
  await calm()
  await tap('添加装备栏')
  await tap('确定')
  expect([shownPage(), useStore().carEquipment]).toEqual(['pages/mine/mine', [helmet]])
})

test('gear belongs to the owner of its own motorcycle, whatever a request says', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  const { id } = (await gearOf(bikes.full))[0]!
  const change = { lbRidingEquipmentName: '半盔', lbRidingEquipmentRent: '1', lbRidingEquipmentBrand: 'x', lbRidingEquipmentSize: 'x', lbRidingEquipmentImg: [photo('a')] }
  const replies = await Promise.all([updateEquipment({ id, vehicleId: '2010', ...change }), deleteEquipment({ id }), selectEquipmentById({ id })])
  expect(replies.map(reply => reply.message)).toEqual(Array(3).fill('无权查看或操作'))
})
