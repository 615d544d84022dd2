import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import type { AfterSales, NewAfterSale } from '@/models/after-sale'
import { newLine } from '@/models/collection'
import type { SaleOrder } from '@/models/order/record'
import { afterSaleService } from '@/services/after-sale'
import { creates } from '@/services/creates'
import { customerService } from '@/services/customer'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { parseUrl } from '@/shell/address'
import { useUserStore } from '@/store/user'
import { RequestFailure } from '@/utils/request/transport'
import type { ApiResponse } from '@/utils/request/types'
import Exchange from './exchange/edit.vue'
import Logistics from './logistics.vue'
import Refund from './refund/edit.vue'
import Return from './sale-return/edit.vue'

const productInfo = (id: string) => ({
  id,
  showCode: `6010${id}`,
  name: `Kelly ${id}`,
  imageUrl: '',
  source: { name: '客户寄卖' },
  shop: { name: '静安店' },
  warehouse: { name: '静安仓' },
})
const sold = (id: string, amount: number, sellStatus = 3) => ({
  productInfo: productInfo(id),
  count: 1,
  dealPrice: '***',
  isBooked: 2,
  isMatched: 2,
  sellStatus,
  finalAmount: '***',
  finalShowAmount: amount,
})
const order = (more: Partial<SaleOrder> = {}) =>
  ({
    id: 'o1',
    showCode: 'XS1',
    customer: { id: 'c1', name: '张婉', codeName: '0001' },
    receiptStatus: 2,
    shipmentStatus: 1,
    dealAmount: 1000,
    products: [sold('1', 600), sold('2', 400.5), sold('3', 50, 1)],
    ...more,
  }) as SaleOrder
const saved = (more: Partial<AfterSales>) =>
  ({
    id: 's1',
    order: { id: 'o1', showCode: 'XS1' },
    customer: { id: 'c1', name: '张婉', showCode: '0001', account: '工商银行 2' },
    sponsor: { id: 'anna', name: '安娜' },
    sponsorTime: '2026-12-01',
    memo: '',
    isDeposit: 2,
    payStatus: 1,
    ...more,
  }) as AfterSales
const back = (id: string, amount: number) => ({
  productInfo: productInfo(id),
  count: 1,
  productType: 1,
  finalPrice: amount,
  finalShowPrice: amount,
})

const added = vi.fn<(sent: NewAfterSale) => Promise<ApiResponse<unknown>>>()
const noAnswer = new RequestFailure(-1, '')
beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  Object.assign(useUserStore().userInfo, { userId: 'anna', userName: '安娜' })
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok(order()))
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '招商银行 1' }]))
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok(saved({})))
  added.mockReset().mockResolvedValue(ok(null))
  vi.spyOn(afterSaleService, 'addAfterSale').mockImplementation(
    creates('afterSale', added, { what: '售后单', look() {} }),
  )
  vi.spyOn(afterSaleService, 'updateAfterSale').mockResolvedValue(ok(null))
})
const asks = [
  'pages/picker-pages/good-batch-picker',
  'pages/picker-pages/collection-detail',
  'pages/global-pages/customer-account-textarea-page',
]
const open = (form: object, query: string) => openForm(form, query, { asks, next: [] })
const edit = (form: object, record: Partial<AfterSales>) => {
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok(saved(record)))
  return open(form, 'id=s1')
}
const box = (name: string) => document.querySelector<HTMLElement>(`[role=checkbox][aria-label="${name}"]`)!
const field = (placeholder: string) => document.querySelector<HTMLInputElement>(`input[placeholder="${placeholder}"]`)!
const changed = () => vi.mocked(afterSaleService.updateAfterSale)

test('of an order with hidden prices one item comes back', async () => {
  const shell = await open(Return, 'orderId=o1')
  expect(box('Kelly 3')).toBeNull()
  box('Kelly 1').click()
  await flushPromises()
  expect(document.querySelector('.order-sum')!.textContent).toMatch(/共1件.*\*\*\*/)
  await tap('确认退货')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(added).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      returnProducts: [{ id: '2', count: '1' }],
      refund: 400.5,
      afterSalesAmount: -400.5,
      customerAccount: '招商银行 1',
      sponsor: 'anna',
      isDeposit: 2,
    }),
  )
})

