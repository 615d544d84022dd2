import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import type { BookedOrderListRow } from '@/models/reservation'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import ReserveItem from './components/reserve-item.vue'
import ReserveList from './list.vue'

const good = {
  id: '1',
  productInfo: { id: '7', name: 'Kelly 28', showCode: '60100066', imageUrl: '' },
  billingStatus: 1,
  depositPrice: 1000,
  estimatePrice: 9000,
  count: 2,
}
const row: BookedOrderListRow = {
  id: '5',
  orderStatus: 1,
  customer: { name: '王', shopCode: '0001' },
  receiptBillWay: '自主收款',
  products: [good],
  productCount: 2,
  estimateAmount: 18000,
  depositAmount: 2000,
  receiptStatus: 5,
  createTime: '2026-02-09 10:00',
  mainSeller: { name: '周敏' },
  subSellersCount: 0,
}
const customerId = [{ customerId: '9', name: '王' }]
const list = vi.spyOn(orderService, 'getReserveList')
const figures = vi.spyOn(orderService, 'getBookedOrderStatistics')
const asked = () => list.mock.lastCall![0] as unknown as { select: Record<string, unknown>; shortcut: object }

beforeEach(async () => {
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockResolvedValue(ok({ list: [], common: [] }))
  list.mockReset().mockImplementation(async () => ok({ list: [structuredClone(row)], total: 1 }))
  figures
    .mockReset()
    .mockResolvedValue(
      ok({ orderQuantity: '1/单', productQuantity: '2/件', estimateAmount: '1.8/万', depositAmount: '2000/元' }),
    )
  const filter = {
    setup: () => (void useAnswerPage().answer({ customerId, arrivalDate: ['2026-02-01', ''] }), () => null),
  }
  await startPages({
    home: { render: () => null },
    'pages/reserve/list': ReserveList,
    'pages/reserve/filter/filter': filter,
  })
  await openPage('pages/reserve/list', { defaultQuery: { customerId }, defaultFormatedQuery: { customerId: ['9'] } })
  await vi.waitFor(() =>
    expect(document.querySelector('.dated-card') && document.querySelector('.figures')).toBeTruthy(),
  )
})

test('opened from a customer the list stays with him, whatever else is asked for', async () => {
  expect(asked()).toMatchObject({ shortcut: { orderStatus: 1 }, select: { customerId: ['9'], sellTimeRange: {} } })
  await page.getByText('开单中').click()
  await expect.poll(asked).toMatchObject({ shortcut: { orderStatus: 2 }, select: { customerId: ['9'] } })
  await page.getByText('在线收款').click()
  await page.getByText('筛选').click()
  await expect.poll(asked).toMatchObject({
    shortcut: { orderStatus: 2 },
    select: { customerId: ['9'], recBillOnline: 1, arrivalDate: { startTime: '2026-02-01' } },
  })
  await page.getByRole('textbox').fill('Kelly')
  ;(document.activeElement as HTMLElement).blur()
  await expect.poll(asked).toMatchObject({
    keywords: 'Kelly',
    keyWords: 'Kelly',
    shortcut: { orderStatus: 2 },
    select: { customerId: ['9'], recBillOnline: 1 },
  })
})

test('an edited reservation changes its card and has the figures counted again', async () => {
  const edited = { ...row, products: [{ ...good, depositPrice: 1500 }], depositAmount: 3000 }
  list.mockImplementation(async () => ok({ list: [{ ...edited, receiptStatus: 2 }], total: 1 }))
  figures.mockResolvedValue(
    ok({ orderQuantity: '1/单', productQuantity: '2/件', estimateAmount: '1.8/万', depositAmount: '3000/元' }),
  )
  dispatchRefreshEvent('reservation', {
    id: '5',
    products: [{ id: '7', depositPrice: 1500, estimatePrice: 9000, sellPrice: 9000, count: 2 }],
    estimateAmount: 18000,
    depositAmount: 3000,
    mainSeller: { id: '2', name: '何欣' },
    subSellersCount: 1,
  })
  await expect.element(page.getByText('¥1500')).toBeVisible()
  await expect.element(page.getByText('已收', { exact: true })).toBeVisible()
  await expect.poll(() => document.querySelector('.figures')!.textContent).toContain('3000')
})

test.each([
  [
    {},
    '王 (0001)自主收款Kelly 2860100066¥1000/定金x2共2件，预计成交: ¥18000定金: 部分已收 ¥20002026-02-09 10:00周敏开单',
  ],
  [
    {
      orderStatus: 4,
      products: [{ ...good, billingStatus: 3 }],
      receiptStatus: 3,
      depositAmount: '***',
      subSellersCount: 2,
    },
    '王 (0001)自主收款取消Kelly 2860100066¥1000/定金x2共2件，预计成交: ¥18000定金:  ¥***2026-02-09 10:00周敏 辅(2)',
  ],
])('the card of %o', (values, text) => {
  expect(
    mount(ReserveItem, { props: { item: { ...row, ...values } } })
      .text()
      .replaceAll('\u00a0', ' '),
  ).toBe(text)
})
