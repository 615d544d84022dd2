import { toRaw, toRef, watch } from 'vue'
import { useConditions } from '@/hooks/conditions'
import { useOrderCollection } from '@/hooks/order-collection'
import { useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import { useLineSaving } from '@/layout-components/money/line-saving'
import { collectingOrders, isByCode } from '@/models/collection'
import { picturesOf } from '@/models/good/record'
import { getDicName } from '@/models/source-item'
import { type DepositMatchRowPatch, toMatchPayload, wrongInSearch } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { usePage } from '@/shell'
import { isRight } from '@/utils/is-right'
import type { SearchForm } from './form'
import { useSeeking } from './seeking'

/** Begins the search, or saves what was edited. */
export function useSubmit({ id, values, stored, shops, telling }: SearchForm) {
  const page = usePage()
  const { know, collect, isMeant } = useOrderCollection(toRef(values, 'collection'), () => values.depositAmount)
  watch(stored, know)

  const check = () => !telling.value && isRight(shops.lacking('销售员'))
  const common = { check: () => isRight(wrongInSearch(values)) && isMeant() }

  if (!id) {
    const seek = useSeeking()
    return {
      check,
      collect,
      ...useSave({
        ...common,
        send: () => seek(toMatchPayload(values)),
        done: (answer) =>
          showSuccess(
            page,
            values.collection.accounts.some(isByCode)
              ? collectingOrders.depositmatch.created
              : 'pages/find-goods/edit/success',
            { result: answer },
          ),
      }),
    }
  }

  const saveLines = useLineSaving()
  function send() {
    const { receiptInfo, ...sent } = toMatchPayload({ ...values, id })
    return saveLines('depositmatch', sent.id, receiptInfo.accounts, (accounts) =>
      orderService.updateFindGood({ ...sent, receiptInfo: { ...receiptInfo, accounts } }, edited),
    )
  }
  const conditions = useConditions()
  /** Nothing where its row also shows another customer, or another way of paying. */
  function edited(): DepositMatchRowPatch | undefined {
    if (values.customer?.id !== stored.value!.customer.id || toRaw(values.collection) !== stored.value!.receiptInfo)
      return
    const { name, newOrold, media, depositAmount, budgetAmount, matchCycle, seller } = values
    const productInfo = { name, newOrOld: getDicName(conditions.value, newOrold), imageUrl: picturesOf(media)[0] }
    return {
      id: id!,
      seller: { name: seller?.name ?? '' },
      products: [{ count: 1, productInfo, depositPrice: Number(depositAmount), budgetAmount, matchCycle }],
    }
  }
  return {
    check,
    collect,
    ...useSave({ ...common, send }),
  }
}
