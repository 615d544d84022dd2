import { beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { answers, asked, openForm, pick } from '@/layout-components/forms/testing'
import { HIDDEN } from '@/models/hidden'
import type { ConsignmentSettlement, NewSettlement, SettlementPendingRow } from '@/models/settlement'
import { creates } from '@/services/creates'
import { customerService } from '@/services/customer'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import type { ApiResponse } from '@/utils/request/types'
import Add from './add.vue'

const accounts = 'pages/global-pages/customer-account-textarea-page'
const send = vi.fn<(sent: NewSettlement) => Promise<ApiResponse<unknown>>>()
beforeEach(() => {
  send.mockReset().mockResolvedValue(ok(null))
  vi.spyOn(orderService, 'addSettleOrder').mockImplementation(
    creates('settlement', send, { what: '结款单', look() {} }),
  )
})
const rowWith = (costPrice: number, id = '1') => {
  const productInfo = { id, showCode: 'A1', name: 'Kelly' }
  return {
    customer: { id: 'c1', name: '张婉' },
    products: [{ productInfo, costPrice, costShowPrice: costPrice, count: 1, orderNo: 'XS1' }],
  } as SettlementPendingRow
}

test.each([
  ['changed', 100],
  ['entered', 0],
])('a cost that was %s meanwhile is seen before the consignor gets it', async (_, before) => {
  let accountComes = () => {}
  const account = new Promise<void>((done) => (accountComes = done)).then(() => ok([{ account: '招行 6214' }]))
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(account)
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(90)], total: 1 }))
  await openForm(Add, { item: rowWith(before) }, { asks: [], next: [] })
  await tap('确认新增') // before the consignor's account has come
  accountComes()
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('刚有变动')]))
  expect(send).not.toHaveBeenCalled()
  expect(document.body.textContent.replace(/\s/g, '')).toContain('结款合计:¥90')
  await tap('确认新增')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(expect.objectContaining({ settlementAmount: 90, customerAccount: '招行 6214' })),
  )
})

const bag = rowWith(100).products[0]!
test.each([
  ['a watch', [{ ...bag, productInfo: { id: '2', showCode: 'A2', name: 'Datejust' } }, bag], 'Datejust'],
  ['one of two sales of a bag', [{ ...bag, orderNo: 'XS0' }, bag], 'Kelly'],
  ['two of three pieces', [{ ...bag, count: 3 }], '数量'],
])('%s that a colleague has settled leaves the settlement, and the user checks the sum', async (_, listed, told) => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(100)], total: 1 }))
  await openForm(
    Add,
    { item: { ...rowWith(100), products: listed as SettlementPendingRow['products'] } },
    { asks: [], next: [] },
  )
  await tap('确认新增')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining(told)]))
  await tap('确认新增')
  const left = expect.objectContaining({
    settlementAmount: 100,
    products: [expect.objectContaining({ id: '1', orderNo: 'XS1', count: '1' })],
  })
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(left))
})

test('a sold bag that has an id of its own since the others were moved is still settled', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(100, '7')], total: 1 }))
  await openForm(Add, { item: rowWith(100) }, { asks: [], next: [] })
  await tap('确认新增')
  const own = expect.objectContaining({ products: [expect.objectContaining({ id: '7', orderNo: 'XS1' })] })
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(own))
})

test('the choice of goods for a settlement is not lost on the way back', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const watch = { ...bag, productInfo: { id: '2', showCode: 'A2', name: 'Datejust' } }
  const shell = await openForm(Add, { item: { ...rowWith(100), products: [watch, bag] } }, { asks: [], next: [] })
  document.querySelector<HTMLElement>('[aria-label^=移除]')!.click()
  await vi.waitFor(() => expect(document.querySelectorAll('[aria-label^=移除]')).toHaveLength(1))
  await vi.waitFor(() => expect(shell.state.busy).toBe(false))
  shell.pressBack()
  await vi.waitFor(() => expect(document.body.textContent).toContain('是否确认退出新增寄卖结款'))
})

