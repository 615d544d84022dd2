import type { GrantedModule, RoleActionGroup, RoleModule } from '@/models/organisation'

interface EditedGroup extends RoleActionGroup {
  /** The codes of what is chosen, one at most where only one can be. */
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

/** All modules, with what a role has of them. */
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

/** Grants a module and all below it, with the usual actions; where none is usual, a single choice stays. */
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

/** Chooses an action, or gives it up where several can be chosen. */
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

/** What is granted, as it is saved. A top module is there for those below it. */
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
