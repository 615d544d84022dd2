import { usualAccountOf } from '@/hooks/usual-account'
import type { Named } from '@/models/named'
import { isOtherPayee } from '@/models/payee'
import { openForAnswer } from '@/shell'
import { showToast } from '@/utils/toast'
import { useStockForm } from './form'

/** The account to which the provider gets the money for the item. */
export function usePayAccount() {
  const { values, paid, payAccountRequest } = useStockForm()
  const hasCost = () => Number(values.costPrice) !== 0

  /** Fills in the provider's saved account, unless one was entered. */
  async function fill() {
    const provider = values.productProvider?.id
    if (!provider || !hasCost() || paid.value || values.payAccount) return
    const usual = await usualAccountOf(provider)
    if (provider !== values.productProvider?.id || values.payAccount) return
    values.payAccount = payAccountRequest.filled = usual
  }
  return {
    setProvider(provider: Named | null = null) {
      if (isOtherPayee(values.productProvider, provider)) values.payAccount = ''
      values.productProvider = provider
      payAccountRequest.done = fill()
    },
    setCost(price: string) {
      const before = Number(values.costPrice)
      values.costPrice = price
      if (!before) payAccountRequest.done = fill()
    },
    async edit() {
      if (paid.value) return showToast({ message: '成本已付，无法修改' })
      if (!hasCost()) return showToast({ message: '请先填写成本价' })
      const answer = await openForAnswer('pages/global-pages/customer-account-textarea-page', {
        value: values.payAccount,
        title: '设置打款信息',
        customerId: values.productProvider?.id,
        type: 1,
      })
      values.payAccount = answer ?? values.payAccount
    },
  }
}
