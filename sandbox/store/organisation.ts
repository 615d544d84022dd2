import type { ChatUser } from '@/models/chat'
import type { DepartmentRow, Employee as EmployeeRow, RoleRow } from '@/models/organisation'
import type { RolePowers } from '@/models/role'
import { type Asker, type Context, refuse } from './context.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import type { World } from './world.ts'
import { stamp } from '../utils/time.ts'

/** A department; type 1 is a shop and has the shop's name. The top of the organisation has no parent. */
export interface Department {
  deptId: string
  deptName: string
  parentId: string
  deptType: 1 | 2
  shopId?: string
  remark: string
}
/** A role, which also decides about the department and the shops of its employees. */
export interface Role {
  id: string
  name: string
  deptId: string
  remark: string
  /** The rights as they were ticked in the form. */
  powers: RolePowers
  /** The ids of the tag groups that its employees see, if these are limited. */
  tagGroup: string[]
}
export interface Employee {
  userId: string
  userName: string
  userLogin: string
  password: string
  mobile: string
  userLogo: string
  remark: string
  roleId: string
  /** The employees whose business this one sees like his own. */
  leads?: 'everybody below' | { userIds: string[]; deptIds: string[] }
  /** 1 active, 2 frozen. */
  userStatus: 1 | 2
  /** The profile in the dealers' chat; undefined until he has joined it. */
  chat?: Omit<ChatUser, 'userId'>
  /** The id of the phone that gets push messages. */
  deviceId: string
  /** The features that the user has chosen for the home page. */
  features?: string[]
  /** The searched words by kind of search, the latest first. */
  searches: Record<number, string[]>
  /** The drafts of the stock-in form: 1 for goods that have arrived, 2 for goods in transit. */
  drafts: Record<number, string>
  /**
   * The last item that he has added to the stock, and where. The next form takes over its values of now: a mistake that
   * he has corrected isn't proposed again.
   */
  lastStockIn?: { good: Good; wareHouseId: string; added: Good[] }
  /** The sessions that stay valid after a change of password, with the password that signs their tokens. */
  keptSessions: Map<string, string>
}
/** A warehouse, with the people who see it: some by themselves, others by their department or one above it. */
export interface Warehouse {
  warehouseId: string
  name: string
  shopId: string
  status: 1 | 2
  remark: string
  creator: string
  createTime: string
  stopUser?: string
  stopTime?: string
  userIds: Set<string>
  deptIds: Set<string>
}

export const newEmployee = (
  world: World,
  known: Pick<Employee, 'userName' | 'userLogin' | 'password' | 'mobile' | 'roleId'> & Partial<Employee>,
): Employee => ({
  userId: world.newId('employee'),
  userLogo: '',
  remark: '',
  userStatus: 1,
  deviceId: '',
  searches: {},
  drafts: {},
  keptSessions: new Map(),
  ...known,
})

export const newWarehouse = (
  world: World,
  name: string,
  shopId: string,
  creator: string,
  createTime = stamp(),
): Warehouse => ({
  warehouseId: world.newId('warehouse'),
  name,
  shopId,
  status: 1,
  remark: '',
  creator,
  createTime,
  userIds: new Set(),
  deptIds: new Set(),
})

/** Refuses a document that names somebody who doesn't work here. Who has worked stays an employee. */
export function checkStaff({ employees }: Merchant, ids: (string | undefined)[]) {
  const known = new Set(employees.map(({ userId }) => userId))
  if (!ids.every((id) => !id || known.has(id))) refuse('员工不存在')
}
export const checkShop = ({ merchant }: Pick<Context, 'merchant'>, id?: string) =>
  merchant.shops.some(({ shopId }) => shopId === id) ? id! : refuse('请选择所属门店')
/** Whether somebody is super administrator: the merchant's owner, who is the first employee, or who got his role. */
export const isSuperAdmin = ({ merchant, user }: Asker) => user.roleId === merchant.roles[0]!.id
export const ownerOf = (world: World, merchant: Merchant): Context => ({
  world,
  merchant,
  user: merchant.employees[0]!,
  token: '',
})
export const roleOf = ({ merchant, user }: Asker) => merchant.roles.find(({ id }) => id === user.roleId)!
export const departmentOf = (asker: Asker) =>
  asker.merchant.departments.find(({ deptId }) => deptId === roleOf(asker).deptId)!
export const nameOfDepartment = ({ shops }: Merchant, { deptName, shopId }: Department) =>
  shops.find((shop) => shop.shopId === shopId)?.shopName ?? deptName

/** The ids of a department and of all below it. */
export function branch({ departments }: Merchant, deptId: string): string[] {
  const found = [deptId]
  for (const id of found) found.push(...departments.filter(({ parentId }) => parentId === id).map((one) => one.deptId))
  return found
}
export const peopleIn = (merchant: Merchant, deptIds: string[]) => {
  const within = new Set(deptIds.flatMap((id) => branch(merchant, id)))
  return merchant.employees.filter((user) => within.has(roleOf({ merchant, user }).deptId))
}

/** The shops for which somebody works: that of his department, or all for the head office. */
export function shopsOf(asker: Asker) {
  const { departments, shops } = asker.merchant
  let department: Department | undefined = departmentOf(asker)
  while (department && !department.shopId)
    department = departments.find(({ deptId }) => deptId === department!.parentId)
  return department ? shops.filter(({ shopId }) => shopId === department!.shopId) : shops
}

/** The ids of the employees whose business counts as the user's own. */
export function ownPeople(asker: Asker): Set<string> {
  const { merchant, user } = asker
  const led =
    user.leads === 'everybody below'
      ? peopleIn(merchant, [roleOf(asker).deptId])
      : user.leads
        ? peopleIn(merchant, user.leads.deptIds)
        : []
  return new Set([
    user.userId,
    ...led.map(({ userId }) => userId),
    ...(typeof user.leads === 'object' ? user.leads.userIds : []),
  ])
}
export function isVisible(asker: Asker, { userIds, deptIds }: Warehouse) {
  const { deptId } = roleOf(asker)
  return userIds.has(asker.user.userId) || [...deptIds].some((id) => branch(asker.merchant, id).includes(deptId))
}

// People, departments and roles as rows of lists.

export const employeeRow = (asker: Asker): EmployeeRow => {
  const { userId, userName, userStatus } = asker.user
  const owns = isSuperAdmin(asker)
  return {
    userId,
    userName,
    userStatus,
    roleName: roleOf(asker).name,
    userAttribute: owns ? 1 : 3,
    userAttributeLabel: owns ? '超级管理员' : '',
  }
}
export const departmentRow = (merchant: Merchant, department: Department): DepartmentRow => ({
  deptId: department.deptId,
  deptName: nameOfDepartment(merchant, department),
  deptType: department.deptType,
  userJoinSize: peopleIn(merchant, [department.deptId]).length,
})
export const roleRow = (merchant: Merchant, { id, name, remark }: Role): RoleRow => ({
  roleId: id,
  roleName: name,
  remark,
  userJoinSize: merchant.employees.filter(({ roleId }) => roleId === id).length,
})
