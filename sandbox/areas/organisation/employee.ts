/*
 * Manages the employees of a merchant: choosing, showing, adding, changing, freezing and deleting
 * them. Adding and changing share one check of the form, which returns the values to store, so
 * nothing is written until it has passed. Which warehouses an employee sees is not stored with him
 * but in the warehouses, either by his own id or through his department, and is therefore set in a
 * separate step. The first employee and the first role in the merchant's lists have a special
 * meaning, so the order of those lists matters. Changes end up in the operation log.
 */
import { isFrozen } from '@/models/in-use'
import { type ShopUser, type ShopUserDetail, isLeader, leadsChosen } from '@/models/organisation'
import { type Asker, type Context, refuse } from '../../store/context.ts'
import {
  type Employee,
  type Warehouse,
  departmentOf,
  departmentRow,
  employeeRow,
  isSuperAdmin,
  isVisible,
  nameOfDepartment,
  newEmployee,
  roleOf,
} from '../../store/organisation.ts'
import { addRecord } from '../../store/records.ts'
import { may, need } from '../../store/rights.ts'
import { peopleOf } from '../../store/services.ts'
import { changePassword, givePassword } from '../../store/tokens.ts'
import { byLetter } from '../../utils/letters.ts'
import type { Operations } from '../operations.ts'

function findEmployee(context: Context, userId: string) {
  need(context, 'sysconfig_organization')
  return context.merchant.employees.find((user) => user.userId === userId) ?? refuse('该员工已被删除')
}
function findRemovable(context: Context, userId: string) {
  const user = findEmployee(context, userId)
  // The question is about the employee to be removed, not about the one who asks; hence `user`
  // replaces the one in the context.
  if (isSuperAdmin({ ...context, user })) refuse('超级管理员不可冻结或删除')
  // Compares objects, not ids, so context.user has to be the very entry of merchant.employees.
  if (user === context.user) refuse('不可冻结或删除自己的账号')
  return user
}

/** Whether the role lets each employee have his own warehouses. Super administrators see all. */
const hasOwnWarehouses = (asker: Asker) =>
  !isSuperAdmin(asker) && may(asker, 'products_manage_select_specify_warehouse')

function toDetail({ merchant }: Context, user: Employee): ShopUserDetail {
  const asker = { merchant, user }
  const { userName, userLogin, mobile, remark, userStatus, roleId, leads } = user
  const department = departmentOf(asker)
  // `leads` has three forms. With chosen people or departments, deptLeader is 1 and dataScope 2;
  // with 'everybody below' they are 1 and 1; with undefined they are 2 and 1, and the lists of
  // subordinates are empty.
  const { userIds, deptIds } = typeof leads === 'object' ? leads : { userIds: [], deptIds: [] }
  // visibleWarehouse is worked out with `isVisible` and not read from userIds, so it also has the
  // warehouses that the employee sees through his department.
  return {
    userName,
    userLogin,
    mobile,
    remark,
    userStatus,
    roleId,
    roleName: roleOf(asker).name,
    deptId: department.deptId,
    deptName: nameOfDepartment(merchant, department),
    deptLeader: leads ? 1 : 2,
    dataScope: typeof leads === 'object' ? 2 : 1,
    subordinates: {
      userList: merchant.employees
        .filter((one) => userIds.includes(one.userId))
        .map((one) => employeeRow({ merchant, user: one })),
      deptList: merchant.departments
        .filter(({ deptId }) => deptIds.includes(deptId))
        .map((one) => departmentRow(merchant, one)),
    },
    appointPower: hasOwnWarehouses(asker),
    visibleWarehouse: merchant.warehouses
      .filter((warehouse) => isVisible(asker, warehouse))
      .map(({ warehouseId: id, name }) => ({ id, name })),
  }
}

