import type { Action } from '@/layout-components/lists/action-bar.vue'
import { AfterSaleKind } from '@/models/after-sale'
import { allowsAfterSale, canBeRefunded, canComeBack, hasCase } from '@/models/order/after-sales'
import type { SaleOrder } from '@/models/order/record'
import { openPage } from '@/shell'
import { showToast } from '@/utils/toast'

const openForm =
  (kind: 'sale-return' | 'exchange' | 'refund') =>
  ({ id }: SaleOrder) =>
    openPage(`pages/after-sale/${kind}/edit`, { orderId: id })
function refund(order: SaleOrder) {
  if (hasCase(order, AfterSaleKind.REFUND)) return showToast({ message: '该订单已有退款操作' })
  return openForm('refund')(order)
}

export const afterSale: Action<SaleOrder> = {
  name: '售后',
  title: '售后类型',
  primary: true,
  shown: allowsAfterSale,
  choices: [
    {
      name: '退货',
      label: '(客户退回商品并向客户退款)',
      permission: 'sale_aftermarket',
      shown: canComeBack,
      run: openForm('sale-return'),
    },
    {
      name: '换货',
      label: '(客户换购其他商品，补差价)',
      permission: 'sale_aftermarket',
      shown: canComeBack,
      run: openForm('exchange'),
    },
    {
      name: '仅退款',
      label: '(客户不退换商品，只退部分金额)',
      permission: 'sale_aftermarket',
      shown: canBeRefunded,
      run: refund,
    },
  ],
}
