import { expect, test } from 'vitest'
import { learnRatio, noColumns, place, type FeedItem } from './waterfall'

const vehicle = (id: string): FeedItem => ({
  __type: 'home_hot_list', id, lb_vehicle_img: id, lb_vehicle_name: id, lb_vehicle_daily_rent: 1, lb_vehicle_roll_out_price: null, lb_if_rentable_vendibility: 1,
  lb_if_vendibility_rentable: 1,
})
const ids = (cards: FeedItem[]) => cards.map(card => card.__type === 'ad' ? 'ad' : card.id).join('')

test('a card goes below the shorter column, and later pages move none', () => {
  const first = place(noColumns, [{ __type: 'ad', ad_img_url: 'poster', ad_open_url: '' }, ...['a', 'b', 'c'].map(vehicle)])
  expect(first.cards.map(ids)).toEqual(['adc', 'ab'])
  learnRatio(vehicle('d'), 1 / 3) // as tall as three others
  const second = place(first, ['d', 'e', 'f', 'g'].map(vehicle))
  expect(second.cards.map(ids)).toEqual(['adcefg', 'abd'])
})
