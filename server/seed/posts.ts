/*
 * Fills the circles with what their members have posted. The script is kept by circle and written
 * with small helpers that give entries of different kinds the same shape. Seeding flattens it into
 * one list with ids and times, sends topics to a table of their own, and derives posts, article
 * blocks and likes from what remains, so that the counts on a post agree with the rows behind it.
 * Users and circles have to be in the database first, because the cities and circle types are read
 * from there.
 */
import { db } from '../database'
import { cityIn } from '../circles/posting'
import { articleBlocks, circles, identities, likes, posts, topics, users, type PostKind } from '../tables'
import { people, type Person } from './people'
import { day, insert, picture, pictures, turn } from './tools'

interface Post {
  /**
   * A topic is no PostKind: it shares the script with the others but ends up in the topics table,
   * without likes or pictures.
   */
  kind: PostKind | 'topic'
  by: Person
  text: string
  shown?: string[]
  /** An article's blocks; one that begins with "*" is a picture */
  blocks?: string[]
  pinned?: true
  boutique?: true
  /** Posted by the staff for the platform */
  as?: string
}

const dynamic = (by: Person, text: string, ...shown: string[]): Post => ({ kind: 'dynamic', by, text, shown })
/**
 * Collects the article's pictures from its own blocks: each one marked with "*" loses the mark and
 * joins shown, in reading order. For example, the blocks "上山", "*scene-1" give shown =
 * ["scene-1"]. The fields of more are spread last, so they win over the ones worked out here.
 */
const article = (by: Person, text: string, blocks: string[], more: Partial<Post> = {}): Post =>
  ({ kind: 'article', by, text, blocks, shown: blocks.filter(block => block.startsWith('*')).map(block => block.slice(1)), ...more })
/**
 * The name of the clip takes the first place in shown, which is where seedPosts looks for the
 * video link.
 */
const video = (by: Person, text: string, clip: string): Post => ({ kind: 'video', by, text, shown: [clip] })
const topic = (by: Person, text: string): Post => ({ kind: 'topic', by, text })

