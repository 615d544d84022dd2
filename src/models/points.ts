import Big from 'big.js'
import { add, compare, divideUp, multiply, subtract } from '@/utils/money'

/** `use` points pay `deduct` yuan, up to `limit` percent of an order. `expense` yuan earn `get` points. */
export interface PointRule {
  /** 1: yes. `useScore`: points can pay for orders; `getScore`: orders earn points. */
  useScore?: number
  getScore?: number
  useRule?: { use?: number; deduct?: number; limit?: number }
  getRule?: { expense?: number; get?: number }
}

/** The newer rule: each kind of business (`PointOrderType`) earns its own points, and points expire. */
export interface PointRuleNew extends Omit<PointRule, 'getRule'> {
  getRules?: { expense: number; get: number; pointOrderTypes?: number[] }[]
  pointValidDays?: number
}
/** The server's number, or the user's text. */
type Entered = number | string
export interface EnteredDeduction {
  use: Entered
  deduct: Entered
  limit: Entered
}
export interface EnteredEarning {
  expense: Entered
  get: Entered
}
/** The first values of the forms: those of the server's rule, without keys that the forms don't send. */
export const deductionOf = ({
  use = '',
  deduct = '',
  limit = '',
}: Partial<EnteredDeduction> = {}): EnteredDeduction => ({
  use,
  deduct,
  limit,
})
export const earningOf = ({ expense = '', get = '' }: Partial<EnteredEarning> = {}): EnteredEarning => ({
  expense,
  get,
})
/** Both parts of the rule as they are saved: 1 on, 2 off. A part that is off is left out, and so keeps its values. */
export interface SavedPointRule {
  useScore: number
  getScore: number
  useRule?: EnteredDeduction
  getRule?: EnteredEarning
}
export interface SavedPointRuleNew {
  grantRuleStatus: number
  deductionPointsStatus: number
  getPointRules?: { perSpentAmount: Entered; perGetPoints: Entered; pointOrderTypes: number[] }[]
  pointValidDays?: Entered
  points?: Entered
  deductionAmount?: Entered
  deductionLimit?: Entered
}
export const PointOrderType = [
  { id: 1, name: '预订订单' },
  { id: 2, name: '找货订单' },
  { id: 3, name: '销售订单' },
  { id: 4, name: '寄卖商品' },
  { id: 5, name: '回收商品' },
]
export const ruleOfSales = ({ getRules, ...rule }: PointRuleNew): PointRule => ({
  ...rule,
  getRule: getRules?.find(({ pointOrderTypes }) => pointOrderTypes?.includes(3)),
})

/** How many times `part` fits into an amount; 0 without a part. */
const timesIn = (amount: string | number, part?: number) =>
  part ? Number(new Big(amount).div(part).round(0, Big.roundDown)) : 0

/** The highest amount that the points can pay, in yuan: whole steps of the rule, and not more than is due. */
export function maxDeduction(rule: PointRule | undefined, points: number, deal: string, deposit: string) {
  if (rule?.useScore !== 1) return 0
  const { use, deduct, limit = 0 } = rule.useRule ?? {}
  const due = subtract(deal, deposit)
  if (!use || !deduct || compare(due, 0) <= 0) return 0
  const share = new Big(deal).times(limit).div(100)
  const cap = share.lt(due) ? share.toFixed() : due
  return Math.min(timesIn(points, use), timesIn(cap, deduct)) * deduct
}

/** The points that an order of this amount earns. */
export function earnedPoints(rule: PointRule | undefined, amount: string) {
  const { expense, get = 0 } = rule?.getRule ?? {}
  return rule?.getScore === 1 && compare(amount, 0) > 0 ? timesIn(add(amount), expense) * get : 0
}

/** The points that an amount costs. */
export const pointsFor = (amount: string, rule?: PointRule) =>
  Number(rule && amount ? divideUp(multiply(amount, rule.useRule?.use), rule.useRule?.deduct) : 0)

/** The message if an amount can't be paid with points. */
export function deductionError(amount: string, max: number, rule?: PointRule): string | undefined {
  if (!amount) return
  if (parseInt(amount, 10) > max) return '当前抵扣金额超出最大抵扣金额'
  if (!/^[1-9]\d*$/.test(amount)) return '请输入正整数抵现金额'
  const { use, deduct } = rule?.useRule ?? {}
  if (deduct && Number(amount) % deduct) return `每${use}分抵扣${deduct}元,用户输入的金额必须是${deduct}的整数倍`
}
