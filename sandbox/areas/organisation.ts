/*
 * Answers the request for employees to choose from: those with userStatus 1, or everybody if
 * isIncludedFreeze is truthy, grouped by name.
 */
import type { Employee, EmployeeGroup } from '@/models/organisation'
import { byLetter } from '../letters.ts'
import type { Operations } from '../operations.ts'
import { employeeRow } from '../store/organisation.ts'

export const operations: Operations = {
  '/api/ShopUser/GetChooseUserList': (
    { isIncludedFreeze }: { isIncludedFreeze?: unknown }, { merchant },
  ): { list: EmployeeGroup[]; common: Employee[] } => {
    const rows = merchant.employees.filter(({ userStatus }) => userStatus === 1 || isIncludedFreeze).map((user) => employeeRow({ merchant, user }))
    // `common` is cut from the stored order: rows two to four, or fewer if the list is shorter.
    return { list: byLetter(rows, ({ userName }) => userName), common: rows.slice(1, 4) }
  },
}
