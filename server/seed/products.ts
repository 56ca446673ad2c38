/*
 * Stocks the mall from one nested list of categories, subcategories and goods. Walking that list
 * produces the category rows and hands each article to stock, which writes the product and one
 * specification for every pairing of colour and size. Ids come from positions in the list and from
 * a counter that runs across all shelves, so inserting something in the middle renumbers what
 * follows. Sizes, colours and parameters are written as strings parted by spaces and are split
 * only when the rows are made.
 */
import { goodsColours } from '../pictures/products'
import { productCategories, products, productSpecifications, productSubcategories } from '../tables'
import { insert, picture, pictures, turn } from './tools'

/** The shelves: categories, those below them, and what stands there. */

const colourNames: Record<keyof typeof goodsColours, string> = {
  yellow: '骑士黄', red: '烈焰红', blue: '深海蓝', white: '珍珠白', green: '松林绿', orange: '落日橙', black: '曜石黑', pink: '樱花粉',
}

/**
 * One article as it is written down by hand; stock spreads it over a product and its
 * specifications.
 */
interface Goods {
  /** What is drawn */
  kind: string
  /**
   * Shown text only. The pictures and the parameters are found through kind, so several articles
   * can share them.
   */
  name: string
  subhead: string
  brand: string
  /**
   * What the first size costs, in every colour; the larger ones are worked out from it in stock.
   */
  price: number
  /** Its sizes, and how much more the next one costs */
  sizes: string
  dearer?: number
  /** The colours to choose from; of a single one nobody is asked */
  colours: string
  /** How many have paid for it */
  bought: number
  /** Yuan a piece; none = delivery is free */
  postage?: number
  /**
   * Both flags are stored as 1 or 2, but the other way round from each other: new is ifNewProduct
   * 1, while hot is lbIfHotSale 2.
   */
  isNew?: true
  isHot?: true
}

/**
 * The blanks part the sizes, so a label must not contain one itself; the brackets are the
 * full-width kind and stand without blanks.
 */
const helmetSizes = 'M（57-58cm） L（59-60cm） XL（61-62cm）'
const clothes = 'M L XL XXL 3XL'

/**
 * The order counts at all three levels: it gives the positions on the shelves, the ids of the
 * categories and the running number of the goods. Within an article, the first colour supplies the
 * cover picture.
 */
