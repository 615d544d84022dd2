import { afterAll, expect, inject, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { type RefreshKey, refresh } from '@/services/changes'
import { bus } from '@/shell'
import { declaredChanges } from '../tools/lint/declared-changes.mjs'
import { sale, someCustomer } from './chains/forms'
import { Desk } from './chains/shop'
import { steps } from './chains/steps'
import { dice } from './seed/random'
import { seededWorld } from './seed/world'
import { Refusal } from './store/context'
import type { Merchant } from './store/merchant'
import type { World } from './store/world'

// What a shop does changes records that open pages show. Those pages have to load again, whatever was done.

vi.useFakeTimers({ toFake: ['Date'] }) // answers tell the time
afterAll(() => void vi.useRealTimers())

const ids = (records: { id: string }[]) => records.map(({ id }) => ({ id }))
const ofKind = <Item extends { kind: string }>(records: Item[], wanted: Item['kind']) =>
  records.filter(({ kind }) => kind === wanted)
/** The pages of records: what each listens to, and the operation that it asks, with the records of a shop. */
const pages: [page: string, operation: string, (merchant: Merchant, world: World) => object[]][] = [
  ['goodPage', 'Product/GetProductDetails', ({ goods }) => ids(goods.filter((_, at) => at % 4 === 0))], // each takes long
  ['salePage', 'Order/GetOrderDetail', ({ orders }) => ids(orders)],
  ['afterSalePage', 'AfterSales/GetAfterSalesDetail', ({ afterSales }) => ids(afterSales)],
  ['reservationPage', 'BookedOrder/GetBookedOrderDetails', ({ deposits }) => ids(ofKind(deposits, 'booked'))],
  ['sourcingPage', 'DepositMatch/GetDepositMatchDetails', ({ deposits }) => ids(ofKind(deposits, 'matched'))],
  ['settlementPage', 'ConsignmentSettlement/GetSettlementOrderDetails', ({ settlements }) => ids(settlements)],
  ['customerPage', 'Customers/GetCustomerDetails', ({ customers }) => customers.map(({ customerId: id }) => ({ id }))],
  [
    'customerPage',
    'Customers/GetConsumeStats',
    ({ customers }) => customers.map(({ customerId: id }) => ({ id, type: 1 })),
  ],
  ['transferPage', 'StockTransfer/GetTransferDetails', ({ transfers }) => ids(transfers)],
  ['parcelPage', 'Logistics/GetLogisticsDetails', ({ parcels }) => ids(parcels)],
  ['purchaseReturnPage', 'PurchaseReturn/GetPurchaseReturnDetails', ({ purchaseReturns }) => ids(purchaseReturns)],
  ['rolePage', 'Role/GetRoleDetailsNew', ({ roles }) => roles.map(({ id }) => ({ roleId: id }))],
  ['departmentPage', 'Department/GetDeptDetails', ({ departments }) => departments.map(({ deptId }) => ({ deptId }))],
  ['employeePage', 'ShopUser/GetUserDetails', ({ employees }) => employees.map(({ userId }) => ({ userId }))],
  ['count,good', 'StockCheck/GetCheckList', ({ countPlans }) => ids(countPlans)],
  ['accountPage', 'SettlementAccount/GetSettlementAccountDetails', ({ accounts }) => ids(accounts)],
  [
    'allocation',
    'PeerAllocation/GetReceiveInfo',
    (merchant, { allocations }) => ids(allocations.filter(({ receiver }) => receiver === merchant)),
  ],
  ['giftPage', 'Gift/GetGiftDetails', ({ gifts }) => ids(gifts)],
  ['dailyEntryPage', 'DailyExpense/GetExpenseDetails', ({ dailyEntries }) => ids(dailyEntries)],
  ['appraisalPage', 'Appraisal/GetAppraisalDetails', ({ services }) => ids(ofKind(services, 'appraisal'))],
  ['maintenancePage', 'Maintain/GetMaintainDetail', ({ services }) => ids(ofKind(services, 'maintenance'))],
]
const [goodTag] = seededWorld().merchants[0]!.entries.goodTags
/** The lists, with what their tabs ask for. Those of customers, levels and accounts stay where they are after a sale. */
const lists: [list: string, operation: string, ...tabs: object[]][] = [
  ['good', 'Product/GetProductDataList', {}, { select: { tagList: { lookList: [goodTag!.id], lookNotList: [] } } }],
  ['good', 'B2BProducts/GetList', { status: 3 }],
  ['sale', 'Order/GetOrderDataList', {}],
  ['sale,profit', 'Order/GetOrderListStats', {}],
  ['reservation', 'BookedOrder/GetBookedOrdersList', {}],
  ['sourcing', 'DepositMatch/GetDepositMatchList', {}],
  ['afterSale', 'AfterSales/GetAfterSalesList', {}],
  ['settlement', 'ConsignmentSettlement/GetSettlementOrderDataList', { status: 1 }, { status: 2 }],
  ['settlement', 'ConsignmentSettlement/GetSettlementProductInfos', {}],
  ['gift', 'Gift/GetGiftList', { status: 1 }],
  ['transfer', 'StockTransfer/GetTransferDataList', {}],
  ['parcel', 'Logistics/GetLogisticsList', { type: 1 }, { type: 2 }],
  ['allocation', 'PeerAllocation/GetAllocationList', { type: 1 }, { type: 2 }],
  ['purchaseReturn', 'PurchaseReturn/GetPurchaseReturnList', {}],
  ['count', 'StockCheck/GetCheckPlanDataList', { status: 1 }, { status: 2 }],
  ['appraisal', 'Appraisal/GetAppraisalList', { status: 1 }, { status: 2 }],
  ['maintenance', 'Maintain/GetMaintainList', { status: 1 }, { status: 2 }],
  ['dailyEntry', 'DailyExpense/GetExpenseList', {}],
  ['tag', 'ProductTag/GetProductTagList', {}],
  ['department', 'Department/GetDeptInfoByType', {}],
]

/** What each operation says that it changes. */
const kinds = new Map(declaredChanges.map(({ kind, path }) => [path.replace(/^\/api\//i, ''), kind]))

/** What the random chains don't do, because it changes neither money nor stock. */
const more: typeof steps = {
  'put goods under a tag': ({ ask, merchant }) =>
    ask('TagProductMain/AddTagProductMainInfo', {
      id: merchant.entries.goodTags[0]!.id,
      productid: merchant.goods.filter(({ deleteTime }) => !deleteTime).map(({ id }) => id),
    }),
  'give a present with a sale': (desk) =>
    desk.ask('Order/AddOrderInfoNew', {
      ...sale(desk, someCustomer(desk), [{ id: desk.one(desk.merchant.goods).id, count: 1 }]),
      gifts: [{ id: desk.merchant.gifts[0]!.id, count: 1 }],
    }),
  'note what an item costs besides': ({ ask, merchant }) =>
    ask('OtherCost/AddOtherCostInfo', {
      productId: merchant.orders.at(-1)!.lines[0]!.good.id,
      typeId: merchant.entries.costTypes[0]!.id,
      amount: '30',
      account: 'a',
      imgList: [],
    }),
  'note what a customer has bought elsewhere': ({ ask, merchant }) =>
    ask('OtherConsumption/AddOtherConsumptionInfo', {
      customerId: merchant.customers[0]!.customerId,
      type: 1,
      amount: '9000',
      remark: '同行',
      files: [],
    }),
  'change the cost of a sold item': ({ ask, merchant }) =>
    ask('Product/SaveProductInfo', {
      id: merchant.orders.at(-1)!.lines[0]!.good.id,
      updateTime: Date.now(),
      costPrice: '700',
    }),
  'leave the marketplace': ({ ask }) =>
    ask('MiniProgramSetting/SaveSyncStatus', { syncInformation: 2, defaultUpload: 2 }),
  'freeze an employee': ({ ask, merchant }) =>
    ask('ShopUser/UpdateUserStatus', { userId: merchant.employees.at(-1)!.userId, userStatus: 2 }),
  'delete an employee': ({ ask, merchant }) =>
    ask('ShopUser/DelUserInfo', { userId: merchant.employees.at(-1)!.userId }),
}

/** A count, and goods of a peer: what else a shop does changes them. */
const first = Object.fromEntries(
  ['begin a count', 'fetch lent goods', 'take lent goods in'].map((name) => [name, steps[name]!]),
)
/** Names that pages and lists of other kinds show, too. */
const named: [kind: RefreshKey, records: (merchant: Merchant) => object[]][] = [
  ['good', ({ goods }) => goods],
  ['customer', ({ customers }) => customers],
  ['tag', ({ entries }) => entries.goodTags],
  ['maintenanceProject', ({ entries }) => entries.maintainProjects],
  ['accountType', ({ accountGroups }) => accountGroups],
  ['dailyCategory', ({ dailyTypes }) => dailyTypes],
  ['role', ({ roles }) => roles],
]
/**
 * What doesn't load again: sums of accounts wait until their page opens, and lists of orders stay where they are if only
 * the name of a customer or an item has changed.
 */
const steady =
  /(?<!accountType): accountPage$|^rename (customer: .*(?<!Page)|good: (sale|reservation|afterSale|purchaseReturn|allocation))$/
function rename(records: object[]) {
  for (const record of records)
    for (const [key, value] of Object.entries(record))
      if (/name$/i.test(key) && typeof value === 'string') Object.assign(record, { [key]: `${value}二` })
}

/** Lists tell where goods were when they loaded. */
const places = /"(shop|ware[hH]ouse)":\{.*?\}/g

/** What all pages and lists show, by key and question. */
function shown(desk: Desk) {
  const questions = [
    ...pages.flatMap(([page, operation, records]) =>
      records(desk.merchant, desk.world).map((id) => [page, operation, id] as const),
    ),
    ...lists.flatMap(([list, operation, ...tabs]) =>
      tabs.map((tab) => [list, operation, { pageIndex: 1, pageSize: 999, select: {}, ...tab }] as const),
    ),
  ]
  return new Map(
    questions.map(([key, operation, asked]) => [
      `${key} ${operation} ${JSON.stringify(asked)}`,
      key.endsWith('Page') ? answerTo(desk, operation, asked) : answerTo(desk, operation, asked).replace(places, ''),
    ]),
  )
}
function answerTo(desk: Desk, operation: string, asked: object) {
  try {
    return JSON.stringify(desk.ask(operation, asked)).replace(/"resultId":"\d+"/, '')
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return String(error) // it was deleted
  }
}

const { whole } = dice('choices')
/** Does a step, with other choices as long as it is refused. Answers the requests. */
function attempt(step: (desk: Desk) => unknown, world: World) {
  for (let choice = 0; choice < 200; choice++) {
    const choices = Array.from({ length: 40 }, () => whole(0, 99))
    const desk = new Desk(world, 0, choices)
    try {
      step(desk)
      return desk.sent.map((request) => request.split(' ')[0]!)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
  return []
}

/** The keys that open pages hear after a change of these kinds. */
function heardAfter(changed: RefreshKey[]) {
  const heard: string[] = []
  const stop = bus.on(GlobalEvents.REFRESH_EVENT, (keys: string[]) => void heard.push(...keys))
  changed.forEach((kind) => refresh(kind))
  stop()
  return heard
}

test('whatever a shop does, the open pages that show it load again', { timeout: 5 * inject('patience') }, () => {
  const world = seededWorld()
  const stale: string[] = []
  let before = shown(new Desk(world, 0))
  /** Notes what shows something else now, although it hasn't heard of a change. */
  function compare(name: string, changed: RefreshKey[]) {
    const heard = heardAfter(changed)
    const now = shown(new Desk(world, 0))
    const others = [...before].filter(([key, text]) => {
      const shown = key.split(' ')[0]!
      const hears = shown.split(',').some((one) => heard.includes(one))
      return now.get(key) !== text && !hears && !steady.test(`${name}: ${shown}`)
    })
    before = now
    stale.push(...others.map(([key]) => `${name}: ${key}`))
  }
  let done = 0
  for (const [name, step] of [first, steps, more].flatMap((all) => Object.entries(all))) {
    const changed = attempt(step, world).flatMap((operation) => kinds.get(operation) ?? [])
    if (changed.length) {
      done++
      compare(name, changed)
    } else before = shown(new Desk(world, 0))
  }
  for (const [kind, records] of named) {
    rename(records(world.merchants[0]!))
    compare(`rename ${kind}`, [kind])
  }
  expect(done).toBeGreaterThan(45)
  expect(stale).toEqual([])
})
