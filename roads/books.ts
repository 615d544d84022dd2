/*
 * Calculates a merchant's totals from the raw documents of the sandbox and compares them with what
 * the app's pages show. compareBooks first lets count fetch the documents and work out each figure
 * as a text or pattern, then opens the pages one after another in a second tab. The figures are
 * calculated once, so nothing may change the documents while the pages are being read. Page texts
 * are stripped of whitespace, which is why the expected texts have none.
 */
import Big from 'big.js'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isInUse } from '@/models/in-use'
import type { Good } from '../sandbox/store/goods'
import type { Account, Collection, Entry, Refund } from '../sandbox/store/money'
import { seededWorld } from '../sandbox/seed/world'
import { figure } from '../sandbox/utils/figures'
import { day } from '../sandbox/utils/time'
import { pageOnTop } from './phone'

const warehouses = seededWorld().merchants[0]!.warehouses.filter(isInUse)

interface Line {
  good: string
  count: number
  dealPrice: string
  depositPrice: string
  sellStatus: number
}
interface Case {
  kind: number
  order: string
  time: string
  lines: { line: Line; amount: string }[]
  outgoing: Line[]
  payment?: Refund
  collection?: Collection
}
/**
 * The part of the sandbox's answer that is used here. The answer is cast to it without a check, so
 * a renamed field would show up only as a wrong sum or an exception.
 */
interface Documents {
  goods: Good[]
  orders: {
    id: string
    state: number
    time: string
    lines: Line[]
    pointDeductAmount: number
    collection: Collection
    refund?: Refund
  }[]
  deposits: { collection: Collection; refund?: Refund }[]
  afterSales: Case[]
  settlements: { payment: Refund }[]
  purchaseReturns: { collection: Collection }[]
  services: { payment?: Refund; collection?: Collection }[]
  dailyEntries: { kind: number; amount: string; day: string; payment?: Refund; collection?: Collection }[]
  accounts: Account[]
  wallet: Entry[]
  points: Entry[]
}

/**
 * Adds with Big, because amounts are decimal strings and plain numbers would bring rounding
 * errors. An empty amount counts as zero, and an empty list gives zero.
 */
const sum = <Item>(items: Item[], of: (item: Item) => string | number | Big) =>
  items.reduce((total, item) => total.plus(of(item) || 0), Big(0))
const inStock = ({ status, deleteTime }: Good) => status !== 4 && !deleteTime