test('what others have collected since is shown before anything is paid back', async () => {
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(
    ok(order({ receiptStatus: 1, receivablesInfo: { receivable: 1000.5, accounts: [] } })),
  )
  await open(Return, 'orderId=o1')
  box('Kelly 1').click()
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order()))
  await tap('确认退货')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('订单刚有变动'))
  expect([box('Kelly 1'), box('Kelly 2')].map((one) => one.ariaChecked)).toEqual(['false', 'true'])
  expect(added).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(row('客户收款账户')!.textContent).toContain('招商银行 1'))
  await tap('确认退货')
  await vi.waitFor(() => expect(added).toHaveBeenCalledWith(expect.objectContaining({ customerAccount: '招商银行 1' })))
})

test('money for another customer, whom a colleague has chosen, never goes to the former account', async () => {
  await open(Return, 'orderId=o1')
  await pick('客户收款账户', asks[2]!, '工商银行 2')
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(
    ok(order({ customer: { id: 'c2', name: '李敏', codeName: '0002' } })),
  )
  vi.mocked(customerService.getCustomerAccount).mockResolvedValue(ok([{ account: '农业银行 3' }]))
  await tap('确认退货')
  await vi.waitFor(() => expect(row('客户收款账户')!.textContent).toContain('农业银行 3'))
  expect(row('客户')!.textContent).toContain('李敏')
  expect(added).not.toHaveBeenCalled()
  await tap('确认退货')
  await vi.waitFor(() =>
    expect(added).toHaveBeenCalledWith(expect.objectContaining({ customerId: 'c2', customerAccount: '农业银行 3' })),
  )
})

test("a refund waits for the customer's account", async () => {
  let accountComes = () => {}
  const account = new Promise<void>((done) => (accountComes = done)).then(() => ok([{ account: '招商银行 1' }]))
  vi.mocked(customerService.getCustomerAccount).mockReturnValue(account)
  await open(Return, 'orderId=o1')
  await tap('确认退货')
  accountComes()
  await vi.waitFor(() => expect(added).toHaveBeenCalledWith(expect.objectContaining({ customerAccount: '招商银行 1' })))
})

test("a refund can be saved again after a line has swallowed the question for the customer's account", async () => {
  await open(Return, 'orderId=o1')
  vi.mocked(customerService.getCustomerAccount).mockRejectedValue(new RequestFailure(-1, '', '请求超时，请稍后重试'))
  await tap('确认退货')
  await vi.waitFor(() => expect(document.body.textContent).toContain('操作未完成，请重试'))
  expect(added).not.toHaveBeenCalled()
  vi.mocked(customerService.getCustomerAccount).mockResolvedValue(ok([{ account: '招商银行 1' }]))
  await tap('确认退货')
  await vi.waitFor(() => expect(added).toHaveBeenCalledOnce())
})

test('an account is asked for only where money goes to one', async () => {
  await open(Return, 'orderId=o1')
  await pick('客户收款账户', asks[2]!, '工商银行 2')
  await tap('是')
  expect(row('客户收款账户')).toBeNull()
  await tap('否')
  expect(row('客户收款账户')!.textContent).toContain('工商银行 2') // what was written stays
  await tap('是')
  await tap('确认退货')
  await vi.waitFor(() =>
    expect(added).toHaveBeenCalledWith(expect.not.objectContaining({ customerAccount: expect.anything() })),
  )
})
test.each([
  ['an unpaid order gives nothing back', Return, 1, 0, '-', false],
  ['of a partly paid order comes back what exceeds the rest', Return, 5, 700, '¥ 700', true],
  ['an exchange pays nothing back of an unpaid order', Exchange, 1, 0, '¥ 0', false],
  ['an exchange pays back of a partly paid order what exceeds the rest', Exchange, 5, 700, '¥ 700', true],
])('%s', async (_, form, receiptStatus, paid, text, asks) => {
  const cash = { accountId: 'a', amount: paid, settlementStatus: 2 }
  const code = { accountId: 'b', amount: 300.5, colType: 2 as const, settlementStatus: 1 }
  const receivablesInfo = { receivable: 1000.5, accounts: [cash, code] }
  const products = [sold('1', 600), sold('2', 400.5)].map((line) => ({ ...line, finalAmount: line.finalShowAmount }))
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order({ receiptStatus, receivablesInfo, products })))
  await open(form, 'orderId=o1')
  expect(document.querySelector('.order-sum b')!.textContent).toBe(text)
  expect(!!row('存入客户钱包')).toBe(asks)
})

