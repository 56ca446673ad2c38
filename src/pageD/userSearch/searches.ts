import {
  delPartCar, delPartUser, insertPartCar, insertPartUser, selectPartCarList, selectPartUserList,
} from '../../api/partner'
import { stored } from '../../platform/storage'
import { accepted } from '../../shared/reply'

const partnerid = () => stored('partnerId') ?? ''
const quiet = { quiet: true }

/** A partner's search among the invited users, and among their vehicles. Each has a history of its own. */
const searches = {
  users: {
    hint: '姓名/身份证号码/手机号码',
    history: async () => (await accepted(selectPartUserList({ partnerid: partnerid() }), quiet))?.result?.map(({ historyname }) => historyname),
    add: (historyname: string) => accepted(insertPartUser({ partnerid: partnerid(), historyname }), quiet),
    remove: () => accepted(delPartUser({ partnerid: partnerid() }), quiet),
  },
  vehicles: {
    hint: '车牌号/车辆名称/车主姓名',
    history: async () => (await accepted(selectPartCarList({ partnerid: partnerid() }), quiet))?.result?.map(({ historycar }) => historycar),
    add: (historycar: string) => accepted(insertPartCar({ partnerid: partnerid(), historycar }), quiet),
    remove: () => accepted(delPartCar({ partnerid: partnerid() }), quiet),
  },
}

export const searchOf = (type: string | undefined) => searches[type === '1' ? 'users' : 'vehicles']
