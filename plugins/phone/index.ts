import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

/** What no published plugin does for the app. */
export interface PhonePlugin {
  /** Sends the bytes as they are. Rejects when no answer came within `timeout` milliseconds. */
  request(options: {
    url: string
    method: string
    headers: Record<string, string>
    /** In Base64. */
    body?: string
    /** In place of `body`, what `keep` has collected under this name. Its time begins anew with each piece that has gone. */
    file?: string
    timeout: number
  }): Promise<{ status: number; text: string }>

  /** Adds a piece, in Base64, to a file that is to be sent: a video as a whole would fill the memory. */
  keep(options: { file: string; piece: string }): Promise<void>

  /** Removes the file, and ends the request that still sends it. */
  drop(options: { file: string }): Promise<void>

  /** How much of a file has gone. */
  addListener(event: 'sent', listener: (sent: { file: string; bytes: number }) => void): Promise<PluginListenerHandle>

  /** Hands the signed text of an order to Alipay, which answers with a code: 9000 is paid, 6001 cancelled. */
  pay(options: { order: string }): Promise<{ resultStatus: string }>
}

export const Phone = registerPlugin<PhonePlugin>('Phone')
