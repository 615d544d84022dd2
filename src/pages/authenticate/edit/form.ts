/*
 * Holds the values of an appraisal form and connects the parts that work on them: sums,
 * collection, payee and warehouses. `useEdited` loads the order, turns it into values with `read`,
 * and on a later load joins it with what the user has entered. `filled` then sets the money right
 * and looks up the organisation's account. `mayBeSaved` has to run before `update`, since it may
 * still fill in the account and asks about a difference in the income.
 */
import { computed, reactive } from 'vue'
import { useServiceCollection } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinRecords } from '@/hooks/record'
import {
  type AppraisalForm,
  type AppraisalFormItem,
  type AppraisalOrder,
  AppraisalStatus,
  isAppraisalCancelled,
  isAppraised,
  toFormItem,
} from '@/models/authenticate'
import {
  type ServiceMoney,
  OrderType,
  ServerType,
  isCollectionSettled,
  isCostPaid,
  moneyOf,
  noMoney,
  settledAmounts,
  totalOf,
  withKept,
  withSettled,
} from '@/models/service-order'
import { nameWithCode } from '@/models/source-item'
import { authenticateService } from '@/services/authenticate'
import { dayIn, today } from '@/utils/day'
import { useMoves } from './moves'
import { usePayee } from './payee'

/** What begins anew each time that the form is opened. */
const unread: ('status' | 'transfers')[] = ['status', 'transfers']
/**
 * `money` takes up every field that isn't named above it, so a new field of an order goes to
 * `moneyOf` unless it is named here. Amounts and cycles become text: a cycle of 3 is '3', a
 * missing one ''.
 */
export const valuesOf = ({
  type,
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
}: AppraisalOrder): Omit<AppraisalForm, (typeof unread)[number]> => ({
  type,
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

const newValues = (type: number): AppraisalForm => ({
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

/**
 * What the forms for beginning, editing and finishing an appraisal have in common: items, money and warehouses. One that
 * is finished is only corrected.
 */
export function useAppraisalForm(
  { id, type = OrderType.STOCK, corrects = false }: { id?: string; type?: number; corrects?: boolean },
  read = valuesOf,
) {
  const values = reactive(newValues(type))
  const isStock = computed(() => values.type === OrderType.STOCK)
  const sums = computed(() => sumsOf(values.items))
  const income = useServiceCollection(values, () => sums.value.income)
  // `order` is declared further down. That works because the function is called later; calling it
  // before `useEdited` has returned would throw.
  const { findAccount, fillAccount, completeAccount, ...payee } = usePayee(
    values,
    (): boolean => !!order.value && isCostPaid(order.value),
  )
  const { setWarehouses, setResult, ...moves } = useMoves(values)
  const {
    record: order,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id ? () => authenticateService.getAppraisalDetail({ id }) : undefined,
    read,
    unread,
    // Gives either true or the text that tells why. With `corrects`, a finished appraisal is no
    // obstacle.
    cancelled: (order) =>
      isAppraisalCancelled(order) || (!corrects && isAppraised(order) && '该单已完成，请在「修改鉴定结果」中修改'),
    settled: (order, { items, money, customer }) => ({
      money: withSettled(order, money),
      // Another customer pays anew.
      ...(isCollectionSettled(order) &&
        customer?.id === order.customer?.id && { collection: moneyOf(order).collection }),
      items: items.map((item) => {
        // An item that the stored order doesn't have keeps the amounts that were entered.
        const stored = order.products.find(({ id }) => id === item.id)
        return { ...item, ...(stored && settledAmounts(order, toFormItem(stored))) }
      }),
    }),
    filled(order, own) {
      const stored = { ...order, ...sumsOf(order.products.map(toFormItem)), ...moneyOf(order) }
      // The sums are passed along on both sides, so that an amount the user keeps can also keep
      // its cost or income switched on.
      if (own) values.money = withKept(order, { ...values, ...sums.value }, own, stored)
      income.acceptLoaded()
      // Not awaited: the form can be used while the account is on its way.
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
    ...payee,
    setMoney(money: ServiceMoney) {
      values.money = money
      // Amounts of what is switched off are emptied, so a cost of 80 doesn't return when it is
      // switched on again.
      for (const item of values.items)
        Object.assign(item, !money.hasCost && { cost: '' }, !money.hasIncome && { income: '' })
      if (money.hasCost) void fillAccount()
    },
    async mayBeSaved() {
      await completeAccount()
      return income.confirmDifference()
    },
    setWarehouses,
    setResult,
    // The type is read at the time of the call, because a loaded order can change it.
    update: (...sent: Parameters<typeof authenticateService.updateStockAppraisal>) =>
      isStock.value
        ? authenticateService.updateStockAppraisal(...sent)
        : authenticateService.updateExternalAppraisal(...sent),
    ...joinRecords(loading, moves),
  }
}
export type AppraisalFormState = ReturnType<typeof useAppraisalForm>
