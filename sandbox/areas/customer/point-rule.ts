import { ruleOfSales } from '@/models/points'
import type { Operations } from '../../operations.ts'

export const operations: Operations = {
  '/api/CustomerPoints/GetPointsRuleDetails': (_: object, { merchant }) => ruleOfSales(merchant.pointRule),
  '/api/CustomerPoints/GetPointRuleDetailsNew': (_: object, { merchant }) => merchant.pointRule,
}
