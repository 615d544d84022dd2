import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, button, tap } from '@/components/testing'
import type { SaleOrder } from '@/models/order/record'
import Confirm from '@/pages/modal/confirm.vue'
import { customerService } from '@/services/customer'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { useAnswerPage } from '@/shell/testing'
import Cancel from './cancel.vue'

const blank = { render: () => null }
/** The page where an account is written. */
const writer = { setup: () => void useAnswerPage<string>().answer('工商银行 2'), render: () => null }
const order = (receiptStatus: number, orderStatus = 1, more = {}) =>
  ok({
    ...more,
    id: '5',
    showCode: 'XS5',
    receiptStatus,
    orderStatus,
    realAmount: 100,
    products: [] as SaleOrder['products'],
    customer: { id: '9', name: '王', codeName: '0001' },
  } as SaleOrder)

const account = () => document.querySelector<HTMLElement>('.picker-layout')

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '招商银行 1' }]))
  vi.spyOn(orderService, 'cancelOrder').mockResolvedValue(ok(null))
})
async function open(receiptStatus: number, answer = () => Promise.resolve(order(receiptStatus))) {
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(answer)
  const shell = await startPages({
    home: blank,
    cancel: Cancel,
    'pages/modal/confirm': Confirm,
    'pages/global-pages/customer-account-textarea-page': writer,
  })
  await shell.open('cancel?id=5')
  await vi.waitUntil(() => button('确认取消') ?? button('重新加载'))
  return shell
}

test.each<[string, number, string[], object]>([
  ['paid', 2, [], { isDeposit: 2, account: '招商银行 1' }],
  ['paid, into the wallet', 2, ['是'], { isDeposit: 1 }],
  ['paid, into the wallet and back', 2, ['是', '否'], { isDeposit: 2, account: '招商银行 1' }],
  ['partly paid', 5, [], { isDeposit: 2, account: '' }],
  ['unpaid', 1, [], { isDeposit: 2 }],
])('the money of an order that was %s', async (_, receiptStatus, choices, sent) => {
  await open(receiptStatus)
  if (receiptStatus === 2) await vi.waitUntil(() => account()?.textContent.includes('招商银行 1'))
  await tap(...choices, '确认取消', '确认')
  await vi.waitFor(() => expect(orderService.cancelOrder).toHaveBeenCalledWith({ id: '5', cancelMemo: '', ...sent }))
})

test.each([{ isBookedOrder: 1 }, { isDepositMatch: 1 }])(
  'a deposit goes back too, though the balance was never paid: %j',
  async (from) => {
    const products = [{ isPayDeposit: 2 }]
    await open(1, () => Promise.resolve(order(1, 1, { ...from, depositAmount: 30, products })))
    await tap('是', '确认取消', '确认')
    await vi.waitFor(() =>
      expect(orderService.cancelOrder).toHaveBeenCalledWith({ id: '5', cancelMemo: '', isDeposit: 1 }),
    )
  },
)

test("who may not see the sale's reservation is told why he sees no amount", async () => {
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue({ code: 100401, msg: '暂无权限', data: null })
  await open(2, () => Promise.resolve(order(2, 1, { bookedOrder: { id: '7' } })))
  expect(document.body.textContent).toMatch(/实际退款以系统计算为准.*退款金额¥\*\*\*/)
})

test('who has paid before the price was lowered to 0 gets his money back', async () => {
  const accounts = [{ amount: '80', colType: 1, settlementStatus: 2 }]
  const given = { realAmount: 0, receivablesInfo: { receivable: 0, accounts } }
  await open(3, () => Promise.resolve(ok({ ...order(3).data!, ...given } as SaleOrder)))
  await vi.waitUntil(() => document.body.textContent.includes('退款金额¥80'))
  await vi.waitUntil(() => account()?.textContent.includes('招商银行 1'))
  await tap('是', '确认取消', '确认')
  await vi.waitFor(() =>
    expect(orderService.cancelOrder).toHaveBeenCalledWith({ id: '5', cancelMemo: '', isDeposit: 1 }),
  )
})

test('the page says how much goes back: what was paid, with the deposit', async () => {
  const receivablesInfo = { receivable: 100, walletAmount: 30 }
  await open(5, () => Promise.resolve(order(5, 1, { receivablesInfo, depositAmount: 20, isBookedOrder: 1 })))
  await vi.waitUntil(() => document.body.textContent.includes('退款金额¥50'))
})

