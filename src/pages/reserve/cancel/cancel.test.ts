import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, openPage, tap } from '@/components/testing'
import type { CancelSummary } from '@/models/after-sale'
import type { BookedOrder } from '@/models/reservation'
import Confirm from '@/pages/modal/confirm.vue'
import { customerService } from '@/services/customer'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import Cancel from './cancel.vue'

const blank = { render: () => null }
const summary: CancelSummary = {
  id: '5',
  showCode: 'YD5',
  receiptStatus: 2,
  depositAmount: 900,
  customer: { id: '9', name: '王' },
}
const waiting = (...products: [depositPrice: number, count: number][]) => [
  { products: products.map(([depositPrice, count]) => ({ depositPrice, count })) },
]

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue({ code: 200, msg: '', data: [] })
})
async function open(productInfo: CancelSummary['productInfo'], receivablesInfo?: CancelSummary['receivablesInfo']) {
  const shell = await startPages({ home: blank, cancel: Cancel, 'pages/modal/confirm': Confirm })
  await openPage('cancel', { reservation: { ...summary, productInfo, receivablesInfo } })
  return shell
}

test.each([
  ['what waits, by the piece', waiting([100.1, 2], [0.2, 1]), '¥200.4'],
  ['nothing, where it was all left for sold goods', waiting([0, 1]), '¥0'],
  ['all, where nothing waits', [], '¥900'],
])('the deposit is that of %s', async (_, productInfo, shown) => {
  await open(productInfo)
  await vi.waitUntil(() => document.body.textContent.includes(`定金${shown}已收`))
})

test.each([
  ['what has come of it', 900, 300, '¥300'],
  ['also what was paid too much', 900, 1000, '¥1000'],
  ['what sold goods leave', 1800, 1000, '¥100'],
])('the customer gets back %s', async (_, receivable, walletAmount, shown) => {
  await open(waiting([900, 1]), { receivable, walletAmount })
  await vi.waitUntil(() => document.body.textContent.includes(`退款金额${shown}`))
})

test('what the wallet has paid goes back there, whatever is chosen for the rest', async () => {
  await open(waiting([900, 1]), { receivable: 900, walletAmount: 400, accounts: [{ amount: 500, colType: 1 }] })
  await vi.waitUntil(() => document.body.textContent.includes('退款金额¥900其中退回钱包¥400'))
  await tap('是')
  await vi.waitUntil(() => !document.body.textContent.includes('其中退回钱包'))
})

const reservation = (changed: Partial<BookedOrder>) =>
  ok({ ...summary, details: [], ...changed } as Partial<BookedOrder> as BookedOrder)

test.each<[string, changed: Partial<BookedOrder>, before?: CancelSummary['receivablesInfo']]>([
  ['the customer pays', { receiptStatus: 5 }],
  ['he pays a part', { receivablesInfo: { receivable: 900, walletAmount: 400 } }],
  ['a colleague chooses another customer', { customer: { id: '8', name: '李', codeName: '0008' } }],
  [
    'a colleague takes a part from the wallet',
    { receivablesInfo: { receivable: 900, walletAmount: 400, accounts: [{ amount: 500, colType: 1 }] } },
    { receivable: 900, accounts: [{ amount: 900, colType: 1 }] },
  ],
])('who cancels while %s is asked where the money goes', async (_, changed, before) => {
  await open([], before)
  const cancel = vi.spyOn(orderService, 'cancelBookedOrder')
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(reservation({ orderStatus: 1, ...changed }))
  await tap('确认取消', '确认')
  await vi.waitUntil(() => document.body.textContent.includes('请核对客户和款项的去向'))
  expect(cancel).not.toHaveBeenCalled()
})

test('who cancels what a colleague has just sold is not told that it is cancelled', async () => {
  await open([])
  const refused = { code: 500, msg: '该订单已开单，不可取消', data: null }
  const cancel = vi.spyOn(orderService, 'cancelBookedOrder').mockResolvedValue(refused)
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(reservation({ orderStatus: 3 }))
  await tap('确认取消', '确认')
  await vi.waitFor(() => expect(cancel).toHaveBeenCalledOnce())
  expect(document.body.textContent).not.toContain('该操作已经完成')
})

test('a cancellation whose answer got lost is not sent twice', async () => {
  const shell = await open([])
  vi.spyOn(orderService, 'cancelBookedOrder').mockRejectedValueOnce(new Error('no reception'))
  const read = vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(reservation({ orderStatus: 1 }))
  await tap('确认取消', '确认')
  await vi.waitFor(() =>
    expect(orderService.cancelBookedOrder).toHaveBeenCalledWith({ id: '5', isDeposit: 2, account: '', cancelMemo: '' }),
  )
  read.mockResolvedValue(reservation({ orderStatus: 4 }))
  await tap('确认取消', '确认', '知道了')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(orderService.cancelBookedOrder).toHaveBeenCalledOnce()
})
