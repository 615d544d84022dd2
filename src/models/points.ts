import { divideUp, multiply } from '@/utils/money'

/** `use` points pay `deduct` yuan. */
export interface PointRule {
  useRule: { use: number; deduct: number }
}

/** The points that an amount costs. */
export const pointsFor = (amount: string, rule?: PointRule) => Number(rule && amount ? divideUp(multiply(amount, rule.useRule.use), rule.useRule.deduct) : 0)

/** Why an amount can't be paid with points; nothing when it can. */
export function deductionError(amount: string, max: number, rule?: PointRule): string | undefined {
  if (!amount) return
  if (parseInt(amount, 10) > max) return '当前抵扣金额超出最大抵扣金额'
  if (!/^[1-9]\d*$/.test(amount)) return '请输入正整数抵现金额'
  if (!rule) return
  const { use, deduct } = rule.useRule
  if (Number(amount) % deduct) return `每${use}分抵扣${deduct}元,用户输入的金额必须是${deduct}的整数倍`
}
