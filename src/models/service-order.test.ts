/*
 * Checks the days and amounts that appraisals and maintenance orders share, and then what their
 * forms send to the server. One form of each kind is built and varied with spreads, so a test
 * shows which fields depend on the type of order, its status or the way it is edited. The last
 * tests cover the row of a list after a change, the flaws of a checklist and the words for the
 * state of goods.
 */
import { expect, test } from 'vitest'
import { readTime } from '@/utils/day'
import {
  AppraisalStatus,
  newFormItem,
  qualityStates,
  toAppraisalPatch,
  toChangedAppraisal,
  toFinishedAppraisal,
  toFlaws,
  toFormItem,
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

// Both days count: from 28 February to 1 March is a difference of one day, and so two days.
test.each([
  ['2026-03-01', '2026-03-01', 1],
  ['2026-02-28', '2026-03-01', 2],
  ['2026-03-28', '2026-03-31', 4],
])('from %s to %s it took %i days', (start, end, days) => expect(daysTaken(start, end)).toBe(days))

// The end is the start of the first day plus the cycle, and only whole days until then count.
// Three days from 1 March end with the start of 4 March, which is 2 days and 14:36 hours after
// 09:24 on the first. In the last row 8 hours are over, which truncates to -0; toBe tells that
// from 0, so daysLeft has to turn it into 0.
test.each([
  ['2026-03-01', 3, '2026-03-01T09:24:00', 2],
  ['2026-03-01', 3, '2026-03-05T12:00:00', -1],
  ['2026-03-01', '1', '2026-03-01T08:00:00', 0],
  ['2026-03-01', 1, '2026-03-02T08:00:00', 0],
])('a cycle from %s over %s days has at %s %i days left', (start, cycle, now, days) =>
  expect(daysLeft(start, cycle, readTime(now))).toBe(days),
)

// An empty field stays empty instead of becoming 0, and an amount below 0 goes out as 0.
test.each([
  ['', ''],
  ['-5', '0'],
  ['12.50', '12.5'],
  ['3.456', '3.46'],
])('the amount "%s" goes out as "%s"', (typed, sent) => expect(cleanAmount(typed)).toBe(sent))

/**
 * The income has a trailing zero on purpose of the checks below, which expect `100.1` in what is
 * sent.
 */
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
/**
 * noMoney fills in an empty collection, and the `money` after it replaces the one from noMoney, so
 * the order of these two lines counts. The two incomes, 100.10 and 0.2, make up the 100.3 that is
 * expected as receivable.
 */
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
  // toMatchObject compares only the fields that are named, but the list of products must have the
  // same length, hence the short entry for the second item.
  expect(toNewAppraisal(appraisal)).toMatchObject({
    serverType: 1,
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
  // toMatchObject can't show that a field is absent, so this is checked apart. The items of a
  // customer are sent without an id, and the order without a transfer.
  expect(brought).not.toHaveProperty('isTransfer')
  expect(brought.products[0]).not.toHaveProperty('id')
  // Differs from the form on purpose: service type 2 against 1, a cycle of 3 against 9. The
  // expected values thus show which side each field comes from.
  const order = {
    id: 'o',
    serverType: 2,
    organization: { id: 'org', name: '' },
    createTime: '2026-03-01',
    cycle: 3,
    initiator: { id: 'i', name: '' },
  }
  const item = { id: 'g', accessory: ['1'], cost: '80', income: '100.1' }
  // When the work is finished, the service type and the appraisers come from the form, but the
  // cycle and the initiator from the order. toEqual takes a field that is undefined for a missing
  // one.
  expect(toFinishedAppraisal(order, { ...appraisal, items: [good], completeTime: '2026-03-04' })).toEqual({
    id: 'o',
    status: 1,
    serverType: 1,
    appraiser: ['u'],
    startTime: '2026-03-01',
    completeTime: '2026-03-04',
    cycle: 3,
    initiator: 'i',
    hasCost: 1,
    hasIncome: 1,
    account: 'a',
    receivablesInfo: expect.objectContaining({ receivable: 100.1 }),
    remark: '',
    isTransfer: 1,
    products: [{ ...item, warehouseId: 'w', appraisalStatus: 2, remark: '', imgList: [], isAsyncRemark: 1 }],
  })

  const [brand, category, attachment, channel] = ['b', 'k', 'x', 'p'].map((id) => ({ id, name: id }))
  const saved = { id: 'g', name: '表', brand, category, attachment: [attachment!], channel, productImgList: ['1.jpg'] }
  const items = [toFormItem({ ...saved, price: 900, accessory: ['1'], cost: 80, income: 100.1 })]
  const changed = { ...appraisal, customer: { id: 'c', name: '' }, initiator: { id: 'i', name: '' }, items }
  // For goods of the shop a changed appraisal sends only the id, the accessories and the amounts;
  // the description that toFormItem has read stays out.
  expect(toChangedAppraisal(order, changed).products).toEqual([item])
  // Here the service type and the organisation come from the order and the cycle from the form,
  // the other way round than on finishing. The numbers of the saved item go out as text.
  expect(toChangedAppraisal(order, { ...changed, type: OrderType.CUSTOMER })).toMatchObject({
    id: 'o',
    status: 2,
    serverType: 2,
    organization: 'org',
    startTime: '2026-03-01',
    cycle: '9',
    initiator: 'i',
    customer: 'c',
    products: [
      {
        id: 'g',
        name: '表',
        brand: 'b',
        category: 'k',
        attachment: ['x'],
        channel: 'p',
        productImgList: ['1.jpg'],
        price: '900',
        cost: '80',
        income: '100.1',
      },
    ],
  })
  expect(toAppraisalPatch('o', appraisal).products[0]).toEqual({ id: 'g', cost: '80', income: '100.1' })
})

/**
 * Has a customer although it is an order for goods of the shop, so that the tests can show when
 * the customer is left out.
 */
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
  customer: { id: 'c', name: '' },
  initiator: { id: 'i', name: '' },
  item: {
    id: 'g',
    name: 'bag',
    productImgList: ['1.jpg', '2.jpg'],
    brand: { id: 'b', name: '' },
    category: { id: 'k', name: '' },
    newOrOld: 'A',
  },
  projects: [{ id: 'p', name: '', maintainers: [{ id: 'u', name: '' }] }],
  cost: '',
  income: '',
  before: ['before.jpg'],
  after: ['after.jpg'],
  resultRemark: '抛光',
  isAsyncRemark: true,
}
test("maintenance sends each way what it changes, and all pictures of a customer's item", () => {
  const common = { hasCost: 2, hasIncome: 2, initiator: 'i', remark: '' }
  const described = { name: 'bag', productImgList: ['1.jpg', '2.jpg'], brand: 'b', category: 'k' }
  // An order for goods of the shop sends an empty customer and no description of the item, and
  // empty amounts become 0. The key is `wareHouseId` here but `warehouseId` in a saved order, so
  // the two can't share one product.
  expect(toNewMaintenance(maintenance)).toEqual({
    ...common,
    status: 2,
    serverType: 1,
    isTransfer: 1,
    customerId: '',
    startTime: '2026-03-01',
    cycle: '7',
    maintainer: [],
    organization: '',
    products: [{ id: 'g', wareHouseId: 'w', cost: '0', income: '0', projectId: ['p'], imgList: ['before.jpg'] }],
  })
  const ofCustomer = { ...maintenance, type: OrderType.CUSTOMER, income: '5.00' }
  expect(toNewMaintenance(ofCustomer)).toMatchObject({ customerId: 'c', isTransfer: 2 })
  // An item of a customer is described in full but has no id, cost or warehouse. The pictures from
  // before the work are not sent yet.
  expect(toNewMaintenance(ofCustomer).products).toEqual([
    { ...described, income: '5', projectId: ['p'], imgList: [], newOrOld: 'A' },
  ])
  const work = toSavedMaintenance({ id: 'o' }, maintenance, MaintainMode.WORK, MaintainStatus.DONE)
  // Finished work adds the time of completion, the people for each project and the pictures and
  // remark of the result. The start, the cycle and the customer are absent, as toEqual would
  // report them.
  expect(work).toEqual({
    ...common,
    id: 'o',
    status: 1,
    serverType: 1,
    completeTime: '2026-03-04',
    isTransfer: 1,
    products: [
      {
        ...described,
        id: 'g',
        cost: '0',
        income: '0',
        warehouseId: 'w',
        projects: [{ id: 'p', maintainerIds: ['u'] }],
        imgList: ['before.jpg'],
        afterImgList: ['after.jpg'],
        remark: '抛光',
        isAsyncRemark: 1,
      },
    ],
  })
  const progress = toSavedMaintenance({ id: 'o' }, maintenance, MaintainMode.WORK, MaintainStatus.RUNNING)
  // The transfer and the warehouse are sent while the work is still running, too.
  expect([progress.isTransfer, progress.products[0]!.warehouseId]).toEqual([1, 'w'])
  expect(toSavedMaintenance({ id: 'o' }, ofCustomer, MaintainMode.EDIT, 2)).toMatchObject({
    startTime: '2026-03-01',
    cycle: '7',
    customerId: 'c',
    isTransfer: 2,
  })
})

