import { usualAccountOf } from '@/hooks/usual-account'
import type { Named } from '@/models/named'
import { isOtherPayee } from '@/models/payee'
import { openForAnswer } from '@/shell'
import { showToast } from '@/utils/toast'
import { type StockForm, useStockForm } from './form'

const hasCost = ({ values }: StockForm) => Number(values.costPrice) !== 0
async function fill(form: StockForm) {
  const { values, paid, payAccountRequest } = form
  const provider = values.productProvider?.id
  if (!provider || !hasCost(form) || paid.value || values.payAccount) return
  const usual = await usualAccountOf(provider)
  if (provider !== values.productProvider?.id || values.payAccount) return
  values.payAccount = payAccountRequest.filled = usual
}
/** Fills in the saved account of the item's provider, unless one was entered. */
export const fillPayAccount = (form: StockForm) => void (form.payAccountRequest.done = fill(form))

/** The account to which the provider gets the money for the item. */
export function usePayAccount() {
  const form = useStockForm()
  const { values, paid } = form
  return {
    setProvider(provider: Named | null = null) {
      if (isOtherPayee(values.productProvider, provider)) values.payAccount = ''
      values.productProvider = provider
      fillPayAccount(form)
    },
    setCost(price: string) {
      const before = Number(values.costPrice)
      values.costPrice = price
      if (!before) fillPayAccount(form)
    },
    async edit() {
      if (paid.value) return showToast({ message: '成本已付，无法修改' })
      if (!hasCost(form)) return showToast({ message: '请先填写成本价' })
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
