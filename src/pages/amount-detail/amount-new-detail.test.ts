import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import { newLine } from '@/models/collection'
import type { SaleOrder } from '@/models/order/record'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { bus, goBack } from '@/shell'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import AmountNewDetail from './amount-new-detail.vue'

const order = (settlementStatus: number) => {
  const code = { ...newLine(), colType: 2, colSetAccId: 7, amount: 500, qrCodeUrl: 'pay', settlementStatus }
  return { id: 'o1', showCode: 'XS1', customer: { id: 'c1' }, receivablesInfo: { accounts: [code] } }
}

test.each([
  ['closes it', () => {}],
  ['comes back from the app by which he has sent it', () => dispatchRefreshEvent('salePage')],
])('who has shown a payment code and %s sees whether it was paid, in the list, too', async (_, act) => {
  vi.restoreAllMocks()
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok(order(2) as unknown as SaleOrder))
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
