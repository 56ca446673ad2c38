import { db } from '../database'
import { answers, areaPosts, comments, likes, newId, posts, topics } from '../tables'
import { stamp } from '../time'
import { newDate } from '../../src/shared/newDate'
import { people, type Person } from './people'
import { insert, turn } from './tools'

/** What riders answer to topics, and what they say about each other's posts. */

const answered: Record<string, [by: Person, text: string][]> = {
  '你最喜欢北京周边哪条山路？': [
    ['owner', '妙峰山。四十二个弯，每个弯我都有名字。'],
    ['courier', '平谷的胡陡路，人少，路面新，转弯处记得按喇叭。'],
    ['photographer', '百花山，日落前一小时上去，光最好看。'],
  ],
  '护膝和护臀，哪个更值得先买？': [['nurse', '护膝。急诊室见得多了，膝盖没有备用的。'], ['owner', '先护膝，再护臀，最后才是排气。']],
  '大家想在六月跑一次坝上吗？': [['rider', '想！我可以带一套补胎工具。']],
  '一个人跑长途，你们晚上住哪里？': [['guide', '县城的小旅馆，一定要有院子，车停在窗户下面。'], ['teacher', '带帐篷。先问老乡，再搭。']],
  '链条到底多久上一次油？': [['mechanic', '五百公里，或者每次淋雨之后。先洗再上，转着轮子滴在内侧。'], ['courier', '我每周日晚上，跟浇花一起。']],
  '头盔应该买紧一点还是松一点？': [['mechanic', '紧一点。戴上摇头，头盔跟着脸动才对，一个月后内衬会松半号。']],
  'S400 换什么轮胎最合适？': [['owner', '跑山选半热熔，通勤选公路胎，别买最便宜的那种。'], ['mechanic', '原厂尺寸，别加宽，加宽了转向会变钝。']],
}

/** A comment and what is said below it; "+" answers the reply before. */
const remarks: [text: string, ...replies: string[]][] = [
  ['下次叫上我！', '周六早上六点半，隧道口。', '+好，我带豆浆。'],
  ['拍得真好，用的什么相机？'],
  ['这条路我上个月也跑过，第七个弯的碎石还在。', '谢谢提醒，下山走慢点。'],
  ['看完就想出门。'],
  ['收藏了，正好下周要用。', '有问题随时问我。', '+那先问一个：雨天也一样吗？', '+雨天再慢三成。'],
  ['骑行服是哪个牌子的？'],
  ['说得对，安全第一。'],
]

const riders: Person[] = ['rider', 'nurse', 'photographer', 'student', 'courier', 'teacher', 'guide', 'mechanic', 'collector']

const after = (time: string, hours: number) => stamp(new Date(Math.min(newDate(time).getTime() + hours * 3_600_000, Date.now())))

export function seedTalk() {
  const given = db.select().from(topics).all().flatMap(({ id: topicid, topicname, createTime }) => (answered[topicname] ?? []).map(([by, content], n) =>
    ({ id: newId(), topicid, userid: people[by], content, viewsnum: 5 + content.length * (n + 1), createTime: after(createTime, 3 + n * 7) })))
  insert(answers, given)
  insert(likes, given.flatMap(({ id: recordId, userid: beuserid }, n) =>
    riders.slice(0, n * 4 % 7).map(who => ({ kind: 'answer', recordId, userid: people[who], beuserid }))))

  const written = [
    ...db.select({ id: posts.id, kind: posts.kind, userid: posts.userid, createTime: posts.createTime }).from(posts).all(),
    ...given.map(answer => ({ ...answer, kind: 'answer' })),
    ...db.select({ id: areaPosts.id, kind: areaPosts.kind, userid: areaPosts.userid, createTime: areaPosts.createTime }).from(areaPosts).all(),
  ]
  const said = written.flatMap(({ id: recordId, kind, userid: author, createTime }, n) => Array.from({ length: n * 3 % 5 }, (_, nth) => {
    const [comdetails, ...replies] = turn(remarks, n + nth * 2)
    const others = riders.map(who => people[who]).filter(who => who !== author)
    const reader = turn(others, n * 2 + nth)
    const comment = { id: newId(), kind, recordId, userid: reader, beuserid: author, comdetails, createTime: after(createTime, 1 + nth * 5) }
    const first = newId()
    return [comment, ...replies.map((reply, place) => ({
      ...comment, id: place ? newId() : first, commentbackid: place ? first : comment.id, comdetails: reply.replace('+', ''),
      userid: place % 2 ? reader : author, beuserid: place % 2 ? author : reader, createTime: after(createTime, 2 + nth * 5 + place),
    }))]
  }).flat())
  insert(comments, said)
  insert(likes, said.filter(row => !('commentbackid' in row)).flatMap(({ id: recordId, userid: beuserid }, n) =>
    riders.slice(0, n * 5 % 6).map(who => ({ kind: 'comment', recordId, userid: people[who], beuserid }))))
}
