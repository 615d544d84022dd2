import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { GuidanceTypes } from '@/configs/guidance-types'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { tap } from '@/components/testing'
import { storage } from '@/device/storage'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import { type CollectionLine, newLine } from '@/models/collection'
import type { CustomerCard } from '@/models/customer/record'
import type { GoodListItem } from '@/models/good/list'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrder } from '@/models/order/record'
import type { BookedOrder, BookedProduct } from '@/models/reservation'
import type { DepositMatch } from '@/models/sourcing'
import { changes } from '@/services/changes'
import { creates } from '@/services/creates'
import { customerService } from '@/services/customer'
import { customerOperateService } from '@/services/customer-operate'
import { fenService } from '@/services/fen'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { type Query, bus } from '@/shell'
import { useUserStore } from '@/store/user'
import { RequestFailure } from '@/utils/request/transport'
import type { ApiResponse } from '@/utils/request/types'
import Edit from './edit.vue'

const good = (id: string) => ({
  id,
  showCode: `6010${id}`,
  name: `Kelly ${id}`,
  imageUrl: '',
  source: { name: '客户寄卖' },
  shop: { name: '静安店' },
  warehouse: { name: '静安仓' },
})
const product = (id: string): BookedProduct => ({
  productInfo: good(id),
  count: 1,
  estimatePrice: 1000,
  depositPrice: 100,
  billingStatus: 1,
})
const customer = { id: 'c1', name: '张婉', codeName: '0001', customerGrade: '金卡', points: 5000 }
const reservation = (...ids: string[]) =>
  ({
    receiptStatus: 2,
    customer,
    mainSeller: { id: 'anna', name: '安娜' },
    subSellers: [],
    saleChannel2: { id: '101', name: '' },
    shop: { id: 's1', name: '静安店' },
    details: [{ id: 'o0', products: [product('9')] }, { products: ids.map(product) }], // the first part was billed before
  }) as Partial<BookedOrder> as BookedOrder
const order = {
  id: 'o1',
  showCode: 'XS1',
  customer,
  products: [],
  receivablesInfo: { accounts: [], imgList: [], totalCollectionAmount: 0 },
  saleChannel2: { id: '101', name: '' },
  mainSeller: { id: 'anna', name: '安娜' },
  subSellers: [],
  shop: { id: 's9', name: '旧店' },
  sellTime: '2026/12/1 10:00:00',
  memo: '',
  orderStatus: 1,
  receiptStatus: 1,
  shipmentStatus: 2,
  usePoint: 0,
  pointDeductAmount: 0,
} as Partial<SaleOrder> as SaleOrder
const shopsOf: Record<string, string[]> = { anna: ['s1', 's2'], bo: ['s2'], cai: ['s2', 's3'] }

function add() {
  const answer: ApiResponse<{ order: { id: string; showCode: string } }> = ok({ order: { id: 'o2', showCode: 'XS2' } })
  const send = vi.fn(async (_: SaleOrderPayload) => answer)
  vi.spyOn(orderService, 'addOrder').mockImplementation(creates('sale', send, { what: '销售单', look() {} }))
  return send
}
const noAnswer = new RequestFailure(-1, '')

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'warn').mockReturnValue()
  Object.assign(useUserStore().userInfo, { userId: 'anna', userName: '安娜' })
  useUserStore().permission.powerList = ['sale_order']
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockResolvedValue(
    ok({ list: [{ id: '1', name: '门店', option: [{ id: '101', name: '老客' }] }] }),
  )
  vi.spyOn(orgService, 'getShopsByUserId').mockImplementation(async ({ userId }) =>
    shopsOf[userId]
      ? ok(shopsOf[userId].map((shopId) => ({ shopId, shopName: shopId })))
      : { code: 500, msg: '员工不存在', data: null },
  )
  vi.spyOn(customerOperateService, 'getPointRule').mockResolvedValue(
    ok({ useScore: 1, useRule: { use: 100, deduct: 10, limit: 10 } }),
  )
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(ok(reservation('1', '2')))
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products: [sold] }))
})

const asks = [
  'pages/picker-pages/customer-order',
  'pages/picker-pages/employee',
  'pages/picker-pages/good-batch-picker',
  'pages/picker-pages/collection-detail-merchants',
  'pages/sell/edit/components/point-deduct-drawer-page',
  'pages/sell/edit/logistics',
]
const open = (query: string | Query) =>
  openForm(Edit, query, {
    asks,
    next: ['pages/sell/edit/success', 'pages/sell/edit/success-gathering', 'pages/sell/sale-channel/list'],
  })
