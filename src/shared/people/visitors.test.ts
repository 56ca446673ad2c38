import { expect, test } from 'vitest'
import { clubs } from '../../../server/seed'
import { front, open, shownPage, tap } from '../../../tests/support/app'
import { toast } from '../../platform/dialogs'

test.each([
  'pageD/createTopic/createTopic',
  'pageD/release/smallVideo',
  'pageE/question/question',
  'pageA/map/attestationId',
  'pageF/addAddress/addAddress',
  'pages/login/APPBindMobile',
] as const)('a visitor who has opened %s by its address is led to the sign-in page before anything is sent', async page => {
  await open(page, { id: clubs.full })
  toast.asked.splice(0)
  await tap(front().querySelector<HTMLElement>('.main-button')!)
  // Who has sent something reads "未登录".
  expect([shownPage(), toast.asked]).toEqual(['pages/login/APPlogin', []])
})
