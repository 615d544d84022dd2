import { computed, reactive, toRef } from 'vue'
import { useDepositCustomer } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinAnswers, joinRecords } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import { useSellerShops } from '@/hooks/seller-shops'
import { emptyCollection, toCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import { knownOf } from '@/models/hidden'
import { receiptStatusOf } from '@/models/open-money'
import { nameWithCode } from '@/models/source-item'
import { type DepositMatch, type EditedMatch, SourcingState, type SourcingValues, mediaOf } from '@/models/sourcing'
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

/** An order with its state and its shop, which only its detail has. */
type StoredMatch = EditedMatch & Pick<DepositMatch, 'shop' | 'orderStatus'>
const loadMatch = (id: string) =>
  joinAnswers(
    [orderService.getBookedOrderInfo({ id }), orderService.getFindGoodDetail({ id })],
    (match, { shop, orderStatus }): StoredMatch => ({ ...match, shop, orderStatus }),
  )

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
  shop,
}: StoredMatch): Omit<SourcingValues, 'id'> => ({
  customer: { id: customer.id, name: nameWithCode(customer) },
  seller,
  shopId: shop?.id,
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
    load: id ? () => loadMatch(id) : undefined,
    read: valuesOf,
    cancelled: ({ orderStatus }) =>
      orderStatus === SourcingState.CANCELLED ||
      (orderStatus > SourcingState.SEARCHING && '该单已找到商品，不能再修改'),
    settled(order, values) {
      if (!isPaid(order)) return {}
      const { customer, depositAmount, seller, shopId } = valuesOf(order)
      const isOtherSeller = values.seller?.id !== seller?.id
      return { customer, depositAmount, seller, ...(isOtherSeller && { shopId }) }
    },
  })
  /** The order's own shop, which holds as long as its seller stays the same. */
  const ownShop = () => (stored.value?.seller?.id === values.seller?.id ? stored.value?.shop : undefined)
  const shops = useSellerShops(toRef(values, 'seller'), toRef(values, 'shopId'), ownShop, 'first')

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
    records: joinRecords(loading, shops),
  }
}
export type SourcingForm = ReturnType<typeof useSourcingForm>