test('who may not see the price learns no part of what goes back', async () => {
  const receivablesInfo = { receivable: 100, walletAmount: 30 }
  await open(2, () => Promise.resolve(ok({ ...order(2).data!, realAmount: '***', receivablesInfo })))
  await vi.waitUntil(() => document.body.textContent.includes('退款金额¥***'))
  expect(document.body.textContent).not.toContain('30')
})

test.each([
  ['come', []],
  ['come anew', [ok([{ account: '农业银行 3' }])]],
])("who leaves before the customer's account has %s is asked nothing any more", async (_, before) => {
  let accountComes = () => {}
  const late = new Promise<void>((done) => (accountComes = done)).then(() => ok([{ account: '招商银行 1' }]))
  const load = vi.mocked(customerService.getCustomerAccount).mockReturnValue(late)
  for (const known of before) load.mockResolvedValueOnce(known)
  const shell = await open(2)
  if (before.length) await vi.waitUntil(() => account()?.textContent.includes('农业银行 3'))
  await tap('确认取消')
  await shell.back()
  accountComes()
  await new Promise((done) => setTimeout(done, 100))
  expect(shell.top()!.route.path).toBe('home')
})

test('an account that the user has written stays', async () => {
  await open(2)
  await vi.waitUntil(() => account()?.textContent.includes('招商银行 1'))
  account()!.click()
  await vi.waitUntil(() => account()!.textContent.includes('工商银行 2'))
  await tap('是', '否')
  await vi.waitFor(() => expect(account()?.textContent).toContain('工商银行 2'))
})

test('the money goes to nobody else when a colleague has changed the customer', async () => {
  await open(2)
  await vi.waitUntil(() => account()?.textContent.includes('招商银行 1'))
  const customer = { id: '10', name: '李', codeName: '0002' }
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(ok({ ...order(2).data!, customer }))
  vi.mocked(customerService.getCustomerAccount).mockImplementation(async ({ ids: [id] }) =>
    ok([{ account: id === '10' ? '农业银行 3' : '招商银行 1' }]),
  )
  await tap('确认取消', '确认', '知道了')
  await vi.waitUntil(() => account()?.textContent.includes('农业银行 3'))
  expect(document.body.textContent).toContain('李')
  expect(orderService.cancelOrder).not.toHaveBeenCalled()
})

test('an account that a colleague corrects meanwhile is seen before money goes there', async () => {
  await open(2)
  await vi.waitUntil(() => account()?.textContent.includes('招商银行 1'))
  vi.mocked(customerService.getCustomerAccount).mockResolvedValue(ok([{ account: '农业银行 3' }]))
  await tap('确认取消', '知道了')
  expect(account()!.textContent).toContain('农业银行 3')
  expect(orderService.cancelOrder).not.toHaveBeenCalled()
  await tap('确认取消', '确认')
  await vi.waitFor(() =>
    expect(orderService.cancelOrder).toHaveBeenCalledWith(expect.objectContaining({ account: '农业银行 3' })),
  )
})

test("an order that has not come can't be cancelled", async () => {
  await open(2, () => Promise.reject(new Error('no reception')))
  expect(button('确认取消')).toBeUndefined()
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(order(2))
  await tap('重新加载', '确认取消', '确认')
  await vi.waitFor(() => expect(orderService.cancelOrder).toHaveBeenCalledOnce())
})

test('a cancellation whose answer got lost is not sent twice, and the money may have gone elsewhere', async () => {
  const shell = await open(2)
  vi.mocked(orderService.cancelOrder).mockRejectedValueOnce(new Error('no reception'))
  await tap('确认取消', '确认')
  await vi.waitFor(() => expect(orderService.cancelOrder).toHaveBeenCalledOnce())
  vi.mocked(orderService.getOrderDetail).mockResolvedValue(order(2, 3))
  // What has changed since is not what happened.
  await tap('是', '确认取消', '确认')
  await vi.waitUntil(() => document.body.textContent.includes('可能已存入客户钱包'))
  await tap('知道了')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(orderService.cancelOrder).toHaveBeenCalledOnce()
})

test.each([
  ['cancelled', 3, 2, '该订单已取消'],
  ['shipped', 1, 1, '该订单已发货，不可取消'],
])(
  'of an order that a colleague has %s the user is told so at once',
  async (_, orderStatus, shipmentStatus, reason) => {
    const shell = await open(2, () => Promise.resolve(order(2, orderStatus, { shipmentStatus })))
    await vi.waitUntil(() => document.body.textContent.includes(reason))
    await tap('知道了')
    await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'))
  },
)
