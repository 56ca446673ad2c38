/** Sends a request and gives what comes back within the time limit, as text. */
export async function fetchText(url: string, init: RequestInit, timeout: number) {
  const response = await fetch(url, { ...init, signal: AbortSignal.timeout(timeout) })
  return { statusCode: response.status, header: Object.fromEntries(response.headers), text: await response.text() }
}
