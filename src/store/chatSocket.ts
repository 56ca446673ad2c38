import { config } from '../config'

const reconnectAfter = 2000
const connectWithin = 60_000

/** The one connection to the chat service. It comes back by itself after every close, until it is closed for good. */
export class ChatSocket {
  private user = ''
  private socket?: WebSocket
  private timer?: ReturnType<typeof setTimeout>

  constructor(private readonly opened: (socket: WebSocket) => void, private readonly closed: () => void) {
    // A connection takes minutes to notice that the network has gone, and nobody knows whether it has survived that.
    addEventListener('offline', closed)
    addEventListener('online', () => this.socket?.close())
  }

  /** Does nothing while the same user's socket is open, opening, or about to come back. */
  open(user: string) {
    if (user === this.user) return
    this.close()
    this.user = user
    this.connect()
  }

  close() {
    clearTimeout(this.timer)
    this.user = ''
    const { socket } = this
    this.socket = undefined
    if (!socket) return
    socket.onmessage = null // a frame on its way is not for the next user
    socket.close()
    this.closed()
  }

  private connect() {
    let socket: WebSocket
    try {
      socket = new WebSocket(`ws://${config.chatHost}/KvtChatServer/chat/${this.user}`)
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
      if (!isCurrent()) return
      this.closed()
      this.timer = setTimeout(() => this.connect(), reconnectAfter)
    }
  }
}
