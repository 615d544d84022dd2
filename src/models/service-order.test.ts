import { expect, test } from 'vitest'
import {
  AppraisalStatus,
  newFormItem,
  qualityStates,
  toAppraisalPatch,
  toChangedAppraisal,
  toFinishedAppraisal,
  toFlaws,
  toNewAppraisal,
} from './authenticate'
import {
  type MaintainListRow,
  MaintainMode,
  MaintainStatus,
  patchedRow,
  toMaintainPatch,
  toNewMaintenance,
  toSavedMaintenance,
} from './maintain'
import { OrderType, cleanAmount, daysLeft, daysTaken, noMoney } from './service-order'

test.each([
  ['2026-03-01', '2026-03-01', 1],
  ['2026-02-28', '2026-03-01', 2],
  ['2026-03-28', '2026-03-31', 4],
])('from %s to %s it took %i days', (start, end, days) => expect(daysTaken(start, end)).toBe(days))

const at = (time: string) => new Date(time).getTime()
test.each([
  ['2026-03-01', 3, '2026-03-01T09:24:00', 2],
  ['2026-03-01', 3, '2026-03-05T12:00:00', -1],
  ['2026-03-01', '1', '2026-03-01T08:00:00', 0],
  ['2026-03-01', 1, '2026-03-02T08:00:00', 0],
])('a cycle from %s over %s days has at %s %i days left', (start, cycle, now, days) =>
  expect(daysLeft(start, cycle, at(now))).toBe(days),
)

test.each([
  ['', ''],
  ['-5', '0'],
  ['12.50', '12.5'],
  ['3.456', '3.46'],
])('the amount "%s" goes out as "%s"', (typed, sent) => expect(cleanAmount(typed)).toBe(sent))

const good = newFormItem({
  id: 'g',
  name: 'bag',
  cost: '80',
  income: '100.10',
  fittings: ['1'],
  appraisalStatus: 2,
  warehouse: { id: 'w', name: '' },
  isAsyncRemark: true,
})
const appraisal = {
  type: OrderType.STOCK,
  status: AppraisalStatus.DONE,
  serverType: 1,
  appraiser: [{ id: 'u', name: '' }],
  transfers: true,
  startTime: '2026-03-01',
  cycle: '9',
  ...noMoney(),
  money: { hasCost: true, hasIncome: true, account: 'a' },
  remark: '',
  items: [good, { ...good, id: 'h', income: '0.2' }],
}
test('an appraisal says what its kind of order has, and what is due to the cent', () => {
  expect(toNewAppraisal(appraisal)).toMatchObject({
    isTransfer: 1,
    appraiser: ['u'],
    hasCost: 1,
    account: 'a',
    receivablesInfo: { receivable: 100.3 },
    products: [
      { id: 'g', accessory: ['1'], warehouseId: 'w', appraisalStatus: 2, isAsyncRemark: 1, income: '100.1' },
      { id: 'h' },
    ],
  })
  const brought = toNewAppraisal({
    ...appraisal,
    type: OrderType.CUSTOMER,
    status: AppraisalStatus.RUNNING,
    customer: { id: 'c', name: '' },
  })
  expect(brought).toMatchObject({ customer: 'c', cycle: '9', products: [{ isAsyncRemark: 2, productImgList: [] }, {}] })
  expect(brought).not.toHaveProperty('isTransfer')
  expect(brought.products[0]).not.toHaveProperty('id')
  const order = {
    id: 'o',
    serverType: 2,
    organization: { id: 'org', name: '' },
    createTime: '2026-03-01',
    cycle: 3,
    initiator: { id: 'i', name: '' },
  }
  expect(toChangedAppraisal(order, appraisal).products[0]).toEqual({
    id: 'g',
    accessory: ['1'],
    cost: '80',
    income: '100.1',
  })
  expect(toFinishedAppraisal(order, appraisal)).toMatchObject({
    status: 1,
    startTime: '2026-03-01',
    cycle: 3,
    initiator: 'i',
    isTransfer: 1,
  })
  expect(toAppraisalPatch('o', appraisal).products[0]).toEqual({ id: 'g', cost: '80', income: '100.1' })
})

