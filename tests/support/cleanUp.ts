import { rmSync } from 'node:fs'
import { afterAll } from 'vitest'
import { settings } from '../../server/settings'

/** What the back end in memory has put into files all the same: uploads, pictures, text messages. */
afterAll(() => rmSync(settings.dataFolder, { recursive: true, force: true }))
