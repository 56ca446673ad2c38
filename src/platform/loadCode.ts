/**
 * Takes the place of Vite's own loader behind every `import()` of the built app. Chromium up to 150 remembers a module that
 * didn't arrive, and never asks for it again. So all files that a chunk needs are fetched first, which can be repeated; its
 * modules then come out of the browser's cache.
 */

/** By address: on their way, or there. */
const files = new Map<string, Promise<unknown>>()

async function fetchScript(address: string) {
  const reply = await fetch(address, { signal: AbortSignal.timeout(60_000) })
  if (!reply.ok) throw new Error(`${reply.status} ${address}`)
  await reply.arrayBuffer() // the cache keeps whole files only
}

const addStyles = (href: string) => new Promise((resolve, reject) => {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href, onload: resolve })
  link.onerror = () => {
    link.remove()
    reject(new Error(`no ${href}`))
  }
  document.head.append(link)
})

async function arrival(file: string) {
  const address = `/${file}`
  const before = files.get(address)
  // What the first screen consists of has come with it.
  if (before || document.querySelector(`[src="${address}"], [href="${address}"]`)) return before
  const arrives = (file.endsWith('.css') ? addStyles : fetchScript)(address)
  files.set(address, arrives)
  arrives.catch(() => files.delete(address))
  return arrives
}

export async function __vitePreload<Module>(load: () => Promise<Module>, needed: string[]) {
  await Promise.all(needed.map(arrival))
  return load()
}
