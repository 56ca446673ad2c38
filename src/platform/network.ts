import { ref } from 'vue'

/** How often the network has come back: what failed for want of it is worth another try. */
export const networkReturns = ref(0)

addEventListener('online', () => {
  networkReturns.value++
  for (const picture of document.querySelectorAll('img')) {
    const address = picture.getAttribute('src')
    const isBroken = picture.complete && !picture.naturalWidth
    if (address && isBroken) picture.src = address
  }
})
