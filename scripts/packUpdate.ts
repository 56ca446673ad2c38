import { sign, verify } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { zipSync } from 'fflate'

/** A folder as phones fetch it: zipped, with the signature that they ask for. */
export function packUpdate(folder: string, { UPDATE_PRIVATE_KEY, UPDATE_PUBLIC_KEY }: { UPDATE_PRIVATE_KEY: string; UPDATE_PUBLIC_KEY: string }) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  const zip = zipSync(Object.fromEntries(files.map(({ parentPath, name }) => {
    const file = join(parentPath, name)
    return [file.slice(folder.length + 1).replaceAll('\\', '/'), readFileSync(file)]
  })))
  const signature = sign('sha256', zip, UPDATE_PRIVATE_KEY)
  if (!verify('sha256', zip, UPDATE_PUBLIC_KEY, signature)) throw new Error('UPDATE_PRIVATE_KEY does not belong to UPDATE_PUBLIC_KEY: phones would refuse the update')
  return { zip, signature: signature.toString('base64') }
}
