import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tap, tapIn } from '@/components/testing'
import { printDocument } from '@/device/document-printer'
import type { AfterSales } from '@/models/after-sale'
import type { SaleOrder } from '@/models/order/record'
import type { PermissionCode } from '@/models/rights'
import type { BookedOrder } from '@/models/reservation'
import SimplePicker from '@/pages/modal/simple-picker.vue'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { printService } from '@/services/print'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'

vi.mock('@/device/document-printer', () => ({ printDocument: vi.fn() }))
vi.mock('@/utils/guidance', () => ({ openGuidance: vi.fn() })) // it would lie over the page

const blank = { render: () => null }
const named = { id: '1', name: '王' }
const item = (sellStatus: number) => ({
  productInfo: {
    id: '7',
    showCode: '60000007',
    name: 'Kelly 28',
    imageUrl: '',
    source: named,
    shop: named,
    warehouse: named,
  },
  count: 1,
  dealPrice: 100,
  isBooked: 2,
  isMatched: 2,
  sellStatus,
})
/** Sold, paid and handed over. */
const sale = (special: Partial<SaleOrder>): SaleOrder => ({
  id: '5',
  showCode: 'XS5',
  orderStatus: 1,
  shipmentStatus: 1,
  receiptStatus: 2,
  editStatus: true,
  price: [],
  customer: { ...named, codeName: '0001' },
  saleChannel1: named,
  saleChannel2: named,
  refundStatus: 0,
  products: [item(3)],
  gifts: [],
  isUseScore: 2,
  usePoint: 0,
  getPoint: 0,
  pointDeductAmount: 0,
  subSellers: [],
  sellTime: '',
  memo: '',
  dealAmount: 100,
  realAmount: 100,
  depositAmount: 0,
  balanceAmount: 100,
  shop: named,
  isBookedOrder: 2,
  isDepositMatch: 2,
  afterSales: [],
  ...special,
})
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.trim())

beforeEach(() => void vi.restoreAllMocks())
async function open(special: Partial<SaleOrder>) {
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue({ code: 200, msg: '', data: sale(special) })
  const shell = await startPages({
    home: blank,
    detail: Detail,
    'pages/after-sale/exchange/edit': blank,
    'pages/amount-detail/amount-new-detail': blank,
    'pages/reserve/reserve-particulars/reserve-particulars': blank,
    'pages/modal/simple-picker': SimplePicker,
  })
  await shell.open('detail?id=5')
  await vi.waitUntil(() => document.querySelector('.card-stack'))
  return shell
}

const returned = { products: [item(1), item(2)] }
const exchanged = { realAmount: '***', afterSales: [{ id: '1', showCode: 'HH1', afterSalesType: 2 }] }
test.each<[string, Partial<SaleOrder>, string[], string[]]>([
  ['waits for its parcel', { shipmentStatus: 2 }, ['打印', '取消订单', '发货'], []],
  ['waits for money, too', { shipmentStatus: 2, receiptStatus: 5 }, ['编辑', '打印', '取消订单', '发货'], []],
  ['is paid and handed over', {}, ['打印', '售后'], ['退货', '换货', '仅退款']],
  [
    'was paid with its deposit',
    { receiptStatus: 3, isBookedOrder: 1 },
    ['编辑', '打印', '售后'],
    ['退货', '换货', '仅退款'],
  ],
  ['was free', { realAmount: 0 }, ['打印', '售后'], ['退货', '换货', '仅退款']],
  ['was handed over unpaid', { receiptStatus: 1 }, ['编辑', '打印', '售后'], ['退货', '换货']],
  ['has come back', { ...returned, orderStatus: 2 }, ['打印', '售后'], ['仅退款']],
  ['has come back, and nothing is left to refund', { ...returned, orderStatus: 2, realAmount: 0 }, [], []],
  ['has come back, with hidden sums', { ...returned, orderStatus: 2, realAmount: '***' }, [], []],
  ['was exchanged, with hidden sums', { ...returned, orderStatus: 2, ...exchanged }, ['打印', '售后'], ['仅退款']],
  ['is cancelled', { orderStatus: 3, shipmentStatus: 2 }, [], []],
])('what can be done with an order that %s', async (_, special, buttons, choices) => {
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok({ id: '1' } as AfterSales))
  await open(special)
  expect(texts('.vnx-bottom-inset button')).toEqual(buttons)
  if (!choices.length) return
  await tap('售后')
  await vi.waitFor(() => expect(texts('[role=option] p').map((text) => text.split('(')[0])).toEqual(choices))
})

test('an after-sale starts from the order with the right to it, and a second refund does not', async () => {
  const shell = await open({ afterSales: [{ id: '1', showCode: 'TK1', afterSalesType: 3 }] })
  const choose = async (name: string) => (await tap('售后'), await tapIn('[role=option]', name))
  await choose('换货')
  await vi.waitFor(() => expect(document.body.textContent).toContain('暂无权限，请联系管理员'))
  useUserStore().permission.powerList = ['sale_aftermarket']
  await choose('仅退款')
  await vi.waitFor(() => expect(document.body.textContent).toContain('该订单已有退款操作'))
  await choose('换货')
  await vi.waitFor(() => expect(shell.top()!.url).toBe('pages/after-sale/exchange/edit?orderId=5'))
})