const shelves: { name: string; below: { name: string; goods: Goods[] }[] }[] = [
  { name: '头盔', below: [
    { name: '全盔', goods: [
      { kind: 'helmet', name: '岚盾 追风者头盔 全盔 双镜片防雾', subhead: '内置遮阳镜，进隧道推上去就行', brand: '岚盾', price: 599, sizes: helmetSizes,
        colours: 'yellow red blue white black', bought: 1286, isHot: true },
      { kind: 'helmet', name: '岚盾 轻羽碳纤维头盔 全盔', subhead: '只有1250克，跑一天脖子不酸', brand: '岚盾', price: 1699, sizes: helmetSizes, dearer: 50,
        colours: 'black', bought: 173, isNew: true },
      { kind: 'helmet', name: '栖风 城市通勤头盔 全盔', subhead: '蓝牙耳机槽预留，内衬可拆洗', brand: '栖风', price: 329, sizes: helmetSizes, colours: 'white green pink',
        bought: 842 },
    ] },
    { name: '半盔', goods: [
      { kind: 'jet', name: '栖风 复古头盔 三分之二盔', subhead: '大视野泡泡镜，夏天也透气', brand: '栖风', price: 269, sizes: helmetSizes, colours: 'blue white orange pink',
        bought: 655, isHot: true },
      { kind: 'jet', name: '栖风 踏板车夏季头盔 半盔', subhead: '3C认证，放得进座桶', brand: '栖风', price: 139, sizes: '均码', colours: 'green white', bought: 1930, postage: 12 },
    ] },
    { name: '越野盔', goods: [
      { kind: 'cross', name: '砾石 林道头盔 越野盔 加长帽檐', subhead: '帽檐三档可调，配得下风镜', brand: '砾石', price: 459, sizes: helmetSizes, colours: 'red orange white', bought: 231 },
      { kind: 'cross', name: '砾石 青少年头盔 越野盔', subhead: '小一号的盔，一样的保护', brand: '砾石', price: 299, sizes: 'S（53-54cm） M（55-56cm）', colours: 'blue', bought: 88, isNew: true },
    ] },
    { name: '风镜', goods: [
      { kind: 'goggles', name: '砾石 炫彩防沙头盔风镜', subhead: '镀膜镜片，逆光也看得清', brand: '砾石', price: 128, sizes: '单镜片 送透明镜片', dearer: 30, colours: 'yellow red white', bought: 512, postage: 8 },
    ] },
  ] },
  { name: '骑行服', below: [
    { name: '夹克', goods: [
      { kind: 'jacket', name: '暮野 四季骑行服 夹克 可拆保暖内胆', subhead: '肩肘CE护具，反光条夜里看得见', brand: '暮野', price: 899, sizes: clothes, colours: 'yellow red green white',
        bought: 734, isHot: true },
      { kind: 'jacket', name: '暮野 夏季网眼骑行服 夹克', subhead: '前胸后背全网眼，骑起来就有风', brand: '暮野', price: 499, sizes: clothes, colours: 'blue orange', bought: 406 },
    ] },
    { name: '骑行裤', goods: [
      { kind: 'trousers', name: '暮野 长途骑行裤 膝部护具可调', subhead: '腰侧松紧，坐一天不勒', brand: '暮野', price: 569, sizes: clothes, colours: 'orange black', bought: 298 },
    ] },
    { name: '雨衣', goods: [
      { kind: 'rain', name: '雨燕 分体骑行雨衣', subhead: '压胶防水，收起来只有一瓶水大', brand: '雨燕', price: 189, sizes: clothes, colours: 'yellow orange black', bought: 1504, isHot: true },
      { kind: 'rain', name: '雨燕 连体雨衣 高速骑行款', subhead: '袖口双层，领口不灌水', brand: '雨燕', price: 259, sizes: clothes, dearer: 10, colours: 'green', bought: 317, postage: 10 },
    ] },
    { name: '护具', goods: [
      { kind: 'guards', name: '砾石 骑行护具 护膝护肘四件套', subhead: '三段活动关节，下车走路不别扭', brand: '砾石', price: 158, sizes: '护膝一对 护肘一对 四件套', dearer: 60, colours: 'yellow red', bought: 976, postage: 10 },
    ] },
  ] },
  { name: '手套靴子', below: [
    { name: '手套', goods: [
      { kind: 'gloves', name: '暮野 夏季短款骑行手套', subhead: '食指可触屏，掌心耐磨加厚', brand: '暮野', price: 129, sizes: 'M L XL', colours: 'yellow red blue white', bought: 2217, isHot: true },
      { kind: 'gloves', name: '暮野 冬季保暖防水手套', subhead: '零下十度，手指头还听使唤', brand: '暮野', price: 219, sizes: 'M L XL XXL', colours: 'orange black', bought: 1108 },
      { kind: 'gloves', name: '砾石 越野轻薄手套', subhead: '捏得准离合，出汗也不滑', brand: '砾石', price: 79, sizes: 'S M L XL', colours: 'green', bought: 463, postage: 6 },
      { kind: 'gloves', name: '灯塔 山羊皮复古手套', subhead: '越戴越合手，一年后更好看', brand: '灯塔', price: 269, sizes: 'M L XL', colours: 'white', bought: 152, isNew: true },
      { kind: 'gloves', name: '暮野 电加热手套 三档调温', subhead: '充一次电，暖三个小时', brand: '暮野', price: 398, sizes: 'M L XL', dearer: 20, colours: 'red', bought: 377 },
    ] },
    { name: '骑行靴', goods: [
      { kind: 'boots', name: '灯塔 旅行骑行靴 防水透气', subhead: '换挡处加厚，走路也舒服', brand: '灯塔', price: 659, sizes: '39 40 41 42 43 44', colours: 'yellow red', bought: 344 },
      { kind: 'boots', name: '灯塔 城市骑行靴 短款', subhead: '上班不用换鞋', brand: '灯塔', price: 429, sizes: '39 40 41 42 43 44', colours: 'white', bought: 265, isNew: true },
    ] },
  ] },
  { name: '箱包', below: [
    { name: '背包', goods: [
      { kind: 'backpack', name: '远岸 25升骑行背包 可挂头盔', subhead: '胸扣腰扣，过弯不晃', brand: '远岸', price: 239, sizes: '25升 35升', dearer: 60, colours: 'blue yellow red', bought: 588 },
    ] },
    { name: '尾箱', goods: [
      { kind: 'case', name: '远岸 快拆尾箱 送靠背', subhead: '放得下一顶全盔，钥匙一拧就拆走', brand: '远岸', price: 289, sizes: '32升 45升 55升', dearer: 80, colours: 'black white', bought: 917, isHot: true },
    ] },
    { name: '油箱包', goods: [
      { kind: 'tankbag', name: '远岸 磁吸油箱包', subhead: '地图窗看得见手机，强磁不刮漆', brand: '远岸', price: 149, sizes: '磁吸款 绑带款', colours: 'green', bought: 276, postage: 8 },
    ] },
  ] },
  { name: '车载装备', below: [
    { name: '手机支架', goods: [
      { kind: 'mount', name: '灯塔 减震手机支架', subhead: '保护摄像头，一只手就能装', brand: '灯塔', price: 99, sizes: '车把款 后视镜款', colours: 'orange black', bought: 3120, isHot: true },
    ] },
    { name: '蓝牙耳机', goods: [
      { kind: 'headset', name: '灯塔 头盔蓝牙耳机 多人对讲', subhead: '八百米内跟车队聊天，风噪自动压低', brand: '灯塔', price: 359, sizes: '单只装 两只装', dearer: 320, colours: 'yellow', bought: 684 },
    ] },
    { name: '车锁', goods: [
      { kind: 'lock', name: '灯塔 碟刹报警车锁', subhead: '一碰就响，110分贝', brand: '灯塔', price: 119, sizes: '7毫米锁芯 10毫米锁芯', dearer: 20, colours: 'orange yellow', bought: 1367, postage: 8 },
    ] },
  ] },
  // Too few things to sort.
  { name: '养护用品', below: [
    { name: '', goods: [
      { kind: 'can', name: '雨燕 链条润滑油', subhead: '不甩油不粘灰，五百公里喷一次', brand: '雨燕', price: 39.9, sizes: '一瓶 两瓶 清洗润滑套装', dearer: 29, colours: 'yellow', bought: 4388, postage: 6, isHot: true },
      { kind: 'can', name: '雨燕 链条清洗剂', subhead: '喷上等两分钟，刷子一过就亮', brand: '雨燕', price: 29.9, sizes: '一瓶 两瓶', dearer: 25, colours: 'blue', bought: 2051, postage: 6 },
      { kind: 'can', name: '雨燕 头盔内衬泡沫清洁剂', subhead: '不用拆内衬，十分钟没味道', brand: '雨燕', price: 25, sizes: '一瓶', colours: 'green', bought: 733, postage: 6, isNew: true },
    ] },
  ] },
]