const prices = () => [...document.querySelectorAll<HTMLInputElement>('.form-good input')]
const usePoints = () =>
  pick('积分抵现', 'pages/sell/edit/components/point-deduct-drawer-page', { deductAmount: 200, deductPoint: 2000 })
const collect = (amount: string, walletAmount = 0, colType: CollectionLine['colType'] = 1) =>
  pick('收款明细', 'pages/picker-pages/collection-detail-merchants', {
    accounts: [{ ...newLine(), accountId: 'a', amount, colType }],
    imgList: [],
    totalCollectionAmount: Number(amount) + walletAmount,
    walletAmount,
  })

test.each([
  ['bookId=B1', [], true, '请先编辑预订单收取，再开单'],
  ['bookId=B1', [], false, '请联系有权限的同事收取'],
  ['bookId=B1', ['receipt_bill_zhaoshang'], false, '请到预订单收取'],
  ['matchId=M1', [], true, '请先重新找货，编辑找货单收取，再开单'],
  ['matchId=M1', [], false, '请联系有权限的同事收取'],
] as const)(
  'who bills %s with the rights %j, and may change it: %j, reads how he can still collect the deposit',
  async (query, rights, editStatus, way) => {
    useUserStore().permission.powerList = [...rights]
    const unpaid = { ...reservation('1'), depositAmount: 100, orderStatus: 1, receiptStatus: 1, editStatus }
    vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(unpaid))
    vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(ok(unpaid as object as DepositMatch))
    await open(query)
    expect(document.body.textContent).toContain(`定金未收齐，订单合计不含未收部分，${way}`)
  },
)

test.each([
  ['nothing was billed before', reservation('1').details.slice(1), 900, true],
  ['another sale is paid', reservation('1').details, 0, true],
  ['another sale needs it', reservation('1').details, 900, false],
])('who bills a reservation is told what was paid too much for it: %s', async (_, details, receivable, told) => {
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(
    ok({ ...order, products: [sold], receivablesInfo: { receivable } }),
  )
  const receivablesInfo = { receivable: 100, accounts: [{ amount: 150.5, settlementStatus: 2 }] }
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(
    ok({ ...reservation('1'), receivablesInfo, details } as BookedOrder),
  )
  await open('bookId=B1')
  expect(document.body.textContent.includes('客户已多付¥50.5，收款时请扣除')).toBe(told)
})

test.each([
  ['is on its way to another shop', { status: 2 }, '商品在途，暂时不能开单'],
  ['was taken in there, but not put on the shelf', { status: 1 }, '商品未上架，暂时不能开单'],
  ['is being counted', { status: 3, checkStatus: 1 }, '盘点锁定中，暂时不能开单'],
  ['can be sold', { status: 3 }, undefined],
])('who bills a reservation whose bag %s knows it before he takes the money', async (_, state, told) => {
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(reservation('1')))
  const row = { id: '1', name: 'Kelly', isBooked: 1, ...state } as GoodListItem
  const list = vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [row], total: 1 }))
  await open('bookId=B1')
  await vi.waitFor(() => expect(list).toHaveBeenCalledWith(expect.objectContaining({ productId: ['1'] })))
  await flushPromises()
  await vi.waitFor(() => expect(/「Kelly」(.*?开单)/.exec(document.body.textContent)?.[1]).toBe(told))
})

test('an item that a colleague has just sold is named until it is taken out', async () => {
  const row = { id: '1', name: 'Kelly', status: 4, sellPrice: 900 } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [row], total: 1 }))
  const shown = { showCode: '601', imgUrl: '', shopName: '', wareHouse: '' }
  await open({ product: { ...shown, id: '1', name: 'Kelly', count: '1', productCount: 1, sellPrice: '900' } })
  await vi.waitFor(() => expect(document.body.textContent).toContain('「Kelly」商品已下架，暂时不能开单'))
  document.querySelector<HTMLElement>('[aria-label=移除Kelly]')!.click()
  await vi.waitFor(() => expect(document.body.textContent).not.toContain('暂时不能开单'))
})

test('of two reserved bags the one that is being counted is named until it is unticked, and the other one sold', async () => {
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(reservation('1', '2')))
  const row = { id: '1', name: 'Kelly 1', isBooked: 1, status: 3, checkStatus: 1 } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [row], total: 1 }))
  await open('bookId=B1')
  await vi.waitFor(() => expect(document.body.textContent).toContain('「Kelly 1」盘点锁定中，暂时不能开单'))
  document.querySelector<HTMLElement>('.form-good [role=checkbox]')!.click()
  await flushPromises()
  expect(document.body.textContent).not.toContain('暂时不能开单')
})

