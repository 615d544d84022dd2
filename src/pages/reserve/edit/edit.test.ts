import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { tap } from '@/components/testing'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import { newLine } from '@/models/collection'
import type { GoodListItem } from '@/models/good/list'
import type { SaleOrder } from '@/models/order/record'
import type { BookedOrder, EditedBooking, NewBooking } from '@/models/reservation'
import { edits } from '@/services/changes'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { bus, type Query } from '@/shell'
import { useUserStore } from '@/store/user'
import type { ApiResponse } from '@/utils/request/types'
import Edit from './edit.vue'

const customer = { id: 'c1', name: '张婉', codeName: '0001', customerGrade: '金卡', points: 50 }
const collected = { id: 'r1', accounts: [], imgList: [], totalCollectionAmount: 80, walletAmount: 80 }
const product = {
  productInfo: {
    id: '1',
    showCode: '60101',
    name: 'Kelly',
    imageUrl: '',
    source: { name: '' },
    shop: { name: '' },
    warehouse: { name: '' },
  },
  count: 2,
  estimatePrice: 900,
  sellPrice: 1000,
  depositPrice: 100,
}
const collection = 'pages/picker-pages/collection-detail-merchants'

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'warn').mockReturnValue()
  Object.assign(useUserStore().userInfo, { userId: 'anna', userName: '安娜' })
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockResolvedValue(
    ok({ list: [{ id: '1', name: '门店', option: [{ id: '101', name: '老客' }] }] }),
  )
  vi.spyOn(orgService, 'getShopsByUserId').mockImplementation(async ({ userId }) =>
    ok(userId === 'bo' ? [] : [{ shopId: 's1', shopName: '静安店' }]),
  )
  vi.spyOn(orderService, 'getOrderInfo').mockResolvedValue(
    ok({
      customer: { id: 'c1', name: '王芳', shopCode: '0001' },
      saleChannel2Id: '101',
      shopId: { id: 's9' },
      mainSeller: { id: 'anna', name: '安娜' },
      products: [product],
      receiptInfo: collected,
    } as unknown as EditedBooking),
  )
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
    ok({
      id: 'b1',
      showCode: 'YD1',
      orderStatus: 1,
      customer,
      mainSeller: { id: 'anna', name: '安娜' },
      shop: { id: 's9', name: '旧店' },
      details: [],
    } as Partial<BookedOrder> as BookedOrder),
  )
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ products: [] } as unknown as SaleOrder))
})

const open = (query: string | Query) =>
  openForm(Edit, query, {
    asks: [
      'pages/picker-pages/customer-order',
      'pages/picker-pages/employee',
      'pages/picker-pages/good-batch-picker',
      collection,
    ],
    next: ['pages/reserve/edit/success', 'pages/reserve/edit/success-gathering'],
  })
const field = (hint: string, at = 0) => document.querySelectorAll<HTMLInputElement>(`input[placeholder=${hint}]`)[at]!
/** A new reservation of one item in three pieces, ready to be saved. */
async function fill(sellPrice = '1000') {
  const shell = await open('from=home')
  answers['pages/picker-pages/good-batch-picker'] = [
    { id: '1', name: 'Kelly', showCode: '1', sellPrice, sellShowPrice: sellPrice, productCount: 3 } as GoodListItem,
  ]
  await tap('搜索添加')
  await vi.waitFor(() => type(field('定金'), '100.5'))
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c1', name: '张婉(0001)' })
  row('销售途径')!.querySelector<HTMLElement>('.picker-layout')!.click()
  await flushPromises()
  ;[...document.querySelectorAll<HTMLElement>('button, [role=option], li')]
    .find(({ textContent }) => textContent.trim() === '门店-老客')!
    .click()
  await flushPromises()
  return shell
}

const created = { id: 'b1', showCode: 'YD1' }
/** Lets the server answer new reservations. */
function answerNew(answer: () => Promise<ApiResponse<typeof created>> = async () => ok(created)) {
  const send = vi.fn((_: NewBooking) => answer())
  vi.spyOn(orderService, 'serverOrder').mockImplementation(send)
  return send
}

test("more pieces than there are aren't reserved, nor fewer without a word", async () => {
  const send = answerNew()
  const shell = await fill()
  type(field('数量'), '5')
  await tap('确认预订')
  expect(send).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('最多可预订3件')]))
  await userEvent.click(field('数量'))
  await userEvent.keyboard('2') // replaces the 1
  await tap('确认预订')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        customerId: 'c1',
        mainSellerId: 'anna',
        shopId: 's1',
        saleChannel1Id: '1',
        saleChannel2Id: '101',
        depositAmount: 201,
        estimateAmount: 2000,
        products: [{ id: '1', count: 2, depositPrice: 100.5, estimatePrice: 1000, sellPrice: 1000 }],
      }),
    ),
  )
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/reserve/edit/success'))
})