test.each([
  [true, false, '80', 0],
  [false, true, 0, '200'],
])("a saved order's row has a cost: %s, an income: %s", (hasCost, hasIncome, totalCostPrice, totalIncome) => {
  // Both amounts are filled in, so only the two flags can decide which of them reaches the row.
  const form = { ...maintenance, money: { hasCost, hasIncome, account: '' }, cost: '80', income: '200' }
  const saved = toSavedMaintenance({ id: 'o' }, form, MaintainMode.EDIT, MaintainStatus.WAITING)
  // The old values differ from all expected ones, so a value left as it was would fail the test.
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
  // The second check has no answer and is left out. The name joins the check and the chosen
  // option, and the space at its end belongs to the expected value.
  expect(toFlaws(checks, { 1: '1' })).toEqual([
    { name: '划痕:轻微 ', dictCode: '1', value: '1', remark: undefined, isChanged: 0 },
  ])
  const saved = [{ name: '划痕:轻微 ', dictCode: '1', value: '1' }]
  // The first check was saved as a flaw and is now at 0. It is still sent, marked as changed and
  // with its bare name, while the new flaw counts as not changed.
  expect(
    toFlaws(checks, { 1: '0', 2: '10' }, saved).map(({ name, value, isChanged }) => [name, value, isChanged]),
  ).toEqual([
    ['划痕', '0', 1],
    ['异味', '10', 0],
  ])
})

// Only goods that have passed the appraisal show the other two states. With 2 or 0 the words end
// after the appraisal, even if, as in the last row, the goods are inspected.
test.each([
  [2, 0, 0, '鉴定未过'],
  [1, 0, 3, '鉴定通过 未质检 养护中'],
  [1, 1, 1, '鉴定通过 已质检 已养护'],
  [0, 1, 0, '未鉴定'],
])('appraised %i, inspected %i, maintained %i: %s', (appraisalStatus, qualityOrderStatus, maintainStatus, states) =>
  expect(qualityStates({ appraisalStatus, qualityOrderStatus, maintainStatus }).join(' ')).toBe(states),
)
