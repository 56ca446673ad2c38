/**
 * Takes the place of Vite's own loader behind every `import()` of the built app. Chromium up to 150 remembers a module that
 * didn't arrive, and never asks for it again. So all files that a chunk needs are fetched first, which can be repeated; its
 * modules then come out of the browser's cache.
 */

/** By address: on their way, or there. Only styles have an element. */
const files = new Map<string, Promise<HTMLStyleElement | undefined>>()

let patience = new AbortController()
let silence: ReturnType<typeof setTimeout>

/** All is given up when nothing at all has come for a minute: over a weak network files wait for each other. */
function hear() {
  clearTimeout(silence)
  silence = setTimeout(() => {
    patience.abort()
    patience = new AbortController()
  }, 60_000)
}

async function fetchFile(address: string) {
  hear()
  const reply = await fetch(address, { signal: patience.signal })
  if (!reply.ok) throw new Error(`${reply.status} ${address}`)
  const parts: Uint8Array<ArrayBuffer>[] = []
  const write = (part: Uint8Array<ArrayBuffer>) => {
    hear()
    parts.push(part)
  }
  await reply.body!.pipeTo(new WritableStream({ write })) // the cache keeps whole files only
  return address.endsWith('.css') ? Object.assign(document.createElement('style'), { textContent: await new Blob(parts).text() }) : undefined
}

async function arrival(file: string) {
  const address = `/${file}`
  const before = files.get(address)
  // What the first screen consists of has come with it.
  if (before || document.querySelector(`[src="${address}"], [href="${address}"]`)) return before
  const arrives = fetchFile(address)
  files.set(address, arrives)
  arrives.catch(() => files.delete(address))
  return arrives
}

export async function __vitePreload<Module>(load: () => Promise<Module>, needed: string[]) {
  // Whatever came first: of two styles the later one wins.
  for (const style of await Promise.all(needed.map(arrival))) if (style && !style.isConnected) document.head.append(style)
  return load()
}