test.each(['***', '0'])('a price that is hidden or missing (%s) can be agreed on in the form', async (sellPrice) => {
  const send = answerNew()
  await fill(sellPrice)
  await tap('确认预订')
  expect(document.body.textContent).toContain('请填写预计成交价')
  type(field('预计成交价'), '900')
  await tap('确认预订')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ products: [expect.objectContaining({ estimatePrice: 900 })] }),
    ),
  )
})

test('the form leads to the goods that lack what its message names', async () => {
  await open('from=home')
  answers['pages/picker-pages/good-batch-picker'] = ['', '500'].map(
    (sellPrice, at) =>
      ({ id: `${at}`, name: `商品${at}`, showCode: '', sellPrice, sellShowPrice: sellPrice }) as GoodListItem,
  )
  await tap('搜索添加')
  await vi.waitFor(() => type(field('定金'), '100'))
  const told = () => [...document.querySelectorAll('.form-good [role=alert]')].map(({ textContent }) => textContent)
  await tap('确认预订')
  await vi.waitFor(() => expect(told()).toEqual(['请填写定金']))
  type(field('定金', 1), '100')
  await tap('确认预订')
  await vi.waitFor(() => expect(told()).toEqual(['请填写预计成交价']))
})

test('an item is reserved at its present price, though the page that handed it over showed an earlier one', async () => {
  const item = { id: '1', name: 'Kelly', showCode: '1', sellPrice: '3500', productCount: 1 } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [item], total: 1 }))
  const product = { id: '1', name: 'Kelly', sellPrice: '3000', imgUrl: '', showCode: '', shopName: '', wareHouse: '' }
  await open({ product: { ...product, count: '1' } })
  const text = () => document.body.textContent
  await vi.waitFor(() => expect(text()).toMatch(/¥\s*3500\s*\/预计成交/))
  expect(goodService.getGoodListNew).toHaveBeenCalledOnce()

  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'))
  item.sellPrice = '3600'
  comeBack()
  await vi.waitFor(() => expect(text()).toMatch(/¥\s*3600\s*\/预计成交/))
  await pick('收款明细', collection, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '500' }],
    totalCollectionAmount: 500,
  })
  Object.assign(item, { sellPrice: '3900', status: 4 })
  comeBack()
  await vi.waitFor(() => expect(text()).toContain('「Kelly」商品未上架，暂时不能预订'))
  expect(text(), 'the customer has paid a deposit for this price').toMatch(/¥\s*3600\s*\/预计成交/)
})

test("another customer doesn't pay from the former one's wallet, and a changed deposit is asked about", async () => {
  const send = answerNew(async () => ({ code: 500, msg: '', data: null }))
  await fill()
  await pick('收款明细', collection, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '50.5' }],
    imgList: [],
    totalCollectionAmount: 100.5,
    walletAmount: 50,
  })
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)' })
  expect(asked).toEqual([expect.stringContaining('钱包抵扣已移除')])
  expect(row('收款明细')!.textContent).toContain('¥ 50.5')
  answers['pages/modal/confirm'] = 'cancel'
  await tap('确认预订')
  await vi.waitFor(() => expect(asked[1]).toContain('收款明细金额与应收款项金额不相等'))
  type(field('定金'), '50.5')
  await tap('确认预订')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        customerId: 'c2',
        receiptInfo: expect.objectContaining({ walletAmount: 0, receivable: '50.5' }),
      }),
    ),
  )
  expect(asked).toHaveLength(2)
})

test.each([
  ['a colleague has chosen another customer meanwhile', { customer: { id: 'c2', name: '李思', shopCode: '0002' } }, 80],
  ['a colleague has just booked more from the former wallet', { receiptInfo: { ...collected, walletAmount: 95 } }, 0],
])("nobody's wallet pays for somebody else: %s", async (_, change, walletAmount) => {
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  const { data } = await orderService.getOrderInfo({ id: 'b1' })
  const stored = {
    ...data!,
    customer: { id: 'c1', name: customer.name, shopCode: customer.codeName },
    receiptInfo: { ...collected, walletAmount: 0, totalCollectionAmount: 0 },
  }
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok(stored))
  await open('id=b1&type=1')
  await vi.waitFor(() => expect(field('定金')).toBeTruthy())
  if (walletAmount)
    await pick('收款明细', collection, { accounts: [], imgList: [], totalCollectionAmount: 80, walletAmount })
  else await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)' })
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...stored, ...change }))
  await tap('修改预订')
  const lost = walletAmount ? '您填写的以下收款没有计入：\n钱包抵扣 ¥80\n' : ''
  await vi.waitFor(() => expect(asked.at(-1)).toBe(`${lost}收款明细已有更新，请核对后再保存`))
  expect(send).not.toHaveBeenCalled()
  await flushPromises()
  await tap('修改预订')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(
      expect.objectContaining({
        customer: expect.objectContaining({ id: 'c2' }),
        receiptInfo: expect.objectContaining({ walletAmount: 0 }),
      }),
      expect.anything(),
    ),
  )
})

