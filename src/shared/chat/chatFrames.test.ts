import { expect, test } from 'vitest'
import { inFrame, placeIn, readContent, readFrame, writeContent, writeNotice, type MessageContent } from './chatFrames'

test('what is written is read again, cards through both layers', () => {
  const card = { id: '1397250198346711041', img: '/pictures/1.webp', name: '“铁雀”\\ S400 😀', price: 199, sell: 0 } as const
  const contents: MessageContent[] = [{ type: 'text', content: '[7aC+7bSj] "好" 🤣' }, { type: 'card', content: card }]
  for (const content of contents) expect(readContent(writeContent(content))).toEqual(content)
  expect(writeContent(contents[1]!)).toBe(JSON.stringify({ type: 'card', content: JSON.stringify(card) }))
})

test('long ids keep their digits, even written as numbers', () => {
  expect(readFrame('{"chatType":1,"data":{"message":{"chatRoomId":1397250198346711041}}}'))
    .toEqual({ chatType: 1, data: { message: { chatRoomId: '1397250198346711041' } } })
})

test('whatever is no message is nothing', () => {
  for (const text of [undefined, '', 'null', '1', '你好', '{"type":"text"}', '{"type":"card","content":"你好"}']) {
    expect(readContent(text)).toBeUndefined()
  }
  expect([readFrame('"text"'), inFrame({ chatType: 3, data: 'x' }), inFrame({} as never)]).toEqual([undefined, {}, {}])
})

test('a notice lies three layers deep', () => {
  const notice = { lbMessageMsgtype: 16, lbMessageMsg: '"审核"通过', createTime: '2021-03-07 10:00:00' }
  expect(inFrame(readFrame(JSON.stringify(writeNotice(notice)))!)).toEqual({ notice })
})

test('a place is told by the host of its map, whatever its address begins with', () => {
  const map = '/v3/staticmap?key=1&location=116.46,39.92&zoom=15&size=300*300'
  const point = { longitude: 116.46, latitude: 39.92 }
  expect([map, location.origin + map, `https://${location.host}/maps${map}`].map(placeIn)).toEqual([point, point, point])
  expect([`https://elsewhere.example${map}`, `//elsewhere.example${map}`, `/\\elsewhere.example${map}`, '/uploads/1.png'].map(placeIn))
    .toEqual([undefined, undefined, undefined, undefined])
})
