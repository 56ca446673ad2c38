import { Capacitor } from '@capacitor/core'
import type * as browser from './system.ts'

export * from './system.ts'

/** An iPad's browser calls itself a Mac. */
export const platform: typeof browser.platform = Capacitor.getPlatform() === 'ios' ? 'ios' : 'android'