const partOfDeposit = { receivable: 200, accounts: [{ amount: 50, colType: 1, settlementStatus: 2 }] }
test.each([
  ['a paid deposit', 1, 2, ok({ details: [] }), '¥ 600'],
  ['a partly paid deposit', 1, 5, ok({ receivablesInfo: partOfDeposit, details: [] }), '¥ 450'],
  ['a partly paid deposit that he may not see', 1, 5, { code: 100401, data: null }, '定金未收齐'],
  ['no deposit', 2, 1, undefined, '¥ 600'],
])('who sold on %s is told before he promises money', async (_, isBooked, isPayDeposit, deposit, told) => {
  const products = [{ ...sold('1', 600), finalAmount: 600, isBooked, depositPrice: 200, isPayDeposit }]
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(deposit as never)
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(
    ok(order({ products, isBookedOrder: isBooked, bookedOrder: deposit && { id: 'b1' }, depositAmount: 200 })),
  )
  await open(Return, 'orderId=o1')
  expect(document.body.textContent).toContain(told)
})

test('a return that still has to be paid can go to another account', async () => {
  await edit(Return, { afterSalesType: 1, products: [back('1', 600)] })
  await pick('客户收款账户', asks[2]!, '农业银行 3')
  await tap('确认修改')
  await vi.waitFor(() =>
    expect(changed()).toHaveBeenCalledWith(
      expect.objectContaining({ id: 's1', customerAccount: '农业银行 3', afterSalesAmount: -600 }),
    ),
  )
})

test('an account that the user may not see stays as it is', async () => {
  const customer = { id: 'c1', name: '张婉', showCode: '0001', account: '***' }
  await edit(Return, { afterSalesType: 1, products: [back('1', 600)], customer })
  await tap('确认修改')
  await vi.waitFor(() => expect(changed()).toHaveBeenCalled())
  expect(changed().mock.calls[0]![0]).not.toHaveProperty('customerAccount')
})

test('a link to the form of another kind of case opens the case itself', async () => {
  const page = 'pages/after-sale/exchange/detail'
  vi.mocked(afterSaleService.getAfterSaleDetail).mockResolvedValue(
    ok(saved({ afterSalesType: 2, products: [back('1', 600)] })),
  )
  const shell = await openForm(Refund, 'id=s1', { asks, next: [page] })
  await vi.waitFor(() => expect(shell.top()!.url).toBe(`${page}?id=s1`))
})

test.each([
  ['0', false],
  ['', false],
  ['1000', true],
])('a refund is changed to "%s": %s', async (amount, accepted) => {
  await edit(Refund, {
    afterSalesType: 3,
    products: [back('1', 600)],
    afterSalesAmount: -200,
    afterSalesShowAmount: -200,
  })
  const input = field('填写后自动生成财务付款单')
  expect(input.value).toBe('200')
  type(input, amount)
  await tap('确认修改')
  await flushPromises()
  expect(changed().mock.calls).toEqual(accepted ? [[expect.objectContaining({ afterSalesAmount: -1000 })]] : [])
})

