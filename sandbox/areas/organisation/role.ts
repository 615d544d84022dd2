/*
 * Manages roles and the rights that belong to them. The rights have two forms: the stored
 * `powers`, and a tree of modules that is built for display and cut down to what a role has been
 * granted. A form may send either a list of granted codes, which is turned into powers, or the
 * powers themselves. The first role in the merchant's list is the one of the super administrators
 * and can be neither changed nor deleted. Handlers check the right to the organisation settings
 * before they read or write.
 */
import type { GrantedModule, RoleModule, SavedRole } from '@/models/organisation'
import {
  type Granted,
  type RolePowers,
  changeLumeaPermissions,
  codesOf,
  collectRolePowers,
  getCheckRoleMenus,
} from '@/models/role'
import { type Context, refuse } from '../../store/context.ts'
import { type Role as StoredRole, employeeRow, nameOfDepartment } from '../../store/organisation.ts'
import { addRecord } from '../../store/records.ts'
import { need } from '../../store/rights.ts'
import type { Operations } from '../operations.ts'

/** The rights as a tree: first the functions by area, then the sensitive rights. */
function modulesOf(lumea: boolean): RoleModule[] {
  // The areas get a prefix, but the functions in them keep their plain ids, since those are the
  // codes that `grantedPart` looks up.
  const functions = getCheckRoleMenus(lumea).map(({ id, name, children }) => ({
    moduleCode: `functions_${id}`,
    moduleName: name,
    children: children.map((one) => ({ moduleCode: one.id as string, moduleName: one.name })),
  }))
  // Sections marked with `permission` are dropped unless the merchant is a lumea one; the others
  // are there for everybody.
  const sections = Object.entries(changeLumeaPermissions(lumea)).filter(([, { permission }]) => !permission || lumea)
  // Every entry of a section gets exactly one action group with its own name. groupType is 2 if
  // the entry is `single`, otherwise 1.
  const sensitive = sections.map(([key, section]) => ({
    moduleCode: key,
    moduleName: section.name,
    children: section.actions.map(({ id, name, single, actions }) => ({
      moduleCode: `${key}_${id}`,
      moduleName: name,
      actionGroups: [
        {
          groupName: name,
          groupType: single ? 2 : 1,
          actions: actions.map((one) => ({
            actionCode: one.id,
            actionName: one.name,
            select: one.defaultChecked ? 1 : 0,
          })),
        },
      ],
    })),
  }))
  return [...functions, { moduleCode: 'sensitive', moduleName: '敏感权限', children: sensitive }]
}
/**
 * Works from the bottom up: a module stays if its own code is granted or if anything below it is
 * left. With just one action granted, its group, its entry, its section and 'sensitive' all
 * remain, each cut down to that path. Modules are copied, so the tree passed in doesn't change.
 */
const grantedPart = (modules: RoleModule[], granted: Granted): RoleModule[] =>
  modules.flatMap((module) => {
    const children = grantedPart(module.children ?? [], granted)
    // Groups whose actions have all been filtered out are removed; otherwise an empty group would
    // keep its module in the tree.
    const actionGroups = (module.actionGroups ?? [])
      .map((group) => ({
        ...group,
        actions: group.actions.filter(({ actionCode }) => granted.has(actionCode)),
      }))
      .filter(({ actions }) => actions.length)
    return granted.has(module.moduleCode) || children.length || actionGroups.length
      ? [{ ...module, children, actionGroups }]
      : []
  })
/**
 * Module codes and action codes go into one set. An entry with moduleCode 'a' and actionList 'b'
 * and 'c' gives a, b and c. Children are not visited, so the list has to be flat.
 */
const codesIn = (list: GrantedModule[]) =>
  new Set(list.flatMap(({ moduleCode, actionList }) => [moduleCode, ...actionList]))

function findRole(context: Context, roleId?: string): StoredRole {
  need(context, 'sysconfig_organization')
  return context.merchant.roles.find(({ id }) => id === roleId) ?? refuse('该角色已被删除')
}
/**
 * Depends on the place in the list. New roles are therefore added at the end, and deleting keeps
 * the order of the rest.
 */
