/*
 * Writes the posts of two authors into three tables: the post itself, the paragraphs of an
 * article, and the likes. seedAreaPosts first completes each entry of the list with its author,
 * city, time and pictures, and all three inserts read that completed list, so they agree on ids
 * and authors. Views and likes are worked out from the place in the list, not drawn at random.
 */
import { areaPosts, articleBlocks, likes, type AreaPostKind } from '../tables'
import { people, type Person } from './people'
import { day, insert, picture, pictures } from './tools'

/** What the partners of two cities publish. */

interface Post {
  id: string
  kind: AreaPostKind
  /**
   * Looked up in both people and cities, so another author needs an entry in each.
   */
  by: 'partner' | 'merchantC'
  at: [days: number, time: string]
  text: string
  /**
   * Names without path or ending. A video needs at least one, as the first also names its .webm
   * file.
   */
  shown?: string[]
  /** An article's; one that begins with "*" is a picture */
  blocks?: string[]
  /** Not in the library that all partners share */
  own?: true
}

const published: Post[] = [
  { id: '7914', kind: 'areaDynamic', by: 'partner', at: [-1, '08:20'], text: '梅灵路的桂花开了，今早七点整条路只有我和一个扫落叶的师傅。想来的趁早，周末又要堵。', shown: ['scene-1', 'moto-retro-white-1', 'scene-3'] },
  { id: '7913', kind: 'areaVideo', by: 'merchantC', at: [-2, '19:40'], text: '卧龙到巴朗山，云在脚下。头盔里只剩风声。', shown: ['clip-1'] },
  { id: '7912', kind: 'areaArticle', by: 'merchantC', at: [-3, '12:10'], text: '成都出发，两天一夜环贡嘎', blocks: [
    '第一天', '早上六点从锦里出发，避开绕城的早高峰，中午在泸定吃面。', '*scene-8', '下午翻垭口，四点前一定要过，之后起雾。',
    '第二天', '*moto-adventure-orange-1', '回程走省道，加油站间隔一百二十公里，油表过半就加。',
  ] },
  { id: '7902', kind: 'areaArticle', by: 'partner', at: [-4, '18:05'], text: '第一次租车，取车时看这五处', own: true, blocks: ['轮胎、刹车、灯、油量、后视镜。', '*gear-helmet', '拍一圈视频，一分钟就够。'] },
  { id: '7911', kind: 'areaDynamic', by: 'merchantC', at: [-5, '21:15'], text: '今晚的折多塘，零下三度，炉子上炖着牦牛肉。明早出发前记得先热车五分钟。', shown: ['scene-2', 'scene-6'] },
  { id: '7910', kind: 'areaVideo', by: 'partner', at: [-6, '17:30'], text: '下班后的钱塘江边，十公里，一脚油门吹走一整天。', shown: ['clip-2'] },
  { id: '7909', kind: 'areaDynamic', by: 'partner', at: [-7, '10:00'], text: '驿站新到四台小踏板，第一次骑车的朋友可以先在院子里练，不收钱。', shown: ['moto-scooter-white-1', 'moto-scooter-white-2', 'moto-scooter-white-3', 'moto-scooter-white-4'] },
  { id: '7908', kind: 'areaDynamic', by: 'merchantC', at: [-8, '09:05'], text: '路况：雅江到理塘修路，单边放行，早上八点前和下午六点后不用等。' },
  { id: '7907', kind: 'areaArticle', by: 'merchantC', at: [-10, '15:45'], text: '第一次上高原，车和人都要准备', blocks: [
    '人：出发前一周少喝酒，上去第一天不洗澡。', '*gear-jacket', '车：胎压比平原低一成，空滤清一遍。', '*gear-gloves', '手套带两双，一双给雨。',
  ] },
  { id: '7906', kind: 'areaDynamic', by: 'partner', at: [-11, '20:30'], text: '昨晚的环湖夜骑来了二十三台车，谢谢大家把音响都关了。', shown: ['scene-5', 'moto-street-yellow-1', 'moto-street-yellow-2', 'moto-retro-red-1', 'moto-sport-blue-1'] },
  { id: '7901', kind: 'areaArticle', by: 'partner', at: [-12, '09:30'], text: '杭州摩托车通行指南：哪些路能走', blocks: [
    '绕城高速以内，摩托车需要本地牌照。', '*scene-5', '景区周末单双号限行，摩托车不在其中，但请把声音放小。', '梅灵路、龙井路，早上七点以前最安静。', '*moto-retro-white-1',
  ] },
  { id: '7905', kind: 'areaVideo', by: 'merchantC', at: [-14, '16:20'], text: '沙地起步教学：身体往前，油门给稳。', shown: ['clip-3'] },
  { id: '7904', kind: 'areaDynamic', by: 'partner', at: [-16, '07:50'], text: '下雨天的龙井路不适合压弯，适合喝茶。', shown: ['scene-3'] },
]

const fans: Person[] = ['rider', 'teacher', 'nurse', 'photographer', 'guide', 'student', 'courier', 'mechanic']
const cities = { partner: '杭州市', merchantC: '成都市' }

export function seedAreaPosts() {
  // An article without shown takes its pictures from its own blocks: 7912 gets scene-8 and
  // moto-adventure-orange-1. With no blocks as the default, the other kinds pass through the same
  // code and yield no paragraphs.
  const written = published.map(({ by, at, shown, blocks = [], ...post }) => ({
    ...post, blocks, userid: people[by], location: cities[by], createTime: day(...at),
    shown: shown ?? blocks.filter(block => block.startsWith('*')).map(block => block.slice(1)),
  }))
  // Views start at 20 and stay below 330: the seventh post has n = 6, and 318 % 310 = 8 makes 28.
  insert(areaPosts, written.map(({ id, kind, userid, text: content, shown, own, location, createTime }, n) => ({
    id, kind, userid, content, othertext: pictures(...shown) || null, videolink: kind === 'areaVideo' ? `/pictures/${shown[0]}.webm` : null,
    location, detailslibrary: own ? 1 : 2, viewsnum: 20 + n * 53 % 310, createTime,
  })))
  // Paragraphs count from 0 within their article, which keeps their order; a picture block loses
  // its asterisk and is stored as what picture() gives.
  insert(articleBlocks, written.flatMap(({ id: articleid, blocks }) => blocks.map((block, paragraph) =>
    ({ articleid, paragraph, content: block.startsWith('*') ? picture(block.slice(1)) : block }))))
  // One to seven fans, taken from the front of the list: n = 3 gives 1 + 15 % 7 = 2, n = 4 gives
  // 7. beuserid takes the post's author.
  insert(likes, written.flatMap(({ id: recordId, kind, userid: beuserid }, n) =>
    fans.slice(0, 1 + n * 5 % 7).map(who => ({ kind, recordId, userid: people[who], beuserid }))))
}
