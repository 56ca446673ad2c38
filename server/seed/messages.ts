import { chatUserId, group } from '../../src/shared/chat/chatFrames'
import { fromNow, minute } from '../time'
import { chatMessages, chatRoomMembers, chatRooms, systemMessages } from '../tables'
import { people, type Person } from './people'
import { day, insert, picture } from './tools'

const notices: [to: Person, type: number, title: string, text: string, read: 1 | 2][] = [
  ['rider', 16, '欢迎加入Quelmar', '完成实名认证后就可以租车了', 1],
  ['rider', 17, '雨季骑行提醒', '雨天路滑，请降低车速，保持车距', 2],
  ['rider', 18, '新的报名', '东哥跑单中报名了您的活动（晚饭后，去官厅水库看星星）', 2],
  ['rider', 30, '新的关注', '老陈的车库 关注了你', 2],
  ['owner', 16, '车辆审核通过', '您的爱车已经上架，祝您早日开单', 2],
  ['owner', 30, '新的关注', '远方有风 关注了你', 2],
]

const uuid = (who: Person) => chatUserId(people[who])

type Said = [speaker: Person, type: 'text' | 'img' | 'card', content: string]

interface Talk {
  members: Person[]
  /** Of a group: its own name and picture */
  face?: { chatRoomName: string; chatRoomImg: string }
  said: Said[]
  /** How many of the messages somebody has read who hasn't read them all */
  read: Partial<Record<Person, number>>
}

const talks: Talk[] = [
  {
    members: ['rider', 'owner'], read: { rider: 4 },
    said: [
      ['rider', 'card', JSON.stringify({ id: '2003', img: picture('moto-adventure-orange-3'), name: '鹿野 X500 落日橙', price: 238 })],
      ['rider', 'text', '老陈你好，这台周末能租吗？想去一趟坝上。'],
      ['owner', 'text', '能，周五晚上就可以来取，我把边箱给你装上。'],
      ['rider', 'text', '太好了！轮胎走砂石路没问题吧？'],
      ['owner', 'text', '放心，上个月刚换的全地形胎。'],
      ['owner', 'text', '记得带件厚衣服，那边晚上只有五六度。'],
    ],
  },
  {
    members: ['courier', 'owner'], read: { owner: 1 },
    said: [['owner', 'text', '昨天的头盔落在尾箱里了，我给你收着。'], ['courier', 'text', '谢谢陈哥，下班过去拿！']],
  },
  {
    members: ['merchantA', 'rider', 'owner', 'courier'], face: { chatRoomName: '周末骑行：妙峰山', chatRoomImg: picture('scene-2') },
    read: { rider: 2, owner: 1, courier: 1 },
    said: [
      ['merchantA', 'text', '周六早上七点，妙峰山脚下集合，新手走前面，老手压后。'],
      ['rider', 'text', '收到，我六点半到，路上可以捎两杯豆浆。'],
      ['merchantA', 'img', picture('scene-2')],
      ['courier', 'text', '上次的弯道照片太帅了，这回我也带相机！'],
    ],
  },
]

export function seedMessages() {
  insert(systemMessages, notices.map(([to, lbMessageMsgtype, lbMessageTit, lbMessageMsg, lbMessageReadonly], n) =>
    ({ userId: people[to], lbMessageMsgtype, lbMessageTit, lbMessageMsg, lbMessageReadonly, createTime: day(-1 - n, '12:00') })))

  talks.forEach(({ members, face, said, read }, n) => {
    const chatRoomId = String(601 + n)
    const firstId = (n + 1) * 100
    insert(chatRooms, [{ id: chatRoomId, pair: face ? undefined : members.map(uuid).sort().join(), ...face }])
    insert(chatRoomMembers, members.map(member =>
      ({ chatRoomId, chatUserUuid: uuid(member), lastReadId: firstId - 1 + (read[member] ?? said.length) })))
    insert(chatMessages, said.map(([speaker, type, content], nth) => ({
      chatRoomMessageSingId: firstId + nth,
      chatRoomId,
      chatRoomMessageSingFrom: uuid(speaker),
      chatRoomMessageSingTo: face ? group : uuid(members.find(member => member !== speaker)!),
      chatRoomMessageSingContent: JSON.stringify({ type, content }),
      chatRoomMessageSingTime: fromNow((nth - said.length - n * 60) * minute),
    })))
  })
}
