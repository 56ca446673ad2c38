import { queryProductDetails } from '../../api/mall'
import { vehicleDetails } from '../../api/vehicle'
import type { Id } from '../../api/endpoint'
import { ownId } from '../../platform/storage'
import type { MessageContent } from '../../shared/chat/chatFrames'
import { picturesIn } from '../../shared/display'
import { accepted } from '../../shared/reply'

export type CardContent = Extract<MessageContent, { type: 'card' | 'shop' }>

/** The card of the motorcycle or product that a room was opened for. */
export async function offeredCard({ carId, shopId, sell }: { carId?: Id; shopId?: Id; sell: boolean }): Promise<CardContent | undefined> {
  const userId = ownId()
  if (carId) {
    const vehicle = (await accepted(vehicleDetails({ vehicleId: carId, userId })))?.result
    return vehicle && {
      type: 'card',
      content: {
        id: vehicle.id,
        img: picturesIn(vehicle.lb_vehicle_imgs)[0] ?? '',
        name: vehicle.lb_vehicle_name ?? '',
        price: sell ? vehicle.lb_vehicle_roll_out_price : vehicle.lb_vehicle_daily_rent,
        sell: sell ? 1 : 0,
      },
    }
  }
  const product = shopId && (await accepted(queryProductDetails({ productId: shopId, userId })))?.result
  if (!shopId || !product) return undefined
  const { lbProductName, ifNewProduct, lbBrand, lbTwoclassifyId, lbIfPostage, minproductMoney, maxproductMoney } = product
  return {
    type: 'shop',
    content: {
      id: shopId,
      img: picturesIn(product.lbProductimg)[0] ?? '',
      name: lbProductName,
      ifNewProduct,
      lbBrand,
      lbTwoclassifyId,
      lbIfPostage,
      price: `￥${minproductMoney}~${maxproductMoney}`,
    },
  }
}

/** Older apps have written it as "300.00". */
export const yuanOf = ({ price }: Extract<CardContent, { type: 'card' }>['content']) => price == null ? null : Number(price)

/** What a card costs. Older cards of motorcycles don't tell for what: then the room decides. */
export const priceOf = (card: CardContent, isSale: boolean) =>
  card.type === 'shop' ? card.content.price : `￥${yuanOf(card.content) ?? ''}${card.content.sell ?? isSale ? '元' : '元/天'}`
