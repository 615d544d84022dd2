/*
 * Tests the list of sales in a browser: the query that it sends when opened in different ways, the
 * text of its cards, and what it loads again after a change elsewhere. The open helper replaces
 * the requests, starts the pages and hands back readers for the last query, the number of list
 * requests and the name on the chip. The day is fixed inside February 2026, which the expected
 * periods depend on.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import type { SaleOrderListRow } from '@/models/order/record'
import { refresh } from '@/services/changes'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { readTime } from '@/utils/day'
import OrderListItem from './components/order-list-item.vue'
import SaleList from './list.vue'
import { activeStatuses } from './sections'

// Gives the real clock back after each test, since open replaces it.
afterEach(() => void vi.useRealTimers())
/** The list as another page opens it; the page with all filters answers what the test says. */
async function open(query = {}, answer = {}) {
  // Only Date is faked. Timers keep running, because waitFor and poll need them to make progress.
  vi.useFakeTimers({ toFake: ['Date'], now: readTime('2026-02-10') })
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockResolvedValue(
    ok({ list: [{ id: '1', name: '门店', option: [{ id: '101', name: '转介绍' }] }], common: [] }),
  )
  // The same method is spied on in each test, so the reset drops earlier calls and the counts
  // start at zero. The list request below is treated likewise.
  const count = vi
    .spyOn(orderService, 'getOrderNewSummary')
    .mockReset()
    .mockResolvedValue(ok({ orderCount: '0/单' } as never))
  const ask = vi
    .spyOn(orderService, 'getOrderNewList')
    .mockReset()
    .mockResolvedValue(ok({ list: [], total: 0 }))
  await startPages({
    home: { render: () => null },
    'pages/sell/list/list': SaleList,
    'pages/sell/list/filter': { setup: () => (void useAnswerPage().answer(answer), () => null) },
  })
  await openPage('pages/sell/list/list', query)
  // The chip has to be drawn before a test goes on, because chip() reads its text without checking
  // that it exists.
  await vi.waitFor(() => expect(document.querySelector('.chip')).toBeTruthy())
  return {
    asked: () => ask.mock.lastCall![0] as unknown as { select: Record<string, unknown>; keywords?: string },
    times: () => ask.mock.calls.length,
    count,
    chip: () => document.querySelector('.chip')!.textContent!.trim(),
  }
}
const february = { startTime: '2026-02-01', endTime: '2026-02-28' }
const day = { startTime: '2026-02-09', endTime: '2026-02-09' }

// Each row gives the way in, the query passed to the page, the name expected on the chip and the
// part of the select that is expected. An empty sellTimeRange means all orders, whereas no query
// at all means the current month.
test.each([
  ['the menu', {}, '本月订单', { sellTimeRange: february, customerId: [] }],
  [
    'a day of the report',
    {
      defaultQuery: { sellTimeRange: ['2026-02-09', '2026-02-09'], customerType: 2 },
      defaultFormatedQuery: { sellTimeRange: day, customerType: [2] },
    },
    '销售时间',
    { sellTimeRange: day, customerType: [2] },
  ],
  [
    'a customer',
    {
      defaultQuery: { customerId: [{ customerId: '9', name: '王' }], sellTimeRange: [] },
      defaultFormatedQuery: { customerId: ['9'], sellTimeRange: {} },
    },
    '全部订单',
    { sellTimeRange: {}, customerId: ['9'] },
  ],
])('opened from %s', async (_, query, name, select) => {
  const { asked, chip, times } = await open(query)
  expect(asked().select).toMatchObject({ orderStatus: activeStatuses, ...select })
  expect(asked()).not.toHaveProperty('keywords')
  expect(chip()).toBe(name)

  await page.getByText('销售途径').click()
  await page.getByText('门店-转介绍').click()
  await page.getByText('确认').click()
  // Opening made the first request and the confirmed channel makes the second. The select must
  // still hold what the page was opened with, now together with channel 101.
  await expect.poll(times).toBe(2)
  expect(asked().select).toMatchObject({ orderStatus: activeStatuses, ...select, saleChannel2Id: ['101'] })
})

// The answered day and status 6 replace the month and the default statuses. Picking last month
// afterwards drops the day again; counted from 10 February, that is 1 to 31 January.
test("days of the user's own take the place of a period, and give it back", async () => {
  const { asked, chip } = await open({}, { sellTimeRange: ['2026-02-09', '2026-02-09'], orderStatus: [6] })
  await page.getByText('筛选').click()
  await expect.poll(chip).toBe('销售时间')
  expect(asked().select).toMatchObject({ sellTimeRange: day, orderStatus: [6] })
  await page.getByText('销售时间').click()
  await page.getByText('上月').click()
  await expect.poll(chip).toBe('上月订单')
  expect(asked().select.sellTimeRange).toEqual({ startTime: '2026-01-01', endTime: '2026-01-31' })
})

// The expected texts have no gaps between the parts of a card, because text() joins the elements
// directly. The rows cover a partly received payment with a gift and assistants, a hidden amount,
// and an order without a main seller.
test.each([
  [
    {
      receiptStatus: 5,
      receiptBillWay: '二维码收款',
      hasGift: 1,
      subSellersCount: 2,
      mainSeller: { id: '7', name: '周敏' },
    },
    '王 (0001)二维码收款 | 未发货有赠品共 2 件，合计：部分已收¥ 10.52026-02-09 10:00周敏 辅(2)',
  ],
  [
    { receiptStatus: 3, orderStatus: 3, shipmentStatus: 1, realAmount: '***' },
    '王 (0001)已发货共 2 件，合计：¥ ***2026-02-09 10:00',
  ],
  [
    { receiptStatus: 3, subSellersCount: 1 }, // its main seller has left
    '王 (0001)未发货共 2 件，合计：¥ 10.52026-02-09 10:00辅(1)',
  ],
])('the card of %o', (values, text) => {
  const item: SaleOrderListRow = {
    orderId: '1',
    customerName: '王',
    customerCodeName: '0001',
    receiptBillWay: '',
    shipmentStatus: 2,
    orderStatus: 1,
    products: [],
    hasGift: 2,
    productCount: 2,
    realAmount: 10.5,
    sellTime: '2026-02-09 10:00',
    subSellersCount: 0,
    ...values,
  }
  // The card contains non-breaking spaces; they are made plain so that the expected texts can be
  // typed normally.
  expect(mount(OrderListItem, { props: { item } }).text().replaceAll('\u00a0', ' ')).toBe(text)
})

// The summary and the rows are requested separately. A changed cost repeats only the summary, from
// one request to two, while a changed sale repeats both, but the summary just once.
test('the profit follows a cost that was corrected on the page of a sold item, and the rows stay', async () => {
  const { times, count } = await open()
  // The first summary must have been requested before the refresh, or the two calls couldn't be
  // told apart.
  await vi.waitFor(() => expect(count).toHaveBeenCalledOnce())
  refresh('otherCost')
  await vi.waitFor(() => expect(count).toHaveBeenCalledTimes(2))
  expect(times()).toBe(1)

  refresh('sale') // the rows bring their figures along
  await vi.waitFor(() => expect(times()).toBe(2))
  await vi.waitFor(() => expect(count).toHaveBeenCalledTimes(3))
  // waitFor is content as soon as the third call is there. Pending promises are run first so that
  // a needless fourth one would show up in the last check.
  await flushPromises()
  expect(count).toHaveBeenCalledTimes(3)
})