test('who gives a reservation to another customer hears of the deposit that the former one has paid', async () => {
  const { data } = await orderService.getOrderInfo({ id: 'b1' })
  const accounts = [{ ...newLine(), accountId: 'a', amount: '50.5', colSetAccId: 7, settlementStatus: 2 }]
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...data!, receiptInfo: { ...collected, accounts } }))
  await open('id=b1&type=1')
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)' })
  expect(asked).toEqual([expect.stringMatching(/钱包抵扣已移除[^]*已收的¥50.5仍计入本单/)])
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c1', name: '王芳(0001)' })
  expect(asked).toHaveLength(1)
})

test('a deposit that a colleague has collected, too, is asked about although there was none before', async () => {
  const { data } = await orderService.getOrderInfo({ id: 'b1' })
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...data!, receiptInfo: undefined }))
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  await open('id=b1&type=1')
  const paid = (accountId: string) => ({
    accounts: [{ ...newLine(), accountId, amount: '200' }],
    imgList: [],
    totalCollectionAmount: 200,
    walletAmount: 0,
  })
  await pick('收款明细', collection, paid('a'))
  const { accounts, ...receipt } = paid('b')
  const receiptInfo = { ...receipt, accounts: [{ ...accounts[0]!, colSetAccId: 7, settlementStatus: 2 }] }
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...data!, receiptInfo }))
  await tap('修改预订')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('收款明细已有更新'))
  await flushPromises()
  answers['pages/modal/confirm'] = 'cancel'
  await tap('修改预订')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('收款明细金额与应收款项金额不相等'))
  expect(send).not.toHaveBeenCalled()
})

test.each([
  ['the same customer', 'getReserveDetail', undefined],
  ['another customer', 'getOrderInfo', { id: 'c2', name: '李思(0002)' }],
] as const)(
  'an edited reservation keeps its shop, whatever comes last, and tells its row what it can: %s',
  async (_, last, other) => {
    const answer = await orderService[last]({ id: 'b1' })
    vi.mocked(orderService[last]).mockImplementation(
      (() => new Promise((resolve) => setTimeout(resolve, 50, answer))) as never,
    )
    const send = vi.fn().mockResolvedValue(ok(null))
    vi.spyOn(orderService, 'serverEditOrder').mockImplementation(edits('reservation', send))
    const announced = vi.spyOn(bus, 'emit')
    await open('id=b1&type=1')
    await vi.waitFor(() => expect(field('定金')).toBeTruthy())
    expect(document.body.textContent).not.toContain('搜索添加')
    if (other) await pick('客户', 'pages/picker-pages/customer-order', other)
    type(field('定金'), '150')
    await tap('修改预订')
    await vi.waitFor(() =>
      expect(send).toHaveBeenCalledWith(
        expect.objectContaining({
          id: 'b1',
          shopId: 's9',
          customer: expect.objectContaining({ id: other ? 'c2' : 'c1' }),
          estimateAmount: 1800,
          receiptInfo: expect.objectContaining({ id: 'r1', walletAmount: other ? 0 : 80 }),
        }),
      ),
    )
    expect(asked.at(-1)).toContain('收款明细金额与应收款项金额不相等')
    await vi.waitFor(() =>
      expect(announced).toHaveBeenCalledWith(
        'REFRESH_EVENT',
        expect.arrayContaining(['reservationPage', 'reservation']),
        other ? undefined : expect.objectContaining({ id: 'b1', depositAmount: 300, subSellersCount: 0 }),
        expect.anything(),
      ),
    )
  },
)

test('a deposit whose item is sold while it is being changed is as it was, and the rest can be saved', async () => {
  const watch = { ...product, productInfo: { ...product.productInfo, id: '2', name: 'Tank' } }
  const [booking, detail] = await Promise.all([
    orderService.getOrderInfo({ id: 'b1' }),
    orderService.getReserveDetail({ id: 'b1' }),
  ])
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...booking.data!, products: [product, watch] }))
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  await open('id=b1&type=1')
  type(field('定金'), '150')
  type(field('定金', 1), '70')
  const details = [
    { products: [{ ...watch, billingStatus: 1 }] },
    { id: 'XS1', products: [{ ...product, billingStatus: 2 }] },
  ]
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...detail.data!, orderStatus: 2, details }))
  await tap('修改预订')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('已恢复原值：\nKelly 定金：100\n请核对后再保存'))
  expect(send).not.toHaveBeenCalled()
  await flushPromises()
  await tap('修改预订')
  await vi.waitFor(() =>
    expect(send.mock.calls[0]?.[0].products).toMatchObject([
      { id: '1', depositPrice: 100 },
      { id: '2', depositPrice: 70 },
    ]),
  )
})

