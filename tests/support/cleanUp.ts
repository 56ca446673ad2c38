import { rmSync } from 'node:fs'
import { afterAll } from 'vitest'
import { settings } from '../../server/settings'

/** What the back end in memory has put into files all the same: uploads, pictures, text messages. */
const cleanUp = () => rmSync(settings.dataFolder, { recursive: true, force: true })

cleanUp()
afterAll(() => {
  try {
    cleanUp()
  } catch (error) {
    // Windows keeps a database that is still open. The next process with the same number removes it.
    if (process.platform !== 'win32') throw error
  }
})
