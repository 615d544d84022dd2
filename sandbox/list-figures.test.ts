import { describe, expect, it } from 'vitest'
import { periods } from '@/layout-components/filtering/filter/ranges'
import { OrderState } from '@/models/order/states'
import { type Ask, answersTo, openSandbox } from './testing'

// The figures above a list have to follow from the same records as its rows, under each tab and filter.

const ask = answersTo(await openSandbox()('boss'))
const all = { pageIndex: -1 }
type Row = Awaited<ReturnType<Ask>>['data']
const sum = (rows: Row[], of: (row: Row) => number) => rows.reduce((total, row) => total + of(row), 0)
/** The number in a figure such as "3.5/万". */
function numberIn(figure: string | number) {
  const [value, unit] = `${figure}`.split('/')
  return Math.round(Number(value) * (unit === '万' ? 10_000 : 1))
}
const numbersIn = (figures: object, ...keys: string[]) =>
  keys.map((key) => numberIn((figures as Record<string, string>)[key]!))

const { month, lastMonth } = periods()
const [create, complete, cancel] = ['create', 'complete', 'cancel']
describe.each<[string, list: string, figures: string, events: Record<number, string>, counts: Record<string, number>]>([
  [
    'appraisals',
    'Appraisal/GetAppraisalList',
    'Appraisal/GetAppraisalStatistics',
    { 0: create!, 2: create!, 1: complete!, 3: cancel! },
    { appraising: 2, complete: 1, cancel: 3 },
  ],
  [
    'maintenance',
    '../Api/Maintain/GetMaintainList',
    '../Api/Maintain/GetMaintainList',
    { 0: create!, 2: create!, 3: create!, 1: complete!, 4: cancel! },
    { unMaintain: 2, maintainning: 3, complete: 1 },
  ],
])('the tabs for %s', (_, list, figures, events, counts) => {
  it.each([
    [1, undefined],
    [1, month],
    [1, lastMonth],
    [2, month],
  ])('of goods of type %i in the days %s', async (type, days) => {
    // Days that no chip offers come from the filter page, which names the event.
    const eventOf = (tab: number) => (days === lastMonth ? create : events[tab])
    const queryFor = (tab: number) => ({
      ...all,
      type,
      sort: 1,
      status: tab,
      select: days ? { [`${eventOf(tab)}StartTime`]: days[0], [`${eventOf(tab)}EndTime`]: days[1] } : {},
    })
    const tabs = Object.keys(events).map(Number)
    const lists = new Map(await Promise.all(tabs.map(async (tab) => [tab, await ask(list, queryFor(tab))] as const)))
    for (const tab of tabs) {
      expect(lists.get(tab)).toMatchObject(
        Object.fromEntries(Object.entries(counts).map(([key, own]) => [key, lists.get(own)!.total])),
      )
      if (figures === list) continue
      const items = (own: number) => sum(lists.get(own)!.list, ({ products }) => products.length)
      expect(await ask(figures, queryFor(tab))).toMatchObject({ unappraiseCount: items(2), appraisedCount: items(1) })
    }
  })
})

it.each([
  ...[0, 1, 2, 3, 4].map((orderStatus) => ({ shortcut: { orderStatus } })),
  { select: { receiptStatus: [1] } },
  { select: { recBillOnline: 1 } },
  { keyWords: '60100' },
])('reservations and searches by %o', async (filter) => {
  const query = { ...all, select: {}, ...filter }
  const { list, total } = await ask('BookedOrder/GetBookedOrdersList', query)
  expect(total).toBeGreaterThan(0)
  const figures = await ask('BookedOrder/GetBookedOrderStatistics', query)
  expect(numbersIn(figures, 'orderQuantity', 'productQuantity', 'estimateAmount', 'depositAmount')).toEqual([
    total,
    sum(list, ({ productCount }) => productCount),
    sum(list, ({ estimateAmount }) => estimateAmount),
    sum(list, ({ depositAmount }) => depositAmount),
  ])
  const searches = await ask('DepositMatch/GetDepositMatchList', query)
  expect(numbersIn(searches, 'orderQuantity', 'depositAmount')).toEqual([
    searches.total,
    sum(searches.list, ({ products }) => products[0].depositPrice),
  ])
})

