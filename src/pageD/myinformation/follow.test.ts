import { expect, test } from 'vitest'
import { fails, front, open, refusal, sentTo, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { deleteCircleMutually, insertCircleMutually, selectFocusMutually, selectUserMutually } from '../../api/circle'
import { toast } from '../../platform/dialogs'

const openTab = (current: string) => open('pageD/myinformation/follow', { current }, { as: people.rider })
const articles = () => [...front().querySelectorAll('[role=tabpanel][tabindex="0"] article')]
const rows = () => articles().map(row => row.textContent)
const buttonOf = (name: string) => articles().find(row => row.textContent.includes(name))!.querySelector('button')!

test('a fan is followed back and left again; the rows say what the back end has accepted', async () => {
  await openTab('0')
  await toEnd()
  await toEnd()
  expect(sentTo(selectFocusMutually).map(({ pageNo }) => pageNo)).toEqual(['0', '1'])
  expect(rows()).toHaveLength(13)

  fails(insertCircleMutually, refusal('操作过于频繁'))
  await tap(buttonOf('东哥跑单中'))
  expect([buttonOf('东哥跑单中').textContent, toast.asked.at(-1)]).toEqual(['关注他', ['操作过于频繁']])
  fails(insertCircleMutually)
  buttonOf('东哥跑单中').click()
  await tap(buttonOf('东哥跑单中'))
  expect(sentTo(insertCircleMutually)).toEqual(Array(2).fill({ userid: people.rider, focusid: people.courier }))
  expect([buttonOf('东哥跑单中').textContent, toast.asked.at(-1)]).toEqual(['互相关注', ['操作成功']])

  await tap('我的关注')
  expect(rows()).toContain('东哥跑单中互相关注')
  await tap(buttonOf('东哥跑单中'))
  expect(rows().join()).not.toContain('东哥跑单中')
})

test('begins with the tab that was tapped, and shows who does not follow back', async () => {
  await openTab('1')
  expect([sentTo(selectUserMutually), sentTo(selectFocusMutually)]).toEqual([[{ userid: people.rider, pageNo: '0', pageSize: '10' }], []])
  await open('pageD/myinformation/follow', { current: '1' }, { as: people.photographer })
  expect(rows()).toEqual(['川西向导格桑取消关注', '远方有风取消关注'])
  await tap(buttonOf('远方有风'))
  expect(sentTo(deleteCircleMutually)).toEqual([{ userid: people.photographer, focusid: people.rider }])
  expect(rows()).toEqual(['川西向导格桑取消关注'])
})