/**
 * By the kind of goods. Blanks part the rows, and the full-width colon parts the name from the
 * value, so neither may hold a blank and a value no such colon. A kind that is missing here, such
 * as can, gets an empty list of parameters.
 */
const parameters: Record<string, string> = {
  helmet: '外壳：ABS高强度工程塑料 重量：约1500克 认证：3C、DOT 镜片：防雾透明镜片，内置遮阳镜 内衬：可拆洗，吸湿排汗 卡扣：微调快拆扣 适用季节：四季',
  jet: '外壳：ABS 重量：约1050克 认证：3C 镜片：可拆长镜片 内衬：可拆洗',
  cross: '外壳：ABS 重量：约1300克 认证：3C、ECE 帽檐：三档可调 通风口：11个 卡扣：双D扣',
  goggles: '镜片：PC镀膜，防紫外线 头带：防滑硅胶条 适合眼镜：可佩戴小框眼镜',
  jacket: '面料：600D牛津布 护具：肩、肘、背，CE认证 内胆：可拆卸 口袋：外6内2 反光：前胸后背及双臂 洗涤：取出护具后手洗',
  trousers: '面料：耐磨牛津布 护具：膝、胯，CE认证 腰围：两侧可调',
  rain: '面料：210T涤塔夫 防水：接缝全压胶，5000毫米水压 收纳：自带收纳袋',
  guards: '外壳：PP 内衬：透气网布 固定：双魔术贴',
  gloves: '掌面：超纤皮革 护壳：指关节硬壳 触屏：食指、拇指',
  boots: '鞋面：头层牛皮 鞋底：耐油橡胶 护具：脚踝内外两侧 高度：24厘米',
  backpack: '面料：防泼水尼龙 电脑仓：15.6英寸 附件：防雨罩、头盔网兜',
  case: '材质：PP加厚 锁：防水锁芯，两把钥匙 安装：通用底板，附螺丝 承重：5公斤',
  tankbag: '容量：12升，可扩展到16升 附件：防雨罩、背带',
  mount: '材质：铝合金 适合手机：4.7至7英寸 适合车把：22至32毫米',
  headset: '蓝牙：5.2 续航：通话16小时 防水：IP67 对讲距离：800米 充电：Type-C',
  lock: '锁体：锌合金 警报：110分贝 电池：LR44六粒，可用一年',
}

/**
 * The field names are those of the product's columns, because stock spreads one of these straight
 * into the row.
 */
