/*
 * Reads and changes the merchant's point rule for two forms. One form knows just a single earning
 * rule, that for sales, the other the whole list of earning rules by order type. Both convert and
 * check their numbers first and then pass a part of the rule to changeRule, which tests the right,
 * merges the part and notes the change.
 */
import { type PointRuleNew, ruleOfSales } from '@/models/points'
import { type Context, refuse } from '../../store/context.ts'
import { notePointRule } from '../../store/member-rules.ts'
import { need } from '../../store/rights.ts'
import { type Operations, paged } from '../operations.ts'

type Rule = Required<PointRuleNew>
/**
 * The order type by which the simpler form finds its rule among getRules.
 */
const SALES = 3

function toWholeNumber(entered: unknown) {
  // Accepts "5" as well as 5, while 0, -1, 1.5 and texts that aren't numbers are refused.
  const number = Number(entered)
  return Number.isInteger(number) && number > 0 ? number : refuse('请输入正整数')
}
/**
 * Anything but 1, even a missing value, becomes 2.
 */
const toStatus = (given: number) => (given === 1 ? 1 : 2)

/** Changes the merchant's rule, which two pages can edit. A part that is switched off keeps its values. */
function changeRule(context: Context, next: Partial<Rule>) {
  need(context, 'sysconfig_member_set_rule')
  const { merchant } = context
  // The merge is shallow: a key in next replaces the whole former value, so getRules and useRule
  // have to be passed complete. Keys that next lacks keep their values.
  merchant.pointRule = { ...merchant.pointRule, ...next }
  notePointRule(context)
}

export const operations: Operations = {
  '/api/CustomerPoints/GetPointsRuleDetails': (_, { merchant }) => ruleOfSales(merchant.pointRule),
  '/api/CustomerPoints/GetPointRuleDetailsNew': (_, { merchant }) => merchant.pointRule,
  '/api/CustomerPoints/GetPointsLog': (page, { merchant }) => paged(merchant.pointRuleLog, page),
  '/api/CustomerPoints/SavePointsRuleDetails': ({ getScore, useScore, getRule, useRule }, context) => {
    const { getRules } = context.merchant.pointRule
    const sales = getRules.find(({ pointOrderTypes }) => pointOrderTypes?.includes(SALES))
    // The found rule is spread over the default, so it keeps its other order types: a rule for
    // types 1 and 3 still serves both. [SALES] remains only if there was no such rule. The entered
    // numbers come last to replace the old ones.
    const earning = getRule && {
      pointOrderTypes: [SALES],
      ...sales,
      expense: toWholeNumber(getRule.expense),
      get: toWholeNumber(getRule.get),
    }
    // The changed rule takes the place of the old one but moves to the end of the list. If there
    // was none, the filter drops nothing and the rule is added.
    changeRule(context, {
      getScore: toStatus(getScore),
      useScore: toStatus(useScore),
      ...(earning && { getRules: [...getRules.filter((rule) => rule !== sales), earning] }),
      ...(useRule && {
        useRule: {
          use: toWholeNumber(useRule.use),
          deduct: toWholeNumber(useRule.deduct),
          limit: toWholeNumber(useRule.limit),
        },
      }),
    })
  },
  '/api/CustomerPoints/UpdatePointRuleNew': (given, context) => {
    const [earns, pays] = [toStatus(given.grantRuleStatus), toStatus(given.deductionPointsStatus)]
    const rules = given.getPointRules ?? []
    // Types [1, 3] in one rule and [3] in another make three entries but a Set of two, which is
    // refused below.
    const taken = rules.flatMap(({ pointOrderTypes }) => pointOrderTypes)
    if (earns === 1 && !rules.length) refuse('开启获取规则后起码保留 1 个规则')
    if (new Set(taken).size < taken.length) refuse('同一场景只能属于一个规则')
    // Numbers are converted only for a part that is switched on, so leftover input in a part that
    // is off can't refuse the request.
    changeRule(context, {
      getScore: earns,
      useScore: pays,
      ...(earns === 1 && {
        getRules: rules.map(({ perSpentAmount, perGetPoints, pointOrderTypes }) => ({
          expense: toWholeNumber(perSpentAmount),
          get: toWholeNumber(perGetPoints),
          pointOrderTypes,
        })),
        pointValidDays: toWholeNumber(given.pointValidDays),
      }),
      ...(pays === 1 && {
        useRule: {
          use: toWholeNumber(given.points),
          deduct: toWholeNumber(given.deductionAmount),
          limit: toWholeNumber(given.deductionLimit),
        },
      }),
    })
  },
}
