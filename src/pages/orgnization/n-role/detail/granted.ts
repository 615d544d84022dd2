import type { Named } from '@/models/named'
import { type RolePowers, type SectionKey, RoleMenus, Sensitives, codesOf, tipOf } from '@/models/role'

/** The rights of a role under the headings by which they are granted. */
export interface GrantedSection {
  name: string
  groups: { name?: string; rights: string[]; tip?: string }[]
}

const grantedNames = (codes: Set<string>, rights: Named[]) =>
  rights.filter(({ id }) => codes.has(id)).map(({ name }) => name)
const withoutEmptyGroups = (sections: GrantedSection[]) =>
  sections
    .map((section) => ({ ...section, groups: section.groups.filter(({ rights }) => rights.length) }))
    .filter(({ groups }) => groups.length)

export function grantedFunctions(role: Partial<RolePowers>): GrantedSection[] {
  const codes = codesOf(role)
  return withoutEmptyGroups(
    RoleMenus.map(({ name, children }) => ({ name, groups: [{ rights: grantedNames(codes, children) }] })),
  )
}
export function grantedSensitives(role: Partial<RolePowers>): GrantedSection[] {
  const codes = codesOf(role)
  return withoutEmptyGroups(
    (Object.keys(Sensitives) as SectionKey[]).map((key) => ({
      name: Sensitives[key].name,
      groups: Sensitives[key].actions.map((group) => ({
        name: group.name,
        rights: grantedNames(codes, group.actions),
        tip: tipOf(key, group, codes),
      })),
    })),
  )
}
