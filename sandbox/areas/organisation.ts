import type { Employee, EmployeeGroup } from '@/models/organisation'
import { byLetter } from '../letters.ts'
import { type Operations, type Paging, paged, refuse } from '../operations.ts'
import { employeeRow, shopsOf } from '../store/organisation.ts'

export const operations: Operations = {
  /** The shops that somebody works for. */
  '/api/Shop/GetShopListById': ({ userId }: { userId: string }, { merchant }) => {
    const user = merchant.employees.find((employee) => employee.userId === userId) ?? refuse('员工不存在')
    return shopsOf({ merchant, user }).map(({ shopId, shopName }) => ({ shopId, shopName }))
  },
  '/api/Shop/GetShopList': (query: Paging, { merchant }) => paged(merchant.shops, query),

  '/api/ShopUser/GetChooseUserList': ({ isIncludedFreeze }: { isIncludedFreeze?: unknown }, { merchant }): { list: EmployeeGroup[]; common: Employee[] } => {
    const rows = merchant.employees.filter(({ userStatus }) => userStatus === 1 || isIncludedFreeze).map((user) => employeeRow({ merchant, user }))
    return { list: byLetter(rows, ({ userName }) => userName), common: rows.slice(1, 4) }
  },
}
