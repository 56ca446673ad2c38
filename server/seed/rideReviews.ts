/*
 * Seeds reviews of rides together with the replies and likes below them. One list is first given
 * ids and ages, and the three inserts all work from the result, so that replies and likes point to
 * the right review and fall on its day.
 */
import { comments, likes, reviewClass, rideReviews } from '../tables'
import { people, type Person } from './people'
import { trips } from './rides'
import { day, insert, pictures } from './tools'

interface Review {
  ride: string
  by: Person
  text: string
  /** The ride, the company, the organiser */
  stars: [number, number, number] | []
  anonymous?: true
  shown?: string[]
  /**
   * A single thread: each reply answers the one before it.
   */
  replies?: [by: Person, to: Person, text: string][]
  likedBy?: Person[]
}

const all: Review[] = [
  {
    ride: trips.over, by: 'rider', text: '领队压着速度走，新手也没掉队。午饭那条鱼，我还想再吃一次。', stars: [5, 5, 5], shown: ['scene-8', 'scene-1'],
    replies: [['owner', 'rider', '下次带你去另一家，鱼更大。'], ['courier', 'rider', '我作证，他一个人吃了半条。'], ['rider', 'courier', '路上消耗大。']],
    likedBy: ['owner', 'courier', 'nurse', 'collector'],
  },
  { ride: trips.over, by: 'courier', text: '第一次跑完整条峡谷，值得专门休一天。', stars: [5, 4, 5], shown: ['scene-3'], likedBy: ['rider'] },
  {
    ride: trips.over, by: 'nurse', anonymous: true, text: '路很美，就是集合等了快四十分钟，后面有点赶。', stars: [3, 2, 2],
    replies: [['owner', 'nurse', '这次是我没安排好，下回迟到的不等了。'], ['nurse', 'owner', '好，下次我还来。']],
  },
  { ride: '6014', by: 'owner', text: '年年都来，早餐年年好吃。', stars: [5, 5, 4], likedBy: ['merchantA'] },
  { ride: '6013', by: 'partner', text: '学会了三种绳结，回家把晾衣绳重绑了。', stars: [] },
]

export function seedRideReviews() {
  // Ids go up while age goes down: the first is 6101 from 14 days ago, the fifth 6105 from 10 days
  // ago.
  const rows = all.map((review, n) => ({ ...review, id: String(6101 + n), daysAgo: 14 - n }))
  // A review with an empty stars list leaves the three ratings undefined, and reviewClass is then
  // called without arguments.
  insert(rideReviews, rows.map(({ id, ride, by, text, stars, anonymous, shown = [], daysAgo }) => ({
    id, lbCyclingActivitiesId: ride, lbUserId: people[by], lbEvaluationContent: text, lbEvaluateType: anonymous ? 2 : 1,
    lbEvaluationContentImag: pictures(...shown), lbActivityExperience: stars[0], lbInteraction: stars[1], lbFraction: stars[2],
    type: reviewClass(...stars), createTime: day(-daysAgo, '20:40'),
  })))
  // The first reply to 6101 is 61010 and has no commentbackid; the second, 61011, refers back to
  // it. The index is also the last digit of the minute, so ten replies are the limit.
  insert(comments, rows.flatMap(({ id, replies = [], daysAgo }) => replies.map(([by, to, comdetails], n) => ({
    id: `${id}${n}`, kind: 'rideReview', recordId: id, commentbackid: n ? `${id}${n - 1}` : undefined, userid: people[by], beuserid: people[to],
    comdetails, createTime: day(-daysAgo, `21:1${n}`),
  }))))
  // Likes start at 22:10, after the review at 20:40 and the replies from 21:10, with the same
  // limit of ten.
  insert(likes, rows.flatMap(({ id: recordId, by, likedBy = [], daysAgo }) => likedBy.map((who, n) =>
    ({ kind: 'rideReview', recordId, userid: people[who], beuserid: people[by], createTime: day(-daysAgo, `22:1${n}`) }))))
}
