export interface Transfer {
  /** Told how much of the file has gone, from 0 to 1. */
  progress?: (share: number) => void
  signal?: AbortSignal
}

/**
 * Sends a form with a file, and gives up when nothing has moved for `timeout` milliseconds. A video takes several minutes:
 * only this kind of request tells whether it still moves.
 */
export async function transfer(url: string, body: FormData, timeout: number, { progress, signal }: Transfer = {}) {
  const request = new XMLHttpRequest()
  const giveUp = () => request.abort()
  let patience: ReturnType<typeof setTimeout>
  function wait() {
    clearTimeout(patience)
    patience = setTimeout(giveUp, timeout)
  }
  await new Promise<void>((resolve, reject) => {
    request.upload.onprogress = ({ loaded, total }) => {
      wait()
      progress?.(loaded / total)
    }
    request.onload = () => resolve()
    request.onerror = request.onabort = () => reject(new Error('the file did not arrive'))
    signal?.addEventListener('abort', giveUp)
    wait()
    request.open('POST', url)
    request.send(body)
  }).finally(() => {
    clearTimeout(patience)
    signal?.removeEventListener('abort', giveUp)
  })
  return { statusCode: request.status, text: request.responseText }
}