const warehouses = [
  { lbProvince: '北京市', lbCity: '北京市', lbDistrict: '通州区', lbMinuteAddress: '马驹桥镇骑行物流园3号库' },
  { lbProvince: '上海市', lbCity: '上海市', lbDistrict: '嘉定区', lbMinuteAddress: '安亭镇风行路66号仓储中心' },
  { lbProvince: '广东省', lbCity: '广州市', lbDistrict: '白云区', lbMinuteAddress: '太和镇云骑路18号B仓' },
]

/**
 * Writes one article. The running number n becomes its id, with 0 giving 7001, and also decides
 * the warehouse and lbExpress, so these change when goods are moved about in the list.
 */
function stock(goods: Goods, lbStairclassifyId: string, lbTwoclassifyId: string, n: number) {
  const id = String(7001 + n)
  const { kind, price, dearer = 0, postage } = goods
  const colours = goods.colours.split(' ')
  const sizes = goods.sizes.split(' ')
  const [first = ''] = colours
  // Takes the index of a size, not its label, and adds the same step for each. The carbon helmet
  // at 1699 with dearer 50 costs 1699, 1749 and 1799 in its three sizes; without dearer all sizes
  // cost the same.
  const moneyOf = (size: number) => price + size * dearer
  // The cheapest price is that of the first size and the highest that of the last, which holds as
  // long as dearer is not negative. The gallery has view 1 of each colour and then view 2 of the
  // first, so a helmet in five colours gets six pictures. The details use the views 2 to 4, each
  // in a colour chosen by its number.
  insert(products, [{
    id, lbStairclassifyId, lbTwoclassifyId, lbProductName: goods.name, lbProductSubhead: goods.subhead, lbBrand: goods.brand,
    lbProductCoverimg: picture(`goods-${kind}-${first}-1`),
    lbProductimg: pictures(...colours.map(colour => `goods-${kind}-${colour}-1`), `goods-${kind}-${first}-2`),
    lbProductDetails: pictures(...[2, 3, 4].map(view => `goods-${kind}-${turn(colours, view)}-${view}`)),
    minproductMoney: price, maxproductMoney: moneyOf(sizes.length - 1), lbPayNum: goods.bought,
    lbIfPostage: postage ? 2 : 1, lbDespatchMoney: postage ?? 0, ifNewProduct: goods.isNew ? 1 : 2, lbIfHotSale: goods.isHot ? 2 : 1,
    lbExpress: n % 7 === 3 ? 1 : 2, lbQuality: 2,
    productParameter: (parameters[kind]?.split(' ') ?? []).map(row => {
      // Just the first two parts are kept; anything behind a second colon would be lost.
      const [lbParameterName = '', lbParameterContent = ''] = row.split('：')
      return { lbParameterName, lbParameterContent }
    }),
    ...turn(warehouses, n),
  }])
  // The id is the product's with the indexes of colour and size behind it: for 7001 in its third
  // colour and second size, 700121 at position 21. This leaves room for ten sizes to a colour;
  // with more, the positions would overlap with those of the next colour. Where there is a single
  // colour, the column stays null, so that there is nothing to choose.
  insert(productSpecifications, colours.flatMap((colour, group) => sizes.map((size, position) => ({
    id: `${id}${group}${position}`, productId: id, position: group * 10 + position, lbProductColour: colours.length > 1 ? colourNames[colour]! : null,
    lbProductSpecification: size, lbProductMoney: moneyOf(position), lbResultImg: picture(`goods-${kind}-${colour}-1`),
  }))))
}

export function seedProducts() {
  // Counts on over all shelves and categories, since the product ids must not start again on each
  // shelf.
  let n = 0
  shelves.forEach(({ name, below }, position) => {
    // The first category is 701, the next 702.
    const above = String(701 + position)
    insert(productCategories, [{ id: above, lbStairclassifyName: name, position }])
    below.forEach((shelf, place) => {
      // The place is put behind the category's id, so the second shelf of 701 is 7011. A shelf
      // without a name keeps an empty id: it gets no row of its own, yet its goods are still
      // stocked, directly under the category.
      const id = shelf.name && `${above}${place}`
      if (id) {
        // A subcategory borrows the picture of its first article in the last of its colours,
        // goods-helmet-black-1 for the first shelf. A named shelf must therefore hold at least one
        // article, or this line fails.
        const [{ kind, colours }] = shelf.goods as [Goods]
        const lbTwoclassifyImg = picture(`goods-${kind}-${colours.split(' ').at(-1)!}-1`)
        insert(productSubcategories, [{ id, lbStairclassifyId: above, lbTwoclassifyName: shelf.name, lbTwoclassifyImg, position: place }])
      }
      // The number is passed on before it is raised, so the first article gets 0.
      for (const goods of shelf.goods) stock(goods, above, id, n++)
    })
  })
}
