import { type Ref, ref, toRef } from 'vue'
import { type ReceivablesInfo, type VnxBusType, collectingOrders, collectionSums, isByCode } from '@/models/collection'
import type { CustomerPickItem } from '@/models/customer/record'
import type { MoneyValues } from '@/models/service-order'
import type { Page } from '@/shell'
import { confirm } from '@/utils/dialogs'
import { useNotice } from './notice'
import { showSuccess } from './success'

/** Another customer doesn't pay from the wallet of the former one. Gives what the user has to be told. */
export function dropWallet(collection: Ref<ReceivablesInfo>) {
  const { accounts, walletAmount } = collection.value
  if (!Number(walletAmount)) return []
  collection.value = {
    ...collection.value,
    walletAmount: 0,
    totalCollectionAmount: collectionSums(accounts, 0, 0).total,
  }
  return ['客户已更换，原客户的钱包抵扣已移除，请重新核对收款明细']
}

/** The customer of a form that takes a deposit. */
export function useDepositCustomer(values: { customer?: CustomerPickItem; collection: ReceivablesInfo }) {
  const { noticeOpen, showNotice } = useNotice()
  function setCustomer(customer?: CustomerPickItem) {
    const other = customer?.id !== values.customer?.id
    values.customer = customer
    if (other) void showNotice(dropWallet(toRef(values, 'collection')))
  }
  return { noticeOpen, showNotice, setCustomer }
}

/** What the form of an order collects. Where that differs from what is due, saving asks, unless the user has accepted the same difference before. */
export function useOrderCollection(collection: Ref<ReceivablesInfo>, due: () => string) {
  const difference = () => collectionSums(collection.value.accounts, collection.value.walletAmount, due()).difference
  /** The difference that the user has accepted; nothing where nothing is collected. */
  const confirmedDifference = ref<string>()
  /** The collection has just been entered, or has come with its order. */
  const rememberDifference = () =>
    void (confirmedDifference.value = Number(collection.value.totalCollectionAmount) ? difference() : undefined)
  return {
    rememberDifference,
    collect(entered: ReceivablesInfo) {
      collection.value = entered
      rememberDifference()
    },
    confirmDifference: async () =>
      confirmedDifference.value === undefined ||
      ['0', confirmedDifference.value].includes(difference()) ||
      (await confirm({ message: '收款明细金额与应收款项金额不相等，是否继续保存？', confirmText: '确认' })) ===
        'confirm',
  }
}

/** The same for what an appraisal or maintenance earns. */
export function useServiceCollection(values: MoneyValues, income: () => string) {
  const { rememberDifference, confirmDifference } = useOrderCollection(toRef(values, 'collection'), income)
  return {
    rememberDifference,
    confirmDifference: async () => !values.money.hasIncome || confirmDifference(),
  }
}

/** After an order was made: its success page in place of the form, with the codes that the customer pays by if there are any. */
export function showCreated(page: Page, kind: VnxBusType, { accounts }: ReceivablesInfo, order: unknown) {
  const { created, createdWithoutCodes } = collectingOrders[kind]
  return showSuccess(page, accounts.some(isByCode) ? created : createdWithoutCodes, { result: order })
}