test('a deposit that is paid while it is being edited stays as it was paid', async () => {
  const { data } = await orderService.getReserveDetail({ id: 'b1' })
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  await open('id=b1&type=1')
  type(field('定金'), '150')
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)' })
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...data!, receiptStatus: 2 }))
  await tap('修改预订')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('已恢复原值：\n客户：王芳(0001)\nKelly 定金：100'))
  await flushPromises()
  await tap('修改预订')
  await vi.waitFor(() =>
    expect(send.mock.calls[0]?.[0]).toMatchObject({
      customer: { id: 'c1' },
      depositAmount: 200,
      receiptInfo: { walletAmount: 80 },
    }),
  )
})

test.each([
  ['has only looked at', {}, false],
  ['has raised', { accounts: [{ ...newLine(), accountId: 'a', amount: '320' }] }, true],
  ['has added a voucher to', { imgList: ['/static/images/no-pic.png'] }, true],
])('leaving the form, who %s what was collected is asked if there is anything to lose', async (_, entered, asks) => {
  const { data } = await orderService.getOrderInfo({ id: 'b1' })
  const receiptInfo = { ...collected, walletAmount: 0 }
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...data!, receiptInfo }))
  await open('id=b1&type=1')
  // The page where it is entered answers null for a wallet that isn't used.
  await pick('收款明细', collection, { ...receiptInfo, walletAmount: null, ...entered })
  document.querySelector<HTMLElement>('[data-path=edit] [aria-label=返回]')!.click()
  await flushPromises()
  expect(!!document.querySelector('[role=alertdialog]')).toBe(asks)
})

test('after a sale the order says what deposit is due, and keeps its customer', async () => {
  const [booking, detail] = await Promise.all([
    orderService.getOrderInfo({ id: 'b1' }),
    orderService.getReserveDetail({ id: 'b1' }),
  ])
  const receiptInfo = { ...collected, walletAmount: 0, totalCollectionAmount: 0, receivable: 300 } // one more piece is sold
  vi.mocked(orderService.getOrderInfo).mockResolvedValue(ok({ ...booking.data!, receiptInfo }))
  const details = [
    { products: [{ ...product, billingStatus: 1 }] },
    { id: 'XS1', products: [{ ...product, count: 1, billingStatus: 2 }] },
  ]
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(
    ok({ ...detail.data!, orderStatus: 2, receiptStatus: 5, details }),
  )
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  await open('id=b1&type=1')
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)' })
  type(field('定金'), '110')
  await pick('收款明细', collection, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '320' }],
    imgList: [],
    totalCollectionAmount: 320,
    walletAmount: 0,
  })
  await tap('修改预订')
  await vi.waitFor(() => expect(send.mock.calls[0]?.[0]).toMatchObject({ customer: { id: 'c1' }, depositAmount: 220 }))
  expect(asked).toEqual([])
})

test('who changes a deposit hears that it was collected with a sale meanwhile', async () => {
  const { data } = await orderService.getReserveDetail({ id: 'b1' })
  const details = [{ products: [{ ...product, billingStatus: 1 }] }, { id: 'XS1', products: [product] }]
  const receivablesInfo = { receivable: 200, accounts: [] }
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...data!, receivablesInfo, details } as BookedOrder))
  const paid = (amount: number) =>
    ok({
      id: 'XS1',
      products: [],
      receivablesInfo: { receivable: 900, accounts: [{ amount }] },
    } as unknown as SaleOrder)
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(paid(900))
  const send = vi.spyOn(orderService, 'serverEditOrder').mockResolvedValue(ok(null))
  await open('id=b1&type=1')
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(paid(1100))
  await tap('修改预订')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('客户已多付¥200')]))
  expect(send).not.toHaveBeenCalled()
  await tap('修改预订')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
})

test('a seller without a shop is named, since no row could say so', async () => {
  const send = vi.spyOn(orderService, 'serverEditOrder')
  await open('id=b1&type=1')
  await pick('主销售员', 'pages/picker-pages/employee', { id: 'bo', name: '阿波' })
  await tap('修改预订')
  await vi.waitFor(() => expect(document.body.textContent).toContain('主销售员没有所属门店'))
  expect(send).not.toHaveBeenCalled()
})

test('nobody is the main seller of a reservation and an assistant at once', async () => {
  await open('from=home')
  await pick('辅助销售员', 'pages/picker-pages/employee', [
    { id: 'anna', name: '安娜' },
    { id: 'bo', name: '阿波' },
  ])
  expect(row('辅助销售员')!.querySelector('.picker-layout')!.textContent).toBe('阿波')
  expect(document.body.textContent).toContain('主、辅销售员不可为同一人')
})
