import { withNumbers } from '@/models/collection'
import type { SaleOrderPayload } from '@/models/order/payload'
import { isCancelled } from '@/models/order/states'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'
import { compare } from '@/utils/money'
import { hideToast, showToast } from '@/utils/toast'

const idsOf = (products: { id?: string }[]) => products.map(({ id }) => id).sort().join()

/** Books a new order. An attempt without an answer may have arrived all the same: before the next one the customer's orders are searched for it. */
export function useBooking() {
  const { hasPermission } = useUserStore()
  let unanswered: SaleOrderPayload | undefined

  async function findSent({ customerId, products, receivables }: SaleOrderPayload) {
    if (!hasPermission('sale_order')) return // a refusal would be all that the user reads
    const { data } = await orderService.getOrderNewList({ pageIndex: 1, pageSize: 20, select: { customerId: [customerId] } })
    const row = data?.list.find((one) => !isCancelled(one) && idsOf(one.products) === idsOf(products) && (one.realAmount === '***' || compare(one.realAmount, receivables) === 0))
    return row && (await orderService.getOrderDetail({ id: row.orderId })).data
  }
  return async function book(order: SaleOrderPayload) {
    const found = unanswered && (await findSent(unanswered))
    if (found) {
      hideToast()
      const { id, showCode } = found
      const answer = await confirm({ title: '订单可能已创建', message: `上次提交没有收到结果，该客户已有商品和金额相同的销售单（单号 ${showCode}），是同一单吗？`, cancelText: '不是，继续开单', confirmText: '是同一单', tellDismissal: true })
      if (answer !== 'cancel') return { code: answer === 'confirm' ? 200 : 0, msg: '', data: { order: { id, showCode } } }
      showToast({ type: 'loading', message: '加载中' })
    }
    unanswered = order
    const answer = await orderService.addOrder(order)
    unanswered = undefined
    return answer
  }
}

/** Saves an edited order. What an attempt without an answer has added to its collection isn't added again. */
export function useEditing() {
  let unanswered = false

  return async function edit(order: SaleOrderPayload) {
    let { receivablesInfo } = order
    if (unanswered) {
      const { data, ...answer } = await orderService.getOrderDetail({ id: order.id! })
      if (!data) return { ...answer, code: answer.code === 200 ? 0 : answer.code, data: null }
      const { lines: accounts, left } = withNumbers(receivablesInfo.accounts, data.receivablesInfo?.accounts ?? [])
      if (left.length) {
        showToast({ message: '收款明细已有变更，请重新打开订单后修改' })
        return { code: 0, msg: '', data: null }
      }
      receivablesInfo = { ...receivablesInfo, accounts }
    }
    unanswered = true
    const answer = await orderService.updateOrder({ ...order, receivablesInfo })
    unanswered = false
    return answer
  }
}
