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

const changed = (what: string) => `${what}发生修改，为保证积分抵扣正确，请重新输入积分抵现金额`

/** What the customer's points and wallet pay. It holds for this customer and these goods only: whatever changes them takes it back, and the user is told. */
export function useDeduction(values: SaleValues, editing: boolean) {
  const { getPointRule, getPointRuleDetailsNew } = customerOperateService
  const getNewerRule = () =>
    getPointRuleDetailsNew().then(({ data, ...answer }) => ({ ...answer, data: data && ruleOfSales(data) }))
  const newer = useUserStore().hasPermission('customer_point_power')
  const { record: rule } = useRecord(newer ? getNewerRule : getPointRule, { refreshOn: ['point-rule'] })

  const amounts = computed(() => amountsOf(values.lines, values.points.pointDeductAmount, 'shown'))
  const most = computed(() =>
    maxDeduction(rule.value, values.customer?.points ?? 0, amounts.value.dealAmount, amounts.value.depositAmount),
  )
  const earned = computed(() => earnedPoints(rule.value, amounts.value.realAmount))

  const { telling, tell } = useNotice()
  function clearPoints(what: string) {
    if (!values.points.pointDeductAmount) return []
    values.points = { usePoint: 0, pointDeductAmount: 0 }
    return [changed(what)]
  }

  return {
    rule,
    amounts,
    most,
    earned,
    telling,
    goodsChanged: () => void (!editing && tell(clearPoints('商品信息'))),
    customerChanged(customer?: CustomerPickItem) {
      const other = customer?.id !== values.customer?.id
      values.customer = customer
      void tell([...clearPoints('客户信息'), ...(other ? dropWallet(toRef(values, 'collection')) : [])])
    },
    /** False: the points paid more than they may by now. */
    check() {
      if (editing || values.points.pointDeductAmount <= most.value) return true
      void tell(clearPoints('商品信息'))
      return false
    },
  }
}
