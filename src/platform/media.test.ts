import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, inPage, tap } from '../../tests/support/app'
import { savePicture, viewPictures } from './media'

test('a long press on a picture that has just opened offers to save it; a tap still belongs to the one that has opened it', async () => {
  await inPage(() => {})
  savePicture.answers(true)
  void viewPictures(['/pictures/scene-1.webp', '/pictures/scene-2.webp'], 1)
  await calm()
  const picture = document.querySelectorAll('.picture-viewer img')[1]!
  for (const held of [0, 550]) {
    fireEvent.touchStart(picture, { touches: [{ clientX: 100, clientY: 100 }] })
    await new Promise(resolve => setTimeout(resolve, held))
    fireEvent.touchEnd(picture, { touches: [] })
    await new Promise(resolve => setTimeout(resolve, 300)) // it closes a while after a tap
  }
  await calm()
  await tap('保存图片')
  expect(savePicture.asked).toEqual([['/pictures/scene-2.webp']])
})
