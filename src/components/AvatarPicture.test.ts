import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import nobody from '../assets/avatar.svg'
import AvatarPicture from './AvatarPicture.vue'

test('a broken address gives way to the drawn head, the next one gets its chance, and all get another when the network is back', async () => {
  const src = ref('/gone.webp')
  const place = document.createElement('div')
  createApp({ render: () => h(AvatarPicture, { src: src.value }) }).mount(place)
  const picture = place.querySelector('img')!
  expect(picture.getAttribute('src')).toBe('/gone.webp')
  fireEvent.error(picture)
  await nextTick()
  expect(picture.getAttribute('src')).toBe(nobody)
  src.value = '/there.webp'
  await nextTick()
  expect(picture.getAttribute('src')).toBe('/there.webp')
  fireEvent.error(picture)
  await nextTick()
  fireEvent.online(window)
  await nextTick()
  expect(picture.getAttribute('src')).toBe('/there.webp')
})