test.each([
  ['has it once', '已在列表中', false],
  ['is told of it before he pays twice', '没有，提交', true],
])('who looks for a refund without an answer and says "%s"', async (_, found, told) => {
  const exchanged = (id: string, afterSalesType: number) =>
    ok(
      order({
        realAmount: 1400,
        depositAmount: 100,
        products: [sold('1', 600, 2)],
        afterSales: [{ id, showCode: 'SH1', afterSalesType }],
      }),
    )
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(exchanged('exchange', 2))
  added.mockImplementationOnce(async () => {
    vi.mocked(orderService.getOrderDetail).mockResolvedValue(exchanged('refund', 3))
    throw noAnswer
  })
  const shell = await open(Refund, 'orderId=o1')
  type(field('填写后自动生成财务付款单'), '1500') // the goods were exchanged for dearer ones
  await tap('确认退款', found)
  if (told) await vi.waitFor(() => expect(asked.at(-1)).toBe('该订单已有退款操作'))
  else await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(asked.includes('该订单已有退款操作')).toBe(told)
  expect(added).toHaveBeenCalledOnce()
})

test.each([
  [700, '客户还有¥300未付'],
  [1000, undefined],
])('who refunds an order of which %s of 1000 was paid knows what stays open', async (amount, told) => {
  const receivablesInfo = { receivable: 1000, accounts: [{ amount, settlementStatus: 2 }] }
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order({ receivablesInfo })))
  await open(Refund, 'orderId=o1')
  expect(/客户还有¥\d+未付/.exec(document.body.textContent)?.[0]).toBe(told)
})

test('who collects the difference of an exchange is told what was paid too much for the order', async () => {
  const receivablesInfo = { receivable: 1000, accounts: [{ amount: 1100, settlementStatus: 2 }] }
  const products = [{ ...sold('1', 1000), finalAmount: 1000 }]
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order({ receivablesInfo, products })))
  await open(Exchange, 'orderId=o1')
  const note = '客户已多付¥100，收款时请扣除'
  expect(document.body.textContent).not.toContain(note) // he gets money back
  answers[asks[0]!] = [{ id: '9', name: 'Birkin', sellPrice: 1500 }]
  await tap('搜索')
  await vi.waitFor(() => expect(document.body.textContent).toContain(note))
})
test('who collects the difference of a saved exchange is told, too, and if it changes meanwhile', async () => {
  const receivablesInfo = { receivable: 1000, accounts: [{ amount: 1100, settlementStatus: 2 }] }
  const products = [{ ...sold('1', 1000), finalAmount: 1000 }]
  const afterSales = [{ id: 's1', showCode: 'SH1', afterSalesType: 2 }]
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order({ receivablesInfo, products, afterSales })))
  await edit(Exchange, {
    afterSalesType: 2,
    afterSalesAmount: 500,
    products: [back('1', 1000), { ...back('9', 1500), productType: 2, dealPrice: 1500, dealShowPrice: 1500 }],
    receiptInfo: { accounts: [], receivable: 500 },
  })
  await vi.waitFor(() => expect(document.body.textContent).toContain('客户已多付¥100，收款时请扣除'))

  // A colleague books more of it on the order.
  receivablesInfo.accounts[0]!.amount = 1300
  await tap('确认换货')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('客户已多付¥300'))
  expect(changed()).not.toHaveBeenCalled()
})

test('the difference of an exchange decides how it is settled, and has to be the one that was collected', async () => {
  await open(Exchange, 'orderId=o1')
  expect([row('客户收款账户'), row('收款明细')]).toEqual([expect.anything(), null])
  answers[asks[0]!] = [{ id: '9', name: 'Birkin', sellPrice: '***' }]
  await tap('搜索')
  await vi.waitFor(() => expect(field('成交价')).toBeTruthy())
  await tap('确认换货')
  expect(added).not.toHaveBeenCalled() // no price yet
  type(field('成交价'), '1500.5')
  await flushPromises()
  expect([row('客户收款账户'), row('收款明细')]).toEqual([null, expect.anything()])
  answers['pages/modal/confirm'] = 'cancel'
  await tap('确认换货')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('还没有填写收款明细')]))
  await pick('收款明细', asks[1]!, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '500' }],
    imgList: [],
    totalCollectionAmount: 500,
    walletAmount: null,
  })

  type(field('成交价'), '900')
  await tap('确认换货')
  await vi.waitFor(() => expect(asked[1]).toContain('已填写的收款¥500不会入账'))
  type(field('成交价'), '1600')
  await tap('确认换货')
  await vi.waitFor(() => expect(asked.slice(2)).toEqual([expect.stringContaining('收款明细金额与应收款项金额不相等')]))
  expect(added).not.toHaveBeenCalled()
  delete answers['pages/modal/confirm']
  await tap('确认换货')
  await vi.waitFor(() =>
    expect(added).toHaveBeenCalledWith(
      expect.objectContaining({
        afterSalesAmount: 599.5,
        shipmentStatus: 1,
        products: [expect.objectContaining({ id: '9', dealPrice: '1600' })],
        receivablesInfo: expect.objectContaining({ receivable: 599.5, totalCollectionAmount: 500 }),
      }),
    ),
  )
})

