import { Hono } from 'hono'
import { expect, test } from 'vitest'
import { Asker } from './session'

const asked = new Hono().get('/', context => context.text(new Asker(context).network))

test.each([
  ['is named by a proxy on this machine', '127.0.0.1', '203.0.113.9', '203.0.113.9'],
  ['is what the proxy saw, not what the rider sent', '::ffff:127.0.0.1', '198.51.100.1, 203.0.113.9', '203.0.113.9'],
  ['is half of an IPv6 address', '::1', '2001:db8:1:2:3::4', '2001:db8:1:2'],
  ['can’t be chosen from elsewhere', '203.0.113.9', '198.51.100.1', '203.0.113.9'],
  ['is the proxy’s where that tells none', '127.0.0.1', undefined, '127.0.0.1'],
])('a rider’s network %s', async (_, remoteAddress, told, network) => {
  const localAddress = remoteAddress === '203.0.113.9' ? '192.0.2.1' : remoteAddress
  const response = await asked.request('/', { headers: told ? { 'X-Forwarded-For': told } : {} }, { incoming: { socket: { remoteAddress, localAddress } } })
  expect(await response.text()).toBe(network)
})
