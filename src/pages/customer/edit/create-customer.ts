import { createOnce } from '@/hooks/create-once'
import { type NewCustomer, type SentCustomer, SelectCustomerType } from '@/models/customer/record'
import { customerService } from '@/services/customer'

/** Creates a customer, once: a lost one is recognised by name and code. */
export const createCustomer = createOnce({
  kind: 'customer',
  subject: ({ name, codeName }: SentCustomer) => [name, codeName],
  send: (customer) => customerService.addCustomer(customer),
  async find({ name, codeName, customerType }, ask): Promise<NewCustomer | undefined> {
    const { list } = await ask(
      customerService.getCommonCustomers({
        keyWords: name,
        customerType,
        type: SelectCustomerType.sell,
        pageIndex: 1,
        pageSize: 20,
      }),
    )
    const found = list.find((customer) => customer.name === name && customer.codeName === codeName)
    return found && { customerCode: found.customerId, customerGrade: found.customerGrade, points: found.points }
  },
  question: () => ({
    title: '客户可能已创建',
    message: '上次提交没有收到结果，已有名称和编号相同的客户，是同一位吗？',
    cancelText: '不是，继续创建',
    confirmText: '是同一位',
  }),
})
