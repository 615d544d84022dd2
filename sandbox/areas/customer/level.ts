/*
 * Lists the merchant's customer levels with their number of customers, adds, changes and deletes
 * them, and sets how many days a level is valid. Which level a customer has is worked out by
 * levelOf with his orders, so counting and the check before a deletion go through the customers.
 * Each change tests the right first, then the input, and ends with a note.
 */
import Big from 'big.js'
import type { CustomersGrade } from '@/models/customer/level'
import type { WithId } from '@/utils/request/types'
import { refuse } from '../../store/context.ts'
import { businessOfAll, levelOf } from '../../store/customer-business.ts'
import { customersOf } from '../../store/customers.ts'
import { noteLevel } from '../../store/member-rules.ts'
import type { Merchant } from '../../store/merchant.ts'
import { noteChange } from '../../store/records.ts'
import { need } from '../../store/rights.ts'
import { type Operations, paged } from '../operations.ts'

const findLevel = ({ levels }: Merchant, wanted: string) =>
  levels.find(({ id }) => id === wanted) ?? refuse('该会员等级已被删除')

function checkedLevel(
  { levels }: Merchant,
  { id, name, minAmount, gradeRatio }: Omit<CustomersGrade, 'id'> & Partial<WithId>,
) {
  if (!name?.trim()) refuse('请输入名称')
  // The id lets a level keep its own name when it is saved. A new level has no id yet, so any
  // equal name is refused.
  if (levels.some((other) => other.name === name && other.id !== id)) refuse('名称已存在')
  // Negating the comparison also catches NaN, which is never >= 0: "abc" is refused like -1, while
  // 0 passes.
  if (minAmount === '' || !(Number(minAmount) >= 0)) refuse('请输入最低消费')
  // Big brings the amount into plain form: "100.50" is stored as "100.5". A missing gradeRatio is
  // left out and not set to undefined, so that Object.assign keeps the former one on saving.
  return { name, minAmount: Big(minAmount).toFixed(), ...(gradeRatio !== undefined && { gradeRatio }) }
}

export const operations: Operations = {
  '/api/CustomersGrade/GetGradeList': (page, context) => {
    const { merchant } = context
    const businessOf = businessOfAll(merchant)
    // The count below compares by identity, so levelOf has to return the object from
    // merchant.levels itself.
    const held = customersOf(context).map((customer) => levelOf(merchant, customer, businessOf(customer).orders))
    // Compared as numbers, since texts would put "1000" before "200".
    const levels = merchant.levels.toSorted((one, other) => Big(one.minAmount).cmp(other.minAmount))
    return paged(
      levels.map((level) => ({ ...level, customerCount: held.filter((one) => one === level).length })),
      page,
    )
  },
  '/api/CustomersGrade/GetGradeDetails': ({ id }, { merchant }) => findLevel(merchant, id),
  '/api/CustomersGrade/AddGradeInfo': (given, context) => {
    need(context, 'sysconfig_member')
    const { world, merchant } = context
    // The input is checked before newId is called, so a refused level uses up no id.
    const level = { ...checkedLevel(merchant, given), id: world.newId('level') }
    merchant.levels.push(level)
    noteLevel(context, '新增会员等级', level)
  },
  '/api/CustomersGrade/SaveGradeInfo': (given, context) => {
    need(context, 'sysconfig_member_edit')
    const level = findLevel(context.merchant, given.id)
    // checkedLevel runs before Object.assign writes anything, so refused input leaves the level as
    // it was.
    noteLevel(context, '编辑会员等级', Object.assign(level, checkedLevel(context.merchant, given)))
  },
  '/api/CustomersGrade/DelGradeById': ({ id }, context) => {
    need(context, 'sysconfig_member_del')
    const { merchant } = context
    const level = findLevel(merchant, id)
    const businessOf = businessOfAll(merchant)
    // Goes through merchant.customers and not customersOf(context) as the list does, so the result
    // doesn't depend on who asks.
    if (merchant.customers.some((customer) => levelOf(merchant, customer, businessOf(customer).orders) === level))
      refuse('该会员等级已有相关客户不支持删除')
    merchant.levels.splice(merchant.levels.indexOf(level), 1)
    noteLevel(context, '删除会员等级', level)
  },
  '/api/CustomersGrade/GetGradeLog': (page, { merchant }) => paged(merchant.levelLog, page),
  '/api/CustomersGrade/GetGradeValidDays': (_, { merchant }) => ({ validDays: merchant.levelValidDays }),
  '/api/CustomersGrade/SaveGradeValidDays': ({ validDays }, context) => {
    need(context, 'sysconfig_member')
    // Only digits without a leading zero pass: "30" does, while "0", "030" and "1.5" are refused.
    if (!/^[1-9]\d*$/.test(validDays)) refuse('请输入正整数')
    context.merchant.levelValidDays = Number(validDays)
    noteChange(context.merchant.levelLog, context, '修改等级有效期', { 有效期: `${validDays}天` })
  },
}