test('of hundreds of goods only those in sight are drawn, and all are settled', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const products = Array.from({ length: 400 }, (_, at) => ({
    ...bag,
    productInfo: { ...bag.productInfo, id: `${at}` },
  }))
  const row = { ...rowWith(100), products }
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [row], total: 1 }))
  await openForm(Add, { item: row }, { asks: [], next: [] })
  await vi.waitFor(() => expect(document.querySelector('[aria-label^=移除]')).toBeTruthy())
  expect(document.querySelectorAll('[aria-label^=移除]').length).toBeLessThan(50)
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  expect(send.mock.calls[0]![0].products.map(({ id }) => id)).toEqual(products.map(({ productInfo }) => productInfo.id))
})

test('a bag without a cost is settled for nothing only if the user agrees', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(0)], total: 1 }))
  await openForm(Add, { item: rowWith(0) }, { asks: [], next: [] })
  answers['pages/modal/confirm'] = 'cancel'
  await tap('确认新增')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringMatching(/没有成本价[^]*Kelly/)]))
  const free = expect.objectContaining({ settlementAmount: 0 })
  expect(send).not.toHaveBeenCalledWith(free)
  answers['pages/modal/confirm'] = 'confirm'
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(free))
})

test.each([
  [0, '可先到商品详情填写成本价'],
  [HIDDEN, '请先联系管理员填写成本价'],
])('who sees %s as the missing cost of a bag reads who can enter it', async (costPrice, advice) => {
  const row = rowWith(0)
  row.products[0]!.costPrice = costPrice
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [row], total: 1 }))
  await openForm(Add, { item: row }, { asks: [], next: [] })
  answers['pages/modal/confirm'] = 'cancel'
  await tap('确认新增')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining(advice)]))
})

test("who enters the account doesn't wait for the one that the consignor has used before", async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(new Promise(() => {}))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(100)], total: 1 }))
  await openForm(Add, { item: rowWith(100) }, { asks: [accounts], next: [] })
  await pick('客户收款账户', accounts, '支付宝 8801')
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ customerAccount: '支付宝 8801' })))
})

test.each([
  ['a colleague corrects meanwhile', '招行 6214', () => Promise.resolve(ok([{ account: '招行 6214' }]))],
  ["didn't come when the form opened", '请填写收款账户', () => Promise.reject(new Error('no reception'))],
])('an account that %s is seen before finance pays to it', async (_, shown, first) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const load = vi.spyOn(customerService, 'getCustomerAccount').mockImplementation(first)
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(100)], total: 1 }))
  await openForm(Add, { item: rowWith(100) }, { asks: [], next: [] })
  await vi.waitFor(() => expect(document.body.textContent).toContain(shown))
  load.mockResolvedValue(ok([{ account: '工行 9999' }]))
  await tap('确认新增')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('客户收款账户已更新')]))
  expect(send).not.toHaveBeenCalled()
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ customerAccount: '工行 9999' })))
})

test.each([
  ['stays', undefined],
  ['is replaced', '支付宝 8801'],
])('an account that the user may not see %s', async (_, entered) => {
  const editInfo = { ...rowWith(100), id: 's1', details: [], customerAccount: HIDDEN, memo: '' }
  const settlement = editInfo as unknown as ConsignmentSettlement
  vi.spyOn(orderService, 'getSettleDetail').mockResolvedValue(ok(settlement))
  const send = vi.spyOn(orderService, 'updateSettleOrder').mockReset().mockResolvedValue(ok(null))
  await openForm(Add, { editInfo: settlement }, { asks: [accounts], next: [] })
  expect(document.body.textContent).not.toContain(HIDDEN)
  if (entered) await pick('客户收款账户', accounts, entered)
  await tap('确认修改')
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  expect(send.mock.calls[0]![0].customerAccount).toBe(entered)
})
