import { refuse } from './refusal'

/**
 * A record that two sides move, like an order or a purchase, has its steps in one table. Each row tells from which statuses
 * who may move it by which request, and to where. Nothing else changes its status.
 */
export interface Move {
  from: readonly number[]
  who: string
  by: unknown
}

/** The row that allows a step. Whoever acts on a record that has moved on gets 506, on which the app loads it again. */
export function moveFor<Row extends Move>(moves: readonly Row[], status: number, who: Row['who'], by: Row['by']) {
  const own = moves.filter(move => move.by === by && move.who === who)
  if (!own.length) refuse('无权查看或操作')
  return own.find(move => move.from.includes(status)) ?? refuse('订单状态已变更，请刷新后重试', 506)
}
