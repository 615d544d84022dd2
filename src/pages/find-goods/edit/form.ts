import { computed, reactive, toRef } from 'vue'
import { useDepositCustomer } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSellerShops, currentEmployee } from '@/hooks/seller-shops'
import { emptyCollection, toCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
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
  // As texts: an amount of 0 is one, too.
  budgetAmount: String(budgetAmount ?? ''),
  depositAmount: String(depositAmount ?? ''),
  matchCycle: String(matchCycle ?? ''),
  requirements: requirements ?? '',
  name: productInfo.name,
  brand: productInfo.brand,
  categoryId: productInfo.category.id,
  newOrold: productInfo.newOrold.id,
  media: mediaOf(imgUrlList),
  collection: toCollection(receiptInfo),
})

/** What the form is opened with; nothing for a new order. */
export interface SourcingEditProps {
  id?: string
  /** The `ReceiptType` of its deposit. */
  type?: number
}

/** Values, shops and loading state of the form of a sourcing order. */
export function useSourcingForm({ id, type }: SourcingEditProps) {
  const values = reactive(newValues())
  const {
    record: stored,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id ? () => orderService.getBookedOrderInfo({ id }) : undefined,
    read: valuesOf,
  })
  /** It knows the shop that the order belongs to. */
  const detail = useRecord(id ? () => orderService.getFindGoodDetail({ id }) : undefined, {
    loaded: ({ shop }) => void (values.shopId = shop.id),
  })
  /** Until the order's own seller has come, the form names whoever edits it. */
  const ownShop = () =>
    !stored.value || stored.value.seller.id === values.seller?.id ? detail.record.value?.shop : undefined
  const shops = useSellerShops(() => values.seller ?? currentEmployee(), toRef(values, 'shopId'), ownShop, 'first')

  return {
    id,
    values,
    stored,
    useSaving,
    shops,
    /** The deposit has been collected: it stays, with the customer who has paid it and the seller. */
    paid: type === ReceiptType.Get,
    ...useDepositCustomer(values),
    /** What the order has taken from this customer's wallet already. */
    heldWallet: computed(
      () => (stored.value?.customer.id === values.customer?.id && stored.value?.receiptInfo?.walletAmount) || 0,
    ),
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(loading, detail, shops),
  }
}
export type SourcingForm = ReturnType<typeof useSourcingForm>
