import { expect, test } from 'vitest'
import { front, go, newPhone, signIn } from './support/browser'

test('a phone number is pasted as it is meant, whole and to be undone; a name as it was written', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await go(phone, 'pageF/addAddress/addAddress')
  const name = front(phone).getByPlaceholder('请输入收货人真实姓名')
  const number = front(phone).getByPlaceholder('请输入收货人手机号')
  for (const copied of ['138 0000 0001', '\u202d+86 138-0000-0001\u202c', '0086 138–0000–0001', '(+86)13800000001', '86-138 0000 0001', '１３８　００００　０００１']) {
    await name.fill(copied)
    await name.press('ControlOrMeta+a')
    await name.press('ControlOrMeta+c')
    await number.press('ControlOrMeta+v')
    expect([await number.inputValue(), await name.inputValue()]).toEqual(['13800000001', copied])
    await number.press('ControlOrMeta+z')
    expect(await number.inputValue()).toBe('')
  }
})

test('a stop that is composed in the middle of an amount is a decimal point, and the cursor stays behind it', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000002')
  await go(phone, 'pageD/sellCarInfo/sellCarInfo', { id: '2019' })
  const price = front(phone).getByPlaceholder('请输入购入价格')
  await price.fill('125')
  await price.press('ArrowLeft')
  const keyboard = await phone.context().newCDPSession(phone)
  await keyboard.send('Input.imeSetComposition', { text: '。', selectionStart: 1, selectionEnd: 1 })
  await keyboard.send('Input.insertText', { text: '。' })
  await price.press('7')
  expect(await price.inputValue()).toBe('12.75')
})

test('the chat sends a word that is still being composed, too, and nothing by the Enter that only chooses one', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await go(phone, 'pageA/talk/talk', { homeNum: '603', memberuuid: '-1', title: '周末骑行' })
  const texts = front(phone).locator('.talk-text')
  await texts.last().waitFor()
  const before = await texts.allTextContents()
  const field = phone.getByPlaceholder('在此输入信息')
  const keyboard = await phone.context().newCDPSession(phone)
  const compose = (text: string) => keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

  await field.tap()
  await compose('明天')
  // As Safari tells of it: the word is over by then.
  await field.evaluate(element => element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 229, bubbles: true })))
  await keyboard.send('Input.insertText', { text: '明天' })
  await compose('见')
  await phone.getByText('发送', { exact: true }).tap()
  await expect.poll(() => texts.allTextContents()).toEqual([...before, '明天见'])
  expect(await field.inputValue()).toBe('')
})

test('the keyboard\'s search key looks for what stands in the field, also while a word is composed', async () => {
  const phone = await newPhone()
  await go(phone, 'pageF/shopList/shopList')
  await phone.getByPlaceholder('请输入您要搜索的商品').tap()
  const keyboard = await phone.context().newCDPSession(phone)
  await keyboard.send('Input.imeSetComposition', { text: '没有这种商品', selectionStart: 6, selectionEnd: 6 })
  const [search] = await Promise.all([phone.waitForRequest(/queryProducts/), keyboard.send('Input.dispatchKeyEvent', { type: 'keyDown', key: 'Enter' })])
  expect(new URLSearchParams(search.postData()!).get('productName')).toBe('没有这种商品')
})