const maintenance = {
  type: OrderType.STOCK,
  serverType: 1,
  transfers: true,
  warehouse: { id: 'w', name: '' },
  startTime: '2026-03-01',
  completeTime: '2026-03-04',
  cycle: '7',
  ...noMoney(),
  remark: '',
  item: { id: 'g', name: 'bag', productImgList: ['1.jpg', '2.jpg'] },
  projects: [{ id: 'p', name: '', maintainers: [{ id: 'u', name: '' }] }],
  cost: '',
  income: '',
  before: [],
  after: [],
  resultRemark: '',
  isAsyncRemark: false,
}
test("maintenance sends each way what it changes, and all pictures of a customer's item", () => {
  expect(toNewMaintenance(maintenance)).toMatchObject({
    status: 2,
    isTransfer: 1,
    customerId: '',
    products: [{ id: 'g', wareHouseId: 'w', cost: '0', projectId: ['p'] }],
  })
  expect(toNewMaintenance({ ...maintenance, type: OrderType.CUSTOMER, income: '5.00' }).products).toMatchObject([
    { cost: undefined, income: '5', productImgList: ['1.jpg', '2.jpg'] },
  ])
  const work = toSavedMaintenance({ id: 'o' }, maintenance, MaintainMode.WORK, MaintainStatus.DONE)
  expect(work).toMatchObject({
    completeTime: '2026-03-04',
    isTransfer: 1,
    products: [{ warehouseId: 'w', projects: [{ id: 'p', maintainerIds: ['u'] }], productImgList: ['1.jpg', '2.jpg'] }],
  })
  expect(work.startTime).toBeUndefined()
  expect(toSavedMaintenance({ id: 'o' }, maintenance, MaintainMode.EDIT, 2)).toMatchObject({
    startTime: '2026-03-01',
    cycle: '7',
    isTransfer: 2,
  })
})

test.each([
  [true, false, '80', 0],
  [false, true, 0, '200'],
])("a saved order's row has a cost: %s, an income: %s", (hasCost, hasIncome, totalCostPrice, totalIncome) => {
  const form = { ...maintenance, money: { hasCost, hasIncome, account: '' }, cost: '80', income: '200' }
  const saved = toSavedMaintenance({ id: 'o' }, form, MaintainMode.EDIT, MaintainStatus.WAITING)
  const row = { id: 'o', totalCostPrice: 1, totalIncome: 2 } as MaintainListRow
  expect(patchedRow(row, toMaintainPatch(saved, form))).toMatchObject({ totalCostPrice, totalIncome })
})

test('a new checklist tells flaws only, an edited one also what is fine again', () => {
  const checks = [
    ['1', '划痕'],
    ['2', '异味'],
  ].map(([id, name]) => ({
    id: id!,
    name: name!,
    options: [
      { value: '0', name: '无' },
      { value: '1', name: '轻微' },
      { value: '10', name: '有' },
    ],
  }))
  expect(toFlaws(checks, { 1: '1' })).toEqual([
    { name: '划痕:轻微 ', dictCode: '1', value: '1', remark: undefined, isChanged: 0 },
  ])
  const saved = [{ name: '划痕:轻微 ', dictCode: '1', value: '1' }]
  expect(
    toFlaws(checks, { 1: '0', 2: '10' }, saved).map(({ name, value, isChanged }) => [name, value, isChanged]),
  ).toEqual([
    ['划痕', '0', 1],
    ['异味', '10', 0],
  ])
})

test.each([
  [2, 0, 0, '鉴定未过'],
  [1, 0, 3, '鉴定通过 未质检 养护中'],
  [1, 1, 1, '鉴定通过 已质检 已养护'],
  [0, 1, 0, '未鉴定'],
])('appraised %i, inspected %i, maintained %i: %s', (appraisalStatus, qualityOrderStatus, maintainStatus, states) =>
  expect(qualityStates({ appraisalStatus, qualityOrderStatus, maintainStatus }).join(' ')).toBe(states),
)
