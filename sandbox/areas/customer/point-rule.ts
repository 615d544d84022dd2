import { type PointRuleNew, type SavedPointRule, type SavedPointRuleNew, ruleOfSales } from '@/models/points'
import { type Context, refuse } from '../../store/context.ts'
import { notePointRule } from '../../store/member-rules.ts'
import { need } from '../../store/rights.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

type Rule = Required<PointRuleNew>
const SALES = 3

function whole(entered: unknown) {
  const number = Number(entered)
  return Number.isInteger(number) && number > 0 ? number : refuse('请输入正整数')
}
const status = (given: number) => (given === 1 ? 1 : 2)

/** Changes the merchant's rule, which two pages can edit. A part that is switched off keeps its values. */
function change(context: Context, next: Partial<Rule>) {
  need(context, 'sysconfig_member_set_rule')
  const { merchant } = context
  merchant.pointRule = { ...merchant.pointRule, ...next }
  notePointRule(context)
}

export const operations: Operations = {
  '/api/CustomerPoints/GetPointsRuleDetails': (_: object, { merchant }) => ruleOfSales(merchant.pointRule),
  '/api/CustomerPoints/GetPointRuleDetailsNew': (_: object, { merchant }) => merchant.pointRule,
  '/api/CustomerPoints/GetPointsLog': (page: Paging, { merchant }) => paged(merchant.pointRuleLog, page),
  '/api/CustomerPoints/SavePointsRuleDetails': ({ getScore, useScore, getRule, useRule }: SavedPointRule, context) => {
    const { getRules } = context.merchant.pointRule
    const sales = getRules.find(({ pointOrderTypes }) => pointOrderTypes?.includes(SALES))
    const earning = getRule && {
      pointOrderTypes: [SALES],
      ...sales,
      expense: whole(getRule.expense),
      get: whole(getRule.get),
    }
    change(context, {
      getScore: status(getScore),
      useScore: status(useScore),
      ...(earning && { getRules: [...getRules.filter((rule) => rule !== sales), earning] }),
      ...(useRule && {
        useRule: { use: whole(useRule.use), deduct: whole(useRule.deduct), limit: whole(useRule.limit) },
      }),
    })
  },
  '/api/CustomerPoints/UpdatePointRuleNew': (given: SavedPointRuleNew, context) => {
    const [earns, pays] = [status(given.grantRuleStatus), status(given.deductionPointsStatus)]
    const rules = given.getPointRules ?? []
    const taken = rules.flatMap(({ pointOrderTypes }) => pointOrderTypes)
    if (earns === 1 && !rules.length) refuse('开启获取规则后起码保留 1 个规则')
    if (new Set(taken).size < taken.length) refuse('同一场景只能属于一个规则')
    change(context, {
      getScore: earns,
      useScore: pays,
      ...(earns === 1 && {
        getRules: rules.map(({ perSpentAmount, perGetPoints, pointOrderTypes }) => ({
          expense: whole(perSpentAmount),
          get: whole(perGetPoints),
          pointOrderTypes,
        })),
        pointValidDays: whole(given.pointValidDays),
      }),
      ...(pays === 1 && {
        useRule: { use: whole(given.points), deduct: whole(given.deductionAmount), limit: whole(given.deductionLimit) },
      }),
    })
  },
}
