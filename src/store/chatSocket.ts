import { config } from '../config'

interface Listener {
  opened: (socket: WebSocket) => void
  closed: () => void
}

const reconnectAfter = 2000

/** The one connection to the chat service. It comes back by itself after every close, until it is closed for good. */
export class ChatSocket {
  private user = ''
  private socket?: WebSocket
  private timer?: ReturnType<typeof setTimeout>

  /** Does nothing while the same user's socket is open, opening, or about to come back. */
  open(user: string, listener: Listener) {
    if (user === this.user) return
    this.close()
    this.user = user
    this.connect(listener)
  }

  close() {
    clearTimeout(this.timer)
    this.user = ''
    const socket = this.socket
    this.socket = undefined
    if (socket) socket.onmessage = null // a frame on its way is not for the next user
    socket?.close()
  }

  private connect(listener: Listener) {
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

    socket.onopen = () => { if (isCurrent()) listener.opened(socket) }
    socket.onclose = () => {
      if (!isCurrent()) return
      listener.closed()
      this.timer = setTimeout(() => this.connect(listener), reconnectAfter)
    }
  }
}
