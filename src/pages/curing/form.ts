import { computed, reactive } from 'vue'
import { useOrderCollection } from '@/hooks/order-collection'
import { toCollection } from '@/models/collection'
import type { MaintainForm, MaintainFormItem, MaintainOrder } from '@/models/maintain'
import { OrderType, ServerType, amountText, cleanAmount, noMoney } from '@/models/service-order'
import { nameWithCode } from '@/models/source-item'
import { today } from '@/utils/day'

/** What belongs to an item, and goes with it. */
export const itemValues = (item?: MaintainFormItem) =>
  ({ item, projects: [], cost: '', income: '', before: [], money: noMoney() }) satisfies Partial<MaintainForm>

export function valuesOf(order: MaintainOrder): MaintainForm {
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
    account = '',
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
    completeTime: completeTime || today(),
    cycle: String(cycle ?? ''),
    initiator,
    remark,
    transfers: false,
    customer: customer && { id: customer.id, name: nameWithCode(customer) },
    money: {
      hasCost: order.hasCost === 1,
      hasIncome: order.hasIncome === 1,
      account,
      collection: toCollection(order.receivablesInfo ?? {}),
    },
    item: {
      id,
      name,
      showCode,
      imgUrl: imageUrl,
      brand,
      category: category?.children,
      productImgList: productImgList ?? [imageUrl].filter(Boolean),
    },
    projects,
    cost: amountText(cost),
    income: amountText(income),
    before: imgList ?? [],
    after: afterImgList ?? [],
    resultRemark: item!.remark ?? '',
    isAsyncRemark: false,
  }
}

/** The work on an item as it is entered, with what it costs and earns. */
export function useMaintainForm(begun: Partial<MaintainForm> = {}) {
  const values = reactive<MaintainForm>({
    type: OrderType.STOCK,
    serverType: ServerType.IN_HOUSE,
    transfers: false,
    startTime: today(),
    completeTime: today(),
    cycle: '',
    remark: '',
    ...itemValues(),
    after: [],
    resultRemark: '',
    isAsyncRemark: false,
    ...begun,
  })
  const sums = computed(() => ({ cost: cleanAmount(values.cost) || '0', income: cleanAmount(values.income) || '0' }))
  const collection = computed({
    get: () => values.money.collection,
    set: (entered) => void (values.money = { ...values.money, collection: entered }),
  })
  const { rememberDifference, confirmDifference } = useOrderCollection(collection, () => sums.value.income)
  return {
    values,
    sums,
    rememberDifference,
    confirmDifference: async () => !values.money.hasIncome || confirmDifference(),
  }
}
export type MaintainFormState = ReturnType<typeof useMaintainForm>
