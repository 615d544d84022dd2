import { expect, it } from 'vitest'
import type { DepartmentNode, DepartmentRow, Employee, StaffChoice } from '@/models/organisation'
import { isAllChosen, toggleAll } from './all-staff'

const person = (userId: string) => ({ userId }) as Employee
const department = (deptId: string) => ({ deptId }) as DepartmentRow
const [owner, ann, ben] = ['owner', 'ann', 'ben'].map(person) as [Employee, Employee, Employee]
const [shop, office] = ['shop', 'office'].map(department) as [DepartmentRow, DepartmentRow]
const level = (userList: Employee[], children?: DepartmentRow[]) =>
  ({ deptId: 'top', userList, children }) as DepartmentNode

it.each<[what: string, level: DepartmentNode, chosen: StaffChoice[], ticked: boolean, after: StaffChoice[]]>([
  [
    'takes in what is missing, after what was chosen elsewhere',
    level([owner, ann], [shop]),
    [ben, ann],
    false,
    [ben, ann, owner, shop],
  ],
  [
    'leaves those who see it by right where all is chosen',
    level([owner, ann], [shop]),
    [ann, owner, shop, ben],
    true,
    [owner],
  ],
  ['never ticks a level without departments', level([ann]), [ann, office], false, [ann, office]],
  [
    'knows a person from a department of the same id',
    level([person('1')], [department('1')]),
    [person('1')],
    false,
    [person('1'), department('1')],
  ],
])('%s', (_, level, chosen, ticked, after) => {
  expect(isAllChosen(level, chosen)).toBe(ticked)
  expect(toggleAll(level, chosen, [owner])).toEqual(after)
})