test.each([
  ['to who collects the money', ['receipt_bill_zhaoshang'] as const, '599.5'],
  ['not to who may not see it', [], '***'],
])("the difference of an exchange, which tells the order's price, is named %s", async (_, rights, named) => {
  useUserStore().permission.powerList = [...rights]
  const shell = await open(Exchange, 'orderId=o1')
  answers[asks[0]!] = [{ id: '9', name: 'Birkin', sellPrice: 1600 }]
  await tap('搜索')
  await vi.waitFor(() => expect(row('收款明细')).toBeTruthy())
  const opened = vi.spyOn(shell, 'open')
  row('收款明细')!.querySelector<HTMLElement>('.picker-layout')!.click()
  expect(parseUrl(opened.mock.lastCall![0]).query.shouldGet).toBe(named)
})

test('who exchanges nothing yet is not led to a price instead', async () => {
  await open(Exchange, 'orderId=o1')
  answers[asks[0]!] = [{ id: '9', name: 'Birkin' }]
  await tap('搜索')
  await vi.waitFor(() => expect(field('成交价')).toBeTruthy())
  const asksForPrice = () => document.body.textContent.includes('请输入成交价')
  for (const name of ['Kelly 1', 'Kelly 2']) box(name).click()
  await tap('确认换货')
  await vi.waitFor(() => expect(document.body.textContent).toContain('请选择换入商品'))
  expect(asksForPrice()).toBe(false)
  box('Kelly 1').click()
  await tap('确认换货')
  await vi.waitFor(() => expect(asksForPrice()).toBe(true))
})

test('an exchange that was settled takes a note, and no money', async () => {
  const out = { ...back('9', 1500), productType: 2, dealPrice: 1500, dealShowPrice: 1500 }
  await edit(Exchange, {
    afterSalesType: 2,
    payStatus: 2,
    products: [back('1', 600), out],
    receiptInfo: { accounts: [], imgList: [], totalCollectionAmount: 900 },
  })
  expect([row('收款明细'), field('成交价')]).toEqual([null, null])
  await tap('确认换货')
  await vi.waitFor(() =>
    expect(changed()).toHaveBeenCalledWith(expect.not.objectContaining({ receivablesInfo: expect.anything() })),
  )
  expect(changed()).toHaveBeenCalledWith(
    expect.objectContaining({ receivables: 1500, refund: 600, afterSalesAmount: 900 }),
  )
})

test('an exchange that was paid in part takes the rest', async () => {
  await edit(Exchange, {
    afterSalesType: 2,
    payStatus: 5,
    products: [back('1', 600), { ...back('9', 900), productType: 2, dealPrice: 900, dealShowPrice: 900 }],
    receiptInfo: { id: 'r1', accounts: [{ ...newLine(), accountId: 'a', amount: '100', settlementStatus: 2 }] },
  })
  expect(row('收款明细')!.textContent).toContain('¥ 100')
  await pick('收款明细', asks[1]!, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '300' }],
    imgList: [],
    totalCollectionAmount: 300,
    walletAmount: null,
  })
  await tap('确认换货')
  await vi.waitFor(() =>
    expect(changed()).toHaveBeenCalledWith(
      expect.objectContaining({ receivablesInfo: expect.objectContaining({ id: 'r1', totalCollectionAmount: 300 }) }),
    ),
  )
})

