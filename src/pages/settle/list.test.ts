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
      return () => ''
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
