import { readFileSync, readdirSync } from 'node:fs'
import { afterAll, expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { type RefreshKey, refresh } from '@/services/changes'
import { bus } from '@/shell'
import { Desk } from './chains/shop'
import { steps } from './chains/steps'
import { seededWorld } from './seed/world'
import { Refusal } from './store/context'
import type { Merchant } from './store/merchant'
import type { World } from './store/world'

// What a shop does changes records that open pages show. Those pages have to load again, whatever was done.

vi.useFakeTimers({ toFake: ['Date'] }) // answers tell the time
afterAll(() => void vi.useRealTimers())

/** The pages of records: the operation that each asks, with the records of a shop. */
const pages: [page: RefreshKey, operation: string, (merchant: Merchant) => object[]][] = [
  ['goodPage', 'Product/GetProductDetails', ({ goods }) => goods.map(({ id }) => ({ id }))],
  ['salePage', 'Order/GetOrderDetail', ({ orders }) => orders.map(({ id }) => ({ id }))],
  ['afterSalePage', 'AfterSales/GetAfterSalesDetail', ({ afterSales }) => afterSales.map(({ id }) => ({ id }))],
  [
    'reservationPage',
    'BookedOrder/GetBookedOrderDetails',
    ({ deposits }) => deposits.filter(({ kind }) => kind === 'booked').map(({ id }) => ({ id })),
  ],
  [
    'sourcingPage',
    'DepositMatch/GetDepositMatchDetails',
    ({ deposits }) => deposits.filter(({ kind }) => kind === 'matched').map(({ id }) => ({ id })),
  ],
  [
    'settlementPage',
    'ConsignmentSettlement/GetSettlementOrderDetails',
    ({ settlements }) => settlements.map(({ id }) => ({ id })),
  ],
  ['customerPage', 'Customers/GetCustomerDetails', ({ customers }) => customers.map(({ customerId: id }) => ({ id }))],
  ['transferPage', 'StockTransfer/GetTransferDetails', ({ transfers }) => transfers.map(({ id }) => ({ id }))],
  ['parcelPage', 'Logistics/GetLogisticsDetails', ({ parcels }) => parcels.map(({ id }) => ({ id }))],
  [
    'purchaseReturnPage',
    'PurchaseReturn/GetPurchaseReturnDetails',
    ({ purchaseReturns }) => purchaseReturns.map(({ id }) => ({ id })),
  ],
  ['rolePage', 'Role/GetRoleDetailsNew', ({ roles }) => roles.map(({ id }) => ({ roleId: id }))],
  ['departmentPage', 'Department/GetDeptDetails', ({ departments }) => departments.map(({ deptId }) => ({ deptId }))],
  ['employeePage', 'ShopUser/GetUserDetails', ({ employees }) => employees.map(({ userId }) => ({ userId }))],
]

const services = readdirSync('src/services').map((file) => readFileSync(`src/services/${file}`, 'utf8'))
/** What each operation says that it changes. */
const kinds = new Map(
  [...services.join('\n').matchAll(/: (?:changes|removes|edits|creates)\(\s*'(\w+)',[^]*?'\/api\/([^']+)'/gi)].map(
    ([, kind, operation]) => [operation!, kind as RefreshKey],
  ),
)

const staff: typeof steps = {
  'freeze an employee': ({ ask, merchant }) =>
    ask('ShopUser/UpdateUserStatus', { userId: merchant.employees.at(-1)!.userId, userStatus: 2 }),
  'delete an employee': ({ ask, merchant }) =>
    ask('ShopUser/DelUserInfo', { userId: merchant.employees.at(-1)!.userId }),
}

/** What all pages show, by page and record. */
const shown = (desk: Desk) =>
  new Map(
    pages.flatMap(([page, operation, records]) =>
      records(desk.merchant).map((id) => [`${page} ${JSON.stringify(id)}`, answerTo(desk, operation, id)]),
    ),
  )
function answerTo(desk: Desk, operation: string, id: object) {
  try {
    return JSON.stringify(desk.ask(operation, id))
  } catch (error) {
    return String(error) // it was deleted
  }
}

/** Does a step, with other choices as long as it is refused. Answers the requests. */
function attempt(step: (desk: Desk) => unknown, world: World) {
  for (let choice = 0; choice < 50; choice++) {
    const desk = new Desk(
      world,
      0,
      Array.from({ length: 40 }, (_, at) => choice * (at + 1)),
    )
    try {
      step(desk)
      return desk.sent.map((request) => request.split(' ')[0]!)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
  return []
}

test('whatever a shop does, the open pages that show it load again', () => {
  const world = seededWorld()
  const stale: string[] = []
  let done = 0
  let before = shown(new Desk(world, 0))
  for (const [name, step] of Object.entries({ ...steps, ...staff })) {
    const changed = attempt(step, world).flatMap((operation) => kinds.get(operation) ?? [])
    const heard: string[] = []
    const stop = bus.on(GlobalEvents.REFRESH_EVENT, (keys: string[]) => void heard.push(...keys))
    changed.forEach((kind) => refresh(kind))
    stop()
    const now = shown(new Desk(world, 0))
    const others = [...before].filter(([key, text]) => now.get(key) !== text && !heard.includes(key.split(' ')[0]!))
    if (changed.length) {
      done++
      stale.push(...others.map(([key]) => `${name}: ${key}`))
    }
    before = now
  }
  expect(done).toBeGreaterThan(45)
  expect(stale).toEqual([])
})