test.each<[PermissionCode[], string]>([
  [[], 'detail'],
  [['receipt_bill_zhaoshang'], 'pages/amount-detail/amount-new-detail'],
])('a hidden sum is not told by its collection, which only who collects may open: %j', async (rights, path) => {
  useUserStore().permission.powerList = rights
  const shell = await open({
    realAmount: '***',
    receivablesInfo: { receivable: 100, totalCollectionAmount: 100, accounts: [], imgList: [] },
  })
  expect(document.body.textContent).toMatch(/应收金额¥\*\*\*实收金额¥\*\*\*已收/)
  await tapIn('.row', '实收金额')
  await new Promise((done) => setTimeout(done, 100))
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(path))
})

test.each([
  ['a bag has', [item(1), item(3)], 1],
  ['all goods have', [item(1), item(2)], 0],
])('the collection can be changed until all goods have come back: %s', async (_, products, status) => {
  const shell = await open({ orderStatus: 2, receiptStatus: 5, products })
  await tapIn('.row', '实收金额')
  await vi.waitFor(() => expect(shell.top()!.query).toMatchObject({ status, vnxBusType: 'order' }))
})

test('the price of one piece comes with their number', async () => {
  await open({ products: [{ ...item(3), count: 3 }, item(3)] })
  expect(texts('.order-good .price')).toEqual([expect.stringContaining('x3'), expect.not.stringContaining('x')])
})

test.each([
  ['is named', 100, ['换货差额¥100.5未收', '换货差额¥100.5未收']],
  ['may have been paid in part with the order, which counts once', 150, ['换货差额¥50.5未收', '换货差额¥100.5未收']],
  ['may have been paid with the order', 301, []],
])('what exchanges of its goods still cost %s', async (_, amount, rows) => {
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockImplementation(async ({ id }) =>
    ok({ id, afterSalesAmount: 100.5, receiptInfo: { receivable: 100.5 } } as AfterSales),
  )
  await open({
    afterSales: ['8', '9'].map((id) => ({ id, showCode: `SH${id}`, afterSalesType: 2 })),
    receivablesInfo: { receivable: 100, accounts: [{ colType: 1, amount }] },
  })
  await vi.waitFor(() => expect(afterSaleService.getAfterSaleDetail).toHaveBeenCalled())
  await flushPromises()
  expect(texts('.row').filter((text) => text.startsWith('换货差额'))).toEqual(rows)
})

test.each([
  ['who sees the amounts', {}, '定金¥800未收'],
  ['who sees none', { depositAmount: '***', realAmount: '***' }, '定金¥***未收'],
])('a paid order tells %s what is missing of its deposit, and where it is collected', async (_, hidden, row) => {
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
    ok({
      receivablesInfo: { receivable: 1000, accounts: [{ colType: 1, amount: 200 }] },
      details: [{ id: '5', products: [] as object[] }],
    } as BookedOrder),
  )
  const shell = await open({
    isBookedOrder: 1,
    bookedOrder: { id: 'b1', showCode: 'YD1' },
    depositAmount: 1000,
    products: [{ ...item(3), isPayDeposit: 5, depositPrice: 1000 }],
    ...hidden,
  })
  await vi.waitFor(() => expect(texts('.row')).toContain(row))
  await tapIn('.row', '定金')
  await vi.waitFor(() => expect(shell.top()!.url).toBe('pages/reserve/reserve-particulars/reserve-particulars?id=b1'))
})

test('an exchange that failed to load is not taken for a paid one', async () => {
  const load = vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockRejectedValue(new Error('no reception'))
  vi.spyOn(console, 'error').mockReturnValue()
  await open({ afterSales: [{ id: '8', showCode: 'SH8', afterSalesType: 2 }] })
  await vi.waitFor(() => expect(texts('.row')).toContain('换货差额加载失败，点击重试'))
  load.mockResolvedValue(ok({ id: '8', afterSalesAmount: 100.5, receiptInfo: { receivable: 100.5 } } as AfterSales))
  await tapIn('.row', '换货差额')
  await vi.waitFor(() => expect(texts('.row')).toContain('换货差额¥100.5未收'))
})

test("an order is printed as the chosen template shows it, and a phone that can't print says so", async () => {
  vi.spyOn(printService, 'loadsalePrintList')
    .mockResolvedValueOnce({ code: 500, msg: '', data: null })
    .mockResolvedValueOnce({ code: 200, msg: '', data: { list: [] } })
    .mockResolvedValue({
      code: 200,
      msg: '',
      data: { list: [{ id: '1', name: '销售单', templateStatus: 1, logo: '', footer: '' }] },
    })
  vi.spyOn(orderService, 'createPDF').mockResolvedValue({ code: 200, msg: '', data: '/order.pdf' })
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(printDocument).mockRejectedValueOnce({ code: 'UNIMPLEMENTED' })
  await open({})
  await tap('打印', '打印')
  await vi.waitFor(() => expect(document.body.textContent).toContain('请创建相应模版后打印'))
  for (const prints of [1, 2]) {
    await tap('打印', '销售单')
    await vi.waitFor(() => expect(printDocument).toHaveBeenCalledTimes(prints))
    if (prints === 1) await vi.waitFor(() => expect(document.body.textContent).toContain('当前设备不支持打印'))
  }
  expect(printDocument).toHaveBeenLastCalledWith('/order.pdf')
  expect(orderService.createPDF).toHaveBeenLastCalledWith({ orderId: '5', id: '1' })
  expect(printService.loadsalePrintList).toHaveBeenCalledTimes(3)
})
