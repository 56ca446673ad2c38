/** What every merchant may offer in the platform's own words, in this order. */
export const fixedServices = [
  { serviceName: '救援服务', serviceIntroduce: '离店50公里内免费救援，超过50公里的以成本价给予救援' },
  { serviceName: '物品抵押金', serviceIntroduce: '您可以将自己的车辆（汽车或摩托车）抵押给商家，既不用支付车辆押金，还能方便您的的取、还车' },
  { serviceName: '租金分期付', serviceIntroduce: '租用A级商家车辆，可享受租金分期支付的服务呦！帮您缓解资金周转压力' },
  { serviceName: '免除清洁费', serviceIntroduce: '您还车时，车辆洁净度低于取车时，商家不在收取车辆清洁费' },
]
