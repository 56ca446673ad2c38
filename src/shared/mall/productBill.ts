import { wholeFen } from '../money'

interface Terms {
  /** 2 = postage is charged, `lbDespatchMoney` for each piece. */
  lbIfPostage: number
  lbDespatchMoney: number
}

/** What so many pieces of a product cost, for the page as for the back end. */
export function productBill(unitPrice: number, pieces: number, { lbIfPostage, lbDespatchMoney }: Terms) {
  const goods = wholeFen(unitPrice * pieces)
  const postage = lbIfPostage === 2 ? wholeFen(lbDespatchMoney * pieces) : 0
  return { goods, postage, total: wholeFen(goods + postage) }
}
