import { type Ref, computed, ref, toRef } from 'vue'
import {
  type GivenCollection,
  type ReceivablesInfo,
  type VnxBusType,
  collectingOrders,
  collectionSums,
  hidesMoney,
  isByCode,
  isSameMoney,
  withWallet,
} from '@/models/collection'
import type { CustomerPickItem } from '@/models/customer/record'
import { isHidden } from '@/models/hidden'
import { paidOf } from '@/models/open-money'
import { NO_RIGHT } from '@/models/rights'
import type { MoneyValues } from '@/models/service-order'
import { usePage } from '@/shell'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { isValid } from '@/utils/is-valid'
import { isSame } from '@/utils/merge'
import { compare } from '@/utils/money'
import { inYuan } from '@/utils/price'
import { useNotice } from './notice'
import { prepareSuccess, showSuccess } from './success'

/**
 * Removes the wallet's part from a collection, because it belongs to the former customer. Answers the message for the
 * user.
 */
export function dropWallet(collection: Ref<ReceivablesInfo>) {
  if (!Number(collection.value.walletAmount)) return []
  collection.value = withWallet(collection.value, 0)
  return ['客户已更换，原客户的钱包抵扣已移除，请重新核对收款明细']
}

/** An order with a deposit, or one for work on a customer's items. */
interface PaidOrder {
  customer?: { id: string }
  receiptInfo?: GivenCollection
  receivablesInfo?: GivenCollection
}
/** The customer of a form, who may pay from his wallet. `stored` is the order that the form edits. */
export function useDepositCustomer(
  values: { customer?: CustomerPickItem; collection: ReceivablesInfo },
  stored: Ref<PaidOrder | undefined>,
) {
  const { noticeOpen, showNotice } = useNotice()
  /** What the former customer has paid himself stays with the order: with it, it would be given back to the new one. */
  function paidByFormer() {
    const { customer, receiptInfo, receivablesInfo = receiptInfo } = stored.value ?? {}
    const paid = paidOf({ accounts: receivablesInfo?.accounts })
    return customer?.id === values.customer?.id || compare(paid, 0) <= 0
      ? []
      : [`已收的${inYuan(paid)}仍计入本单。如果是原客户付的，请取消本单退给他，再重新下单`]
  }
  function setCustomer(customer?: CustomerPickItem) {
    const other = customer?.id !== values.customer?.id
    values.customer = customer
    if (other) void showNotice([...dropWallet(toRef(values, 'collection')), ...paidByFormer()])
  }
  /** The amount that the order has already taken from this customer's wallet. */
  const heldWallet = computed(() => {
    const { customer, receiptInfo } = stored.value ?? {}
    return (customer?.id === values.customer?.id && receiptInfo?.walletAmount) || 0
  })
  return { noticeOpen, showNotice, setCustomer, heldWallet }
}

/**
 * The collection of an order's form. If the collected amount differs from what is due, the user is asked before saving,
 * unless he has accepted the same difference before.
 */
export function useOrderCollection(
  collection: Ref<ReceivablesInfo>,
  due: () => string,
  /** Added to the question if too much was collected. */
  ifTooMuch = (_: string) => '',
) {
  const difference = () => collectionSums(collection.value.accounts, collection.value.walletAmount, due()).difference
  /** The difference that the user has accepted; undefined if nothing is collected. */
  const confirmedDifference = ref<string>()
  let isRemembered = false
  /** Called when the user has entered the collection, whose difference he was asked about. */
  function rememberDifference() {
    confirmedDifference.value = Number(collection.value.totalCollectionAmount) ? difference() : undefined
    isRemembered = true
  }
  return {
    rememberDifference,
    /**
     * Called when the collection was loaded: its difference counts as accepted. Not so when it is loaded later, because
     * then others may have collected what the user has entered, too.
     */
    acceptLoaded() {
      if (!isRemembered) rememberDifference()
    },
    collect(entered: ReceivablesInfo) {
      // Who saves it as it was has entered nothing, though the answer may be written otherwise.
      const { imgList } = collection.value
      if (!isSameMoney(entered, collection.value) || !isSame(entered.imgList, imgList)) collection.value = entered
      rememberDifference()
    },
    async confirmDifference() {
      if (!isValid(hidesMoney(collection.value) ? NO_RIGHT : undefined)) return false
      if (isHidden(due())) return true
      // Others may have collected more than is due now.
      const isAccepted =
        confirmedDifference.value === undefined
          ? compare(difference(), 0) <= 0
          : ['0', confirmedDifference.value].includes(difference())
      if (isAccepted) return true
      const tooMuch = compare(difference(), 0) > 0 ? ifTooMuch(inYuan(difference())) : ''
      const message = `${tooMuch}收款明细金额与应收款项金额不相等，是否继续保存？`
      if ((await confirm({ message, confirmText: '确认' })) !== 'confirm') return false
      rememberDifference()
      return true
    },
  }
}

/**
 * The same for the income of an appraisal or maintenance order. If the user takes the income away again, what he has
 * entered is booked nowhere.
 */
export function useServiceCollection(values: MoneyValues, income: () => string) {
  const { collect, confirmDifference, ...collecting } = useOrderCollection(
    toRef(values, 'collection'),
    income,
    // No other document takes it into account. The server gives the wallet back what isn't taken from it any more.
    (tooMuch) => `已收款比收入多${tooMuch}。如客户多付，请修改收款明细：钱包抵扣会退回钱包，其余请退还客户。`,
  )
  let isEntered = false
  return {
    ...collecting,
    collect(entered: ReceivablesInfo) {
      collect(entered)
      isEntered = true
    },
    async confirmDifference() {
      if (values.money.hasIncome) return confirmDifference()
      const amount = Number(values.collection.totalCollectionAmount)
      if (!isEntered || !amount) return true
      const message = `本单没有选择收入，已填写的收款${inYuan(amount)}不会入账，是否继续保存？`
      return (await confirm({ message, confirmText: '确认' })) === 'confirm'
    },
  }
}

/**
 * Replaces the form of a new order by its success page, with the payment codes if there are any. Those of an order that the
 * user has looked up himself aren't known.
 */
export function useCreated(kind: VnxBusType) {
  const page = usePage()
  const { created, createdWithoutCodes } = collectingOrders[kind]
  prepareSuccess(createdWithoutCodes, created)
  return async ({ accounts }: ReceivablesInfo, order: unknown) => {
    const hasCodes = accounts.some(isByCode)
    const path = hasCodes ? created : createdWithoutCodes
    await showSuccess(page, order ? path : undefined, { result: order })
    if (hasCodes && !order) await showTipConfirm('收款码请在单据详情中打开', '开单成功')
  }
}
