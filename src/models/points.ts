import Big from 'big.js'
import { add, compare, divideUp, multiply, subtract } from '@/utils/money'

/** `use` points pay `deduct` yuan, up to `limit` percent of an order. `expense` yuan earn `get` points. */
export interface PointRule {
  /** 1: points may pay; 1: orders earn points. */
  useScore?: number
  getScore?: number
  useRule?: { use?: number; deduct?: number; limit?: number }
  getRule?: { expense?: number; get?: number }
}

/** The newer rules have one for each kind of business, `PointOrderType`; points grow old. */
export interface PointRuleNew extends Omit<PointRule, 'getRule'> {
  getRules?: { expense: number; get: number; pointOrderTypes?: number[] }[]
  pointValidDays?: number
}
/** As the server gave it, or as it was typed. */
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
/** What the forms begin with: what the server has of a rule, and nothing that they don't send. */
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
/** Both as they are saved: what is off is left out, and stays as it was. 1 on, 2 off. */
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

/** How often the second fits into the first; nothing fits into 0. */
const whole = (amount: string | number, part?: number) =>
  part ? Number(new Big(amount).div(part).round(0, Big.roundDown)) : 0

/** The most yuan that a customer's points can pay: whole steps of the rule, and never more than is due. */
export function maxDeduction(rule: PointRule | undefined, points: number, deal: string, deposit: string) {
  if (rule?.useScore !== 1) return 0
  const { use, deduct, limit = 0 } = rule.useRule ?? {}
  const due = subtract(deal, deposit)
  if (!use || !deduct || compare(due, 0) <= 0) return 0
  const share = new Big(deal).times(limit).div(100)
  const cap = share.lt(due) ? share.toFixed() : due
  return Math.min(whole(points, use), whole(cap, deduct)) * deduct
}

/** What an order of this amount earns. */
export function earnedPoints(rule: PointRule | undefined, amount: string) {
  const { expense, get = 0 } = rule?.getRule ?? {}
  return rule?.getScore === 1 && compare(amount, 0) > 0 ? whole(add(amount), expense) * get : 0
}

/** The points that an amount costs. */
export const pointsFor = (amount: string, rule?: PointRule) =>
  Number(rule && amount ? divideUp(multiply(amount, rule.useRule?.use), rule.useRule?.deduct) : 0)

/** Why an amount can't be paid with points; nothing when it can. */
export function deductionError(amount: string, max: number, rule?: PointRule): string | undefined {
  if (!amount) return
  if (parseInt(amount, 10) > max) return '当前抵扣金额超出最大抵扣金额'
  if (!/^[1-9]\d*$/.test(amount)) return '请输入正整数抵现金额'
  const { use, deduct } = rule?.useRule ?? {}
  if (deduct && Number(amount) % deduct) return `每${use}分抵扣${deduct}元,用户输入的金额必须是${deduct}的整数倍`
}
