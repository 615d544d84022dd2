/*
 * Puts levels and the points rule into labelled Chinese text, which `noteChange` receives together
 * with the merchant's log for that kind of change.
 */
import type { CustomersGrade } from '@/models/customer/level'
import { type PointRuleNew, PointOrderType } from '@/models/points'
import type { Asker } from './context.ts'
import { noteChange } from './records.ts'

// Describes changes of levels and points rules for their history.

export const noteLevel = (
  { merchant, user }: Asker,
  title: string,
  { name, minAmount, gradeRatio }: Omit<CustomersGrade, 'id'>,
  time?: string,
) =>
  noteChange(
    merchant.levelLog,
    { user },
    title,
    { 名称: name, 最低消费: `${minAmount}元`, ...(gradeRatio && { 保级比例: `${gradeRatio}%` }) },
    time,
  )

/**
 * Both a missing and an empty list give '无场景'.
 */
const scenarios = (types: number[] = []) =>
  types.map((type) => PointOrderType.find(({ id }) => id === type)?.name).join('、') || '无场景'
/**
 * A rule with `expense` 100 and `get` 1 reads '每消费100元获取1分', and the validity follows the last
 * rule. Any switch other than 1 gives just '关闭', without the numbers still stored.
 */
const inWords = ({ getScore, getRules, pointValidDays, useScore, useRule }: Required<PointRuleNew>) => ({
  积分获取规则:
    getScore === 1
      ? [
          ...getRules.map(
            ({ expense, get, pointOrderTypes }) => `${scenarios(pointOrderTypes)}：每消费${expense}元获取${get}分`,
          ),
          `有效期${pointValidDays}天`,
        ].join('；')
      : '关闭',
  积分抵扣规则: useScore === 1 ? `每使用${useRule.use}分抵扣${useRule.deduct}元，每单上限${useRule.limit}%` : '关闭',
})
/**
 * It reads the rule from the merchant, so a new rule must be stored there before this call.
 */
export const notePointRule = ({ merchant, user }: Asker, time?: string) =>
  noteChange(merchant.pointRuleLog, { user }, '修改积分规则', inWords(merchant.pointRule), time)
