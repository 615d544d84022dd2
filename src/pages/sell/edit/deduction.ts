import { computed, toRef } from 'vue'
import { useNotice } from '@/hooks/notice'
import { dropWallet } from '@/hooks/order-collection'
import { useRecord } from '@/hooks/record'
import type { CustomerPickItem } from '@/models/customer/record'
import { earnedPoints, maxDeduction, ruleOfSales } from '@/models/points'
import { amountsOf } from '@/models/order/lines'
import { customerOperateService } from '@/services/customer-operate'
import { useUserStore } from '@/store/user'
import type { SaleValues } from './values'

/** The newer rules, of which sales have one. */
async function getNewerRule() {
  const { data, ...answer } = await customerOperateService.getPointRuleDetailsNew()
  return { ...answer, data: data && ruleOfSales(data) }
}

/**
 * What the customer's points and wallet pay. It holds for this customer and these goods only: whatever changes them
 * takes it back, and the user is told.
 */
export function useDeduction(values: SaleValues, editing: boolean) {
  const hasNewerRules = useUserStore().hasPermission('customer_point_power')
  const { record: rule } = useRecord(hasNewerRules ? getNewerRule : customerOperateService.getPointRule, {
    refreshOn: ['point-rule'],
  })

  const amounts = computed(() => amountsOf(values.lines, values.points.pointDeductAmount, 'shown'))
  const maxDeductAmount = computed(() =>
    maxDeduction(rule.value, values.customer?.points ?? 0, amounts.value.dealAmount, amounts.value.depositAmount),
  )
  const earned = computed(() => earnedPoints(rule.value, amounts.value.realAmount))

  const { noticeOpen, showNotice } = useNotice()
  /** Gives what the user has to be told. */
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
      const isOther = customer?.id !== values.customer?.id
      values.customer = customer
      void showNotice([...takePointsBack('客户信息'), ...(isOther ? dropWallet(toRef(values, 'collection')) : [])])
    },
    /** False: the points paid more than they may by now. */
    check() {
      if (editing || values.points.pointDeductAmount <= maxDeductAmount.value) return true
      void showNotice(takePointsBack('商品信息'))
      return false
    },
  }
}
