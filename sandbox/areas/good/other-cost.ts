/*
 * Keeps the additional costs of goods: shows one with its payment, adds, changes and deletes them,
 * and pages through their records. A cost is stored in its good's otherCosts, so an id is looked
 * up through the goods the user can see. For a change, changeableCost checks the rights and the
 * payment, checkedCost the new values, and noteCost then logs it with the cost and with the good.
 */
import Big from 'big.js'
import type { OtherCostForm } from '@/models/good/other-cost'
import { type Context, refuse } from '../../store/context.ts'
import { noteOperation, type Good, type OtherCost } from '../../store/goods.ts'
import { giveBack, refundState, answeredCollection } from '../../store/money.ts'
import { changesGood, check, findGood, seesCost, visibleGoods } from '../../store/rights.ts'
import { stamp } from '../../utils/time.ts'
import { type Operations, paged } from '../operations.ts'

/** Refuses users who may not see the item's cost. */
function checkCost<Found extends { good: Good }>(context: Context, found: Found) {
  check(seesCost(context)(found.good))
  // Returning the argument lets callers wrap a lookup and the check in one expression.
  return found
}
function findCost(context: Context, id: string) {
  for (const good of visibleGoods(context)) {
    const cost = good.otherCosts.find((one) => one.id === id)
    if (cost) return checkCost(context, { good, cost })
  }
  return refuse('该成本已被删除')
}
const isPaid = ({ payment }: OtherCost) => refundState(payment) === 2
/** A cost to change or to delete. What was paid can't be deleted, and keeps its amount and account. */
function changeableCost(context: Context, id: string, form?: OtherCostForm) {
  const found = findCost(context, id)
  check(changesGood(context)(found.good))
  // Only type 1, which the add operation below assigns, can be changed here.
  if (found.cost.type !== 1) refuse('该成本来自鉴定或养护，请在单据中修改')
  const { amount, account } = found.cost
  // Compares amounts as numbers, so "10" and "10.00" are equal. A deletion passes no form, which
  // makes this false and refuses any paid cost.
  const keepsMoney = Number(form?.amount) === Number(amount) && form?.account === account
  return isPaid(found.cost) && !keepsMoney ? refuse('该成本已付款，不可修改') : found
}

/** Checks the values of a cost. An edited one keeps the name of a type that was deleted. */
function checkedCost(
  context: Context,
  { typeId, amount, account, date, remark, imgList }: OtherCostForm,
  known?: OtherCost,
) {
  // The pattern comes first, so Big gets only plain decimals. "1.234" and "-5" fail it; "0.00"
  // passes it and is stopped by the second test.
  if (!/^\d+(\.\d{1,2})?$/.test(amount) || Big(amount).eq(0)) refuse('金额必须大于0，最多两位小数')
  const name =
    context.merchant.entries.costTypes.find(({ id }) => id === typeId)?.name ??
    (known?.typeId === typeId ? known.name : refuse('该分类已被删除'))
  // A paid cost keeps its payment. Any other gets a new one for the checked amount and account.
  const payment = known && isPaid(known) ? known.payment : giveBack(context, Big(amount), Big(0), account)
  return { typeId, name, amount, account, date, remark, imgList, payment }
}
function noteCost(context: Context, good: Good, cost: OtherCost, operateTitle: string) {
  const contents = [
    { label: '操作人', content: context.user.userName },
    { label: '分类', content: cost.name },
    { label: '金额', content: `¥${cost.amount}` },
  ]
  cost.records.unshift({ operateTitle, operateTime: stamp(), contents })
  // Linking the entry to costPrice lets the good's log hide its content from users who may not see
  // the cost.
  noteOperation(good, context, operateTitle, `${cost.name} ¥${cost.amount}`, undefined, 'costPrice')
}

export const operations: Operations = {
  '/api/OtherCost/GetOtherCostDetails': ({ id }, context) => {
    const { typeId, name, payment, ...cost } = findCost(context, id).cost
    return {
      ...cost,
      type: { id: typeId, name },
      payStatus: refundState(payment),
      payInfo: { ...answeredCollection(payment, payment.receivable), remark: payment.account },
    }
  },
  '/api/OtherCost/AddOtherCostInfo': (form, context) => {
    const { good } = checkCost(context, { good: findGood(context, form.productId) })
    check(changesGood(context)(good))
    // The values are checked while the object is built, so a refusal leaves the good without a new
    // cost.
    const cost: OtherCost = {
      id: context.world.newId('cost'),
      type: 1,
      creator: context.user.userName,
      records: [],
      ...checkedCost(context, form),
    }
    good.otherCosts.push(cost)
    noteCost(context, good, cost, '新增其他成本')
  },
  '/api/OtherCost/SaveOtherCostInfo': (form, context) => {
    const { good, cost } = changeableCost(context, form.id!, form)
    Object.assign(cost, checkedCost(context, form, cost))
    noteCost(context, good, cost, '编辑其他成本')
  },
  '/api/OtherCost/DelOtherCostInfo': ({ id }, context) => {
    const { good, cost } = changeableCost(context, id)
    good.otherCosts.splice(good.otherCosts.indexOf(cost), 1)
    noteCost(context, good, cost, '删除其他成本')
  },
  '/api/OtherCost/GetOperatingRecord': ({ id, ...page }, context) => paged(findCost(context, id).cost.records, page),
}