test('a reservation is billed with its balance, at the price that is still being typed', async () => {
  const send = add()
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...reservation('1', '2'), receiptStatus: 5 }))
  const shell = await open('bookId=B1')
  expect(document.querySelector('.form-good')!.textContent).toMatch(/¥100.*定金.*部分已收/)
  type(prices()[0]!, '-1 200.456') // the keys beside the digits
  await tap('确认开单')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        bookedOrderId: 'B1',
        customerId: 'c1',
        shopId: 's1',
        saleChannel1Id: '1',
        saleChannel2Id: '101',
        products: [
          { id: '1', dealPrice: '1200.46', count: '1' },
          { id: '2', dealPrice: '1000', count: '1' },
        ],
        receivables: '2000.46',
      }),
    ),
  )
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/sell/edit/success'))
  expect(shell.top()!.query.result).toEqual({ id: 'o2', showCode: 'XS2' })
})

test('a reservation of another shop is billed there, however late it has loaded', async () => {
  const send = add()
  Object.assign(useUserStore().userInfo, { userId: 'bo', userName: '波' })
  const reserved = { ...reservation('1'), mainSeller: { id: 'cai', name: '蔡' }, shop: { id: 's3', name: 's3' } }
  vi.mocked(orderService.getReserveDetail).mockImplementation(async () => {
    await flushPromises() // the user's own shops have come before
    return ok(reserved)
  })
  await open('bookId=B1')
  await vi.waitFor(() => expect(document.querySelector('.form-good')).toBeTruthy())
  await flushPromises()
  await tap('确认开单')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ shopId: 's3' })))
})

test.each(['bookId=B1', 'matchId=M1'])(
  'the sale of %s counts for the seller of that, whoever bills it',
  async (query) => {
    const seller = { id: 'bo', name: '阿波' }
    const document = { ...reservation('1'), seller, mainSeller: seller }
    vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(document))
    vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(ok(document as object as DepositMatch))
    await open(query)
    await vi.waitFor(() => expect(row('主销售员')!.textContent).toContain('阿波'))
  },
)

test('who bills a reservation without a seller has sold its goods', async () => {
  const send = add()
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(
    ok({ ...reservation('1'), mainSeller: { id: '', name: '' } }),
  )
  await open('bookId=B1')
  await tap('确认开单')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ mainSellerId: 'anna' })))
})

test.each([
  ['has neither id nor name', { id: '', name: '' }],
  ['was deleted', { id: 'gone', name: '苏' }],
])('a sale whose seller %s can be saved, in its own shop', async (_, mainSeller) => {
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  Object.assign(useUserStore().userInfo, { userId: 'bo', userName: '波' })
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products: [sold], mainSeller }))
  await open('id=o1')
  await tap('保存')
  await vi.waitFor(() => expect(send.mock.lastCall?.[0]).toMatchObject({ shopId: 's9' }))
})

test('a new shop without sales channels is led to where they are added, and keeps what was entered', async () => {
  const channels = vi.mocked(orderService.getSaleChannelPickerList)
  channels.mockResolvedValueOnce(ok({ list: [{ id: '1', name: '门店', option: [] }] }))
  await storage.setStorage(GuidanceTypes.SALE_ADD, true) // he has seen it
  const shell = await open('')
  const memo = document.querySelector('textarea')!
  type(memo as never, '送礼盒')
  row('销售途径')!.querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('暂无销售途径'))
  await tap('去添加')
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/sell/sale-channel/list'))
  dispatchRefreshEvent(['saleChannel'])
  await shell.back()
  await vi.waitFor(() => expect(document.querySelector('.option')?.textContent).toContain('老客'))
  expect(memo.value).toBe('送礼盒')
})

test('a reservation that a colleague has changed meanwhile is billed as it is now, once the user has seen it', async () => {
  const send = add()
  await open('bookId=B1')
  await usePoints()
  const details = [{ products: [{ ...product('1'), depositPrice: 300 }, product('2')] }]
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(
    ok({ ...reservation(), customer: { ...customer, id: 'c2' }, details }),
  )
  await tap('确认开单')
  await vi.waitFor(() =>
    expect(asked).toEqual([expect.stringContaining('原订单刚刚有变更'), expect.stringContaining('客户信息发生修改')]),
  )
  expect(send).not.toHaveBeenCalled()
  await flushPromises()
  await tap('确认开单')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(
      expect.objectContaining({ customerId: 'c2', usePoint: 0, depositAmount: '400', receivables: '1600' }),
    ),
  )
})

