import { type NewCustomer, type SentCustomer, SelectCustomerType } from '@/models/customer/record'
import { allRows } from '@/saving/all-rows'
import { createOnce } from '@/saving/old-create-once'
import { customerService } from '@/services/customer'
import { ifAllowed } from '@/utils/request/request'

/** Creates a customer, once: a lost one is recognised by name and code. */
export const createCustomer = createOnce({
  kind: 'customer',
  subject: ({ name, codeName }: SentCustomer) => [name, codeName],
  send: (customer) => customerService.addCustomer(customer),
  async *find({ name, codeName, customerType }) {
    const query = { keyWords: name, customerType, type: SelectCustomerType.sell }
    // In a large shop many have the same name, such as 李女士, and regular customers stand first.
    for await (const row of allRows((paging) => customerService.getCommonCustomers({ ...paging, ...query }))) {
      if (row.name !== name || row.codeName !== codeName) continue
      const { customerId: id, customerGrade, points } = row
      const found: NewCustomer = { customerCode: id, customerGrade, points }
      const { data } = await ifAllowed(() => customerService.getCustomerBaseInfo({ id }))
      yield { found, id, maker: data?.createUser, time: data?.createTime }
    }
  },
  question: () => ({
    title: '客户可能已创建',
    message: '上次提交没有收到结果，已有名称和编号相同的客户，是同一位吗？',
    cancelText: '不是，继续创建',
    confirmText: '是同一位',
  }),
})
