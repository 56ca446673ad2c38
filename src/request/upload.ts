import { transfer, type Transfer } from '../platform/transfer'
import { baseUrl, envelope, read, timeout } from './http'

/** Where files go: pictures and videos; e-signatures; identity papers, which get a watermark. */
export const upload = `${baseUrl}/UploadFile/uploadFile`
export const uploads = `${baseUrl}/UploadFile/uploadFileXinqQian`
export const uploadzip = `${baseUrl}/UploadFile/uploadFileWatermark`

export async function sendFile(url: string, file: File, watched?: Transfer) {
  const body = new FormData()
  body.set('file', file)
  const { statusCode, text } = await transfer(url, body, timeout, watched)
  return { statusCode, data: await read(url, text) }
}

/** Stores a file and gives its address, or nothing. Doesn't tell the user: each page has its own words. */
export async function storeFile(file: File, url = upload, watched?: Transfer): Promise<string | undefined> {
  try {
    const { statusCode, data } = await sendFile(url, file, watched)
    const address = statusCode === 200 ? envelope(data)?.result : undefined
    if (typeof address === 'string' && /^(https?:\/)?\//.test(address)) return address
    console.warn('upload refused', statusCode)
  } catch (error) {
    console.warn('upload failed', error)
  }
  return undefined
}
