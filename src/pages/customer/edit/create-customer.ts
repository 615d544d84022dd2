import { type NewCustomer, type SentCustomer, SelectCustomerType } from '@/models/customer/record'
import { nameWithCode } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { customerService } from '@/services/customer'
import { allRows } from '@/utils/request/all-rows'
import { quietly } from '@/utils/request/request'
import type { Paging } from '@/utils/request/types'

/** One that was found after a loss has its own name: the form may have been changed since. */
export type AddedCustomer = NewCustomer & Partial<Pick<SentCustomer, 'name' | 'codeName'>>

/** Creates a customer, once: his name and code are recognised. */
export const createCustomer = createOnce<SentCustomer, AddedCustomer>({
  kind: 'customer',
  tell: (customer) => `客户「${nameWithCode(customer)}」`,
  send: (customer) => customerService.addCustomer(customer),
  idOf: ({ customerCode }) => customerCode,
  async *find({ name, codeName, customerType }, _ask, _since, isNew) {
    const query = { keyWords: name, customerType, type: SelectCustomerType.sell }
    const load = (paging: Paging) => quietly(() => customerService.getCommonCustomers({ ...paging, ...query }))
    // In a large shop many have the same name, such as 李女士, and regular customers stand first.
    for await (const row of allRows(load)) {
      if (!isNew({ id: row.customerId }) || row.name !== name || row.codeName !== codeName) continue
      const { customerId: id, customerGrade, points } = row
      const { data } = await quietly(() => customerService.getCustomerBaseInfo({ id }))
      const found = { customerCode: id, customerGrade, points, name, codeName }
      yield { found, id, maker: data?.createUser, time: data?.createTime }
    }
  },
})
