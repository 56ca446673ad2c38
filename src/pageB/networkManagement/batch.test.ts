import { expect, test } from 'vitest'
import { clubs, people } from '../../../server/seed'
import { fails, front, open, refusal, screen, sentTo, tap, type } from '../../../tests/support/app'
import { insertBatchArticle, insertBatchVideo, selectCircleDynamic } from '../../api/circle'
import { insertBatchDynamic } from '../../api/publish'
import { toast } from '../../platform/dialogs'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

const three = [clubs.full, clubs.region, clubs.model]
const toasts = () => toast.asked.map(([text]) => text)
function tick() {
  useStore().SET_IDARR(three)
  useStore().SET_IdARRNAME(['甲', '乙', '丙'])
}

test('the staff post into the ticked circles as whom they choose; after a refusal they choose the circles anew', async () => {
  await open('pageB/networkManagement/writedynamic', {}, { as: people.staff })
  await type('分享这一刻途中的快乐...', '国庆骑行安全提醒')
  const publish = async () => {
    tick()
    await tap('发布')
  }
  await tap('发布')
  fails(insertBatchDynamic, refusal('系统繁忙'))
  await publish()
  expect([toasts(), useStore().idArr, screen().getByText('选择圈子')]).toEqual([['请选择一个圈子再来发布', '系统繁忙'], [], expect.anything()])
  pickColumns.answers([1], undefined)
  await tap('随机机器人')
  await publish()
  const robot = front().querySelectorAll('.batch-identity .choice')[1]!.textContent
  await tap(robot) // and cancels
  await tap('客服小摩女')
  await publish()
  fails(insertBatchDynamic)
  await tap(robot) // the first of the real picker
  await tap('确认')
  await publish()
  expect(sentTo(insertBatchDynamic).map(({ randomstate, robotid }) => [randomstate, robotid])).toEqual([['1', '1'], ['', '3'], ['1', '3'], ['', '2']])
  expect(sentTo(insertBatchDynamic)[3]).toMatchObject({ batchIdArr: three.join(), robotstate: '2', userid: people.staff, ifactivity: '2' })
  const [first, second] = (await selectCircleDynamic({ page: 0, size: 2, userid: people.staff, location: '' })).result.list
  expect([first!.dynamiccontent, first!.robotstate, second!.dynamiccontent === first!.dynamiccontent]).toEqual(['国庆骑行安全提醒', 2, false])
})

test.each([
  ['writetArticles', insertBatchArticle, ['文章标题不可为空']],
  ['smallVideo', insertBatchVideo, ['请完善信息']],
] as const)('%s sends nothing that is not complete', async (page, endpoint, told) => {
  await open(`pageB/networkManagement/${page}`, {}, { as: people.staff })
  tick()
  await tap('发布')
  expect([toasts(), sentTo(endpoint)]).toEqual([told, []])
})