test.each([
  ['is missing', 700, true],
  ['was paid with the first sale', 1300, false],
])('a deposit that %s is called so in the form for the other goods', async (_, paid, told) => {
  const receivablesInfo = { receivable: 600, accounts: [] }
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(
    ok({ ...reservation('1'), receiptStatus: 1, receivablesInfo }),
  )
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(
    ok({
      ...order,
      products: [{ sellStatus: 3 }],
      receivablesInfo: { receivable: 700, accounts: [{ amount: paid }] },
    } as SaleOrder),
  )
  await open('bookId=B1')
  expect(document.body.textContent.includes('定金未收齐')).toBe(told)
})

test('who comes back from the cashier sees that the deposit is paid', async () => {
  const booked = (receiptStatus: number) => ({ ...reservation('1'), depositAmount: 100, receiptStatus })
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(booked(1)))
  await open('bookId=B1')
  expect(document.body.textContent).toContain('定金未收齐')
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(booked(2)))
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() => expect(document.body.textContent).not.toContain('定金未收齐'))
  expect(asked).toEqual([expect.stringContaining('原订单刚刚有变更')])
})

test('goods that a colleague has put in the place of the others are billed, once the user has seen them', async () => {
  const send = add()
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(reservation('1')))
  await open('bookId=B1')
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok(reservation('3')))
  await tap('确认开单')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('请核对客户、商品和定金')]))
  expect(send).not.toHaveBeenCalled()
  await flushPromises()
  await tap('确认开单')
  await vi.waitFor(() => expect(send.mock.lastCall?.[0].products).toMatchObject([{ id: '3' }]))
})

test.each([
  ['is paid', { receiptStatus: 1 }, {}, '原订单刚刚有变更', /¥100.*定金.*已收/],
  [
    'is paid too high',
    {},
    { receivablesInfo: { receivable: 100, accounts: [{ amount: 150.5, settlementStatus: 2 }] } },
    '客户已多付¥50.5',
    /客户已多付¥50\.5/,
  ],
  [
    'was paid too high, but used by another sale',
    { receivablesInfo: { receivable: 100, accounts: [{ amount: 150.5, settlementStatus: 2 }] } },
    {},
    '没有可扣除的多付款项',
    /^((?!客户已多付).)*$/s,
  ],
])(
  'a deposit that %s while its goods are being billed is shown before more is collected',
  async (_, before, now, told, shown) => {
    const send = add()
    const details = reservation('1').details.slice(1)
    const answer = (changes: object) =>
      vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...reservation('1'), details, ...changes }))
    answer(before)
    await open('bookId=B1')
    answer(now)
    await tap('确认开单')
    await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining(told)]))
    expect(document.body.textContent).toMatch(shown)
    expect(send).not.toHaveBeenCalled()
  },
)

test.each([
  [
    'paid too high',
    {},
    { receivablesInfo: { receivable: 100, accounts: [{ amount: 150.5, settlementStatus: 2 }] } },
    '客户已多付¥50.5',
  ],
  [
    'used elsewhere',
    { receivablesInfo: { receivable: 100, accounts: [{ amount: 150.5, settlementStatus: 2 }] } },
    {},
    '没有可扣除的多付款项',
  ],
])(
  'after a request that has never arrived the user still hears that the deposit was %s',
  async (_, before, now, told) => {
    const send = add().mockRejectedValueOnce(noAnswer)
    vi.spyOn(console, 'error').mockReturnValue()
    const details = reservation('1').details.slice(1)
    const answer = (changes: object) =>
      vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...reservation('1'), details, ...changes }))
    answer(before)
    await open('bookId=B1')
    await tap('确认开单')
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(1))
    answer(now)
    await tap('没有，提交')
    await vi.waitFor(() => expect(asked.at(-1)).toContain(told))
    expect(send).toHaveBeenCalledTimes(1)
    await flushPromises()
    await tap('确认开单')
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  },
)

test.each([
  ['a deposit', 'bookId=B1', '确认开单', {}],
  ['what points have paid', 'id=o1', '保存', { usePoint: 500, pointDeductAmount: '***' }],
  ['what was collected', 'id=o1', '保存', { receivablesInfo: { accounts: [{ accountId: 'a', amount: '***' }] } }],
])('%s that the user may not see is never taken for nothing', async (_, query, button, hidden) => {
  const send = [add(), vi.spyOn(orderService, 'updateOrder')]
  const details = [{ products: [{ ...product('1'), depositPrice: '***' }] }]
  vi.mocked(orderService.getReserveDetail).mockResolvedValue(ok({ ...reservation(), details }))
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products: [sold], ...hidden }))
  await open(query)
  await vi.waitFor(async () => {
    await tap(button) // the end of the form before may take the message away
    expect(document.body.textContent).toContain('暂无权限')
  })
  for (const operation of send) expect(operation).not.toHaveBeenCalled()
})

