import { computed, reactive, ref } from 'vue'
import { useServiceCollection } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { isOtherPayee } from '@/hooks/usual-account'
import {
  type AppraisalForm,
  type AppraisalFormItem,
  type AppraisalOrder,
  AppraisalStatus,
  toFormItem,
  warehouseFor,
} from '@/models/authenticate'
import {
  type ServiceMoney,
  OrderType,
  ServerType,
  isCostPaid,
  isIncomeIn,
  moneyOf,
  noMoney,
  settledAmounts,
  totalOf,
  withKept,
  withSettled,
} from '@/models/service-order'
import type { Named } from '@/models/named'
import { nameWithCode } from '@/models/source-item'
import { authenticateService } from '@/services/authenticate'
import { dayIn, today } from '@/utils/day'
import { newestOnly } from '@/utils/newest'
import { quietly } from '@/utils/request/request'
import { hideToast, showToast } from '@/utils/toast'

export const valuesOf = ({
  serverType,
  appraiser,
  organization,
  customer,
  createTime,
  cycle,
  initiator,
  remark,
  products,
  ...money
}: AppraisalOrder): Partial<AppraisalForm> => ({
  serverType,
  appraiser: appraiser ?? [],
  organization,
  customer: customer && { id: customer.id, name: nameWithCode(customer) },
  startTime: dayIn(createTime) ?? today(),
  cycle: String(cycle ?? ''),
  initiator,
  remark: remark ?? '',
  ...moneyOf(money),
  items: products.map(toFormItem),
})

const sumsOf = (items: AppraisalFormItem[]) => ({ cost: totalOf(items, 'cost'), income: totalOf(items, 'income') })

/** What the forms for beginning, editing and finishing an appraisal have in common: items, money and warehouses. */
export function useAppraisalForm({ id, type = OrderType.STOCK }: { id?: string; type?: number }, read = valuesOf) {
  const values = reactive<AppraisalForm>({
    type,
    status: AppraisalStatus.DONE,
    serverType: ServerType.IN_HOUSE,
    appraiser: [],
    transfers: false,
    startTime: today(),
    cycle: '',
    ...noMoney(),
    remark: '',
    items: [],
  })
  const isStock = values.type === OrderType.STOCK

  const sums = computed(() => sumsOf(values.items))
  const income = useServiceCollection(values, () => sums.value.income)
  function setMoney(money: ServiceMoney) {
    values.money = money
    for (const item of values.items)
      Object.assign(item, !money.hasCost && { cost: '' }, !money.hasIncome && { income: '' })
    if (money.hasCost) void fillAccount()
  }

  /** The appraising organisation's account; undefined until the server has answered. */
  const organizationAccount = ref<string>()
  const isByOthers = () => values.serverType === ServerType.ORGANIZATION
  /** Where the shop would pay to. */
  const account = computed(() => (isByOthers() && organizationAccount.value) || '')
  const isPaid = () => !!order.value && isCostPaid(order.value)
  const newest = newestOnly()
  async function findAccount() {
    const isNewest = newest.begin()
    organizationAccount.value = undefined
    const { id } = values.organization ?? {}
    if (!id) return
    const answer = await quietly(() => authenticateService.getOrganizationDetail({ id })).catch(console.error)
    if (answer && isNewest()) organizationAccount.value = answer.data?.account ?? ''
  }
  /** Fills in the organisation's account, unless one was entered. */
  async function fillAccount() {
    if (organizationAccount.value === undefined) await findAccount()
    if (isByOthers() && !isPaid()) values.money.account ||= account.value
  }
  function setOrganization(organization?: Named) {
    // The former organisation must not be paid, however long the new one's account takes.
    if (isOtherPayee(values.organization, organization) && !isPaid()) values.money.account = ''
    values.organization = organization
    organizationAccount.value = undefined
    void fillAccount()
  }
  /** Asks again for the organisation's account if the shop pays there and no answer has come. */
  async function mayBeSaved() {
    const { hasCost, account } = values.money
    if (hasCost && !account && isByOthers() && !isPaid() && organizationAccount.value === undefined) {
      showToast({ type: 'loading', message: '加载中' })
      await fillAccount()
      hideToast()
    }
    return income.confirmDifference()
  }
  /** What was entered for work in house, or by others, while the other is chosen: neither is paid to the other's account. */
  let otherAccount = ''
  function setServerType(serverType: number) {
    if (serverType === values.serverType) return
    values.serverType = serverType
    if (isPaid()) return
    const entered = values.money.account
    values.money.account = otherAccount || account.value
    otherAccount = entered
  }

  /** The warehouses that the settings name for appraised goods. Without them each is chosen by hand. */
  const moves = useRecord(
    async () => {
      const answer = await authenticateService.getTransferSetting().catch(console.error)
      return { code: 200, msg: '', data: answer?.data ?? {} }
    },
    { initial: {}, loaded: () => setWarehouses(values.items.filter(({ warehouse }) => !warehouse)) },
  )
  const warehouseOf = (result?: number) =>
    values.status === AppraisalStatus.RUNNING
      ? moves.record.value!.appraising
      : warehouseFor(moves.record.value!, result)
  function setWarehouses(items = values.items) {
    for (const item of items) item.warehouse = values.transfers ? warehouseOf(item.appraisalStatus) : undefined
  }
  function setResult(item: AppraisalFormItem, result: number) {
    if (item.appraisalStatus !== result)
      Object.assign(item, { appraisalStatus: result, warehouse: warehouseOf(result) })
  }

  const {
    record: order,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id ? () => authenticateService.getAppraisalDetail({ id }) : undefined,
    read,
    settled: (order, { items, money, customer }) => ({
      money: withSettled(order, money),
      // Another customer pays anew.
      ...(isIncomeIn(order) && customer?.id === order.customer?.id && { collection: moneyOf(order).collection }),
      items: items.map((item) => {
        const stored = order.products.find(({ id }) => id === item.id)
        return { ...item, ...(stored && settledAmounts(order, toFormItem(stored))) }
      }),
    }),
    filled(order, own) {
      const stored = { ...sumsOf(order.products.map(toFormItem)), ...moneyOf(order) }
      if (own) values.money = withKept({ ...values, ...sums.value }, own.money, stored)
      income.acceptLoaded()
      void findAccount()
    },
  })
  return {
    values,
    isStock,
    order,
    useSaving,
    sums,
    ...income,
    mayBeSaved,
    setMoney,
    account,
    setServerType,
    setOrganization,
    setWarehouses,
    setResult,
    ...joinRecords(loading, moves),
  }
}
export type AppraisalFormState = ReturnType<typeof useAppraisalForm>
