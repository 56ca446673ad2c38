import { registerPlugin } from '@capacitor/core'

/** What no published plugin does for the app. */
export interface PhonePlugin {
  /** Sends the bytes as they are. Rejects when no answer came within `timeout` milliseconds. */
  request(options: {
    url: string
    method: string
    headers: Record<string, string>
    /** In Base64. */
    body?: string
    timeout: number
  }): Promise<{ status: number; text: string }>

  /** Hands the signed text of an order to Alipay, which answers with a code: 9000 is paid, 6001 cancelled. */
  pay(options: { order: string }): Promise<{ resultStatus: string }>
}

export const Phone = registerPlugin<PhonePlugin>('Phone')
