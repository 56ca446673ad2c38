import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { front, open, sentTo, tap, type } from '../../../tests/support/app'
import { productOrderIn } from '../../../server/seed/mall'
import { people } from '../../../server/seed/people'
import { orderProductEvaluate, queryProductOrderDetails } from '../../api/mall'
import { productOrderState } from '../../shared/mall/productOrderState'
import { toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'

const orderId = productOrderIn(productOrderState.received)
const picture = (name: string) => new File([Uint8Array.from(atob('R0lGODlhAQABAAAAACwAAAAAAQABAAACAkQBADs='), char => char.charCodeAt(0))], name, { type: 'image/gif' })

test('a review goes out without the picture that could not be stored, and only once', async () => {
  await open('pageF/pushComment/pushComment', { id: orderId }, { as: people.rider })
  choosePictures.answers([picture('1.gif'), new File(['no picture'], '2.gif', { type: 'image/gif' })])
  await tap('添加照片')
  expect([toast.asked, front().textContent]).toEqual([[['上传失败']], expect.stringContaining('上传图片（1/3）')])

  fireEvent.click(front().querySelectorAll('.van-rate__item')[3]!)
  await type('请输入商品评价', '合手')
  await tap('发表评价')
  await tap('发表评价')
  expect(sentTo(orderProductEvaluate)).toEqual([{
    orderId, lbCount: '合手', lbBasicsCarCondition: '4', lbDriveExperience: '', lbOwnerAttitude: '', lbEvaluateUrl: expect.stringMatching(/^[^,]+$/) as string,
  }])
  expect((await queryProductOrderDetails({ productOrderId: orderId })).result.lbIfEvaluate).toBe(2)
})
