/** Where a rental order stands, as `lb_status` and `lbStatus` tell it. The back end alone moves it from one to the next. */
export const orderStatus = {
  unpaid: 1,
  priceAsked: 2,
  priceSet: 3,
  priceRefused: 4,

  paid: 14,
  refused: 15,
  accepted: 8,
  periodAsked: 23,
  periodAgreed: 24,
  periodRefused: 25,
  cancellationAsked: 18,
  cancelled: 12,
  timedOut: 13,
  /** No order gets here any more; old ones are shown. */
  pickUpAsked: 19,

  running: 9,
  reletAsked: 5,
  reletAgreed: 6,
  reletRefused: 7,

  returnDeclared: 10,
  makeUpDue: 20,
  makeUpPaid: 21,
  /** Returned, but the owner has kept the vehicle deposit for now */
  depositHeld: 22,
  violationDepositHeld: 16,
  violationDepositAsked: 17,
  completed: 11,
} as const

/** Known to the phone alone, of whatever is paid for: it was paid here, but the back end hasn't heard of it yet. */
export const onItsWay = -1

const at = orderStatus

/** Nothing has been paid yet. */
export const unpaid: number[] = [at.unpaid, at.priceAsked, at.priceSet, at.priceRefused]

type Words = [title: string, intro: string]

const unknown: Words = ['待开发', '待开发']

/** What the order's page says to both parties, or first to the tenant, then to the owner. */
const words: Partial<Record<number, [both: Words] | [tenant: Words, owner: Words]>> = {
  [at.unpaid]: [['待支付', '订单已生成，请及时付款']],
  [onItsWay]: [['支付确认中', '正在等待支付平台确认，请勿重复付款']],
  [at.priceAsked]: [['待车主改价', '改价已提交，请耐心等待车主回应'], ['改价申请', '租客提交了改价申请，请及时处理']],
  [at.priceSet]: [['已改价待付款', '价格更改成功了，请及时付款'], ['改价成功', '价格更改成功了，等待租客付款']],
  [at.priceRefused]: [['车主拒绝改价', '车主拒绝了你的改价，再试试看吧'], ['拒绝改价成功', '你的拒绝申请成功了，等待租客付款']],
  [at.reletAsked]: [['待车主同意续租', '待车主同意续租'], ['续租申请', '续租申请']],
  [at.reletAgreed]: [['车主同意续租', '车主同意续租'], ['已同意续租', '已同意续租']],
  [at.reletRefused]: [['车主拒绝续租', '车主拒绝续租'], ['拒绝续租成功', '拒绝续租成功']],
  [at.accepted]: [['待取车', '交易生成了，请等待租客取车']],
  [at.running]: [['进行中', '交易正在进行中。。。']],
  [at.returnDeclared]: [['待车主确认还车', '交易结束了，等待车主验车'], ['还车申请', '你的租客提交了还车申请，请及时处理']],
  [at.completed]: [['已完成', '订单完成了，请及时注意退押']],
  [at.cancelled]: [['已取消', '订单取消了，从新下单吧']],
  [at.timedOut]: [['超时已取消', '订单超时取消了，从新下单吧']],
  [at.paid]: [['待车主同意', '订单已经生成，等待车主同意'], ['待同意', '订单已经生成，是否同意']],
  [at.refused]: [['车主已拒绝', '车主拒绝了你的申请'], ['已拒绝', '您已拒绝了你的申请']],
  [at.violationDepositHeld]: [['待退违章押金', '有违章押金未退，请及时申请'], ['违章押金未清退', '订单还有违章押金未退款，请及时处理']],
  [at.violationDepositAsked]: [['退违章押金申请成功', '退违章押金申请成功'], ['退违章押金申请', '有退违章押金申请，请及时处理']],
  [at.cancellationAsked]: [['取消订单申请成功', '待开发'], ['取消订单申请', '待开发']],
  [at.pickUpAsked]: [['待车主同意取车', '待开发'], ['取车申请', '待开发']],
  [at.makeUpDue]: [['还车失败', '请您尽快支付欠款，避免个人信用受到负面影响'], ['需要租客补交押金', '请催促租客补缴欠费']],
  [at.makeUpPaid]: [['补交完成', '订单已补交完成'], ['租客补交完成', '租客订单已补交完成']],
  [at.depositHeld]: [['已还车待退押', '车主同意了您的还车请求，暂未退还押金'], ['已还车待退押', '已同意租客的还车请求，暂未退还押金']],
  [at.periodAsked]: [['待同意更改时间', '如果商家拒绝更改，仍然按照原订单执行'], ['改时间申请', '您可同意或拒绝此次更改时间申请']],
  [at.periodAgreed]: [['车主同意改时间', '车主已同意此次更改时间申请'], ['改时间完成', '您已同意此次更改时间申请']],
  [at.periodRefused]: [['车主拒绝改时间', '车主已拒绝此次更改时间申请'], ['拒绝改时间完成', '您已拒绝此次更改时间申请']],
}

/** Title and intro of the order's page; `userType` is "0" for the tenant, "1" for the owner. */
export function statusWords(status: number, userType: string | undefined) {
  const [first, owner = first] = words[status] ?? [unknown]
  const [title, intro] = first === owner || userType === '0' ? first : userType === '1' ? owner : unknown
  return { title, intro }
}
