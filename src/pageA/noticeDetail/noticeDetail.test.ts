import { expect, test } from 'vitest'
import { fails, front, open, sentTo, tap } from '../../../tests/support/app'
import { selecNoticeById } from '../../api/user'
import { openPage } from '../../platform/pages'

async function drawn(content: string) {
  fails(selecNoticeById, { body: { code: 200, result: { title: '公告', content } } })
  await open('pageA/noticeDetail/noticeDetail', { id: '1' })
  return front().querySelector('.announcement > div')!.innerHTML.replace(/<!--.*?-->/g, '')
}

test.each([
  ['<h2>标题</h2><p>一<br>二 <b>粗</b></p><ul><li>三</li></ul>', '<h2>标题</h2><p>一<br>二 <b>粗</b></p><ul><li>三</li></ul>'],
  ['<IMG SRC="https://a.cn/1.png" width="2000" style="width:2000px" onerror="alert(1)">', '<img src="https://a.cn/1.png" alt="" width="2000">'],
  ['<p style="color: red; position: fixed; background: url(//a.cn)">红</p>', '<p style="color: red;">红</p>'],
  ['<script>alert(1)</script><style>*{}</style><object>x</object><svg onload="alert(1)"><p>x</p></svg>文', '文'],
  ['<form action="//a.cn"><input name="pwd"><button onclick="alert(1)">按钮</button></form>', '按钮'],
  ['<img src="javascript:alert(1)"><img src="data:text/html,x"><img src="data:image/png,x">', '<img alt=""><img alt=""><img src="data:image/png,x" alt="">'],
  ['<section><article>没有关上的<p>段落', '没有关上的<p>段落</p>'],
])('%s is drawn from what is allowed', async (html, expected) => {
  expect(await drawn(html)).toBe(expected)
})

test('links open inside the app, and only those of the web', async () => {
  await drawn('<a href="https://a.cn/x">外面</a><a href="javascript:alert(1)">坏的</a>')
  openPage.answers(undefined)
  await tap('坏的')
  await tap('外面')
  expect(openPage.asked).toEqual([['pages/webview', { url: 'https://a.cn/x' }]])
})

test('without an id nothing is asked for', async () => {
  await open('pageA/noticeDetail/noticeDetail', { id: '' })
  expect(sentTo(selecNoticeById)).toEqual([])
})
