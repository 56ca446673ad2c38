/*
 * Covers posting to a circle: the chooser, a short video, a topic and an answer. The tests press
 * the submit button too early on purpose and compare the messages in the order they appear, then
 * complete the form and check the one request that goes out. For topics and answers the first
 * request is refused, to show that what was typed survives and can be sent again.
 */
import { expect, test, vi } from 'vitest'
import { clubs, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertCircleTopic, insertCircleTopicAnswer, insertCircleVideo } from '../../api/circle'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures, chooseVideo } from '../../platform/media'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const upload = { path: '/UploadFile/uploadFile' }
/**
 * Scripts a successful upload through fails, so that the path the server returns is known
 * beforehand.
 */
const stored = (result: string) => fails(upload, { body: { code: 200, message: '', result } })
const toasts = () => toast.asked.map(([text]) => text)

// Without a circle there is no 发话题, and the next page receives an empty id instead of none.
test.each([
  [undefined, ['写动态', '写文章', '拍小视频'], { id: '' }],
  [clubs.full, ['写动态', '写文章', '拍小视频', '发话题'], { id: clubs.full }],
])('opened for the circle %s the chooser offers what can be posted there', async (id, offered, query) => {
  openPage.answers(undefined)
  await open('pageD/release/release', id ? { id } : {}, { as: people.rider })
  // Buttons without text, such as those with only an icon, are dropped before comparing.
  expect(screen().getAllByRole('button').map(({ textContent }) => textContent.trim()).filter(Boolean)).toEqual(offered)
  await tap('写文章')
  expect(openPage.asked).toEqual([['pageB/writetArticles/writetArticles', query]])
})

test('a video is posted whole: not too large, not while it is on its way, and with all that belongs to it', async () => {
  await open('pageD/release/smallVideo', {}, { as: people.rider })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }) // "发布" rests for five seconds
  // The wait comes before the tap, otherwise a second press within five seconds would be ignored
  // and its message would be missing from the list.
  const publish = async () => {
    await vi.advanceTimersByTimeAsync(5000)
    await tap('发布')
  }
  // One byte above the limit: 150 × 1048576 + 1 = 157286401. The size is only declared, so no such
  // file has to be built.
  chooseVideo.answers(Object.defineProperty(new File([''], 'a.mp4'), 'size', { value: 150 * 2 ** 20 + 1 }))
  await tap('添加视频')
  await type('分享这一刻途中的快乐...', '海边')
  await publish()

  fails(upload, 'offline')
  chooseVideo.answers(new File(['1'], 'a.mp4'))
  await tap('添加视频')
  await publish()
  stored('/uploads/a.mp4')
  // The retry uses the file chosen before, as no new answer is queued for the chooser.
  await tap('上传失败，点击重试')
  await publish()
  choosePictures.answers([new File(['1'], '1')])
  stored('/uploads/a.jpeg')
  await tap('添加照片')
  await publish()
  // The oversized video is dropped, so publishing finds the form incomplete. A failed upload gives
  // its own message and another on publishing; once it is stored, the cover and then the circle
  // are still missing.
  expect(toasts()).toEqual(['请控制视频大小在150MB以内', '请完善信息', '上传失败', '视频还未上传，请点击重试', '请完善信息', '请选择圈子'])

  pickColumns.answers([0])
  await tap('选择圈子')
  await publish()
  expect(sentTo(insertCircleVideo)).toEqual([{
    circleid: expect.stringMatching(/^\d+$/) as string, content: '海边', videolink: '/uploads/a.mp4', surfaceplot: '/uploads/a.jpeg',
    userid: people.rider, location: expect.stringMatching(/./) as string,
  }])
  expect(toasts().at(-1)).toBe('发布成功')
})

test('a topic is announced only when it is there, and leads back to its circle', async () => {
  await open('pageD/circle/circle', { id: clubs.full }, { as: people.rider })
  await tap('发布')
  await tap('发话题')
  await tap('确认创建')
  await type('请输入您的话题标题', '夏天骑行穿什么？')
  fails(insertCircleTopic, refusal('系统繁忙'))
  await tap('确认创建')
  fails(insertCircleTopic)
  // The empty title and the refusal each gave a message, but the dialog that announces success has
  // not been asked yet.
  expect([toasts(), confirm.asked]).toEqual([['请输入您的话题标题', '系统繁忙'], []])
  confirm.answers(true)
  await tap('确认创建')
  expect([shownPage(), front().textContent]).toEqual(['pageD/circle/circle', expect.stringContaining('#夏天骑行穿什么？')])
})

test('an answer stays in its field until it is accepted', async () => {
  await open('pageB/addAnswer/addAnswer', { id: '1' }, { as: people.rider })
  await type('请输入您的问题~', '短袖不行')
  fails(insertCircleTopicAnswer, refusal('系统繁忙'))
  await tap('立即提交')
  expect([screen().getByPlaceholderText<HTMLTextAreaElement>('请输入您的问题~').value, toasts()]).toEqual(['短袖不行', ['系统繁忙']])
  fails(insertCircleTopicAnswer, { body: { code: 200, message: '', result: null } })
  await tap('立即提交')
  // Index 1 is the second attempt. It carries the same text, taken from the field that the refusal
  // left filled.
  expect(sentTo(insertCircleTopicAnswer)[1]).toEqual({ topicid: '1', userid: people.rider, content: '短袖不行' })
  expect(toasts().at(-1)).toBe('提交成功')
  await calm()
})
