import type { DepartmentNode, SavedDepartment, SavedRole, ShopUser } from '@/models/organisation'
import type { Ask } from '@/saving/fate'
import { createNamed } from '@/saving/named-records'
import { orgService } from '@/services/organisation'

/** What is directly in a department. A search by name would stay in the user's search history. */
const levelOf = (deptId: string, ask: Ask): Promise<DepartmentNode> => ask(() => orgService.getDepartments({ deptId }))

/** Creates a department, once. */
export const createDepartment = createNamed({
  kind: 'department',
  what: '部门',
  nameOf: ({ deptName }: SavedDepartment) => deptName,
  send: (department) => orgService.addDepartment(department),
  async search({ parentId }, ask) {
    const { children = [] } = await levelOf(parentId, ask)
    return children.map(({ deptId: id, deptName: name }) => ({ id, name }))
  },
})

/** Creates a role, once. */
export const createRole = createNamed({
  kind: 'role',
  what: '角色',
  nameOf: ({ roleName }: SavedRole) => roleName,
  send: (role) => orgService.addRole(role),
  async search({ deptId }, ask) {
    const { roleList = [] } = await levelOf(deptId, ask)
    return roleList.map(({ roleId: id, roleName: name }) => ({ id, name }))
  },
})

/** Creates an employee, once. Two may have the same name, but not the same login. */
export const createEmployee = createNamed({
  kind: 'employee',
  what: '员工',
  nameOf: ({ userName }: ShopUser) => userName,
  send: (employee) => orgService.addEmployee(employee),
  async search({ deptId, userName, userLogin }, ask) {
    const { userList = [] } = await levelOf(deptId, ask)
    const alike = userList.filter((user) => user.userName === userName.trim())
    const found = await Promise.all(
      alike.map(async ({ userId }) => ({
        id: userId,
        name: userName,
        login: (await ask(() => orgService.getEmployeeDetail({ userId }))).userLogin,
      })),
    )
    return found.filter(({ login }) => login === userLogin.trim())
  },
})