test('points pay for these goods only', async () => {
  const send = add()
  await open('bookId=B1')
  await usePoints()
  expect(row('积分抵现')!.textContent).toContain('200')
  document.querySelector<HTMLElement>('.form-good [role=checkbox]')!.click() // half of the goods allow half as much
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('商品信息发生修改')]))
  expect(row('积分抵现')!.textContent).toContain('最多抵100元')

  await usePoints()
  type(prices()[1]!, '900')
  await tap('确认开单')
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  expect(send).not.toHaveBeenCalled() // the amount is another one now
})

test.each([
  ['the owner has changed the rule', 1000, 5000, '积分规则'],
  ['the customer has spent points elsewhere', 100, 500, '客户积分'],
])('points pay what they can by now, if %s while the form was open', async (_, use, integral, changed) => {
  const send = add()
  await open('bookId=B1')
  await usePoints()
  vi.mocked(customerOperateService.getPointRule).mockResolvedValue(
    ok({ useScore: 1, useRule: { use, deduct: 10, limit: 10 } }),
  )
  vi.spyOn(customerService, 'getCustomerCardInfo').mockResolvedValue(ok({ integral } as CustomerCard))
  await tap('确认开单')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining(`${changed}发生修改`)]))
  expect(row('积分抵现')!.textContent).toContain('最多抵50元')
  expect(send).not.toHaveBeenCalled()
})

const kelly = { id: '1', name: 'Kelly', sellPrice: '3000', imgUrl: '', showCode: '', shopName: '', wareHouse: '' }
test('an item is sold at its present price also if the form was restored with an earlier one', async () => {
  const item = { ...kelly, sellPrice: 3500, productCount: 1 } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [item], total: 1 }))
  await open({ product: { ...kelly, count: '1' } })
  await vi.waitFor(() => expect(prices()[0]!.value).toBe('3500'))
})

test("another customer pays neither with the former one's points nor from his wallet", async () => {
  await open({ product: { ...kelly, count: '1' } })
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c1', name: '张婉(0001)', points: 5000 })
  await usePoints()
  await collect('2000', 800)
  expect(row('收款明细')!.textContent).toContain('2800')
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)', points: 0 })
  expect(asked).toEqual([expect.stringMatching(/客户信息发生修改[^]*钱包抵扣已移除/)])
  expect([row('收款明细')!.textContent, row('积分抵现')!.textContent]).toEqual([
    expect.stringContaining('¥ 2000'),
    expect.stringContaining('最多抵0元'),
  ])
})

test('a collection that no longer fits what is due is asked about', async () => {
  const send = add()
  await open('bookId=B1')
  await collect('1700') // less than is due, as he was asked before
  type(prices()[0]!, '1100')
  answers['pages/modal/confirm'] = 'cancel'
  await tap('确认开单')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('收款明细金额与应收款项金额不相等')]))
  expect(send).not.toHaveBeenCalled()
  type(prices()[0]!, '1000')
  await tap('确认开单')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(asked).toHaveLength(1)
})

test.each([
  ['cash', 'a code', [1, 2], 'success-gathering'],
  ['a code', 'cash', [2, 1], 'success'],
] as const)('who takes %s, and then %s instead, has booked the latter', async (_, __, ways, next) => {
  const send = add()
  const shell = await open('bookId=B1')
  for (const way of ways) await collect('1800', 0, way)
  await tap('确认开单')
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(`pages/sell/edit/${next}`))
  expect(send.mock.lastCall![0].receivablesInfo.accounts).toMatchObject([{ accountId: 'a', colType: ways[1] }])
})

test.each([
  ['bo', undefined, 's2'],
  ['cai', '请选择', undefined],
])("an order doesn't stay with a shop of the former seller: %s", async (id, message, shopId) => {
  const send = add()
  await open('bookId=B1')
  await pick('主销售员', 'pages/picker-pages/employee', { id, name: id })
  await tap('确认开单')
  if (message) await vi.waitFor(() => expect(row('所属门店')!.textContent).toContain(message))
  else await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ mainSellerId: id, shopId })))
  expect(send).toHaveBeenCalledTimes(message ? 0 : 1)
})

