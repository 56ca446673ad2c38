import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Endpoint, Id, Reply } from '../../src/api/endpoint'
import { consentOrder, ownerConsentReturnVehicle, takeVehicleConfirmorderId, tenantReturnVehicle } from '../../src/api/order'

/** What other journeys do on the pages: here only that it happens counts. */
export async function send<Params, Result>(phone: Page, { path }: Endpoint<Params, Reply<Result>>, sent: Partial<Params>) {
  const form = Object.fromEntries(Object.entries(sent).map(([key, value]) => [key, String(value)]))
  return await (await phone.request.post(`/jeecg-boots/App${path}`, { form })).json() as Reply<Result>
}

const picture = '/pictures/scene-4.webp'

/** All that follows the payment of a rental, until its owner has earned something. */
export async function rideAndReturn(rider: Page, owner: Page, orderId: Id) {
  const steps = [
    await send(owner, consentOrder, { orderId }),
    await send(rider, takeVehicleConfirmorderId, { orderId, oldMileageNum: 1000, oldMileageNumImg: picture }),
    await send(rider, tenantReturnVehicle, { orderId }),
    await send(owner, ownerConsentReturnVehicle, { orderId, returnMileageNum: '1100', lbOwnerMileageImg: picture, status: 1 }),
  ]
  expect(steps.map(({ message }) => message)).toEqual(steps.map(() => '操作成功'))
}