it.each([
  {},
  ...[{ status: [3] }, { status: [4] }, { overdue: 1 }, { source: ['3'] }].map((select) => ({ select })),
  { keyWords: '迪奥' },
])('goods by %o', async (filter) => {
  const query = { ...all, select: {}, shortcut: { timeSort: 1 }, ...filter }
  const stock = (await ask('Product/GetProductDataList', query)).list.filter(({ status }: Row) => status !== 4)
  const pieces = sum(stock, ({ productCount }) => productCount)
  const figures = await ask('Product/GetProductListStats', query)
  expect(numbersIn(figures, 'stockCount')).toEqual([pieces])
  const { stocks, transit, waitSale, onSale } = await ask('Product/GetStocksStats', query)
  expect([stocks, transit + waitSale + onSale]).toEqual([pieces, pieces])
  const { list: places } = await ask('Warehouse/GetWarehouseSelectList', query)
  expect(sum(places, ({ stock }) => stock)).toBe(pieces)
  expect((await ask('Product/GetStockCostStats', query)).cost).toBe(
    sum(stock, ({ productCount, costPrice }) => productCount * costPrice),
  )
})

it('goods that can be moved, of which peers have none, by warehouse', async () => {
  const query = { ...all, select: { status: [1, 3], checkStatus: 2 } }
  const { list: movable } = await ask('Product/GetProductDataList', query)
  const { list: places } = await ask('Warehouse/GetWarehouseSelectList', query)
  expect(sum(places, ({ stock }) => stock)).toBe(sum(movable, ({ productCount }) => productCount))
})

it('after-sales as a share of the sales that the same filter chooses', async () => {
  const { list: shops } = await ask('Shop/GetShopList')
  const filters = [{}, { customerType: [2] }, ...shops.map(({ shopId }: Row) => ({ shopId: [shopId] }))]
  const rates = await Promise.all(
    filters.map(async (select) => {
      const { list: sales } = await ask('Order/GetOrderDataList', { ...all, select })
      const concerned = sales.filter(({ orderStatus }: Row) => orderStatus === OrderState.WITH_AFTER_SALE)
      const { afterSaleRate } = await ask('AfterSales/GetAfterSalesList', { ...all, select })
      expect(parseFloat(afterSaleRate)).toBeCloseTo((100 * concerned.length) / sales.length, 0)
      return afterSaleRate
    }),
  )
  expect(new Set(rates).size).toBeGreaterThan(1)
})

it.each([undefined, 1, 2])('the daily book for kind %s', async (type) => {
  const { list, ...figures } = await ask('DailyExpense/GetExpenseList', { ...all, select: { type } })
  const [income, expend] = [sum(list, (day) => day.income), sum(list, (day) => day.expend)]
  expect(numbersIn(figures, 'income', 'expend', 'surplus')).toEqual(
    [income, expend, income - expend].map((amount) => Math.round(amount)),
  )
})

/** The numbers in an answer that aren't 0, without codes. */
const figuresIn = (answer: object): string[] =>
  Object.entries(answer).flatMap(([key, value]) => {
    if (value && typeof value === 'object') return figuresIn(value)
    return parseFloat(value) && !/(id|status)$/i.test(key) ? `${key}: ${value}` : []
  })
const unknown = { ...all, select: {}, shortcut: {}, keyWords: '没有这个', keywords: '没有这个' }
it.each<[path: string, more?: object]>([
  ['Product/GetProductListStats'],
  ['Product/GetStocksStats'],
  ['Product/GetStockCostStats'],
  ['Product/GetHistoryStats'],
  ['Product/GetOverdueStats'],
  ['Warehouse/GetWarehouseSelectList'],
  ['Order/GetOrderListStats'],
  ['Order/GetSellAmountStats'],
  ['AfterSales/GetAfterSalesList'],
  ['BookedOrder/GetBookedOrderStatistics'],
  ['DepositMatch/GetDepositMatchList'],
  ['ConsignmentSettlement/GetSettlementOrderStats', { shortcut: { orderStatus: 1 } }],
  ['ConsignmentSettlement/GetSettlementOrderStats', { shortcut: { orderStatus: 2 } }],
  ['Appraisal/GetAppraisalList', { type: 1 }],
  ['Appraisal/GetAppraisalStatistics', { type: 1 }],
  ['../Api/Maintain/GetMaintainList', { type: 1 }],
  ['Customers/GetCustomersDataSummary'],
  ['StockCheck/GetCheckPlanStats'],
  ['B2BProducts/GetStats'],
])('%s counts nothing if the searched words find nothing', async (path, more) => {
  expect(figuresIn(await ask(path, { ...unknown, ...more }))).toEqual([])
})
it('the tabs of lent and borrowed goods count what the searched words find', async () => {
  const batchOf = async (type: number) => (await ask('PeerAllocation/GetAllocationList', { ...all, type })).list.at(-1)
  const [sent, fetched] = [await batchOf(1), await batchOf(2)]
  expect(await ask('PeerAllocation/GetAllocationInfo', { ...unknown, id: sent.id })).toMatchObject({ allTotal: 0 })
  expect(await ask('PeerAllocation/GetReceiveInfo', { ...unknown, id: fetched.id })).toMatchObject({
    ...{ sold: 0, unsold: 0, return: 0 },
  })
})