test('of an exchange is collected what is left after other goods have come back', async () => {
  await edit(Exchange, {
    afterSalesType: 2,
    products: [back('1', 600), { ...back('9', 900), productType: 2, dealPrice: 900, dealShowPrice: 900 }],
    receiptInfo: { id: 'r1', accounts: [], imgList: [], totalCollectionAmount: 0, receivable: 199.5 },
  })
  expect(document.querySelector('.order-sum')!.textContent).toMatch(/应收.*199\.5/)
  await pick('收款明细', asks[1]!, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '199.5' }],
    imgList: [],
    totalCollectionAmount: 199.5,
    walletAmount: null,
  })
  await tap('确认换货')
  await vi.waitFor(() =>
    expect(changed()).toHaveBeenCalledWith(
      expect.objectContaining({ receivablesInfo: expect.objectContaining({ receivable: 199.5 }) }),
    ),
  )
  expect(asked).toHaveLength(1) // whether to save it, and not whether the amount is right
})

test('what is collected for a saved exchange counts once, though the answer got lost', async () => {
  const exchange = {
    afterSalesType: 2,
    products: [back('1', 600), { ...back('9', 900), productType: 2, dealPrice: 900, dealShowPrice: 900 }],
    receiptInfo: { id: 'r1', accounts: [], imgList: [], totalCollectionAmount: 0 },
  }
  const shell = await edit(Exchange, exchange)
  await pick('收款明细', asks[1]!, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '300' }],
    imgList: [],
    totalCollectionAmount: 300,
    walletAmount: null,
  })
  changed().mockRejectedValueOnce(new Error('no reception'))
  await tap('确认换货')
  await vi.waitFor(() =>
    expect(changed()).toHaveBeenCalledWith(
      expect.objectContaining({ receivablesInfo: expect.objectContaining({ id: 'r1', receivable: 300 }) }),
    ),
  )
  const receiptInfo = { id: 'r1', accounts: [{ ...newLine(), accountId: 'a', amount: 300, colSetAccId: 7 }] }
  vi.mocked(afterSaleService.getAfterSaleDetail).mockResolvedValue(
    ok(saved({ ...exchange, receiptInfo, payStatus: 2 })),
  )
  await tap('确认换货')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('收款明细已有更新'))
  expect(changed()).toHaveBeenCalledOnce()
  await flushPromises()
  await tap('确认换货')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(changed().mock.lastCall![0]).not.toHaveProperty('receivablesInfo')
})

const collectDifference = () =>
  pick('收款明细', asks[1]!, {
    accounts: [{ ...newLine(), accountId: 'b', name: '微信', amount: '300' }],
    imgList: [],
    totalCollectionAmount: 300,
    walletAmount: null,
  })
const collected = {
  payStatus: 2,
  receiptInfo: { id: 'r1', accounts: [{ ...newLine(), accountId: 'a', amount: 300, colSetAccId: 7 }] },
}
const cameBack = { payStatus: 3, receiptInfo: { id: 'r1', accounts: [], receivable: 0 } }
test.each([
  ['collects its difference', 900, collectDifference, collected, '您填写的以下收款没有计入：\n微信 ¥300'],
  [
    'collects what the sale has paid',
    900,
    collectDifference,
    { payStatus: 2 },
    '您填写的以下收款没有计入：\n微信 ¥300',
  ],
  ['collects what returned goods have paid', 900, collectDifference, cameBack, '您填写的以下收款没有计入：\n微信 ¥300'],
  [
    'enters where its difference goes',
    400,
    () => pick('客户收款账户', asks[2]!, '建设银行 3'),
    collected,
    '以下内容已不能修改，已恢复原值：\n客户收款账户：工商银行 2',
  ],
])(
  'who %s of an exchange that was settled meanwhile hears that it is too late',
  async (_, price, enter, now, notice) => {
    const exchange = {
      afterSalesType: 2,
      products: [back('1', 600), { ...back('9', price), productType: 2, dealPrice: price, dealShowPrice: price }],
      receiptInfo: { id: 'r1', accounts: [], imgList: [], totalCollectionAmount: 0, receivable: 300 },
    }
    await edit(Exchange, exchange)
    await enter()
    vi.mocked(afterSaleService.getAfterSaleDetail).mockResolvedValue(ok(saved({ ...exchange, ...now })))
    await tap('确认换货')
    await vi.waitFor(() => expect(asked.at(-1)).toContain(notice))
    expect(changed()).not.toHaveBeenCalled()
  },
)

