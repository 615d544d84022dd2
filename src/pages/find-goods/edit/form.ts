import { computed, reactive, toRef } from 'vue'
import { useDepositCustomer } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSellerShops, currentEmployee } from '@/hooks/seller-shops'
import { emptyCollection, receiptStatusOf, toCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import { knownOf } from '@/models/rights'
import { nameWithCode } from '@/models/source-item'
import { type EditedMatch, type SourcingValues, mediaOf } from '@/models/sourcing'
import { orderService } from '@/services/order'

const newValues = (): Omit<SourcingValues, 'id'> => ({
  seller: currentEmployee(),
  budgetAmount: '',
  depositAmount: '',
  matchCycle: '',
  requirements: '',
  name: '',
  media: [],
  collection: emptyCollection(),
})

const valuesOf = ({
  customer,
  budgetAmount,
  depositAmount,
  matchCycle,
  seller,
  requirements,
  productInfo,
  imgUrlList,
  receiptInfo,
}: EditedMatch): Omit<SourcingValues, 'id'> => ({
  customer: { id: customer.id, name: nameWithCode({ name: customer.name, codeName: customer.showCode }) },
  seller,
  // Amounts as texts, because the number 0 would count as empty. Hidden ones are empty.
  budgetAmount: String(knownOf(budgetAmount) ?? ''),
  depositAmount: String(knownOf(depositAmount) ?? ''),
  matchCycle: String(matchCycle ?? ''),
  requirements: requirements ?? '',
  name: productInfo.name,
  brand: productInfo.brand,
  categoryId: productInfo.category.id,
  newOrold: productInfo.newOrold.id,
  media: mediaOf(imgUrlList),
  collection: toCollection(receiptInfo),
})

/** Whether the whole deposit has come in. */
function isPaid({ depositAmount, receiptInfo }: EditedMatch) {
  const { accounts, walletAmount } = toCollection(receiptInfo)
  return receiptStatusOf(accounts, walletAmount, knownOf(depositAmount) ?? 0) === ReceiptType.Get
}

/** What the form is opened with; nothing for a new order. */
export interface SourcingEditProps {
  id?: string
  /** The `ReceiptType` of the order's deposit. */
  type?: number
}

/** The values of a sourcing order's form, and the records that it needs. */
export function useSourcingForm({ id, type }: SourcingEditProps) {
  const values = reactive(newValues())
  const {
    record: stored,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id ? () => orderService.getBookedOrderInfo({ id }) : undefined,
    read: valuesOf,
    settled(order) {
      const { customer, depositAmount, seller } = valuesOf(order)
      return isPaid(order) ? { customer, depositAmount, seller } : {}
    },
  })
  /** The order's detail, which has the name of its shop. */
  const detail = useRecord(id ? () => orderService.getFindGoodDetail({ id }) : undefined, {
    loaded: ({ shop }) => void (values.shopId = shop.id),
  })
  /**
   * The order's own shop. Until the order has loaded, the form names the current user as its seller, which says nothing
   * yet.
   */
  const ownShop = () =>
    !stored.value || stored.value.seller?.id === values.seller?.id ? detail.record.value?.shop : undefined
  const shops = useSellerShops(() => values.seller ?? currentEmployee(), toRef(values, 'shopId'), ownShop, 'first')

  return {
    id,
    values,
    stored,
    useSaving,
    shops,
    /** The deposit has been collected. So the deposit, the customer and the seller can't be changed. */
    paid: computed(() => type === ReceiptType.Get || (!!stored.value && isPaid(stored.value))),
    ...useDepositCustomer(values, stored),
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(loading, detail, shops),
  }
}
export type SourcingForm = ReturnType<typeof useSourcingForm>