/** The sums of the first merchant's documents, calculated without the sandbox's own functions. */
async function count(phone: Page, customerId: string) {
  const [own] = (await (await phone.request.get('/sandbox/documents')).json()) as [Documents]
  const stock = own.goods.filter(inStock)
  // A good without a cost price counts as zero, but an id that isn't among the goods throws.
  const costOf = (id: string) => own.goods.find((good) => good.id === id)!.costPrice || 0
  const casesOf = ({ id }: { id: string }) => own.afterSales.filter(({ order, kind }) => order === id && kind !== 4)
  const worth = (lines: Line[]) => sum(lines, ({ dealPrice, count }) => Big(dealPrice).times(count))
  /** The sales of a day or a month. */
  function sold(date: string) {
    // The date is a prefix: a full day finds the orders of that day, its first seven characters
    // those of the month. Orders in state 3 don't count.
    const orders = own.orders.filter(({ time, state }) => time.startsWith(date) && state !== 3)
    // What an order brought in: its lines, less the points used and the amounts of its after-sales
    // cases, plus the goods that went out in exchange. For lines of 5000, 100 in points, a case of
    // 1000 and an outgoing item of 800 that makes 4700.
    const sales = sum(orders, (order) =>
      worth(order.lines)
        .minus(order.pointDeductAmount)
        .minus(sum(casesOf(order), ({ lines }) => sum(lines, ({ amount }) => amount)))
        .plus(sum(casesOf(order), ({ outgoing }) => worth(outgoing))),
    )
    // Only goods that stay with the customer cost something: lines with a sellStatus above 2, and
    // those handed out in a case. What came back is left out, or the profit would be too low.
    const kept = orders.flatMap((order) => [
      ...order.lines.filter(({ sellStatus }) => sellStatus > 2),
      ...casesOf(order).flatMap(({ outgoing }) => outgoing),
    ])
    return {
      sales: figure(sales),
      profit: figure(sales.minus(sum(kept, ({ good, count }) => Big(costOf(good)).times(count)))),
    }
  }
  // These are the documents that can bring money in. The payments below are kept once per id,
  // because the same payment can be reached through a settlement and through its goods, and would
  // be counted twice.
  const money = [
    ...own.orders,
    ...own.deposits,
    ...own.afterSales,
    ...own.purchaseReturns,
    ...own.dailyEntries,
    ...own.services,
  ]
  // A consigned item has the payment of its settlement.
  const payments = [
    ...own.orders.map(({ refund }) => refund),
    ...own.deposits.map(({ refund }) => refund),
    ...[
      ...own.afterSales,
      ...own.settlements,
      ...own.dailyEntries,
      ...own.services,
      ...own.goods.flatMap(({ otherCosts }) => otherCosts).filter(({ type }) => type === 1),
    ].map(({ payment }) => payment),
    ...own.goods.map(({ payment }) => payment),
  ].filter((payment, at, all) => all.findIndex((one) => one?.id === payment?.id) === at)
  // Sums what has moved through one account. Only rows with settlementStatus 2 count, so a code
  // that is still open adds nothing, and neither does a document without a payment or collection.
  const through = (id: string, moved: ({ accounts: Collection['accounts'] } | undefined)[]) =>
    sum(
      moved
        .flatMap((one) => one?.accounts ?? [])
        .filter(({ accountId, settlementStatus }) => accountId === id && settlementStatus === 2),
      ({ amount }) => amount,
    )
  const month = own.dailyEntries.filter((entry) => entry.day.startsWith(day().slice(0, 7)))
  // Sums that stand next to a fixed label are texts. Warehouses and accounts are patterns, since
  // other words stand between name and number. The year after a warehouse's count marks where the
  // number ends: with 5 expected, a page showing 57 doesn't match.
  return {
    stock: `${sum(stock, ({ productCount }) => productCount)}/件`,
    cost: figure(sum(stock, ({ costPrice, productCount }) => Big(costPrice || 0).times(productCount))),
    bought: figure(
      sum(
        own.goods.filter(({ stockInDate, deleteTime }) => stockInDate.startsWith(day()) && !deleteTime),
        ({ costPrice, productCount }) => Big(costPrice || 0).times(productCount),
      ),
    ),
    today: sold(day()),
    month: sold(day().slice(0, 7)),
    warehouses: warehouses.map(
      ({ warehouseId, name }) =>
        new RegExp(
          `${name}创建人[^（]*（件）：${sum(
            stock.filter((good) => good.wareHouseId === warehouseId),
            ({ productCount }) => productCount,
          )}20\\d\\d-`,
        ),
    ),
    accounts: own.accounts.map(
      ({ id, name }) =>
        new RegExp(
          `${name}\\D{0,5}${through(
            id,
            money.map(({ collection }) => collection),
          )}元已收金额${through(id, payments)}元已付金额`,
        ),
    ),
    wallet: `${sum(
      own.wallet.filter((entry) => entry.customerId === customerId && !entry.unconfirmed),
      ({ amount }) => amount,
    )}`,
    points: `${sum(
      own.points.filter((entry) => entry.customerId === customerId),
      ({ amount }) => amount,
    )}`,
    daily: figure(sum(month, ({ kind, amount }) => (kind === 2 ? amount : Big(0).minus(amount)))),
  }
}

/** Compares the figures on the pages with the documents. */
export async function compareBooks(phone: Page, customerId: string) {
  const counted = await count(phone, customerId)
  // A tab of the same context shares its cookies and storage, so it is signed in like the phone,
  // whose own page stays where it is.
  const desk = await phone.context().newPage()
  // Returns a function, not the text, so that polling reads the page again until its data has
  // arrived.
  const read = async (path: string) => {
    await desk.goto(`#/${path}`) // each page loads its data again
    const page = pageOnTop(desk, path.split('?')[0])
    return async () => (await page.innerText()).replace(/\s/g, '')
  }
  // The first slash is dropped from the expected text: a stock of "37/件" is looked for as "37件".
  const shows = async (path: string, ...texts: string[]) => {
    const text = await read(path)
    for (const wanted of texts) await expect.poll(text, { message: wanted }).toContain(wanted.replace('/', ''))
  }
  const matches = async (path: string, patterns: RegExp[]) => {
    const text = await read(path)
    for (const wanted of patterns) await expect.poll(text, { message: String(wanted) }).toMatch(wanted)
  }
  await shows('pages/good/list/list', counted.stock, counted.cost)
  await matches('pages/warehouse/list/list', counted.warehouses)
  await shows(
    'pages/tab-pages/home/index',
    `入库金额${counted.bought}`,
    `销售金额${counted.today.sales}`,
    `利润金额${counted.today.profit}`,
  )
  await shows('pages/tab-pages/statement/index', `销售额${counted.today.sales}`, `利润金额${counted.today.profit}`)
  await shows('pages/sell/list/list', `${counted.month.sales}订单合计`, `${counted.month.profit}利润金额`)
  await shows(`pages/customer/detail/detail?id=${customerId}`, `${counted.wallet}元余额`, `${counted.points}分积分`)
  await shows('pages/daily-ie/list/list', `${counted.daily}结余`)
  await matches('pages/settlement-account/list/list', counted.accounts)
  await desk.close()
}
