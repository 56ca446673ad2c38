import { afterEach, expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { insertVehicleStory, insertVehicleStoryPhoto, selectVehicleStory, updateVehicleStory } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { goBack } from '../../platform/pages'

const upload = { path: '/UploadFile/uploadFile' }
const placeholder = '开始撰写关于这辆车的故事'
const shown = () => front().textContent

const openStories = (carId: string, as: string = people.rider) => open('pageB/hisHistory/hisHistory', { carId }, { as })

async function addPictures(count: number) {
  choosePictures.answers(Array.from({ length: count }, (_, n) => new File(['.'], `${n}.png`)))
  await tap('添加照片')
}

/** Later, when the toast has been read and the operator has looked at the story. */
async function later() {
  vi.setSystemTime(Date.now() + 2000)
  vi.advanceTimersByTime(2000)
  await calm()
}

afterEach(() => { vi.useRealTimers() })

test('the first story of a motorcycle: what it lacks, its review, another version by somebody else', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  fails(upload, { body: { code: 200, message: '', result: '/uploads/1.webp' } })
  await openStories(bikes.plain)
  expect(shown()).toContain('还没有人为它撰写故事')
  await tap('我愿意')
  await tap('确认上传')
  await addPictures(2)
  await tap('确认上传')
  expect(toast.asked).toEqual([['请上传照片'], ['请输入您写的故事']])
  await type(placeholder, '骑它去看海')
  const button = screen().getByText('确认上传')
  button.click()
  await tap(button)
  expect(sentTo(insertVehicleStory)).toEqual([{
    vehicleid: bikes.plain, storydetails: '骑它去看海', picture: '/uploads/1.webp,/uploads/1.webp',
    userid: people.rider, username: '远方有风', headportrait: '/pictures/avatar-1.webp',
  }])
  expect((await selectVehicleStory({ vehicleid: bikes.plain })).result!.vehicleStory).toBeNull()
  await later()
  expect(shownPage()).toBe('pageB/hisHistory/hisHistory')
  expect(shown()).toContain('骑它去看海')

  // An empty WeChat name gives way to the next one.
  await openStories(bikes.plain, people.photographer)
  await tap('修改内容')
  await type(placeholder, '后来又去了一次')
  await tap('确认上传')
  expect(sentTo(updateVehicleStory)).toMatchObject([{ username: '牧野', picture: '/uploads/1.webp,/uploads/1.webp' }])
  await later()
  expect(shown()).toMatch(/后来又去了一次.*感谢“牧野”为它撰写了故事.*感谢“远方有风”为它撰写了故事/s)
})

test('blanks replace no story, pictures are bounded, and whoever writes again is thanked once', async () => {
  const vehicleid = '2003'
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  await openStories(vehicleid)
  await tap('修改内容')
  await type(placeholder, ' \n ')
  await tap('确认上传')
  expect(toast.asked).toEqual([['请输入您写的故事']])

  const { vehicleStory, vehicleStoryUserList: thanked } = (await selectVehicleStory({ vehicleid })).result!
  const tell = async (pictures: number) => (await updateVehicleStory({
    id: '1', vehicleid, storydetails: '新的一页', picture: Array<string>(pictures).fill('/pictures/scene-1.webp'),
    userid: people.rider, username: '', headportrait: '',
  })).message
  expect([await tell(16), await tell(15), await tell(1)]).toEqual(['最多只能上传15张图片', '操作成功', '操作成功'])
  await later()
  const { result } = await selectVehicleStory({ vehicleid })
  expect(result!.vehicleStory).not.toEqual(vehicleStory)
  expect(result!.vehicleStoryUserList).toHaveLength(thanked.length + 1)
})

test('the photo wall grows; a batch that fails says so and goes along with the next', async () => {
  await openStories(bikes.plain)
  await tap('上传最美照片')
  expect(front().querySelector('h1')!.textContent).toBe('上传最美照片')
  fails(upload, 'offline')
  await addPictures(2)
  await tap('确认上传')
  expect(toast.asked).toEqual([['上传失败'], ['还有照片未上传，请点击重试']])
  fails(upload, { body: { code: 200, message: '', result: '/uploads/2.webp' } })
  await addPictures(13)
  expect(screen().queryByLabelText('添加照片')).toBeNull()
  await tap('删除第15张')
  await addPictures(1)
  expect(choosePictures.asked.map(([{ count }]) => count)).toEqual([15, 13, 1])
  await tap('确认上传')
  expect(sentTo(insertVehicleStoryPhoto)).toEqual([{ vehicleid: bikes.plain, photoArr: Array(15).fill('/uploads/2.webp').join(',') }])
})

test('whoever is not signed in is asked to once, and can leave', async () => {
  await open('pageA/writeStory/writeStory', { carId: bikes.plain, status: '0' })
  expect(shownPage()).toBe('pages/login/APPlogin')
  goBack()
  await calm()
  expect(shownPage()).toBe('pageA/writeStory/writeStory')
})

test('long texts and walls open and close', async () => {
  await openStories(bikes.full)
  const photos = () => front().querySelectorAll('.picture-wall img').length
  expect(photos()).toBe(9)
  const [text, wall] = screen().getAllByText('查看全部')
  await tap(text!)
  await tap(wall!)
  expect([photos(), screen().getAllByText('收起').length]).toEqual([11, 2])
})

test('a story that did not load can’t be overwritten; a refusal keeps what was written', async () => {
  fails(selectVehicleStory, 'offline')
  await open('pageA/writeStory/writeStory', { carId: bikes.full, status: '2' }, { as: people.rider })
  expect([screen().queryByText('确认上传'), shown()]).toEqual([null, expect.stringContaining('加载失败')])

  fails(upload, { body: { code: 200, message: '', result: '/uploads/3.webp' } })
  fails(insertVehicleStory, refusal('内容包含敏感词'))
  await open('pageA/writeStory/writeStory', { carId: bikes.full, status: '0' }, { as: people.rider })
  await type(placeholder, '一段话')
  await addPictures(1)
  await tap('确认上传')
  expect(toast.asked.at(-1)).toEqual(['内容包含敏感词'])
  expect(screen().getByPlaceholderText<HTMLTextAreaElement>(placeholder).value).toBe('一段话')
})
