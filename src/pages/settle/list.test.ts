import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tapText } from '@/components/testing'
import { refresh } from '@/services/changes'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import SettleList from './list.vue'

const list = vi.spyOn(orderService, 'getSettlementOrderDataList')
const asked = () => list.mock.lastCall![0] as unknown as { select: Record<string, unknown>; shortcut: object }
/** What the page with all filters was given, and what it answers. */
let given: Record<string, unknown>
let answer: object

beforeEach(async () => {
  list.mockReset().mockResolvedValue(ok({ list: [], total: 0 }))
  vi.spyOn(orderService, 'getSettlementOrderStats').mockResolvedValue(
    ok({ amount: '1.2/万', productQuantity: '2/件', customerQuantity: 1 }),
  )
  const filter = {
    setup() {
      given = usePage().query
      void useAnswerPage().answer(answer)
      return () => null
    },
  }
  await startPages({ home: SettleList, 'pages/settle/filter': filter })
  await vi.waitFor(() => expect(document.querySelector('.figures')).toBeTruthy())
})

test('each tab is asked for what its own filter knows, and finds it again', async () => {
  answer = { soldDaysRange: ['7', ''], buyer: [{ id: '3', name: '钱磊' }] }
  await tapText('客户寄卖')
  await tapText('筛选')
  await expect.poll(asked).toMatchObject({
    shortcut: { orderStatus: 1 },
    select: { source: 2, soldDaysRange: { minValue: '7' }, buyer: ['3'] },
  })

  await tapText('已结款')
  await expect.poll(asked).toMatchObject({ shortcut: { orderStatus: 2 }, select: { buyer: ['3'] } })
  expect(asked().select.soldDaysRange).toEqual({})
  expect(asked().select).not.toHaveProperty('source')
  await tapText('未付款')
  answer = { paymentStatus: 2, sellTimeRange: ['2026-12-01', ''] }
  await tapText('筛选')
  await expect.poll(asked).toMatchObject({ select: { paymentStatus: 2, sellTimeRange: { startTime: '2026-12-01' } } })
  expect(given).toMatchObject({ isSettled: true, value: { paymentStatus: 1, buyer: [{ id: '3' }] } })

  await tapText('待结款')
  await expect
    .poll(asked)
    .toMatchObject({ shortcut: { orderStatus: 1 }, select: { soldDaysRange: { minValue: '7' }, buyer: [] } })
  expect(asked().select).not.toHaveProperty('paymentStatus')
})

test('an item that was edited anywhere has the list asked anew', async () => {
  const before = list.mock.calls.length
  refresh('good', { type: 'remove', detail: { id: '7' } })
  await expect.poll(() => list.mock.calls.length).toBe(before + 1)
})

test('who cancels a settlement is told at the first tap that it was paid meanwhile', async () => {
  const product = { productInfo: { id: '7', name: 'Kelly' }, count: 1, costPrice: 300 }
  const customer = { id: '9', name: '王' }
  list.mockResolvedValue(
    ok({ list: [{ id: 's1', customer, paymentStatus: 1, products: [product] }], total: 1 } as never),
  )
  await tapText('已结款')
  vi.spyOn(orderService, 'getSettleDetail').mockResolvedValue(ok({ status: 1, paymentStatus: 2 } as never))
  await tapText('取消结款')
  await expect.poll(() => document.body.textContent).toContain('该结款单已付款或取消，不能再修改')
  await expect.poll(() => list.mock.calls.length).toBe(3)
})
