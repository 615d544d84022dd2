import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import type { AfterSalesListItem } from '@/models/after-sale'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { openPage, usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import CaseItem from './components/case-item.vue'
import CaseList from './list.vue'

const ask = vi.spyOn(afterSaleService, 'getAfterSaleList')
const asked = () => (ask.mock.lastCall![0] as { select: Record<string, unknown> }).select
/** What the page with all filters is told, and what it answers. */
let told: Record<string, unknown>
let answer = {}

/** The list, with the first of two sales channels chosen. */
async function open() {
  const channel = (id: string, ...option: string[]) => ({
    id,
    name: `途径${id}`,
    option: option.map((child) => ({ id: child, name: child })),
  })
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockResolvedValue(
    ok({
      list: [channel('A', 'a1', 'a2'), channel('B', 'b1')],
      common: [{ id: 'b1', name: 'b1', parentName: '途径B' }],
    }),
  )
  ask
    .mockReset()
    .mockImplementation(async () =>
      ok({ list: [], total: 0, orderCount: '0/单', afterSaleRate: '', amount: '', productCount: '' }),
    )
  const filter = {
    setup: () => (
      void (told = usePage<{ value: Record<string, unknown> }>().query.value),
      void useAnswerPage().answer(answer),
      () => null
    ),
  }
  await startPages({
    home: { render: () => null },
    'pages/after-sale/list/list': CaseList,
    'pages/after-sale/list/filter': filter,
  })
  await openPage('pages/after-sale/list/list')
  await page.getByText('途径A').click()
}

test('exchanges are listed with what has come back', async () => {
  await open()
  expect(ask.mock.calls[0]![0]).toMatchObject({ select: { orderType: [1, 4, 3] } })
  await page.getByRole('tab', { name: '换货' }).click()
  await expect.poll(() => asked().orderType).toEqual([4])
  expect(ask).toHaveBeenCalledTimes(3) // the figures came along
})

test('a sales channel and its parts are chosen together, from either side', async () => {
  await open()
  await expect.poll(() => asked().saleChannel).toEqual([{ parentId: 'A', children: [] }])
  answer = { saleChannel: ['a2', 'b1'] }
  await page.getByText('筛选').click()
  await expect
    .poll(() => asked().saleChannel)
    .toEqual([
      { parentId: 'A', children: ['a2'] },
      { parentId: 'B', children: ['b1'] },
    ])
  expect(Object.keys(asked()).filter((key) => key.startsWith('channel'))).toEqual([])

  await page.getByText('途径A').click()
  await expect.poll(() => asked().saleChannel).toEqual([{ parentId: 'B', children: ['b1'] }])
  await page.getByText('筛选').click()
  await expect.poll(() => told.saleChannel).toEqual(['b1'])
})

test.each<[Partial<AfterSalesListItem>, string]>([
  [{ afterSalesAmount: -120 }, '已收货退货共1件，合计 已付 ¥120'],
  [{ afterSalesAmount: 120, payStatus: 3 }, '已收货退货共1件，合计 ¥0'],
  [{ afterSalesType: 3, payStatus: 1, afterSalesAmount: '***' }, '已收货退款共1件，合计 未付 ¥***'],
  [{ afterSalesType: 4, shippingStatus: 2, afterSalesAmount: -120 }, '未收货换货退货共1件，合计 ¥-'],
])('the card of %o', (special, text) => {
  const item: AfterSalesListItem = {
    orderId: '1',
    afterSalesType: 1,
    customer: { name: '王', showCode: '0001' },
    shippingStatus: 1,
    payStatus: 2,
    afterSalesAmount: 0,
    productCount: 1,
    products: [],
    sponsorTime: '',
    sponsor: { name: '' },
    ...special,
  }
  expect(mount(CaseItem, { props: { item } }).text().replace(/\s+/g, ' ')).toBe(`王 (0001)${text}`)
})
