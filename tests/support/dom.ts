import { builtinEnvironments, type Environment } from 'vitest/runtime'

/** A page's surroundings without a browser: happy-dom's document, and Node's own classes for requests and files. */

const network = ['fetch', 'Request', 'Response', 'Headers', 'FormData', 'Blob', 'File', 'URL', 'URLSearchParams', 'AbortSignal', 'AbortController'] as const

export default {
  ...builtinEnvironments['happy-dom'],
  async setup(global, options) {
    const own = network.map(name => [name, Object.getOwnPropertyDescriptor(global, name)!] as const)
    const device = { prefersReducedMotion: 'reduce' } // pages come and go at once
    delete global.localStorage // Node 25 has one of its own, which happy-dom's would give way to
    // Without one happy-dom keeps to itself that it loads no framed pages.
    const { console } = global
    global.console = undefined
    const environment = await builtinEnvironments['happy-dom'].setup(global, { ...options, happyDOM: { settings: { device } } })
    global.console = console
    for (const [name, descriptor] of own) Object.defineProperty(global, name, { ...descriptor, configurable: true })
    // A frame follows at once: nobody looks.
    global.requestAnimationFrame = (draw: FrameRequestCallback) => setImmediate(() => draw(performance.now()))
    return environment
  },
} satisfies Environment
