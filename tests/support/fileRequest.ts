/** Sends files the way on which a test has put everything else: through `fetch`. */
export class FileRequest {
  readonly upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  status = 0
  responseText = ''
  onload?: () => void
  onerror?: () => void
  onabort?: () => void
  private url = ''

  open(_: string, url: string) { this.url = url }
  abort() { this.onabort?.() }

  async send(body: FormData) {
    try {
      const response = await fetch(this.url, { method: 'POST', body })
      this.status = response.status
      this.responseText = await response.text()
      this.onload?.()
    } catch {
      this.onerror?.()
    }
  }
}