/** Checks the values of the form for an employee. */
function checkedEmployee(context: Context, form: ShopUser, known?: Employee) {
  const { world, merchant } = context
  // A missing field becomes an empty text, so the checks below can treat missing and blank alike.
  const [userName, userLogin, mobile] = [form.userName, form.userLogin, form.mobile].map((text = '') =>
    text.trim(),
  ) as [string, string, string]
  if (!userName) refuse('请输入员工名称')
  if (!userLogin) refuse('请输入员工账号')
  // The login is looked up in the whole world, not just among this merchant's employees. `known`
  // is left out, so that an employee can be saved with his login unchanged.
  if (world.findUser((user) => user !== known && user.userLogin === userLogin)) refuse('该员工账号已存在')
  // An empty number is not compared, so several employees may have none.
  if (mobile && world.findUser((user) => user !== known && user.mobile === mobile)) refuse('此手机号已被其他账号使用')
  const role = merchant.roles.find(({ id }) => id === form.roleId) ?? refuse('该角色已被删除')
  const [highest] = merchant.roles
  // Looks at the new and the former role, so that both giving and taking away the highest role
  // need a super administrator. For a new employee the second entry is undefined and matches
  // nothing.
  if ([role.id, known?.roleId].includes(highest!.id) && !isSuperAdmin(context))
    refuse('仅超级管理员可设置或修改超级管理员')
  // The first employee has to keep the first role, even when a super administrator makes the
  // change.
  if (known === merchant.employees[0] && role !== highest) refuse('商户负责人须为超级管理员')
  const { userIdList: userIds, deptIdList: deptIds } = form.subordinates
  const leads = leadsChosen(form) ? { userIds, deptIds } : isLeader(form) ? ('everybody below' as const) : undefined
  // One list may be empty, but not both: a leader of chosen people needs at least one person or
  // department.
  if (typeof leads === 'object' && !userIds.length && !deptIds.length) refuse('请选择指定下属')
  return { userName, userLogin, mobile, remark: form.remark ?? '', roleId: role.id, leads }
}

/**
 * Asks about a copy of the warehouse without personal entries, so that a yes can't come from the
 * employee's own id. The stored set stays untouched.
 */
const seesByDepartment = (asker: Asker, warehouse: Warehouse) => isVisible(asker, { ...warehouse, userIds: new Set() })
/**
 * Refuses to remove a warehouse that the employee sees through his department: that is changed in the warehouse's form.
 */
function checkWarehouses(before: Asker, after: Asker, wanted: string[]) {
  // A warehouse counts if it is not wanted but visible through the department both before and
  // after the change. If a move to another department ends that visibility, nothing has to be
  // refused. `kept` is false if the new role allows no own warehouses, and undefined if no
  // warehouse is in the way.
  const kept =
    hasOwnWarehouses(after) &&
    after.merchant.warehouses.find(
      (warehouse) =>
        !wanted.includes(warehouse.warehouseId) &&
        seesByDepartment(before, warehouse) &&
        seesByDepartment(after, warehouse),
    )
  if (kept) refuse(`「${kept.name}」对其所在部门可见，请在仓库中修改`)
}
function setWarehouses(asker: Asker, wanted: string[]) {
  // Without the right, the entries in userIds are left as they are, neither added nor cleared.
  if (!hasOwnWarehouses(asker)) return
  for (const warehouse of asker.merchant.warehouses) {
    // An own entry is added just for what the department doesn't show already. With W1 visible
    // through the department and W1 and W2 wanted, the employee's id goes into W2 alone.
    if (!wanted.includes(warehouse.warehouseId)) warehouse.userIds.delete(asker.user.userId)
    else if (!seesByDepartment(asker, warehouse)) warehouse.userIds.add(asker.user.userId)
  }
}

/** Whether documents or the operation log name the employee, so that he can't be deleted. */
const hasWorked = (
  { goods, orders, deposits, services, customers, records }: Context['merchant'],
  { userId }: Employee,
) =>
  [
    ...goods.map(({ creatorId, buyerId, identifierIds, maintainerIds }) => [
      creatorId,
      buyerId,
      ...identifierIds,
      ...maintainerIds,
    ]),
    ...orders.map(({ mainSellerId, subSellerIds }) => [mainSellerId, ...subSellerIds]),
    ...deposits.map(({ mainSellerId, subSellerIds }) => [mainSellerId, ...subSellerIds]),
    ...services.map((order) => peopleOf(order).workerIds),
    ...customers.map(({ creator, maintainer, assistIds }) => [creator, maintainer, ...assistIds]),
    records.map(({ operatorId }) => operatorId),
  ].some((people) => people.includes(userId))

