/** How a motorcycle can be rented out: the service fee is part of the rent, and pays for more protection. */
export const ports = [
  { title: '免服务费端口', guarantee: '基础保障', contract: 'pageE/contract/basicSecurity' },
  { title: '8.8%服务费端口', guarantee: '2万赔付保障', contract: 'pageE/contract/compensationGuarantee' },
  { title: '18.8%服务费端口', guarantee: '全面赔付保障', contract: 'pageE/contract/fullSettlement' },
] as const

export const notAgreed = '请先同意Quelmar平台《摩托车租赁居间合同》'

/** Pages know a port by its number counted from 1. */
export const portIn = (entrance: string | undefined) => [1, 2].find(port => port + 1 === Number(entrance)) ?? 0
