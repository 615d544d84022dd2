import type { GrantedModule, RoleActionGroup, RoleModule } from '@/models/organisation'

interface EditedGroup extends RoleActionGroup {
  /** The codes of the chosen actions; at most one where only one can be chosen. */
  value: string[]
}
export interface EditedModule extends RoleModule {
  granted: boolean
  children: EditedModule[]
  actionGroups: EditedGroup[]
}

export const hasSeveral = ({ groupType }: RoleActionGroup) => groupType === 1
const codesOf = (group: RoleActionGroup, actions = group.actions) =>
  actions.slice(0, hasSeveral(group) ? undefined : 1).map(({ actionCode }) => actionCode)

/** All modules, with the rights that the role has in them. */
export const toEdit = (modules: RoleModule[] = [], saved: RoleModule[] = []): EditedModule[] =>
  modules.map((module) => {
    const held = saved.find(({ moduleCode }) => moduleCode === module.moduleCode)
    const heldIn = (name: string) => held?.actionGroups?.find(({ groupName }) => groupName === name)?.actions ?? []
    return {
      ...module,
      granted: !!held,
      children: toEdit(module.children, held?.children),
      actionGroups: (module.actionGroups ?? []).map((group) => ({
        ...group,
        value: codesOf(group, heldIn(group.groupName)),
      })),
    }
  })

/**
 * Grants a module and its children with the usual actions. Where none is usual, the choice of a single action stays.
 */
export const grant = (module: EditedModule): EditedModule => ({
  ...module,
  granted: true,
  children: module.children.map(grant),
  actionGroups: module.actionGroups.map((group) => {
    const usual = codesOf(
      group,
      group.actions.filter(({ select }) => select === 1),
    )
    return { ...group, value: usual.length || hasSeveral(group) ? usual : group.value }
  }),
})
export const revoke = (module: EditedModule): EditedModule => ({
  ...module,
  granted: false,
  children: module.children.map(revoke),
  actionGroups: module.actionGroups.map((group) => ({ ...group, value: [] })),
})

/** Chooses an action; where several can be chosen, a second tap removes it. */
export const choose = (module: EditedModule, target: EditedGroup, code: string): EditedModule => ({
  ...module,
  children: module.children.map((child) => choose(child, target, code)),
  actionGroups: module.actionGroups.map((group) => {
    if (group !== target) return group
    if (!hasSeveral(group)) return { ...group, value: [code] }
    const others = group.value.filter((chosen) => chosen !== code)
    const wasChosen = others.length < group.value.length
    return { ...group, value: wasChosen ? others : [...others, code] }
  }),
})

/** The granted rights as they are saved. A top module is included if one of its children is granted. */
export const toPowerList = (modules: EditedModule[], parentCode?: string): GrantedModule[] =>
  modules.flatMap(({ moduleCode, granted, children, actionGroups }) => {
    if (parentCode ? !granted : !children.some((child) => child.granted)) return []
    return [
      {
        moduleCode,
        ...(parentCode && { parentCode }),
        actionList: parentCode ? actionGroups.flatMap(({ value }) => value) : [],
      },
      ...toPowerList(children, moduleCode),
    ]
  })