/** By circle, the newest first. */
const said: Record<string, Post[]> = {
  5001: [
    dynamic('rider', '今天的云海，值得五点起床。', 'scene-1', 'moto-street-black-1', 'scene-6'),
    video('photographer', '跟在老陈后面跑完最后三个弯，看三遍都不够。', 'clip-1'),
    dynamic('courier', '第一次压弯压到脚踏，腿抖了半小时。教练说得对：眼睛看哪儿，车就去哪儿。我以前一直盯着前轮看，难怪每次都跑大。', 'moto-sport-yellow-2'),
    article('owner', '妙峰山路书：四十二个弯，哪几个要小心', [
      '从担礼隧道出来开始计数，上山四十二个弯，下山更要小心。', '*scene-1', '上山', '第七个弯外侧有碎石，第十九个弯有一段阴影，早上会结露。',
      '*moto-adventure-white-1', '下山', '全程二挡，靠发动机拖住车速，刹车只用来收尾。', '*scene-8',
    ], { pinned: true, boutique: true }),
    topic('rider', '你最喜欢北京周边哪条山路？'),
    dynamic('merchantA', '周六的早饭我请，豆浆油条管够。', 'scene-3', 'scene-4'),
    dynamic('unsigned', '出发前检查：胎压、刹车、链条、灯。两分钟，回得来。', 'gear-helmet', 'gear-gloves', 'gear-jacket', 'gear-boots'),
    article('guide', '从平原到高原：化油器车怎么调', ['海拔每升高一千米，空气少一成。', '*scene-8', '先别急着换主油嘴，空滤干净了再说。'], { boutique: true }),
    { ...article('staff', '骑行安全提醒：雨后的山路', ['雨停后两小时内，背阴的弯道依然湿滑。', '*scene-5', '请把车速再降三成。']), as: '1' },
    dynamic('collector', '这台比我年纪都大，上山照样不掉队。', 'moto-trike-green-1', 'moto-trike-green-2', 'moto-trike-green-3', 'moto-trike-green-4', 'scene-2'),
    topic('courier', '护膝和护臀，哪个更值得先买？'),
    dynamic('rider', '九张图记录九个弯。', 'scene-1', 'scene-2', 'scene-3', 'scene-4', 'scene-5', 'scene-6', 'scene-7', 'scene-8', 'moto-street-black-3'),
    article('owner', '圈子规矩：集合、队形、手势', ['六点半集合，过时不候。', '*scene-3', '左手伸出：左转。握拳：停车。指地面：有坑。'], { pinned: true }),
    topic('owner', '大家想在六月跑一次坝上吗？'),
  ],
  5002: [
    dynamic('nurse', '一米六，两百公斤的车也扶得起来：背对着车，用腿不用腰。', 'moto-scooter-white-1', 'moto-scooter-white-3'),
    article('mechanic', '坐高太高？先别急着降悬挂', ['换一双厚底的骑行靴，两厘米。', '*gear-boots', '磨薄坐垫，三厘米。降悬挂是最后一步，它会改变转向。'], { boutique: true }),
    dynamic('paperless', '科目二过了！下一站：自己的第一台车。', 'scene-4'),
    topic('nurse', '一个人跑长途，你们晚上住哪里？'),
  ],
  5003: [
    dynamic('photographer', '这家店的停车位刚好八台，老板说再来一台就停吧台里。', 'scene-3', 'moto-retro-green-3', 'moto-retro-red-3'),
    dynamic('collector', '复古车停在玻璃窗外，咖啡都好喝一点。', 'moto-retro-grey-3'),
    video('photographer', '下午四点的光，一杯手冲，一段海边。', 'clip-2'),
  ],
  5004: [
    article('collector', '让停了二十年的边三轮重新着车', ['第一天：只拆不装，每个螺丝拍照。', '*moto-trike-green-4', '第九天：化油器泡了三遍，终于看见铜色。', '*moto-trike-green-1', '第二十天：它咳了一声。'], { pinned: true, boutique: true }),
    dynamic('mechanic', '谁有这个年代的点火线圈？我用两罐机油换。', 'moto-retro-grey-4'),
  ],
  5005: [
    topic('student', '链条到底多久上一次油？'),
    article('mechanic', '新车磨合，前一千公里做三件事', ['转速不过六千。', '五百公里换第一次机油。', '*gear-gloves', '别总用一个速度跑。'], { pinned: true }),
    dynamic('unverified', '今天学会了补油降挡，感觉打开了新世界。'),
    topic('unverified', '头盔应该买紧一点还是松一点？'),
    topic('student', '雨天骑车要换胎吗？'),
  ],
  5006: [dynamic('student', '赛道开放日名额还剩两个，有一起的吗？', 'moto-sport-red-3', 'moto-sport-blue-3')],
  5007: [
    dynamic('student', '二手二五零，跑了一万公里，唯一的毛病是主人太懒。', 'moto-sport-yellow-1', 'moto-sport-yellow-2', 'moto-sport-yellow-3', 'moto-sport-yellow-4'),
    dynamic('courier', '每天一百二十公里，它比我能扛。'),
  ],
  5008: [
    video('guide', '沙地起步：身体往前，油门给稳，别看脚下。', 'clip-3'),
    dynamic('guide', '雅江到理塘的路修好了，碎石清干净了。', 'scene-6', 'scene-8'),
    article('guide', '一个人走无人区，我带了什么', ['水比油重要。', '*scene-6', '卫星电话租一台，一天三十块。', '*gear-backpack', '告诉家里每晚几点报平安。'], { boutique: true }),
  ],
  5009: [dynamic('teacher', '营地在溪边，听了一晚上水声。早上收帐篷，地上只留下两道胎印。', 'scene-2'), topic('teacher', '帐篷绑在车上，怎么才不晃？')],
  5010: [dynamic('merchantC', '成都到拉萨，十二天，两台车，一个备胎都没用上。', 'scene-8', 'moto-touring-blue-1')],
  5101: [
    dynamic('merchantA', '本周六昌平店有免费胎压检测，路过就来。', 'scene-4'),
    dynamic('rider', '晚上十点的二环，风是凉的。', 'scene-5'),
    topic('unsigned', '北京哪里办摩托车年检最快？'),
    { ...dynamic('staff', '五一长假出行高峰，请提前检查车况，文明骑行。', 'scene-5', 'gear-helmet'), as: '2' },
  ],
  5102: [video('nurse', '下班后的滨江，十公里，一个红灯都没有。', 'clip-2'), dynamic('merchantB', '周四夜骑照旧，新来的跟在我后面。', 'scene-5', 'moto-street-yellow-2', 'scene-4', 'moto-street-yellow-1', 'moto-street-yellow-3', 'moto-street-yellow-4')],
  5103: [dynamic('partner', '龙井村炒茶了，头盔里都是香的。', 'scene-5', 'moto-retro-white-1'), dynamic('teacher', '梅灵路今天修路，请绕行九溪。')],
  5104: [
    dynamic('guide', '折多山今早有雪，十点以后再上。', 'scene-8'),
    dynamic('photographer', '四姑娘山下等了两个小时，云散了三十秒。', 'scene-1', 'scene-8', 'scene-6', 'scene-2', 'moto-adventure-orange-1', 'moto-adventure-orange-3', 'moto-adventure-orange-4'),
  ],
  5105: [dynamic('student', '从化的荔枝熟了，尾箱装了二十斤。', 'moto-scooter-white-2'), dynamic('mechanic', '回南天记得给链条上油，一晚上就锈。')],
  5106: [dynamic('phoneless', '环岛路日出，五点四十二分。', 'scene-7')],
  5108: [dynamic('phoneless', '导航说前方直行，前方是一百八十级台阶。', 'moto-dirt-yellow-1')],
  5201: [
    article('rider', 'S400 一万公里：花了多少钱', ['油费四千二，保养八百六。', '*moto-street-black-4', '轮胎还能再跑五千。', '*moto-street-black-2'], { pinned: true }),
    dynamic('unsigned', '换了低音排气，邻居终于跟我打招呼了。', 'moto-street-white-4'),
    topic('rider', 'S400 换什么轮胎最合适？'),
  ],
  5202: [dynamic('merchantA', '新到一台，红色的，先看一眼再说买不买。', 'moto-sport-red-1', 'moto-sport-red-4')],
  5203: [dynamic('guide', '三箱装满，过了五个垭口，支架没松。', 'moto-adventure-orange-2', 'moto-adventure-orange-1'), topic('guide', '铝箱和塑料箱，你选哪个？')],
  5206: [dynamic('collector', '松林绿，等了半年。', 'moto-retro-green-1')],
  5207: [dynamic('nurse', '尾箱刚好放下一个全盔和一把雨伞。', 'moto-scooter-white-4'), video('courier', '送完最后一单，二环终于空了。', 'clip-2')],
}

