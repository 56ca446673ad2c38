import { expect, test } from 'vitest'
import { calm, open, reload, screen, shownPage } from '../../tests/support/app'
import { people } from '../../server/seed'
import type { PagePath } from '../pageTable'
import { confirm, masked, showLoading, toast } from './dialogs'
import { goBack, openPage, pressBack, relaunch, replacePage, switchTab, topPage } from './pages'
import { alive, interceptBack } from './stack/pageStack'

const as = people.rider

test('a page hands its result to its opener, whatever lies between', async () => {
  await open('pages/mine/mine', {}, { as })
  const chosen = openPage<string>('pageA/sellDetail/sellDetail', { id: '1', name: '甲&乙=?%' })
  await calm()
  void openPage('pages/login/APPlogin')
  await calm()
  goBack(2, '选好了')
  expect(await chosen).toBe('选好了')
  expect(shownPage()).toBe('pages/mine/mine')
})

test('what cannot be opened leaves the page as it is', async () => {
  await open('pages/mine/mine', {}, { as })
  await openPage('pages/order/order') // a tab is never opened on top
  await openPage('pageX/none' as PagePath)
  expect(toast.asked).toEqual([])
  expect(shownPage()).toBe('pages/mine/mine')
})

test('of several taps while pages are coming the last one counts, and none once the user has gone back', async () => {
  await open('pages/mine/mine', {}, { as })
  void openPage('pages/login/APPlogin')
  void openPage('pageA/sellDetail/sellDetail')
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  void openPage('pageD/mySet/mySet')
  goBack()
  await calm()
  expect(shownPage()).toBe('pages/mine/mine')
})

test('a question goes with the page that asked it; a popup below waits for its page', async () => {
  await open('pages/mine/mine', {}, { as })
  let isOpen = true
  interceptBack(() => { isOpen = false })
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  const answer = confirm({ text: '确定？' })
  await calm()
  await replacePage('pageD/mySet/mySet')
  expect(await answer).toBe(false)
  pressBack()
  await calm()
  expect([isOpen, shownPage()]).toEqual([true, 'pages/mine/mine'])
  pressBack()
  expect(isOpen).toBe(false)
})

test('a masked indicator keeps taps from its own page only', async () => {
  await open('pages/mine/mine', {}, { as })
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  const done = showLoading('上传中', { mask: true })
  expect(masked.value).toBe(true)
  goBack()
  expect(masked.value).toBe(false)
  done()
})

test('a page that the app starts again with has no arrow back; the ones above it do', async () => {
  await open('pages/mine/mine', {}, { as })
  await relaunch('pages/login/APPlogin')
  await calm()
  expect(screen().queryByLabelText('返回')).toBeNull()
  void openPage('pages/login/APPregister')
  await calm()
  expect(screen().queryByLabelText('返回')).not.toBeNull()
})

test('tabs stay alive under everything until the app starts again', async () => {
  await open('pages/mine/mine', {}, { as })
  const mine = alive.find(page => page.path === 'pages/mine/mine')
  await switchTab('pages/order/order')
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  await switchTab('pages/mine/mine')
  expect(alive).toContain(mine)
  await relaunch('pages/login/APPlogin')
  await switchTab('pages/mine/mine')
  expect(alive).not.toContain(mine)
})

test('back closes a dialog first; a page that replaced another leads and answers to what lay below', async () => {
  await open('pages/mine/mine', {}, { as })
  const chosen = openPage<string>('pages/login/APPlogin')
  await calm()
  await replacePage('pageA/sellDetail/sellDetail')
  let isOpen = true
  interceptBack(() => { isOpen = false })
  pressBack()
  expect([isOpen, shownPage()]).toEqual([false, 'pageA/sellDetail/sellDetail'])
  goBack(1, '选好了')
  expect(await chosen).toBe('选好了')
  expect(shownPage()).toBe('pages/mine/mine')
})

test('after a reload "back" leads where it would have led without, and pages open with what they were opened with', async () => {
  await open('pages/mine/mine', {}, { as })
  for (const [path, query] of [['pageD/mySet/mySet'], ['pageA/sellDetail/sellDetail', { name: '甲&乙=?%' }], ['pages/login/APPlogin']] as const) {
    void openPage(path, query)
    await calm()
  }
  await reload()
  await replacePage('pages/login/APPregister')
  goBack(1, '选好了')
  await calm()
  expect([shownPage(), topPage.value?.query]).toEqual(['pageA/sellDetail/sellDetail', { name: '甲&乙=?%' }])

  void openPage('pages/login/APPlogin')
  await calm()
  goBack(2)
  await calm()
  expect(shownPage()).toBe('pageD/mySet/mySet')
  await reload()
  goBack(3)
  await calm()
  expect(shownPage()).toBe('pages/mine/mine')
})