/**
 * The role must still exist when this is called, because its name is read without a check.
 * `checkedEmployee` ensures that for saved values, and a role that somebody has can't be deleted.
 */
const noteEmployee = (
  { merchant, user }: Context,
  type: Parameters<typeof addRecord>[1],
  { userName, userLogin, roleId }: Employee,
  more = {},
) =>
  addRecord(merchant, type, user, {
    员工: userName,
    账号: userLogin,
    角色: merchant.roles.find(({ id }) => id === roleId)!.name,
    ...more,
  })

export const operations: Operations = {
  '/api/ShopUser/GetChooseUserList': ({ isIncludedFreeze }, { merchant }) => {
    const rows = merchant.employees
      .filter((user) => !isFrozen(user) || isIncludedFreeze)
      .map((user) => employeeRow({ merchant, user }))
    return { list: byLetter(rows, ({ userName }) => userName), common: rows.slice(1, 4) }
  },
  '/api/ShopUser/GetUserDetails': ({ userId }, context) => toDetail(context, findEmployee(context, userId)),
  '/api/ShopUser/AddUserInfo': (form, context) => {
    const { world, merchant } = context
    need(context, 'sysconfig_organization')
    const values = checkedEmployee(context, form)
    // A password is required here, whereas a change may leave it out. The refusal comes before the
    // employee is created, so no half-made entry remains.
    const user = newEmployee(world, { ...values, password: form.userPwd || refuse('请输入登录密码') })
    merchant.employees.push(user)
    // Needs the finished employee, because the warehouses store his new userId.
    setWarehouses({ merchant, user }, form.visibleWarehouse)
    noteEmployee(context, 'addEmployee', user)
  },
  '/api/ShopUser/UpdateUserInfo': (form, context) => {
    const { merchant } = context
    const user = findEmployee(context, form.userId!)
    const values = checkedEmployee(context, form, user)
    // Has to run before the values are assigned: afterwards `user` would already be the new state,
    // and there would be nothing to compare with. The state after the change is a copy, so a
    // refusal here alters nothing.
    checkWarehouses({ merchant, user }, { merchant, user: { ...user, ...values } }, form.visibleWarehouse)
    Object.assign(user, values)
    setWarehouses({ merchant, user }, form.visibleWarehouse)
    if (form.userPwd && user === context.user) changePassword(context, form.userPwd)
    else if (form.userPwd) givePassword(user, form.userPwd)
    // The log says that the password was reset, but not what it is.
    noteEmployee(context, 'changeEmployee', user, form.userPwd && { 登录密码: '已重置' })
  },
  '/api/ShopUser/UpdateUserStatus': ({ userId, userStatus }, context) => {
    // Just freezing needs the stricter lookup. Unfreezing has to work for any employee who is
    // found.
    const user = userStatus === 2 ? findRemovable(context, userId) : findEmployee(context, userId)
    user.userStatus = userStatus
    noteEmployee(context, userStatus === 2 ? 'freezeEmployee' : 'unfreezeEmployee', user)
  },
  '/api/ShopUser/DelUserInfo': ({ userId }, context) => {
    const { merchant } = context
    const user = findRemovable(context, userId)
    // Own entries in the operation log count as work too, so an employee who has made a logged
    // change can't be deleted.
    if (hasWorked(merchant, user)) refuse('该员工已操作过业务，不可删除')
    noteEmployee(context, 'deleteEmployee', user)
    merchant.employees.splice(merchant.employees.indexOf(user), 1)
    // Takes the id out of the places that would otherwise still name the deleted employee: the
    // warehouses and the chosen subordinates of leaders.
    for (const { userIds } of merchant.warehouses) userIds.delete(userId)
    for (const { leads } of merchant.employees)
      if (typeof leads === 'object') leads.userIds = leads.userIds.filter((id) => id !== userId)
  },
}
