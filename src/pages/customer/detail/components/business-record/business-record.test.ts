import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { startPages } from '@/components/testing'
import { GlobalEvents } from '@/configs/events'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import type { ConsumeRecord, ConsumeStat } from '@/models/customer/business'
import type { PermissionCode } from '@/models/rights'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { useUserStore } from '@/store/user'
import BusinessRecord from './business-record.vue'

const record = (values: Partial<ConsumeRecord> = {}): ConsumeRecord => ({
  id: '1',
  type: 3,
  billStatus: 1,
  receiptStatus: 3,
  billTime: '2026-02-09',
  showCode: 'XS1',
  items: [],
  totalCount: 1,
  totalAmount: 10,
  ...values,
})
const blank = { render: () => null }
const lists = [
  'pages/reserve/list',
  'pages/sell/list/list',
  'pages/find-goods/list/list',
  'pages/good/list/list',
  'pages/customer/out-system/list',
]
const details = [
  'pages/reserve/reserve-particulars/reserve-particulars',
  'pages/find-goods/detail/detail',
  'pages/sell/detail/detail',
  'pages/authenticate/detail/detail',
  'pages/curing/detail',
  'pages/good/detail/detail',
]

async function open({
  total = 1,
  rows = Array.from({ length: total }, (_, at) => record({ id: String(at), showCode: `XS${at}` })),
  stats = [] as ConsumeStat[],
  rights = [] as PermissionCode[],
} = {}) {
  vi.restoreAllMocks()
  useUserStore().permission.powerList = rights
  const count = vi.spyOn(customerService, 'getCustomerConsume').mockResolvedValue(ok({ records: stats }))
  const ask = vi.spyOn(customerService, 'getCustomerConsumeRecord').mockImplementation(async (data) => {
    const { pageIndex } = data as { pageIndex: number }
    return ok({ list: rows.slice((pageIndex - 1) * 20, pageIndex * 20), total: rows.length })
  })
  vi.spyOn(customerService, 'getCustomerConsignRecord').mockResolvedValue(
    ok({
      list: [
        {
          id: '5',
          type: '2',
          billTime: '2026-02-08',
          items: [{ product: { id: '77', name: '包' }, price: 5, count: 1 }],
        },
      ],
      total: 1,
    }),
  )
  const tab = ref<InstanceType<typeof BusinessRecord>>()
  const page = { render: () => h(BusinessRecord, { ref: tab, customerId: '9', customerName: '王' }) }
  const shell = await startPages({
    home: page,
    ...Object.fromEntries([...lists, ...details].map((path) => [path, blank])),
  })
  const view = document.querySelector<HTMLElement>('.business-record')!
  await vi.waitUntil(() => view.querySelector('article') ?? !rows.length)
  const shown = () => view.querySelectorAll('article').length
  const tap = async (text: string) => {
    await new Promise((done) => setTimeout(done, 2)) // Vue passes over events of the millisecond in which a listener was added
    ;[...view.querySelectorAll<HTMLElement>('.name, [role=radio], h3')]
      .find((one) => one.textContent.trim() === text)!
      .click()
  }
  return { shell, view, shown, tap, ask, count, loadMore: () => tab.value!.loadMore() }
}

test('loads page after page until all are there, and begins anew when something has changed', async () => {
  const { view, shown, tap, ask, count, loadMore } = await open({ total: 45 })
  vi.spyOn(console, 'error').mockReturnValueOnce()
  ask.mockRejectedValueOnce(new Error('offline'))
  loadMore()
  loadMore()
  const again = await vi.waitUntil(() =>
    [...view.querySelectorAll('button')].find(({ textContent }) => textContent === '加载失败，点击重试'),
  )
  loadMore() // the page scrolls on: only the user asks again
  expect([shown(), ask.mock.calls.length]).toEqual([20, 2])
  again.click()
  await vi.waitUntil(() => shown() === 40)
  expect(view.textContent).toContain('加载中')
  loadMore()
  await vi.waitUntil(() => shown() === 45)
  expect(view.textContent).not.toContain('加载中')
  loadMore()
  expect(ask).toHaveBeenCalledTimes(4)

  dispatchRefreshEvent(['salePage', 'customerPage'])
  await vi.waitUntil(() => shown() === 20)
  expect([ask, count].map(({ mock }) => mock.calls.length)).toEqual([5, 2])
  await tap('回收/寄卖')
  await vi.waitUntil(() => shown() > 0 && view.textContent.includes('供货统计'))
  expect(count).toHaveBeenLastCalledWith({ id: '9', type: 2 })
})

