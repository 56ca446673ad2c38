import { config, isSecure } from '../config'

const reconnectAfter = 2000
const connectWithin = 60_000
/** Whoever has been away for longer finds a connection that networks and servers may have forgotten. */
const longSleep = 30_000

/** The one connection to the chat service. It comes back by itself after every close, until it is closed for good. */
export class ChatSocket {
  private user = ''
  private socket?: WebSocket
  private timer?: ReturnType<typeof setTimeout>
  /** Given up, but what was sent over them may still arrive. */
  private readonly ending = new Set<WebSocket>()
  private endedAt = Date.now()

  constructor(private readonly opened: (socket: WebSocket) => void, private readonly closed: () => void) {
    for (const change of ['offline', 'online']) addEventListener(change, () => this.renew())
    let hiddenSince = Infinity
    document.addEventListener('visibilitychange', () => {
      if (Date.now() - hiddenSince > longSleep) this.renew()
      hiddenSince = document.hidden ? Date.now() : Infinity
    })
  }

  /** Since when can't anything arrive any more that was sent over an earlier socket? */
  get settledAt() { return this.ending.size ? Infinity : this.endedAt }

  /** Does nothing while the same user's socket is open, opening, or about to come back. */
  open(user: string) {
    if (user === this.user) return
    this.close()
    this.user = user
    this.connect()
  }

  close() {
    this.renew()
    clearTimeout(this.timer)
    this.user = ''
  }

  /** Gives up a socket that may be dead. Its own end would take a minute to come: nobody answers there. */
  renew() {
    const { socket } = this
    if (!socket) return
    this.socket = undefined
    this.ending.add(socket)
    socket.onmessage = null // a frame on its way is in the history, and not for the next user
    socket.close()
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.connect(), reconnectAfter)
    this.closed()
  }

  private connect() {
    let socket: WebSocket
    try {
      socket = new WebSocket(`${isSecure ? 'wss' : 'ws'}://${config.chatHost}/KvtChatServer/chat/${this.user}`)
    } catch (error) { // refused by the browser: the next start-up tries again
      console.warn('websocklt链接失败', error)
      this.user = ''
      return
    }
    this.socket = socket
    const isCurrent = () => socket === this.socket

    this.timer = setTimeout(() => socket.close(), connectWithin)
    socket.onopen = () => {
      if (!isCurrent()) return
      clearTimeout(this.timer)
      this.opened(socket)
    }
    socket.onclose = () => {
      if (isCurrent()) this.renew()
      this.ending.delete(socket)
      this.endedAt = Date.now()
    }
  }
}
