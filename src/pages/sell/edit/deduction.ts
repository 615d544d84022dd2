import { computed, toRef } from 'vue'
import { useNotice } from '@/hooks/notice'
import { dropWallet } from '@/hooks/order-collection'
import { useRecord } from '@/hooks/record'
import type { CustomerPickItem } from '@/models/customer/record'
import type { ShipmentInfo } from '@/models/logistics'
import { earnedPoints, maxDeduction, pointsFor, ruleOfSales } from '@/models/points'
import { amountsOf } from '@/models/order/lines'
import { customerService } from '@/services/customer'
import { customerOperateService } from '@/services/customer-operate'
import { onShow } from '@/shell'
import { useUserStore } from '@/store/user'
import { quietly } from '@/utils/request/request'
import type { SaleValues } from './values'

/** The rule for sales, out of the newer rules, which have one for each kind of business. */
async function getNewerRule() {
  const { data, ...answer } = await customerOperateService.getPointRuleDetailsNew()
  return { ...answer, data: data && ruleOfSales(data) }
}

/** Removes the digits of the former customer's mobile number from the parcel. Answers the message for the user. */
function dropTailNumber(shipment: ShipmentInfo) {
  if (!shipment.tailNumber) return []
  shipment.tailNumber = ''
  return ['客户已更换，原客户的手机尾号已移除，请重新核对配送方式']
}

/**
 * The amounts that the customer pays with points and from his wallet. They are reset when the customer or the goods
 * change, and the user is told.
 */
export function useDeduction(values: SaleValues, editing: boolean) {
  const hasNewerRules = useUserStore().hasPermission('customer_point_power')
  const {
    record: rule,
    state,
    reload,
  } = useRecord(hasNewerRules ? getNewerRule : customerOperateService.getPointRule, {
    refreshOn: ['pointsRule'],
  })
  // Without the rule the customer can't pay with points. Forms open other pages all the time: then it's asked for again.
  onShow(() => state.value === 'failed' && void quietly(reload))

  const amounts = computed(() => amountsOf(values.lines, values.points.pointDeductAmount, 'shown'))
  const maxDeductAmount = computed(() =>
    maxDeduction(rule.value, values.customer?.points ?? 0, amounts.value.dealAmount, amounts.value.depositAmount),
  )
  const earned = computed(() => earnedPoints(rule.value, amounts.value.realAmount))

  const { noticeOpen, showNotice } = useNotice()
  /** Resets the points, and answers the message for the user. */
  function takePointsBack(changed: string) {
    if (!values.points.pointDeductAmount) return []
    values.points = { usePoint: 0, pointDeductAmount: 0 }
    return [`${changed}发生修改，为保证积分抵扣正确，请重新输入积分抵现金额`]
  }

  return {
    rule,
    amounts,
    maxDeductAmount,
    earned,
    noticeOpen,
    goodsChanged: () => void (!editing && showNotice(takePointsBack('商品信息'))),
    customerChanged(customer?: CustomerPickItem) {
      const former = values.customer
      values.customer = customer
      void showNotice([
        ...takePointsBack('客户信息'),
        ...(customer?.id !== former?.id ? dropWallet(toRef(values, 'collection')) : []),
        ...(former && customer?.id !== former.id ? dropTailNumber(values.shipment) : []),
      ])
    },
    /** False if the points pay more than they may, after a change of the goods. */
    check() {
      if (editing || values.points.pointDeductAmount <= maxDeductAmount.value) return true
      void showNotice(takePointsBack('商品信息'))
      return false
    },
    /**
     * Loads the rule and the customer's points again for an order that is paid with points, because both may have changed
     * while the form was open. False if the points no longer pay the amount, or if the rule didn't come.
     */
    async renewPoints() {
      const { customer } = values
      const { usePoint, pointDeductAmount } = values.points
      if (!usePoint || !customer) return true
      const [card] = await Promise.all([
        // Who bills the reservation of a colleague's customer may not see his card.
        quietly(() => customerService.getCustomerCardInfo({ id: customer.id })).catch(console.error),
        reload(),
      ])
      if (state.value !== 'ready') return false
      const points = card?.data?.integral ?? customer.points
      values.customer = { ...customer, points }
      const isValid =
        pointDeductAmount <= maxDeductAmount.value && usePoint === pointsFor(String(pointDeductAmount), rule.value)
      if (!isValid) void showNotice(takePointsBack(points === customer.points ? '积分规则' : '客户积分'))
      return isValid
    },
  }
}
