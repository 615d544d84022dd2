/*
 * Reads and changes the departments of one merchant, which form a tree through parentId. Handlers
 * look a department up first, which also checks the right to the organisation settings, and then
 * work on the stored object itself. Forms for adding and changing pass through the same check
 * before anything is written, and each change is noted in the operation log. Employees belong to a
 * department through their role: the employee has a roleId, and the role has a deptId. Deleting
 * therefore has to tidy up roles, warehouses and leaders as well.
 */
import type { SavedDepartment } from '@/models/organisation'
import { LogType } from '@/models/search'
import { type Context, refuse } from '../../store/context.ts'
import {
  type Department,
  branch,
  departmentRow,
  employeeRow,
  nameOfDepartment,
  peopleIn,
  roleRow,
} from '../../store/organisation.ts'
import { addRecord } from '../../store/records.ts'
import { need } from '../../store/rights.ts'
import { rememberSearch } from '../../store/searches.ts'
import { mentioned } from '../../utils/filters.ts'
import type { Operations } from '../operations.ts'

/** Without an id: the top of the organisation. */
function findDepartment(context: Context, deptId?: string) {
  // The handlers in this file don't call `need` themselves, so a new one that bypasses this
  // function has to do it.
  need(context, 'sysconfig_organization')
  return (
    context.merchant.departments.find((one) => (deptId ? one.deptId === deptId : !one.parentId)) ??
    refuse('该部门已被删除')
  )
}
/** A department to change. Shops are refused, because they have pages of their own. */
function findOwn(context: Context, deptId?: string) {
  const department = findDepartment(context, deptId)
  return department.shopId ? refuse('门店请在门店管理中维护') : department
}
const parentOf = ({ merchant }: Context, { parentId }: Department) =>
  merchant.departments.find(({ deptId }) => deptId === parentId)

function checkedDepartment(context: Context, { deptName, parentId, remark = '' }: SavedDepartment) {
  if (!deptName?.trim()) refuse('请输入部门名称')
  // `findDepartment` takes a missing id for the top of the organisation. Without the refusal here,
  // a form with no parent would quietly be filed under the top department.
  return {
    deptName: deptName.trim(),
    parentId: findDepartment(context, parentId || refuse('请选择上级部门')).deptId,
    remark,
  }
}
function noteDepartment(
  context: Context,
  type: 'addDepartment' | 'changeDepartment' | 'deleteDepartment',
  department: Department,
) {
  // The top department has no parent; then `parent` is undefined, the spread adds nothing and the
  // entry goes without that line.
  const parent = parentOf(context, department)
  addRecord(context.merchant, type, context.user, {
    部门名称: department.deptName,
    ...(parent && { 上级部门: nameOfDepartment(context.merchant, parent) }),
  })
}

export const operations: Operations = {
  '/api/Department/GetDeptInfoByUser': ({ deptId }, context) => {
    const { merchant } = context
    const level = findDepartment(context, deptId)
    // Roles of this very department, not of those below it. The employees are then found through
    // these roles, so somebody in a child department isn't in userList.
    const roles = merchant.roles.filter((role) => role.deptId === level.deptId)
    return {
      ...departmentRow(merchant, level),
      userList: merchant.employees
        .filter(({ roleId }) => roles.some(({ id }) => id === roleId))
        .map((user) => employeeRow({ merchant, user })),
      roleList: roles.map((role) => roleRow(merchant, role)),
      children: merchant.departments
        .filter(({ parentId }) => parentId === level.deptId)
        .map((one) => departmentRow(merchant, one)),
    }
  },
  /** Searches in a department and in all below it. */
  '/api/Department/GetDeptInfoByType': ({ dataType, deptId, keyWord = '' }, context) => {
    const { merchant } = context
    const within = branch(merchant, findDepartment(context, deptId).deptId)
    const matches = (name: string) => mentioned(keyWord, name)
    // The search is remembered before the type is looked at, so it is kept for all three kinds and
    // also when nothing matches.
    rememberSearch(context.user, keyWord, dataType)
    if (dataType === LogType.employee)
      return {
        userData: peopleIn(merchant, within)
          .filter(({ userName }) => matches(userName))
          .map((user) => employeeRow({ merchant, user })),
      }
    const departments = merchant.departments
      .filter((one) => within.includes(one.deptId))
      .map((one) => departmentRow(merchant, one))
    // The kind of search decides the key of the answer: userData for employees, deptData for
    // departments, and roleData for any other dataType.
    if (dataType === LogType.department) return { deptData: departments.filter(({ deptName }) => matches(deptName)) }
    // Each role is returned with the id and name of its department. Two matching roles in one
    // department give two rows with the same deptId; a department without a match gives none.
    return {
      roleData: departments.flatMap(({ deptId, deptName }) =>
        merchant.roles
          .filter((role) => role.deptId === deptId && matches(role.name))
          .map((role) => ({ ...roleRow(merchant, role), deptId, deptName })),
      ),
    }
  },

  '/api/Department/GetDeptDetails': ({ deptId }, context) => {
    const department = findDepartment(context, deptId)
    const parent = parentOf(context, department)
    return {
      deptId,
      deptName: nameOfDepartment(context.merchant, department),
      parentId: department.parentId,
      parentName: parent && nameOfDepartment(context.merchant, parent),
      remark: department.remark,
    }
  },
  '/api/Department/AddDeptInfo': (form, context) => {
    // The form is checked before `newId` is called, because the spread comes first in the literal.
    // The new id also wins over anything spread before it.
    const department: Department = {
      ...checkedDepartment(context, form),
      deptId: context.world.newId('department'),
      deptType: 2,
    }
    context.merchant.departments.push(department)
    noteDepartment(context, 'addDepartment', department)
  },
  '/api/Department/SaveDeptInfo': (form, context) => {
    const department = findOwn(context, form.deptId)
    const values = checkedDepartment(context, form)
    // Keeps the tree free of loops. If A is above B and A were moved under B, each would be the
    // other's parent and neither could be reached from the top any more.
    if (branch(context.merchant, department.deptId).includes(values.parentId))
      refuse('上级部门不能是该部门自己或其下属部门')
    // Changes the stored object in place, after all checks, so a refused form leaves it as it was.
    // Fields outside the form, such as deptId and deptType, stay.
    Object.assign(department, values)
    noteDepartment(context, 'changeDepartment', department)
  },
  /** Deletes the departments below, too, and the roles that nobody has. */
  '/api/Department/DelDeptInfo': ({ deptId }, context) => {
    const { merchant } = context
    const department = findOwn(context, deptId)
    // The ids are collected once, up front, because departments, roles, warehouses and leaders are
    // all cleaned with the same set.
    const gone = new Set(branch(merchant, deptId))
    const people = peopleIn(merchant, [deptId]).length
    if (people) refuse(`该部门及其下属部门有${people}名员工，不可删除`)
    noteDepartment(context, 'deleteDepartment', department)
    merchant.departments = merchant.departments.filter((one) => !gone.has(one.deptId))
    merchant.roles = merchant.roles.filter((role) => !gone.has(role.deptId))
    // Warehouses and leaders refer to departments by id, so the deleted ids have to be taken out
    // there too. `leads` can also be a text or undefined; just the object form has a list to
    // filter.
    for (const { deptIds } of merchant.warehouses) for (const id of gone) deptIds.delete(id)
    for (const { leads } of merchant.employees)
      if (typeof leads === 'object') leads.deptIds = leads.deptIds.filter((id) => !gone.has(id))
  },
}
