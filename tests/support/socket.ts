import { vi } from 'vitest'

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

  opens() { this.onopen?.() }
  receives(frame: unknown) { this.onmessage?.({ data: typeof frame === 'string' ? frame : JSON.stringify(frame) }) }
  close = vi.fn(() => { this.onclose?.() })
}
