/** The lines of business that applicants choose from. */
export const businesses = ['摩托车销售', '二手车交易', '维修保养', '改装定制', '骑行装备', '租赁', '驾驶培训', '赛事活动', '媒体内容', '其他']
  .map((name, n) => ({ id: String(n + 1), name }))

/** Those of a list joined by "," that there are. */
export const businessesIn = (ids = '') => businesses.map(({ id }) => id).filter(id => ids.split(',').includes(id)).join()