test('shows amounts with their units, none as "-", hidden ones as they come', async () => {
  const { view } = await open({
    stats: [
      { type: 3, amount: '5.80/万', count: '2/单' },
      { type: 1, amount: '***/元', count: '0/单' },
      { type: 6, amount: '暂无/元', count: '' },
    ],
  })
  await vi.waitUntil(() => view.textContent.includes('5.8'))
  expect([...view.querySelectorAll('.figure')].map(({ textContent }) => textContent)).toEqual([
    '预订***元-单',
    '订单5.8万2单',
    '找货--',
    '鉴定--',
    '养护--',
    '系统外消费-元-',
  ])
})

const customerId = [{ customerId: '9', name: '王' }]
test.each([
  [
    '预订',
    'sale_booked',
    'pages/reserve/list',
    { defaultQuery: { customerId }, defaultFormatedQuery: { customerId: ['9'] } },
  ],
  [
    '订单',
    'sale_order',
    'pages/sell/list/list',
    { defaultQuery: { customerId, sellTimeRange: [] }, defaultFormatedQuery: { customerId: ['9'], sellTimeRange: {} } },
  ],
  [
    '寄卖',
    'products_manage',
    'pages/good/list/list',
    {
      defaultQuery: { provider: customerId, source: ['3', '4'] },
      defaultFormatedQuery: { provider: ['9'], source: ['3', '4'] },
    },
  ],
  ['系统外消费', undefined, 'pages/customer/out-system/list', { customerId: '9' }],
] as const)('a tap on "%s" with the right %s opens %s', async (name, right, path, query) => {
  const { shell, tap, view } = await open({ rights: right && [right] })
  if (name === '寄卖') {
    await tap('回收/寄卖')
    await vi.waitUntil(() => view.textContent.includes('供货统计'))
  }
  await tap(name)
  await vi.waitUntil(() => shell.top()!.route.path === path)
  expect(shell.top()!.query).toEqual(query)
})

test('who may not see the orders is told so', async () => {
  const { shell, tap } = await open({ rights: ['sale_booked'] })
  const told = new Promise((done) => bus.on(GlobalEvents.SHOW_TOAST, done))
  await tap('订单')
  expect(await told).toMatchObject({ message: '暂无权限，请联系管理员' })
  expect(shell.top()!.route.path).toBe('home')
})

test.each([
  [{ type: 1, billStatus: 2, receiptStatus: 0 }, '预订单开单中收款作废', details[0]],
  [{ type: 2, billStatus: 4, receiptStatus: 1 }, '定金找货已取消未收款', details[1]],
  [{ type: 3, billStatus: 3, receiptStatus: 2 }, '销售单已取消已收款', details[2]],
  [{ type: 4, billStatus: 1, receiptStatus: 3 }, '鉴定单', details[3]],
  [{ type: 5, billStatus: 1, receiptStatus: 5 }, '养护单', details[4]],
])('a record of %o reads "%s" and opens its document', async (values, text, path) => {
  const { shell, view } = await open({ rows: [record(values)] })
  const head = view.querySelector('article > header')!
  expect(head.textContent).toBe(`${text}2026-02-09`)
  ;(head as HTMLElement).click()
  await vi.waitUntil(() => shell.top()!.route.path === path)
  expect(shell.top()!.query).toEqual({ id: '1' })
})
