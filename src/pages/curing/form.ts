import { computed, reactive } from 'vue'
import { useEdited } from '@/hooks/edited'
import { useDepositCustomer, useServiceCollection } from '@/hooks/order-collection'
import {
  type MaintainForm,
  type MaintainFormItem,
  type MaintainOrder,
  isMaintained,
  isMaintenanceCancelled,
} from '@/models/maintain'
import type { Named } from '@/models/named'
import { isOtherPayee } from '@/models/payee'
import {
  OrderType,
  ServerType,
  amountText,
  cleanAmount,
  isCollectionSettled,
  isCostPaid,
  isIncomeIn,
  moneyOf,
  noMoney,
  settledAmounts,
  withKept,
  withSettled,
} from '@/models/service-order'
import { nameWithCode } from '@/models/source-item'
import { maintainService } from '@/services/maintain'
import { today } from '@/utils/day'

/** The values of the form that start anew with another item. */
export const itemValues = (item?: MaintainFormItem) =>
  ({ item, projects: [], cost: '', income: '', before: [], ...noMoney() }) satisfies Partial<MaintainForm>

/** An order that isn't finished gets the day on which its form was opened: it differs from no colleague's after midnight. */
function valuesOn(day: string, order: MaintainOrder): Omit<MaintainForm, 'transfers' | 'warehouse' | 'isAsyncRemark'> {
  const {
    type,
    serverType,
    organization,
    customer,
    startTime,
    completeTime,
    cycle,
    initiator,
    remark,
    products: [item],
  } = order
  const {
    id,
    name,
    showCode,
    imageUrl,
    brand,
    category,
    projects,
    cost,
    income,
    imgList,
    afterImgList,
    productImgList,
  } = item!
  return {
    type,
    serverType,
    organization,
    startTime,
    completeTime: completeTime || day,
    cycle: String(cycle ?? ''),
    initiator,
    remark: remark ?? '',
    customer: customer && { id: customer.id, name: nameWithCode(customer) },
    ...moneyOf(order),
    item: {
      id,
      name,
      showCode,
      imgUrl: imageUrl,
      brand,
      category: category?.children,
      productImgList: productImgList ?? [imageUrl].filter(Boolean),
    },
    projects: projects ?? [],
    cost: amountText(cost),
    income: amountText(income),
    before: imgList ?? [],
    after: afterImgList ?? [],
    resultRemark: item!.remark ?? '',
  }
}

/**
 * The values of a maintenance order in a form: of the order `id`, or of a new one that begins with `begun`. One that is
 * finished is only corrected.
 */
export function useMaintainForm(
  begun: Partial<MaintainForm>,
  { id = undefined as string | undefined, corrects = false, filled = () => {} } = {},
) {
  const opened = today()
  const valuesOf = (order: MaintainOrder) => valuesOn(opened, order)
  const values = reactive<MaintainForm>({
    type: OrderType.STOCK,
    serverType: ServerType.IN_HOUSE,
    transfers: false,
    startTime: opened,
    completeTime: opened,
    cycle: '',
    remark: '',
    ...itemValues(),
    after: [],
    resultRemark: '',
    isAsyncRemark: false,
    ...begun,
  })
  const sums = computed(() => ({ cost: cleanAmount(values.cost) || '0', income: cleanAmount(values.income) || '0' }))
  const income = useServiceCollection(values, () => sums.value.income)
  const stored = useEdited(values, {
    load: id ? () => maintainService.loadMaintainDetail({ id }) : undefined,
    read: valuesOf,
    unread: ['transfers', 'warehouse', 'isAsyncRemark'],
    cancelled: (order) =>
      isMaintenanceCancelled(order) || (!corrects && isMaintained(order) && '该单已完成，请在「修改养护结果」中修改'),
    settled(order, { money }) {
      const { customer, collection, ...stored } = valuesOf(order)
      return {
        money: withSettled(order, money),
        ...settledAmounts(order, stored),
        ...(isIncomeIn(order) && { customer }),
        ...(isCollectionSettled(order) && { collection }),
      }
    },
    filled(order, own) {
      if (own) values.money = withKept(order, values, own, valuesOf(order))
      income.acceptLoaded()
      filled()
    },
  })
  const { noticeOpen, setCustomer } = useDepositCustomer(values, stored.record)
  const isPaid = () => !!stored.record.value && isCostPaid(stored.record.value)
  /** Another organisation isn't paid to the account of the former one. */
  function setOrganization(organization?: Named) {
    if (isOtherPayee(values.organization, organization) && !isPaid()) values.money.account = ''
    values.organization = organization
  }
  /** The account that was entered for work in house, or by others, while the other is chosen. */
  let otherAccount = ''
  function setServerType(serverType: number) {
    if (serverType === values.serverType) return
    values.serverType = serverType
    if (!isPaid()) [values.money.account, otherAccount] = [otherAccount, values.money.account]
  }
  return { values, sums, noticeOpen, setCustomer, setOrganization, setServerType, ...income, ...stored }
}
export type MaintainFormState = ReturnType<typeof useMaintainForm>
