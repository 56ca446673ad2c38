/** Pictures that can't be had: `data-lost` lets their place stay as it was, and they are asked for again when the network is back. */

for (const event of ['load', 'error']) {
  document.addEventListener(event, ({ target }) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-lost', event === 'error')
  }, { capture: true })
}

for (const picture of document.querySelectorAll<HTMLImageElement>('img[src]')) {
  picture.toggleAttribute('data-lost', picture.complete && !picture.naturalWidth)
}

// The network is said to be back a moment before it is.
addEventListener('online', () => setTimeout(() => {
  for (const picture of document.querySelectorAll('img[data-lost]')) picture.setAttribute('src', picture.getAttribute('src')!)
}, 1000))
