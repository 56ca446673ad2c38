import { eq } from 'drizzle-orm'
import { newDate } from '../../src/shared/newDate'
import { db } from '../database'
import { comments, likes, newId, vehicles } from '../tables'
import { stamp } from '../time'
import { people } from './people'
import { insert, turn } from './tools'
import { bikes } from './vehicles'

type Speaker = 'buyer' | 'seller' | 'other'

/** A question, and what is said about it; the last ones answer the first answer. */
type Talk = [question: string, ...answers: [by: Speaker, text: string][]]

const talks: Talk[] = [
  ['最近一次保养是什么时候？', ['seller', '上个月刚换的机油机滤，小票都在，看车的时候给您看。'], ['buyer', '好的，周末方便看车吗？'], ['seller', '周六下午都在，来之前打个电话就行。']],
  ['价格还能谈吗？诚心要。', ['seller', '看了车再谈，诚心买可以让一点。']],
  ['轮胎还能跑多久？', ['seller', '前后胎去年换的，花纹还有七成。'], ['other', '我有台同款，跑了一万二才换。']],
  ['有没有摔过，或者大修过？', ['seller', '没有大修，原地倒过一次，划痕在细节图里。'], ['other', '能再拍张发动机左侧的吗？'], ['seller', '可以，加在图解里了。']],
  ['过户怎么办，费用谁出？', ['seller', '一起去车管所，半天办完，过户费我出。']],
  ['身高一米六五骑这台费劲吗？', ['seller', '欢迎来试坐，坐垫也能换低的。']],
  ['可以发到外地吗？'],
]

const riders = [people.rider, people.nurse, people.student, people.teacher, people.courier, people.photographer]

/** Some questions under every motorcycle that the sale form has published, all of them under one. */
export function seedVehicleMessages() {
  const kind = 'vehicle'
  const offered = db.select().from(vehicles).where(eq(vehicles.lbIfVendibilityRentable, 2)).all()
  const rows = offered.flatMap(({ id: recordId, lbUploadingUserId: seller, shelfTime }, n) => {
    const others = riders.filter(rider => rider !== seller)
    const asked = recordId === bikes.usedForSale ? talks : Array.from({ length: n % 4 }, (_, nth) => turn(talks, n + nth * 3))
    const since = newDate(shelfTime).getTime()
    const step = (Date.now() - since) / (asked.length * 5 + 1)

    return asked.flatMap(([question, ...answers], nth) => {
      const speakers = { seller, buyer: turn(others, n + nth), other: turn(others, n + nth + 1) }
      const at = (place: number) => stamp(new Date(since + step * (nth * 5 + place + 1)))
      const [message, first] = [newId(), newId()]
      return [
        { id: message, kind, recordId, userid: speakers.buyer, beuserid: seller, comdetails: question, createTime: at(0) },
        ...answers.map(([by, comdetails], place) => ({
          id: place ? newId() : first, kind, recordId, userid: speakers[by], comdetails, createTime: at(place + 1),
          commentbackid: place ? first : message, beuserid: speakers[place ? answers[place - 1]![0] : 'buyer'],
        })),
      ]
    })
  })
  insert(comments, rows)
  insert(likes, rows.filter(row => !('commentbackid' in row)).flatMap(({ id: recordId, userid: beuserid }, n) =>
    riders.slice(0, n * 5 % 6).map(userid => ({ kind: 'comment', recordId, userid, beuserid }))))
}