test.each([
  ['is', undefined, 's9'],
  ['was, if the user has chosen another for it', 's1', 's1'],
])('an order whose former seller is chosen again belongs to the shop where it %s', async (_, chosen, shopId) => {
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  await open('id=o1')
  if (chosen) {
    row('所属门店')!.querySelector<HTMLElement>('.picker-layout')!.click()
    await tap(chosen)
  }
  for (const id of ['bo', 'anna']) await pick('主销售员', 'pages/picker-pages/employee', { id, name: id })
  await tap('保存')
  await vi.waitFor(() => expect(send.mock.lastCall?.[0]).toMatchObject({ mainSellerId: 'anna', shopId }))
})

test('nobody is the main seller and an assistant at once', async () => {
  await open('bookId=B1')
  await pick('辅助销售员', 'pages/picker-pages/employee', [
    { id: 'anna', name: '安娜' },
    { id: 'bo', name: '阿波' },
  ])
  expect(row('辅助销售员')!.querySelector('.picker-layout')!.textContent).toBe('阿波')
  await pick('主销售员', 'pages/picker-pages/employee', { id: 'bo', name: '阿波' })
  expect(row('主销售员')!.querySelector('.picker-layout')!.textContent).toBe('请选择')
})

/** A sale of the 95分 channel, in which only the price is missing. */
async function openFenSale() {
  vi.spyOn(fenService, 'getFenProductInfos').mockResolvedValue(
    ok({ customer, fenProductInfos: [{ ...good('7'), sellPrice: '700' }] }),
  )
  await open(
    `fenOrderNo=F1&randomkey=3&saleChannel2Code=1&saleChannel2Code=101&fenProductInfos=${encodeURIComponent('{"productCode":"7","count":2,"finalPrice":"650"}')}`,
  )
  await pick('主销售员', 'pages/picker-pages/employee', { id: 'bo', name: '阿波' })
}

test('what the 95分 channel has sold leaves its page once it is booked', async () => {
  const send = add()
  const told = vi.fn()
  bus.once(GlobalEvents.UPDATE_EVENT, told)
  await openFenSale()
  await tap('确认开单')
  expect(send).not.toHaveBeenCalled() // no price was agreed yet
  await tap('点击填充')
  await tap('确认开单')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(
      expect.objectContaining({
        fenOrderNo: 'F1',
        saleChannel2Id: '101',
        products: [{ id: '7', dealPrice: '650', count: '2' }],
        receivables: '1300',
      }),
    ),
  )
  await vi.waitFor(() =>
    expect(told).toHaveBeenCalledWith(
      expect.objectContaining({ page: '/vnx/mobile/fen_orders', element: 'remove_F1_3' }),
    ),
  )
})

test("a parcel doesn't go out with the digits of the former customer's number", async () => {
  const send = add()
  await openFenSale()
  await tap('点击填充')
  await tap('已发货')
  const parcel = { mode: 3, expressNo: '77', tailNumber: '0042', imgUrl: '', memo: '易碎' }
  await pick('配送方式', 'pages/sell/edit/logistics', parcel)
  await pick('客户', 'pages/picker-pages/customer-order', { id: 'c2', name: '李思(0002)', points: 0 })
  expect(asked).toEqual([expect.stringContaining('手机尾号已移除')])
  await tap('确认开单')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(expect.objectContaining({ shipmentInfo: { ...parcel, tailNumber: '' } })),
  )
})

test('a form can be filled in while what it needs is on its way', async () => {
  vi.spyOn(orderService, 'getSaleChannelPickerList').mockReturnValue(new Promise(() => {}))
  await open('from=home')
  await pick('客户', 'pages/picker-pages/customer-order', {
    id: 'c1',
    name: '张婉(0001)',
    customerGrade: '金卡',
    points: 5000,
  })
  expect(row('客户')!.textContent).toMatch(/金卡.*5000.*积分余额/)
  expect(
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('确认开单'))!.disabled,
  ).toBe(true)
})

test('who sells several goods is led to the first one without a price, until it has one', async () => {
  await open('from=home')
  answers['pages/picker-pages/good-batch-picker'] = ['500', '500', '', '500', '500', '', '500', '500'].map(
    (sellPrice, at) => ({ id: String(at), name: `商品${at}`, showCode: '', sellPrice }) as GoodListItem,
  )
  await tap('搜索添加')
  await vi.waitFor(() => expect(prices()).toHaveLength(8))
  const unpriced = () =>
    [...document.querySelectorAll('.form-good')].filter(({ textContent }) => textContent.includes('请输入成交价'))
  expect(unpriced()).toEqual([])
  prices()[7]!.scrollIntoView()
  await tap('确认开单')
  await vi.waitFor(() => expect(document.body.textContent).toContain('请完善销售商品信息'))
  expect(unpriced().map(({ ariaLabel }) => ariaLabel)).toEqual(['商品2', '商品5'])
  const isSeen = ({ top, bottom }: DOMRect) => top > 0 && bottom < innerHeight
  expect(isSeen(prices()[2]!.getBoundingClientRect())).toBe(true)

  type(prices()[2]!, '450')
  await vi.waitFor(() => expect(unpriced().map(({ ariaLabel }) => ariaLabel)).toEqual(['商品5']))
})

