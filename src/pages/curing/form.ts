import { computed, reactive } from 'vue'
import { useServiceCollection } from '@/hooks/order-collection'
import type { MaintainForm, MaintainFormItem, MaintainOrder } from '@/models/maintain'
import { OrderType, ServerType, amountText, cleanAmount, moneyOf, noMoney } from '@/models/service-order'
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
    remark: remark ?? '',
    transfers: false,
    customer: customer && { id: customer.id, name: nameWithCode(customer) },
    money: moneyOf(order),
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
  return { values, sums, ...useServiceCollection(values, () => sums.value.income) }
}
export type MaintainFormState = ReturnType<typeof useMaintainForm>