const isOwners = ({ merchant }: Context, role: StoredRole) => role === merchant.roles[0]
const departmentOf = ({ merchant }: Context, deptId: string) =>
  merchant.departments.find((one) => one.deptId === deptId) ?? refuse('请选择所属部门')
/**
 * The department has to exist, or the note itself is refused; `checkedRole` makes sure of that
 * before a role is saved.
 */
const noteRole = (context: Context, type: 'addRole' | 'changeRole' | 'deleteRole', { name, deptId }: StoredRole) =>
  addRecord(context.merchant, type, context.user, {
    角色名称: name,
    所属部门: nameOfDepartment(context.merchant, departmentOf(context, deptId)),
  })

/** Checks the values of the form for a role; `before` are its rights so far. */
function checkedRole(
  context: Context,
  { roleName, deptId, remark = '', tagGroup, basePowerList = [], specialPowerList = {}, powerList }: SavedRole,
  before?: RolePowers,
) {
  if (!roleName?.trim()) refuse('请输入角色名称')
  departmentOf(context, deptId)
  // If the form has a powerList, it wins and the two other lists are ignored. Without it they are
  // taken as they are, and a missing one counts as empty, so it replaces the rights so far instead
  // of keeping them.
  const powers = powerList
    ? collectRolePowers(codesIn(powerList), context.merchant.isLumea, before)
    : { basePowerList, specialPowerList }
  // tagGroup is left out of the result if the form doesn't send it. That way the empty default
  // survives when a role is added, and the stored value when it is changed.
  return { name: roleName.trim(), deptId, remark, powers, ...(tagGroup && { tagGroup }) }
}

export const operations: Operations = {
  '/api/Role/GetRoleDetailsNew': ({ roleId }, context) => {
    const role = findRole(context, roleId)
    const { merchant } = context
    const { id, name, deptId, remark, powers, tagGroup } = role
    // The rights go out in both forms: the stored powers spread into the answer, and powerList as
    // the tree of what is granted.
    return {
      id,
      name,
      deptId,
      deptName: nameOfDepartment(merchant, departmentOf(context, deptId)),
      remark,
      roleAttribute: isOwners(context, role) ? 1 : 2,
      ...powers,
      users: merchant.employees.filter(({ roleId }) => roleId === id).map((user) => employeeRow({ merchant, user })),
      tagGroupList: merchant.tagGroups
        .filter((group) => tagGroup.includes(group.id))
        .map((group) => ({ tagGroupCode: group.id, tagGroupName: group.name })),
      powerList: grantedPart(modulesOf(merchant.isLumea), codesOf(powers)),
    }
  },
  '/api/Role/AddRoleInfoNew': (form, context) => {
    need(context, 'sysconfig_organization')
    const role = { id: context.world.newId('role'), tagGroup: [], ...checkedRole(context, form) }
    context.merchant.roles.push(role)
    noteRole(context, 'addRole', role)
  },
  '/api/Role/SaveRoleInfoNew': (form, context) => {
    const role = findRole(context, form.roleId)
    if (isOwners(context, role)) refuse('超级管理员不可修改')
    // The role is changed in place and its id is not among the values, so employees stay linked to
    // it.
    Object.assign(role, checkedRole(context, form, role.powers))
    noteRole(context, 'changeRole', role)
  },
  '/api/Role/DelRoleInfo': ({ roleId }, context) => {
    const role = findRole(context, roleId)
    const { merchant } = context
    if (isOwners(context, role)) refuse('超级管理员不可删除')
    // Frozen employees count as well. Other code looks up an employee's role without expecting it
    // to be gone, so a role in use has to stay.
    const people = merchant.employees.filter((user) => user.roleId === roleId).length
    if (people) refuse(`该角色下有${people}名关联员工，不可删除`)
    merchant.roles = merchant.roles.filter((one) => one !== role)
    noteRole(context, 'deleteRole', role)
  },
  /** Whether the role lets each employee have his own warehouses. */
  '/api/Role/GetAppointPowerByRole': ({ id }, context) =>
    codesOf(findRole(context, id).powers).has('products_manage_select_specify_warehouse'),
  '/api/ModuleAction/GetModuleActionInfo': (_, context) => {
    need(context, 'sysconfig_organization')
    return modulesOf(context.merchant.isLumea)
  },
}
