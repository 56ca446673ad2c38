import { and, asc, desc, eq, getTableColumns, ne, sql } from 'drizzle-orm'
import {
  addOrCancelProductCollect, queryProductCollectList, queryProductDetails, queryProductRecommend, queryProductRecommendAndColour, queryProducts,
  queryStairclassify, queryTwoclassify, type ProductSpecification,
} from '../../../src/api/mall'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { productBy } from '../../mall/placing'
import { page } from '../../rows'
import { productCategories, productCollects, products, productSpecifications, productSubcategories } from '../../tables'

answer(queryStairclassify, () => db.select().from(productCategories).orderBy(productCategories.position).all())

answer(queryTwoclassify, ({ lbStairclassifyId = '' }) => db.select({
  id: productSubcategories.id,
  lbTwoclassifyName: productSubcategories.lbTwoclassifyName,
  lb_twoclassify_img: productSubcategories.lbTwoclassifyImg,
}).from(productSubcategories).where(eq(productSubcategories.lbStairclassifyId, lbStairclassifyId)).orderBy(productSubcategories.position).all())

// --- lists ------------------------------------------------------------------------------------------

const { id, lbTwoclassifyId, lbProductName, lbProductCoverimg, lbBrand, ifNewProduct, lbIfPostage, lbPayNum, minproductMoney } = getTableColumns(products)
const inRow = { lbTwoclassifyId, lbProductName, lbProductCoverimg, lbBrand, ifNewProduct, lbIfPostage, lbPayNum, productMoney: minproductMoney }

answer(queryProducts, ({ stairclassifyId, twoclassifyId, productName = '', pageNum, pageSize }) => page(
  db.select({ id, ...inRow }).from(products)
    .where(and(
      stairclassifyId ? eq(products.lbStairclassifyId, stairclassifyId) : undefined,
      twoclassifyId ? eq(products.lbTwoclassifyId, twoclassifyId) : undefined,
      // Each word somewhere in the name, which begins with the brand.
      ...productName.toLowerCase().split(/\s+/, 10).map(word => sql`instr(lower(${products.lbProductName}), ${word})`),
    ))
    .orderBy(desc(products.lbPayNum), desc(products.id)),
  pageNum, pageSize))

// What stands beside it on the shelf, then the rest of the category, then what others buy.
answer(queryProductRecommend, ({ productId, twoclassifyId = '', pageNum, pageSize }) => {
  const product = productBy(productId)
  const nearest = sql`${products.lbTwoclassifyId} = ${twoclassifyId || product.lbTwoclassifyId}`
  return page(
    db.select({ id, ...inRow }).from(products).where(ne(products.id, product.id))
      .orderBy(desc(nearest), desc(eq(products.lbStairclassifyId, product.lbStairclassifyId)), desc(products.lbPayNum), desc(products.id)),
    pageNum, pageSize)
})

// --- one product ------------------------------------------------------------------------------------

const specificationsOf = (productId: string) =>
  db.select().from(productSpecifications).where(eq(productSpecifications.productId, productId)).orderBy(asc(productSpecifications.position)).all()

const collectOf = (userId: string, productId: string) => and(eq(productCollects.userId, userId), eq(productCollects.lbProductId, productId))

answer(queryProductDetails, ({ productId }, { user }) => {
  const { lbProvince, lbCity, lbDistrict, lbMinuteAddress, ...product } = productBy(productId)
  const names = new Set(specificationsOf(product.id).map(({ lbProductSpecification }) => lbProductSpecification))
  return {
    ...product,
    address: { lb_province: lbProvince, lb_city: lbCity, lb_district: lbDistrict, lb_minute_address: lbMinuteAddress },
    productSpecifications: [...names].map(lbProductSpecification => ({ lbProductSpecification })),
    ifCollect: user && db.select().from(productCollects).where(collectOf(user.id, product.id)).get() ? 2 : 1,
  }
})

answer(queryProductRecommendAndColour, ({ productId }) => {
  const list: ProductSpecification[] = specificationsOf(productBy(productId).id)
  if (!list[0]?.lbProductColour) return { ifHaveColour: 2 as const, list }
  const colours = [...new Set(list.map(({ lbProductColour }) => lbProductColour!))]
  return { ifHaveColour: 1 as const, list: colours.map(lbProductColour =>
    ({ lbProductColour, productSpecification: list.filter(row => row.lbProductColour === lbProductColour) })) }
})

// --- favourites -------------------------------------------------------------------------------------

answer(addOrCancelProductCollect, ({ productId, userId }, asker) => together(() => {
  const row = { userId: asker.sender(userId).id, lbProductId: productBy(productId).id }
  const { changes } = db.delete(productCollects).where(collectOf(row.userId, row.lbProductId)).run()
  if (!changes) db.insert(productCollects).values(row).run()
  return { ifCollect: changes ? 1 : 2 }
}))

answer(queryProductCollectList, ({ userId, pageNum, pageSize }, asker) => page(
  db.select({ lbProductId: id, ...inRow }).from(productCollects).innerJoin(products, eq(products.id, productCollects.lbProductId))
    .where(eq(productCollects.userId, asker.sender(userId).id)).orderBy(desc(productCollects.createTime), desc(productCollects.id)),
  pageNum, pageSize))
