import { scoresOf } from '../opinions/evaluations'
import { vehicleEvaluations } from '../tables'

export const scores = scoresOf(vehicleEvaluations)
