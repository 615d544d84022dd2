import type { SavedDepartment, SavedRole, ShopUser } from '@/models/organisation'
import { LogType } from '@/models/search'
import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import type { Once } from '@/services/changes'
import { orgService } from '@/services/organisation'
import type { ApiResponse } from '@/utils/request/types'

/** The label of each kind, where the search lists it, and the keys of its name and id. */
const kinds = {
  [LogType.department]: { kind: 'department', what: '部门', rows: 'deptData', key: 'deptName', id: 'deptId' },
  [LogType.role]: { kind: 'role', what: '角色', rows: 'roleData', key: 'roleName', id: 'roleId' },
  [LogType.employee]: { kind: 'employee', what: '员工', rows: 'userData', key: 'userName', id: 'userId' },
} as const
type Keys = (typeof kinds)[keyof typeof kinds]
type NameFields = Partial<Record<Keys['key'], string>>
type Listed = NameFields & Partial<Record<Keys['id'], string>>

/** Creates a record that is recognised by its name, once. */
function createNamed<Form extends NameFields>(
  dataType: keyof typeof kinds,
  send: (form: Once<Form>) => Promise<ApiResponse<unknown>>,
) {
  const { kind, what, rows, key, id } = kinds[dataType]
  const nameOf = (form: Form) => form[key]!.trim()
  return createOnce<Form, unknown>({
    kind,
    subject: nameOf,
    send,
    async *find(form, ask) {
      const name = nameOf(form)
      const records: Listed[] = (await ask(orgService.orgnizationSearch({ dataType, keyWord: name })))[rows] ?? []
      const alike = records.filter((row) => row[key] === name)
      yield* ofUnknownOrigin(alike.map((row) => ({ id: row[id] })))
    },
    question: sameName(what),
  })
}
export const createDepartment = createNamed<SavedDepartment>(LogType.department, (form) =>
  orgService.addDepartment(form),
)
export const createRole = createNamed<SavedRole>(LogType.role, (form) => orgService.addRole(form))
export const createEmployee = createNamed<ShopUser>(LogType.employee, (form) => orgService.addEmployee(form))