test('goods arrive once', async () => {
  const receive = vi.spyOn(afterSaleService, 'saveOrderShipmentInfo').mockRejectedValueOnce(new Error('no reception'))
  const read = vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok(saved({ shipmentStatus: 2 })))
  const shell = await open(Logistics, 'orderId=s1')
  type(field('请输入快递单号'), 'yt 1')
  await tap('确认收货')
  await vi.waitFor(() =>
    expect(receive).toHaveBeenCalledWith({
      id: 's1',
      shipmentStatus: 1,
      shipment: { mode: 2, expressNo: 'YT1', tailNumber: '', imgUrl: '', memo: '' },
    }),
  )
  read.mockResolvedValue(ok(saved({ shipmentStatus: 1 })))
  await tap('确认收货')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(receive).toHaveBeenCalledOnce()
})

test('who would receive goods that a colleague has received is told so at once', async () => {
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok(saved({ shipmentStatus: 1 })))
  const shell = await open(Logistics, 'orderId=s1')
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'))
  expect(asked).toEqual(['该售后单已收货'])
})

test('goods arrive with the waybill that somebody has entered for them', async () => {
  const receive = vi.spyOn(afterSaleService, 'saveOrderShipmentInfo').mockResolvedValue(ok(null))
  const shipment = { mode: 2, expressNo: 'SF1380000007921', tailNumber: '0005', imgUrl: '', memo: '内有保卡' }
  const waiting = saved({ shipmentStatus: 2, shipment: { ...shipment, id: 'p1' } })
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(ok(waiting))
  await open(Logistics, 'orderId=s1')
  await tap('确认收货')
  await vi.waitFor(() => expect(receive).toHaveBeenCalledWith({ id: 's1', shipmentStatus: 1, shipment }))
})

test('an order that a colleague has refunded meanwhile is not refunded again', async () => {
  await open(Refund, 'orderId=o1')
  type(field('填写后自动生成财务付款单'), '50')
  const afterSales = [{ id: 's1', showCode: 'SH1', afterSalesType: 3 }]
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order({ afterSales })))
  await tap('确认退款')
  await vi.waitFor(() => expect(asked.at(-1)).toBe('该订单已有退款操作'))
  expect(added).not.toHaveBeenCalled()
})

test.each([
  ['a cancelled order', Return, { orderStatus: 3 }, '该订单已取消'],
  ['goods that are still in the shop', Exchange, { shipmentStatus: 2 }, '该订单未发货，不支持售后'],
  ['goods that have come back', Exchange, { products: [sold('1', 600, 1)] }, '该订单商品已全部退回'],
  [
    'a refunded order',
    Refund,
    { afterSales: [{ id: 's1', showCode: 'SH1', afterSalesType: 3 }] },
    '该订单已有退款操作',
  ],
])(
  'who opens the form for %s, as a page that is old still offers, is told so at once',
  async (_, form, more, reason) => {
    vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok(order(more)))
    const shell = await open(form, 'orderId=o1')
    await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'))
    expect(asked).toEqual([reason])
  },
)

test.each([
  ['return', Return, 1],
  ['refund', Refund, 3],
])('a %s that was paid meanwhile is not edited, and the user knows it at once', async (_, form, afterSalesType) => {
  const shell = await edit(form, { afterSalesType, payStatus: 2, products: [back('1', 600)] })
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'))
  expect(asked).toEqual(['该单已付款，不能再修改'])
})