test('goods that stay chosen keep what was typed', async () => {
  await open('from=home')
  const chosen = (...ids: string[]) =>
    ids.map((id) => ({ id, name: id, showCode: id, sellPrice: '500', sellShowPrice: 500 }) as GoodListItem)
  answers['pages/picker-pages/good-batch-picker'] = chosen('1', '2')
  await tap('搜索添加')
  await vi.waitFor(() => expect(prices()).toHaveLength(2))
  type(prices()[1]!, '450')
  answers['pages/picker-pages/good-batch-picker'] = chosen('3', '2')
  await tap('搜索添加')
  await vi.waitFor(() => expect(prices().map(({ value }) => value)).toEqual(['500', '450']))
})

test('who comes back to a form learns which of the chosen goods a colleague has sold', async () => {
  await open('from=home')
  const goods = ['1', '2', '3', '4'].map(
    (id) => ({ id, name: id, showCode: id, sellPrice: '500', status: 3 }) as GoodListItem,
  )
  const list = vi.spyOn(goodService, 'getGoodListNew').mockImplementation(async (query) => {
    const { productId } = query as { productId: string[] }
    return ok({ list: goods.filter(({ id }) => productId.includes(id)), total: 1 })
  })
  answers['pages/picker-pages/good-batch-picker'] = structuredClone(goods)
  await tap('搜索添加')
  await vi.waitFor(() => expect(prices()).toHaveLength(4))
  await vi.waitFor(() => expect(list).toHaveBeenCalled())
  await flushPromises()
  expect(document.body.textContent).not.toContain('暂时不能开单')
  for (const item of goods) item.status = 4
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() =>
    expect(document.body.textContent).toContain('1「1」商品已下架，2「2」商品已下架，共4件，暂时不能开单'),
  )
})

test('a refused sale keeps all that was entered', async () => {
  const send = add().mockResolvedValueOnce({ code: 500, msg: '已售出', data: null })
  await open('bookId=B1')
  type(prices()[0]!, '900')
  await tap('确认开单')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  await flushPromises()
  expect(prices().map(({ value }) => value)).toEqual(['900', '1000'])
})

const sold = {
  productInfo: good('1'),
  count: 1,
  dealPrice: 1000,
  dealShowPrice: 1000,
  isBooked: 2,
  isMatched: 2,
  sellStatus: 3,
}
test('an edited sale asks for no more than is due after goods of another sale of its reservation came back', async () => {
  const receivablesInfo = { ...order.receivablesInfo!, receivable: 450 }
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok({ ...order, products: [sold], receivablesInfo }))
  await open('id=o1')
  const sum = () => document.querySelector('.amount')!.textContent
  expect(sum()).toContain('450')
  type(prices()[0]!, '1100')
  await flushPromises()
  expect(sum()).toContain('550')
})

test.each([
  ['waits for its parcel is cancelled', 2, '请取消后重新开单'],
  ['was handed over comes back', 1, '请退货后重新开单'],
])('to change prices that points have paid, a sale that %s', async (_, shipmentStatus, way) => {
  const paid = { ...order, products: [sold], usePoint: 500, pointDeductAmount: 50, shipmentStatus }
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(paid))
  await open('id=o1')
  expect(document.body.textContent).toContain(way)
})

test('a price that a colleague has changed, too, is named before either of them is saved', async () => {
  const load = vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products: [sold] }))
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  await open('id=o1')
  type(prices()[0]!, '900')
  load.mockResolvedValue(ok({ ...order, products: [{ ...sold, dealPrice: 950, dealShowPrice: 950 }] }))
  answers['pages/modal/confirm'] = 'cancel'
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(asked).toEqual([expect.stringContaining('Kelly 1 成交价\n对方：950\n您：900')])
  expect(send.mock.lastCall![0].products).toEqual([{ id: '1', dealPrice: '950', count: '1' }])
})

test("who may not change an order doesn't see in its form what its page hides", async () => {
  const products = [{ ...sold, dealPrice: '***', dealShowPrice: 1000 }]
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products, editStatus: false }))
  await open('id=o1')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('暂无该项数据查看权限')]))
  expect(document.body.textContent).toContain('加载失败')
  expect(document.body.textContent).not.toContain('Kelly')
})

