import { GlobalEvents } from '@/configs/events'
import { useAdding } from '@/hooks/adding'
import { useSave } from '@/hooks/save'
import { type CustomerPickItem, CustomerType, type Customers, type NewCustomer, SelectCustomerType } from '@/models/customer/record'
import { getDicName } from '@/models/source-item'
import { customerService } from '@/services/customer'
import { useAnswerPage } from '@/shell'
import { showToast } from '@/utils/toast'
import type { CustomerForm } from './form'
import { toCustomer } from './values'

/** Saves the customer and tells whoever shows him, or hands a new one to the picker that waits for him. */
export function useSubmit({ id, createWay, values, before, fields, shops }: CustomerForm) {
  const picker = createWay === 1 ? undefined : useAnswerPage<CustomerPickItem>(GlobalEvents.CUSTOMER_ADD_EVENT)
  const customer = () => toCustomer(values, fields.value)
  function check() {
    if (!values.shopId) showToast({ message: '维护人没有所属门店，请更换维护人' }) // the row that would say so is hidden
    return !!values.shopId
  }

  if (id) {
    return useSave({
      check,
      send: () => customerService.updateCustomer({ ...customer(), id }),
      loadingText: '加载中',
      announce: ['customer-list', 'customer-detail'],
      details() {
        const { name, codeName, customerLogo, sex, customerType, shopId, maintainer } = values
        // What the shop that he stays in is called may not be known here.
        const moved = shopId !== before.value?.shopId && { shopName: getDicName(shops.shops.value, shopId) }
        return [{ id, name, codeName, customerLogo, sex, customerTypeName: getDicName(CustomerType, customerType), maintainer: maintainer?.name, ...moved }]
      },
    })
  }

  const add = useAdding({
    send: customerService.addCustomer,
    async find({ name, codeName, customerType }: Customers): Promise<NewCustomer | undefined> {
      const { data } = await customerService.getCommonCustomers({ keyWords: name, customerType, type: SelectCustomerType.sell, pageIndex: 1, pageSize: 20 })
      const found = data?.list.find((one) => one.name === name && one.codeName === codeName)
      return found && { customerCode: found.customerId, customerGrade: found.customerGrade, points: found.points }
    },
    question: () => ({ title: '客户可能已创建', message: '上次提交没有收到结果，已有名称和编号相同的客户，是同一位吗？', cancelText: '不是，继续创建', confirmText: '是同一位' }),
  })
  return useSave({
    check,
    send: () => add({ ...customer(), createWay }),
    loadingText: '加载中',
    ...(picker
      ? { done: (added: NewCustomer | null) => picker.answer({ id: added!.customerCode, name: `${values.name}(${values.codeName})`, customerGrade: added!.customerGrade, points: added!.points }) }
      : { announce: 'customer-list' as const }),
  })
}
