import type { Advertisement, FeedVehicle } from '../../api/home'

/** An entry of the feed. `__type` is the tab that a vehicle was asked for, or "ad". */
export type FeedItem = FeedVehicle & { __type: 'home_hot_list' | 'home_rent_list' | 'home_sale_list' } | Advertisement & { __type: 'ad' }

export const pictureOf = (item: FeedItem) => item.__type === 'ad' ? item.ad_img_url : item.lb_vehicle_img

/** Width by height of the pictures that have been seen. */
const ratios = new Map<string, number>()

export const ratioOf = (item: FeedItem) => ratios.get(pictureOf(item)) ?? (item.__type === 'ad' ? 3 / 4 : 4 / 3)

export const learnRatio = (item: FeedItem, ratio: number) => ratios.set(pictureOf(item), ratio)

/** Height of a card in card widths: the picture, and below a vehicle's its name and price. */
const heightOf = (item: FeedItem) => 1 / ratioOf(item) + (item.__type === 'ad' ? 0 : 0.4) + 0.06

interface Columns {
  cards: [FeedItem[], FeedItem[]]
  heights: [number, number]
}

export const noColumns: Columns = { cards: [[], []], heights: [0, 0] }

/** Each card goes below the column that is shorter at that moment; what is placed already stays. */
export function place({ cards, heights }: Columns, items: FeedItem[]): Columns {
  const [left, right] = [[...cards[0]], [...cards[1]]]
  let [leftHeight, rightHeight] = heights
  for (const item of items) {
    if (leftHeight <= rightHeight) {
      left.push(item)
      leftHeight += heightOf(item)
    } else {
      right.push(item)
      rightHeight += heightOf(item)
    }
  }
  return { cards: [left, right], heights: [leftHeight, rightHeight] }
}