test('who has left the form of a cancelled order before it came is told nothing over what he does meanwhile', async () => {
  let come = () => {}
  const late = new Promise<void>((done) => (come = done)).then(() => ok({ ...order, products: [sold], orderStatus: 3 }))
  const load = vi.spyOn(orderService, 'getOrderDetail').mockReturnValue(late)
  const shell = await open('id=o1')
  expect(load).toHaveBeenCalledOnce()
  await shell.back()
  come()
  await new Promise((done) => setTimeout(done, 100))
  expect(asked).toEqual([])
})

test('an order keeps its channel, which has been stopped since, with the group', async () => {
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  const channel = { saleChannel1: { id: '2', name: '直播' }, saleChannel2: { id: '209', name: '快手直播' } }
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, ...channel, products: [sold] }))
  await open('id=o1')
  expect(row('销售途径')!.textContent).toContain('直播-快手直播')
  await tap('保存')
  await vi.waitFor(() => expect(send.mock.lastCall?.[0]).toMatchObject({ saleChannel1Id: '2', saleChannel2Id: '209' }))
})

test('an edited order keeps its shop, and its money counts once when the answer got lost', async () => {
  const load = vi
    .spyOn(orderService, 'getOrderDetail')
    .mockResolvedValue(ok({ ...order, products: [sold, { ...sold, productInfo: good('2'), sellStatus: 1 }] }))
  vi.spyOn(console, 'error').mockReturnValue()
  const send = vi.fn().mockRejectedValueOnce(new Error('no answer')).mockResolvedValue(ok(null))
  vi.spyOn(orderService, 'updateOrder').mockImplementation(changes('sale', send))
  await open('id=o1')
  expect(prices()).toHaveLength(1) // the other one came back
  await collect('1000')
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send).toHaveBeenLastCalledWith(expect.objectContaining({ id: 'o1', shopId: 's9', sellTime: '2026-12-01' }))
  load.mockResolvedValue(
    ok({
      ...order,
      receivablesInfo: {
        ...order.receivablesInfo!,
        accounts: [{ ...newLine(), accountId: 'a', amount: 1000, colSetAccId: 7 }],
      },
    }),
  )
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() =>
    expect(asked).toEqual([expect.stringContaining('是同一笔吗'), expect.stringContaining('收款明细已有更新')]),
  )
  await flushPromises()
  expect(send).toHaveBeenCalledOnce()
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(send.mock.lastCall![0].receivablesInfo.accounts).toEqual([
    expect.objectContaining({ accountId: 'a', colSetAccId: 7 }),
  ])
})

test.each([
  ['before the customer pays twice', () => collect('1000'), 300],
  ['if the price is lower now', async () => type(prices()[0]!, '800'), 900],
])('what a colleague has collected meanwhile is asked about %s', async (_, change, amount) => {
  const load = vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ ...order, products: [sold] }))
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  await open('id=o1')
  await change()
  const accounts = [{ ...newLine(), accountId: 'b', amount, colSetAccId: 7, settlementStatus: 2 }]
  const receivablesInfo = { accounts, totalCollectionAmount: amount }
  load.mockResolvedValue(ok({ ...order, products: [sold], receiptStatus: 5, receivablesInfo }))
  await tap('保存')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('收款明细已有更新')]))
  await flushPromises()
  answers['pages/modal/confirm'] = 'cancel'
  await tap('保存')
  await vi.waitFor(() => expect(asked[1]).toContain('收款明细金额与应收款项金额不相等'))
  expect(send).not.toHaveBeenCalled()
})

test('an order that is paid while its price is being changed keeps the price that was paid', async () => {
  const load = vi.spyOn(orderService, 'getOrderDetail')
  const paidBy = (settlementStatus: number) => {
    const accounts = [{ ...newLine(), accountId: 'a', amount: 1000, colSetAccId: 7, settlementStatus }]
    const receivablesInfo = { accounts, totalCollectionAmount: 1000 }
    load.mockResolvedValue(ok({ ...order, products: [sold], receiptStatus: settlementStatus, receivablesInfo }))
  }
  const send = vi.spyOn(orderService, 'updateOrder').mockResolvedValue(ok(null))
  paidBy(1)
  await open('id=o1')
  type(prices()[0]!, '900')
  paidBy(2)
  await tap('保存')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('已恢复原值：\nKelly 1 成交价：1000\n收款明细已有更新'))
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() => expect(send.mock.calls[0]?.[0]).toMatchObject({ receivables: '1000' }))
})
