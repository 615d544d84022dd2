import type { AmountRow } from '@/layout-components/money/order-sum.vue'
import type { SellOrderAmounts } from '@/models/order/lines'
import type { SellPointDeduction } from '@/models/order/payload'
import { compare, subtract } from '@/utils/money'
import { inYuan } from '@/utils/price'

const yuan = (amount: string | number) => inYuan(amount, { gap: true })

/** The parts of an order's amount, as rows. */
export function amountRows(
  { dealAmount, originalAmount, depositAmount, realAmount }: SellOrderAmounts,
  { usePoint, pointDeductAmount }: SellPointDeduction,
  earned: number,
  hasDeposit: boolean,
): AmountRow[] {
  const change = subtract(dealAmount, originalAmount)
  const direction = compare(change, 0)
  const sign = direction > 0 ? '+' : direction < 0 ? '-' : ''
  return [
    { label: '成交价合计', text: yuan(dealAmount), main: true },
    { label: '订单原价', text: yuan(originalAmount) },
    { label: '手动调整', text: `${sign}${yuan(change.replace('-', ''))}` },
    ...(pointDeductAmount ? [{ label: '积分抵扣', text: `-${yuan(pointDeductAmount)}`, main: true }] : []),
    ...(hasDeposit
      ? [
          { label: '定金', text: yuan(depositAmount), main: true },
          { label: '尾款', text: yuan(realAmount), main: true },
        ]
      : []),
    ...(usePoint ? [{ label: '本单使用积分', text: `-${usePoint}积分` }] : []),
    ...(earned ? [{ label: '本单获得积分', text: `+${earned}积分` }] : []),
  ]
}