/**
 * Gives the entries as they were scripted, topics included and without ids or times; a circle that
 * has none yields an empty list.
 */
export const postsIn = (circle: string) => said[circle] ?? []

/**
 * The order matters: the position in this list goes into the formula that decides who likes which
 * post.
 */
const fans: Person[] = ['rider', 'nurse', 'photographer', 'student', 'courier', 'teacher', 'unsigned', 'guide', 'mechanic', 'collector', 'merchantA']

/**
 * Expects the people and circles to be stored already. The identities come first and get the ids 1
 * to 4, which the field "as" of a post refers to. Their avatars start at 25 because the 24 people
 * use the pictures 1 to 24.
 */
export function seedPosts() {
  // The first is the platform itself; requests call it "no identity picked".
  insert(identities, ['客服小摩女', '阿摩说车', '骑行小百科', '摩友日报'].map((robotName, n) => ({ id: String(n + 1), robotName, robotUrl: picture(`avatar-${25 + n}`) })))

  const homes = new Map(db.select().from(users).all().map(({ id, lbCity }) => [id, lbCity ?? '']))
  const kinds = new Map(db.select().from(circles).all().map(({ id, circletype }) => [id, circletype]))
  // Every circle has a block of 40 ids, counted down so that a newer post has the higher one: the
  // first circle starts at 6039, 6038, the second at 6079. A circle with more than 40 entries
  // would run into the block before it. Keys that look like integers are walked in ascending
  // order, so adding a circle with a lower number moves the ids of all later ones. The day goes
  // back by at least two per entry (0, 2, 5, 7 days), which keeps the script's order, newest
  // first.
  const all = Object.entries(said).flatMap(([circleid, entries], c) => entries.map((entry, n) => ({
    ...entry, circleid, userid: people[entry.by], id: String(6000 + c * 40 - n + 39),
    createTime: day(-1 - Math.floor(n * 2.5 + c % 4), turn(['21:14', '08:02', '12:36', '18:45'], n + c)),
  })))

  insert(topics, all.filter(({ kind }) => kind === 'topic').map(({ id, circleid, userid, text, createTime }) => ({ id, circleid, userid, topicname: text, createTime })))
  // Picks the likers by arithmetic, so each run gives the same ones. As 5 and 11 have no common
  // factor, the left side takes each value from 0 to 10 once over the eleven fans, and the right
  // side, 0 to 7, is thus the number chosen before the author is taken out. For the first post the
  // limit is 6: rider, nurse, student, teacher, guide and collector match, and rider drops out as
  // its author, leaving five.
  const written = all.flatMap(({ kind, ...post }, n) => kind === 'topic' ? [] : [{ ...post, kind, fans: fans.filter((who, nth) => people[who] !== post.userid && (n * 7 + nth * 5) % 11 < (n * 5 + 6) % 8) }])
  // Here n counts without the topics, unlike in the step above. The views run from 12 to 411, and
  // likenum is the length of the same list that the likes are written from.
  insert(posts, written.map(({ id, kind, circleid, userid, text, shown = [], pinned, boutique, as: robotid, createTime, fans }, n) => {
    // Posts 4, 13, 22 and so on carry this text in place of a city; the others take the city of
    // their author, who must therefore be among the users.
    const location = n % 9 === 4 ? '你在哪里？' : homes.get(userid)!
    return {
      id, kind, circleid, circletype: kinds.get(circleid)!, userid, robotid, content: text, othertext: pictures(...shown) || null, location, city: cityIn(location),
      videolink: kind === 'video' ? `/pictures/${shown[0]}.webm` : null, placedtop: pinned ? 1 : 2, boutique: boutique ? 1 : 2,
      likenum: fans.length, viewsnum: 12 + n * 37 % 400, createTime,
    }
  }))
  // The index in the script becomes the paragraph number, so text and pictures keep their reading
  // order. Entries without blocks add no rows.
  insert(articleBlocks, written.flatMap(({ id, blocks = [] }) => blocks.map((block, paragraph) =>
    ({ articleid: id, paragraph, content: block.startsWith('*') ? picture(block.slice(1)) : block }))))
  // One row for each fan counted in likenum, dated like the post itself. Changing one without the
  // other would make the number and the rows disagree.
  insert(likes, written.flatMap(({ id: recordId, kind, userid: beuserid, fans, createTime }) =>
    fans.map(who => ({ kind, recordId, userid: people[who], beuserid, createTime }))))
}
