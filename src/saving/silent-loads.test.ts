import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { openForAnswer } from '@/shell'
import { setShell } from '@/shell/navigation'
import { ifAllowed, quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'
import { allRows } from '@/utils/request/all-rows'
import { loadOrderWithMoney, loadReservation, withCredit } from './order-with-money'

vi.mock('@/utils/toast', () => ({ showToast: vi.fn() }))
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openForAnswer: vi.fn() }))

const money = { receivable: 2000, accounts: [{ amount: 3000 }] }
const products = [{ productInfo: {}, count: 1, depositPrice: 1000, sellStatus: 3 }]
const afterSales = [{ id: '5', afterSalesType: 2 }]
/** What the server answers: a sale with an exchange, out of a reservation with a further sale. */
const data = {
  GetOrderDetail: { id: '1', bookedOrder: { id: '9' }, receivablesInfo: money, products, afterSales },
  GetBookedOrderDetails: { id: '9', receivablesInfo: money, details: [{ id: '1' }, { id: '2' }] },
  GetAfterSalesDetails: { id: '5' },
}
const fetch = vi.fn()
/** Runs a load of which so many requests are answered; the next ones fail. Answers whether the user was told. */
async function isTold(load: () => Promise<unknown>, answered: number, failure = () => Response.error()) {
  vi.clearAllMocks()
  fetch.mockImplementation(async (url: string, { body }: { body: string }) => {
    if (fetch.mock.calls.length > answered) return failure()
    const { pageIndex = 0 } = JSON.parse(body)
    const list = Array.from({ length: 20 }, (_, at) => ({ id: `${pageIndex}-${at}` }))
    const known = data[url.replace(/.*\//, '') as keyof typeof data]
    return Response.json({ code: 200, msg: '', data: known ?? { list, total: 60 } })
  })
  await load().catch(() => {})
  await new Promise((done) => setTimeout(done, 20)) // what was asked beside the failed request
  return vi.mocked(showToast).mock.calls.length + vi.mocked(openForAnswer).mock.calls.length > 0
}
const refused = () => Response.json({ code: 100401, msg: '', data: null })

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('navigator', { onLine: true })
  setShell({ top: () => undefined } as never)
})

async function readAll() {
  for await (const _ of allRows((paging) => goodService.getGoodListNew(paging)));
}
test.each<[string, () => Promise<unknown>]>([
  ['a sale', () => loadOrderWithMoney('1')],
  ['a reservation', () => loadReservation('9')],
  ['its credit', () => withCredit(orderService.getReserveDetail({ id: '9' }))],
  ['all rows', readAll],
])('%s loads as silently in its last step as in its first', async (_, load) => {
  expect(await isTold(load, Infinity)).toBe(false)
  const requests = fetch.mock.calls.length
  expect(requests).toBeGreaterThan(2)
  for (let answered = 1; answered < requests; answered++) {
    const told = [
      await isTold(() => quietly(load), answered),
      await isTold(() => ifAllowed(load), answered, refused),
      await isTold(load, answered),
    ]
    expect([answered, ...told]).toEqual([answered, false, false, true])
  }
})
