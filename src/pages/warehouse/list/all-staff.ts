import { type DepartmentNode, type Employee, type StaffChoice, isPerson } from '@/models/organisation'

const isSame = (one: StaffChoice, other: StaffChoice) =>
  isPerson(one) ? isPerson(other) && one.userId === other.userId : !isPerson(other) && one.deptId === other.deptId
const missing = (rows: StaffChoice[], chosen: StaffChoice[]) =>
  rows.filter((row) => !chosen.some((one) => isSame(one, row)))

/** People and departments of the level are chosen, and there are some of both. */
export const isAllChosen = ({ userList = [], children = [] }: DepartmentNode, chosen: StaffChoice[]) =>
  chosen.some(isPerson) && children.length > 0 && !missing([...userList, ...children], chosen).length

/** Takes in what is missing of the level; where nothing is, only those stay who see the warehouse by right. */
export const toggleAll = (level: DepartmentNode, chosen: StaffChoice[], byRight: Employee[] = []): StaffChoice[] =>
  isAllChosen(level, chosen)
    ? [...byRight]
    : [...chosen, ...missing([...(level.userList ?? []), ...(level.children ?? [])], chosen)]
