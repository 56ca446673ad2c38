import { expect, test } from 'vitest'
import { nextStep } from './orderGate'

const ready = { lbAuthStatus: 2, lbUser: { lbMobile: '13800000001' }, lbIdCardUrl: 'a', lbDrivingLicenceImg: 'b', lbSignaTure: 'c' }

test.each([
  ['order', {}],
  ['sign', { lbSignaTure: null }],
  ['upload papers', { lbDrivingLicenceImg: '', lbSignaTure: null }],
  ['upload papers', { lbIdCardUrl: null }],
  ['bind phone', { lbUser: { lbMobile: null }, lbIdCardUrl: null }],
  ['verify', { lbAuthStatus: 1, lbUser: { lbMobile: '' }, lbSignaTure: null }],
])('before the order comes "%s" with %o', (step, missing) => expect(nextStep({ ...ready, ...missing })).toBe(step))
