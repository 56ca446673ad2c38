import { expect, test, vi } from 'vitest'
import { replyKeys } from '../../scripts/replyKeys'
import listed from '../request/replyKeys.txt?raw'
import * as chat from './chat'
import * as circle from './circle'
import { useClients, type Endpoint, type HttpReply, type Reply } from './endpoint'
import * as home from './home'
import * as vehicleList from './vehicleList'

type Declared = Endpoint<never, unknown>

const modules = import.meta.glob<Record<string, Declared>>(['./*.ts', '!./*.test.ts', '!./endpoint.ts'], { eager: true })
const all = Object.values(modules).flatMap(module => Object.entries(module))

test('every path is below its client and has one name, but for the known pairs', () => {
  const names = new Map<string, Set<string>>()
  for (const [name, { path }] of all) names.set(path, (names.get(path) ?? new Set()).add(name))
  expect([...names.keys()].filter(path => !/^(\/:?[\w.-]+)+$/.test(path))).toEqual([])
  expect([...names.values()].filter(({ size }) => size > 1).map(pair => [...pair].sort().join()).sort()).toEqual([
    'addmycarelist,insertNewVehicle', 'hotCircle,selectHotCircleList', 'myJoinCircle,selectUserApplyList', 'userInfo,userInfos',
  ])
})

test('what replies are read by is that of the catalogue', () => {
  expect(listed.trim().split(/\r?\n/), '`npm run keys` writes src/request/replyKeys.txt anew').toEqual(replyKeys())
})

// Names whose path is not what one would expect.
test.each(Object.entries({
  updateCar: '/lbVehicle/editVehicle',
  authentication: '/lbUser/realNameAuthentication',
  selectVehicleSeries: '/lbVehicle/selectVehicleType',
  mycarelist: '/lbVehicle/selectmycar',
  upmycarelist: '/lbVehicle/vehicleshelves',
  dupmycarelist: '/lbVehicle/carshelf',
  insertAnswerCommentGiveLike: '/lbCircleTopicComment/insertAnswerCommentGiveLike',
  selectMutuallyList: '/lbUser/selectMutuallyList',
  addDynamic: '/lbCircleDynamic/insertCircleDynamic',
  readMsgId: '/LbMessage/readOnly',
  selectByMerchantIdService: '/lbMerchantService/selectByMerchantId',
  selectByMerchantId: '/lbMerchantEmployee/selectByMerchantId',
  withdrawal: '/lbOwnerEarnings/insertOwnerWithdrawalInfo',
  record: '/lbOwnerEarnings/selectOwnerWithdrawalList',
  queryDefaultAddressByUserId: '/scAddress/queryDefaultAddressByUserId',
  updateAdderssById: '/scAddress/updateAdderssById',
  giveLikeOrCancelGiveLikeProductCommentLike: '/scProductCommentLike/giveLikeOrCancelGiveLikeProductCommentLike',
  takeVehicleConfirmorderId: '/lbOrder/takeVehicleConfirm',
  refuseCars: '/lbOrder/ownerRefuseReturnVehicle',
  insertImRepor: '/lbVehicleImReport/insertImReport',
  addActive: '/lbCyclingActivities/releaseActivities',
  formFirst: '/lbActivityApplicationForm/form',
  selectReportList: '/lbFriendsCircle/selectReportList',
}))('%s reaches %s', (name, path) => {
  expect(new Set(all.filter(([other]) => other === name).map(([, endpoint]) => endpoint.path))).toEqual(new Set([path]))
})

test('brands of the circles and of the vehicle lists share only their name', () => {
  expect([circle.selectVehicleBrand.path, vehicleList.selectVehicleBrand.path])
    .toEqual(['/lbFriendsCircle/selectVehicleBrand', '/lbVehicle/selectVehicleBrand'])
})

test('values of the path stand in the path, and a call without parameters sends none', async () => {
  const main = vi.fn(async () => ({}) as Reply<unknown>)
  const talk = vi.fn(async () => ({}) as HttpReply<unknown>)
  useClients({ main, talk })
  await chat.getChatRoomListNew(1, { UUID: 'mt7' })
  await chat.selRoomMessageHistory('12', 3, { UUID: 'mt7' })
  await chat.callback(2, 345, 'mt7')
  await home.getAdList()
  await circle.selectCarModelList()
  expect(talk.mock.calls).toEqual([
    ['POST', '/KvtChatServer/api/chatRoom/getChatRoomListNew/1/10', { UUID: 'mt7' }],
    ['POST', '/KvtChatServer/api/chatRoomMessage/selRoomMessageHistory/12/3/5', { UUID: 'mt7' }],
    ['POST', '/KvtChatServer/api/message/callback/2/345/mt7', {}],
    ['GET', expect.stringMatching(/^\/[\w-]+\/v2\/vehicle\/home\/ad-list$/), {}],
  ])
  expect(main.mock.calls).toEqual([['POST', '/lbFriendsCircle/selectCarModelList', {}]])
})
