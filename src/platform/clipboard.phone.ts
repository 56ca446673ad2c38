import { Clipboard } from '@capacitor/clipboard'
import type * as browser from './clipboard.ts'
import { facility } from './facility'

export const readClipboard: typeof browser.readClipboard = () => Clipboard.read().then(({ value }) => value, () => '')

export const writeClipboard: typeof browser.writeClipboard = facility(string => Clipboard.write({ string }).then(() => true, () => false))
