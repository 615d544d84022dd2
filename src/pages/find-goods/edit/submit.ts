import { toRef, watch } from 'vue'
import { useConditions } from '@/hooks/conditions'
import { useCreated, useOrderCollection } from '@/hooks/order-collection'
import { useSave } from '@/hooks/save'
import { toCollection } from '@/models/collection'
import { picturesOf } from '@/models/good/record'
import { NO_RIGHT } from '@/models/rights'
import { getDicName } from '@/models/source-item'
import { type DepositMatchRowPatch, toSourcingPayload, sourcingError } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { isValid } from '@/utils/is-valid'
import { isSame } from '@/utils/merge'
import type { SourcingForm } from './form'

/** Creates the order, or saves what was edited. */
export function useSubmit(form: SourcingForm) {
  const { id, values, stored, shops, noticeOpen } = form
  const { acceptLoaded, collect, confirmDifference } = useOrderCollection(
    toRef(values, 'collection'),
    () => values.depositAmount,
  )
  watch(stored, acceptLoaded)

  const check = () => !noticeOpen.value && isValid(shops.lacking('销售员'))
  /** A deposit that was collected can't be entered again: it is missing where the user may not see it. */
  const checkAmounts = () => isValid(values.depositAmount ? sourcingError(values) : NO_RIGHT) && confirmDifference()
  const { busy, save } = id ? useEditedSourcing(id, form, checkAmounts) : useNewSourcing(form, checkAmounts)
  return { check, collect, busy, save }
}
type Check = () => boolean | Promise<boolean>

function useNewSourcing({ values }: SourcingForm, check: Check) {
  const showCreated = useCreated('depositmatch')
  return useSave({
    check,
    send: () => orderService.serverFindGood(toSourcingPayload(values)),
    done: (order) => showCreated(values.collection, order),
  })
}

function useEditedSourcing(id: string, { values, stored, useSaving }: SourcingForm, check: Check) {
  const conditions = useConditions()

  /**
   * The order's new row in the list. Nothing if its customer or collection has changed: the list then loads the row
   * itself.
   */
  function editedRow(): DepositMatchRowPatch | undefined {
    const isOtherCustomer = values.customer?.id !== stored.value!.customer.id
    const isCollectedAnew = !isSame(values.collection, toCollection(stored.value!.receiptInfo))
    if (isOtherCustomer || isCollectedAnew) return
    const { name, newOrold, media, depositAmount, budgetAmount, matchCycle, seller } = values
    const productInfo = { name, newOrOld: getDicName(conditions.value, newOrold), imageUrl: picturesOf(media)[0] }
    return {
      id,
      seller: { name: seller?.name ?? '' },
      products: [{ count: 1, productInfo, depositPrice: Number(depositAmount), budgetAmount, matchCycle }],
    }
  }
  return useSaving({
    check,
    edit: (merged) => orderService.updateFindGood(merged(toSourcingPayload({ ...values, id })), editedRow),
  })
}
