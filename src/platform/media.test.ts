import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, inPage, tap } from '../../tests/support/app'
import { savePicture, viewPictures } from './media'

test('a long press on a picture offers to save it', async () => {
  await inPage(() => {})
  savePicture.answers(true)
  void viewPictures(['/pictures/scene-1.webp', '/pictures/scene-2.webp'], 1)
  await calm()
  const picture = document.querySelectorAll('.picture-viewer img')[1]!
  await new Promise(resolve => setTimeout(resolve, 500)) // until then a touch is the second tap of a double one
  fireEvent.touchStart(picture, { touches: [{ clientX: 100, clientY: 100 }] })
  await new Promise(resolve => setTimeout(resolve, 550))
  fireEvent.touchEnd(picture, { touches: [] })
  await calm()
  await tap('保存图片')
  expect(savePicture.asked).toEqual([['/pictures/scene-2.webp']])
})
