import type { SavedDepartment, SavedRole, ShopUser } from '@/models/organisation'
import { LogType } from '@/models/search'
import { createOnce, sameName } from '@/saving/create-once'
import type { Once } from '@/services/changes'
import { orgService } from '@/services/organisation'
import type { ApiResponse } from '@/utils/request/types'

/** The label of each kind, and where the search lists it. */
const kinds = {
  [LogType.department]: { kind: 'department', what: '部门', key: 'deptName', rows: 'deptData' },
  [LogType.role]: { kind: 'role', what: '角色', key: 'roleName', rows: 'roleData' },
  [LogType.employee]: { kind: 'employee', what: '员工', key: 'userName', rows: 'userData' },
} as const
/** The name field of each kind. */
interface NameFields {
  deptName?: string
  roleName?: string
  userName?: string
}

/** Creates a record that is recognised by its name, once. */
function createNamed<Form extends NameFields>(
  dataType: keyof typeof kinds,
  send: (form: Once<Form>) => Promise<ApiResponse<unknown>>,
) {
  const { kind, what, key, rows } = kinds[dataType]
  const nameOf = (form: Form) => form[key]!.trim()
  return createOnce<Form, unknown>({
    kind,
    subject: nameOf,
    send,
    async find(form, ask) {
      const name = nameOf(form)
      const records: NameFields[] = (await ask(orgService.orgnizationSearch({ dataType, keyWord: name })))[rows] ?? []
      return records.find((row) => row[key] === name)
    },
    question: sameName(what),
  })
}
export const createDepartment = createNamed<SavedDepartment>(LogType.department, (form) =>
  orgService.addDepartment(form),
)
export const createRole = createNamed<SavedRole>(LogType.role, (form) => orgService.addRole(form))
export const createEmployee = createNamed<ShopUser>(LogType.employee, (form) => orgService.addEmployee(form))
