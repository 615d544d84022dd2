import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import { newLine } from '@/models/collection'
import type { SaleOrder } from '@/models/order/record'
import type { BookedOrder } from '@/models/reservation'
import type { DepositMatch } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { bus, goBack } from '@/shell'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { useUserStore } from '@/store/user'
import AmountNewDetail from './amount-new-detail.vue'

const order = (settlementStatus: number) => {
  const code = { ...newLine(), colType: 2, colSetAccId: 7, amount: 500, qrCodeUrl: 'pay', settlementStatus }
  return { id: 'o1', showCode: 'XS1', customer: { id: 'c1' }, receivablesInfo: { accounts: [code] } }
}

test.each([
  ['a reservation', 'has come back', 'bookedorder', 1, 0],
  ['a reservation', 'was kept', 'bookedorder', 3, 1],
  ['a sourcing order', 'has come back', 'depositmatch', 1, 0],
  ['a sourcing order', 'was kept', 'depositmatch', 3, 1],
])('the deposit of %s all of which was sold and %s', async (_, __, vnxBusType, sellStatus, opened) => {
  useUserStore().permission.powerList = ['receipt_bill_zhaoshang']
  const sale = { orderStatus: 2, products: [{ sellStatus }] } as unknown as SaleOrder
  const reservation = { orderStatus: 3, details: [{ id: 's1', products: [] }] } as unknown as BookedOrder
  const search = { orderStatus: 3, orderNo: 'XS1' } as DepositMatch
  const loads = [
    vi.spyOn(orderService, 'getReserveDetail').mockReset().mockResolvedValue(ok(reservation)),
    vi.spyOn(orderService, 'getFindGoodDetail').mockReset().mockResolvedValue(ok(search)),
  ]
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok(sale))
  const editor = vi.fn(() => null)
  await startPages({
    home: { render: () => null },
    receipt: AmountNewDetail,
    'pages/picker-pages/collection-detail-edit': { render: editor },
  })
  await openPage('receipt', { detail: order(2), status: 1, vnxBusType })
  await tap('编辑收款')
  await flushPromises()
  expect(editor).toHaveBeenCalledTimes(opened)
  expect(document.body.textContent!.includes('不可收款')).toBe(!opened)
  expect(loads.flatMap(({ mock }) => mock.calls)).toHaveLength(1) // when the page was opened: on a slow line each one counts
})

test.each([
  ['closes it', () => {}],
  ['comes back from the app by which he has sent it', () => dispatchRefreshEvent('salePage')],
])('who has shown a payment code and %s sees whether it was paid, in the list, too', async (_, act) => {
  vi.restoreAllMocks()
  vi.spyOn(orderService, 'getOrderDetail')
    .mockResolvedValue(ok(order(2) as unknown as SaleOrder))
    .mockResolvedValueOnce(ok(order(1) as unknown as SaleOrder))
  const announced = vi.spyOn(bus, 'emit')
  await startPages({
    home: { render: () => null },
    receipt: AmountNewDetail,
    'pages/modal/dimensional-code-modal': { render: () => null },
  })
  await openPage('receipt', { detail: order(1), status: 1 })
  expect(document.body.textContent).not.toContain('已收款')
  await tap('查看收款码')
  act()
  await flushPromises()
  await goBack()
  await vi.waitFor(() => expect(document.body.textContent).toContain('已收款'))
  await vi.waitFor(() =>
    expect(announced).toHaveBeenCalledWith(
      'REFRESH_EVENT',
      expect.arrayContaining(['sale']),
      undefined,
      expect.anything(),
    ),
  )
})

test.each([
  ['was paid since', async () => ok(order(2) as unknown as SaleOrder), '已收款'],
  ['may have been paid since', () => Promise.reject(new Error('offline')), '暂时不能操作'],
])('after a reload, a payment code that %s is not offered again', async (_, answer, told) => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValueOnce()
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(answer)
  await startPages({ home: { render: () => null }, receipt: AmountNewDetail })
  await openPage('receipt', { detail: order(1), status: 1 }) // as the address of the page has kept it
  await vi.waitFor(() => expect(document.body.textContent).toContain(told))
  expect(document.body.textContent).not.toContain('查看收款码')
})

test('what was to be paid by a code that has expired is not collected, though the receipt still lists it', async () => {
  const expired = order(5)
  const paid = { ...newLine(), colSetAccId: 8, amount: 100.5, settlementStatus: 2 }
  const receivablesInfo = { accounts: [...expired.receivablesInfo.accounts, paid], walletAmount: 20 }
  const sale = { ...expired, receivablesInfo }
  vi.restoreAllMocks()
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok(sale as unknown as SaleOrder))
  await startPages({ home: { render: () => null }, receipt: AmountNewDetail })
  await openPage('receipt', { detail: sale, status: 1 })
  await vi.waitFor(() => expect(document.body.textContent).toMatch(/收款金额合计\s*¥ 120.5.*已超24小时/s))
})
