import { expect, test, vi } from 'vitest'
import { asked, openForm, pick, tap } from '@/layout-components/forms/testing'
import type { SettlementPendingRow } from '@/models/settlement'
import { customerService } from '@/services/customer'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import Add from './add.vue'

const accounts = 'pages/global-pages/customer-account-textarea-page'
const rowWith = (costPrice: number) =>
  ({
    customer: { id: 'c1', name: '张婉' },
    products: [
      { productInfo: { id: '1', name: 'Kelly' }, costPrice, costShowPrice: costPrice, count: 1, orderNo: 'XS1' },
    ],
  }) as SettlementPendingRow

test('a cost that was changed meanwhile is seen before the consignor gets it', async () => {
  let accountComes = () => {}
  const account = new Promise<void>((done) => (accountComes = done)).then(() => ok([{ account: '招行 6214' }]))
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(account)
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(90)], total: 1 }))
  const send = vi.spyOn(orderService, 'addSettleOrder').mockResolvedValue(ok(null))
  await openForm(Add, { item: rowWith(100) }, { asks: [], next: [] })
  await tap('确认新增') // before the consignor's account has come
  accountComes()
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('商品成本刚有变动')]))
  expect(send).not.toHaveBeenCalled()
  expect(document.body.textContent.replace(/\s/g, '')).toContain('结款合计:¥90')
  await tap('确认新增')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(expect.objectContaining({ settlementAmount: 90, customerAccount: '招行 6214' })),
  )
})

test("who enters the account doesn't wait for the one that the consignor has used before", async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(new Promise(() => {}))
  vi.spyOn(orderService, 'getSettlementOrderDataList').mockResolvedValue(ok({ list: [rowWith(100)], total: 1 }))
  const send = vi.spyOn(orderService, 'addSettleOrder').mockResolvedValue(ok(null))
  await openForm(Add, { item: rowWith(100) }, { asks: [accounts], next: [] })
  await pick('客户收款账户', accounts, '支付宝 8801')
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ customerAccount: '支付宝 8801' })))
})
