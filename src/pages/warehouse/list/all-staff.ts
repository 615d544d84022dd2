import { type DepartmentNode, type Employee, type StaffChoice, isPerson, staffKey } from '@/models/organisation'

function missing(rows: StaffChoice[], chosen: StaffChoice[]) {
  const keys = new Set(chosen.map(staffKey))
  return rows.filter((row) => !keys.has(staffKey(row)))
}

/**
 * Whether all people and departments of a level are chosen. False for a level without people or without departments.
 */
export const isAllChosen = ({ userList = [], children = [] }: DepartmentNode, chosen: StaffChoice[]) =>
  chosen.some(isPerson) && children.length > 0 && !missing([...userList, ...children], chosen).length

/**
 * Adds all people and departments of the level. If all are chosen, it removes them, except for those who see the
 * warehouse by right.
 */
export const toggleAll = (level: DepartmentNode, chosen: StaffChoice[], byRight: Employee[] = []): StaffChoice[] =>
  isAllChosen(level, chosen)
    ? [...byRight]
    : [...chosen, ...missing([...(level.userList ?? []), ...(level.children ?? [])], chosen)]
