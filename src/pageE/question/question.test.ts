import { expect, test } from 'vitest'
import { fails, open, refusal, screen, sentTo, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { feedback } from '../../../server/tables'
import { addUserOpinionOne } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'

const form = () => open('pageE/question/question', {}, { as: people.rider })
const placeholder = '请输入详细内容（最多100个字）'
const submit = '立即提交'

test('a feedback arrives once, however often the button is tapped', async () => {
  await form()
  await type(placeholder, '地图上想看到加油站')
  screen().getByText(submit).click()
  await tap(submit)
  expect(sentTo(addUserOpinionOne)).toEqual([{ userId: people.rider, lbContent: '地图上想看到加油站', lbImgs: '' }])
  expect(db.select().from(feedback).all()).toMatchObject([{ userId: people.rider, lbContent: '地图上想看到加油站' }])
  expect(toast.asked).toEqual([['反馈成功', { icon: 'success' }]])
})

test('an empty one is not sent, nor one whose pictures are still on their way; a refused one stays as it was', async () => {
  await form()
  await tap(submit)
  expect(toast.asked).toEqual([['请填写反馈内容']])

  await form()
  await type(placeholder, '刹车声音大')
  fails({ path: '/UploadFile/uploadFile' }, 'offline')
  choosePictures.answers([new File(['x'], 'x.png', { type: 'image/png' })])
  await tap('添加照片')
  await tap(submit)
  expect([sentTo(addUserOpinionOne), toast.asked.at(-1)]).toEqual([[], ['还有照片未上传，请点击重试']])

  await form()
  await type(placeholder, '刹车声音大')
  fails(addUserOpinionOne, refusal('反馈过于频繁，请稍后再试'))
  await tap(submit)
  expect(toast.asked.at(-1)).toEqual(['反馈过于频繁，请稍后再试'])
  expect(screen().getByDisplayValue('刹车声音大')).toBeTruthy()
})
