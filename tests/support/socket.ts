import { EventEmitter } from 'node:events'
import { vi } from 'vitest'
import type { WebSocket } from 'ws'
import { connect } from '../../server/chatSocket'

/** The chat service's end of a socket, in the hands of the test. */
export class FakeSocket {
  static all: FakeSocket[] = []

  onopen?: () => void
  onclose?: () => void
  onmessage?: ((event: { data: string }) => void) | null
  readonly send = vi.fn<(frame: string) => void>()

  constructor(readonly url: string) {
    FakeSocket.all.push(this)
  }

  /** Puts the real service there. */
  reaches(cookies: string) {
    const service = new EventEmitter()
    const end = { send: (frame: string) => this.receives(frame), close: () => this.close() }
    connect(Object.assign(service, end) as unknown as WebSocket, this.url.replace(/.*\//, ''), cookies)
    this.send.mockImplementation(frame => { service.emit('message', Buffer.from(frame)) })
    this.close.mockImplementation(() => {
      service.emit('close')
      this.onclose?.()
    })
    this.opens()
  }

  opens() { this.onopen?.() }
  receives(frame: unknown) { this.onmessage?.({ data: typeof frame === 'string' ? frame : JSON.stringify(frame) }) }
  close = vi.fn(() => { this.onclose?.() })
}
