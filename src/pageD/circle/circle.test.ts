import { expect, test, vi } from 'vitest'
import { clubs, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import {
  deleteArticleInfo, deleteCircleMember, insertMember, selectBoutiqueArticle, selectCircleById, selectContentTypeList, selectHotCircleTopic,
  selectJoinUserList, selectMemberList, selectPlacedtopArticle, updateArticleBoutique, updateArticlePlacedtop,
} from '../../api/circle'
import { actionSheet, confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const look = (id = clubs.full, as: string | undefined = people.rider) => open('pageD/circle/circle', { id }, { as })
const menuOf = async (text: string) => { await tap(screen().getByText(text, { selector: '.post-row p' }).closest('article')!.querySelector<HTMLElement>('.post-menu')!) }

test('a circle comes whole with one question each, and leads to all that it shows', async () => {
  openPage.answers(...Array.from({ length: 8 }))
  await look()
  expect([selectCircleById, selectPlacedtopArticle, selectHotCircleTopic, selectContentTypeList].map(endpoint => sentTo(endpoint).length)).toEqual([1, 1, 1, 1])
  expect(front().textContent).toMatch(/周末山路.*老陈的车库圈主.*置顶妙峰山路书.*热门话题#你最喜欢/s)

  for (let i = 0; i < 2; i++) await tap(screen().getByText(/妙峰山路书/, { selector: '.pinned *' }))
  await tap('#你最喜欢北京周边哪条山路？')
  await tap('今天的云海，值得五点起床。')
  await tap('发布')
  await tap('圈子成员')
  expect(openPage.asked.map(([path]) => path)).toEqual([
    'pageD/articleDetail/articleDetail', 'pageD/articleDetail/articleDetail', 'pageB/topicDetail/topicDetail', 'pageB/DynamicDetail/DynamicDetail',
    'pageD/release/release', 'pageD/circle/member',
  ])
})

test('each tab pages on by itself, and whoever comes back finds all that was there', async () => {
  await look()
  await tap('精华')
  expect(sentTo(selectBoutiqueArticle)).toEqual([{ circleid: clubs.full, page: '0', size: '4' }])
  await tap('热门')
  await toEnd()
  const posts = () => front().querySelectorAll('.post-row').length
  const before = posts()
  expect(before).toBeGreaterThan(4)
  await tap('圈子成员')
  await pressBack()
  await tap(front())
  expect([posts(), sentTo(selectContentTypeList).filter(({ sortstate }) => sortstate === '2').map(({ page }) => page)]).toEqual([before, ['0', '1', '0', '1']])
})

test('a circle is joined only when the back end says so', async () => {
  await look(clubs.model)
  expect(front().textContent).toContain('鹿野 - X500')
  fails(insertMember, refusal('系统繁忙'))
  await tap('加入')
  expect([toast.asked, screen().queryByText('加入')]).toEqual([[['系统繁忙']], expect.anything()])
  fails(insertMember)
  await tap('加入')
  expect([toast.asked.at(-1), screen().queryByText('加入')]).toEqual([['加入成功'], null])
})

test('only the owner pins, marks and deletes, and only articles are pinned and marked', async () => {
  const offered = () => actionSheet.asked.at(-1)
  actionSheet.answers(...Array.from({ length: 9 }, () => undefined as unknown as number))
  await look()
  await menuOf('今天的云海，值得五点起床。')
  expect(offered()).toEqual([['举报动态']])

  await look(clubs.full, people.owner)
  await menuOf('今天的云海，值得五点起床。')
  expect(offered()).toEqual([['删除动态', '举报动态']])
  await menuOf('妙峰山路书：四十二个弯，哪几个要小心')
  expect(offered()).toEqual([['取消精华', '取消置顶', '删除文章', '举报文章']])
})

test('what the owner does to a post is seen at once', async () => {
  const title = '妙峰山路书：四十二个弯，哪几个要小心'
  const choose = async (place: number) => { actionSheet.answers(place); await menuOf(title) }
  await look(clubs.full, people.owner)
  await choose(0)
  expect([sentTo(updateArticleBoutique)[0]?.boutique, toast.asked.at(-1)]).toEqual(['2', ['取消成功']])
  await choose(1)
  expect([sentTo(updateArticlePlacedtop)[0], front().querySelector('.pinned')!.textContent]).toEqual([
    { id: expect.any(String), placedtop: '2', circleid: clubs.full }, expect.not.stringContaining(title)])
  await choose(0)
  await choose(1)
  expect([toast.asked.at(-1), front().querySelector('.pinned')!.textContent]).toEqual([['操作成功'], expect.stringContaining(title)])

  confirm.answers(false, true)
  await choose(2)
  expect(sentTo(deleteArticleInfo)).toEqual([])
  await choose(2)
  expect([sentTo(deleteArticleInfo).length, front().textContent]).toEqual([1, expect.not.stringContaining(title)])
})

test('a report names the reason on the wheel, the author and the circle', async () => {
  await look(clubs.model)
  actionSheet.answers(0)
  pickColumns.answers([3])
  await menuOf('三箱装满，过了五个垭口，支架没松。')
  expect([toast.asked, sentTo({ path: 'insertDynamicReport' })]).toEqual([
    [['举报成功']], [expect.objectContaining({ reportid: '4', beenuserid: people.guide, circleid: clubs.model, userid: people.rider })]])
})

test('members are found by name, and whom one invites is among them', async () => {
  await look(clubs.own)
  await tap('圈子成员')
  const title = () => Number(/成员（(\d+)\)/.exec(front().textContent)![1])
  const before = title()
  await tap('邀请加入')
  const [first] = screen().getAllByText('邀请', { selector: 'button' })
  const name = first!.previousElementSibling!.textContent
  fails(insertMember, refusal('系统繁忙'))
  await tap(first!)
  expect(front().textContent).toContain(name)
  fails(insertMember)
  await tap(first!)
  expect([toast.asked.at(-1), screen().queryByText(name), sentTo(selectJoinUserList).map(({ page }) => page)]).toEqual([['邀请成功'], null, expect.arrayContaining(['0', '0'])])
  await pressBack()
  await tap('查看更多成员 >')
  expect([title(), front().textContent]).toEqual([before + 1, expect.stringContaining(name)])

  await type('搜索成员', name)
  expect(sentTo(selectMemberList).at(-1)).toMatchObject({ username: '' })
  for (let i = 0; i < 2; i++) screen().getByPlaceholderText('搜索成员').dispatchEvent(new Event('blur'))
  await tap(front())
  expect([title(), sentTo(selectMemberList).filter(({ username }) => username).length]).toEqual([1, 1])
})

test('a refused farewell changes nothing; an accepted one leads past the circle', async () => {
  await open('pageB/myCircle/myCircle', {}, { as: people.rider })
  await tap('周末山路')
  await tap('圈子成员')
  confirm.answers(true, true)
  fails(deleteCircleMember, refusal('系统繁忙'))
  await tap('退出当前圈子')
  expect([shownPage(), toast.asked]).toEqual(['pageD/circle/member', [['系统繁忙']]])
  fails(deleteCircleMember)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('退出当前圈子')
  vi.advanceTimersByTime(1500)
  await calm()
  expect([shownPage(), screen().queryByText('周末山路')]).toEqual(['pageB/myCircle/myCircle', null])
})

test('a reply that leaves out the number of members is shown like one with none', async () => {
  fails(selectMemberList, { body: { code: 200, result: { list: [] } } })
  await open('pageD/circle/member', { id: clubs.full }, { as: people.rider })
  expect(front().textContent).toContain('成员（0)')
})
