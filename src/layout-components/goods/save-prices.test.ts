/*
 * Checks that `savePrices` holds back a new cost price when the state of the item has fixed it,
 * and still sends a new sale price for the same item. Dialogs are mocked and the service answers
 * without a network, so the calls are counted to see what the user was told and what was sent.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import type { ProductDetails } from '@/models/good/record'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { showTipConfirm } from '@/utils/dialogs'
import { savePrices } from './save-prices'

vi.mock('@/utils/dialogs', () => ({ askWhose: vi.fn(), confirm: vi.fn(), showTipConfirm: vi.fn() }))
const send = vi.spyOn(goodService, 'changeGoodPrice').mockResolvedValue(ok(null))
// The three rounds share these mocks and expect exactly one call, so each has to start from zero.
beforeEach(() => void vi.clearAllMocks())

const costPrice = { id: '1', key: 'costPrice', priceType: 2, before: '4000', price: '3000', remark: '' }
const sellPrice = { id: '1', key: 'sellPrice', priceType: 1, before: '5800', price: '5600', remark: '' }

test.each([
  ['settled', { settlemenStauts: 1 }],
  ['paid', { costPaymentStatus: 2 }],
  ['locked', { lockStatus: 1 }],
])('the cost of an item that is %s stays, and its other prices can be changed', async (_, marks) => {
  const priceInfo = { costPrice: '4000', sellPrice: '5800' }
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(ok({ ...marks, priceInfo } as ProductDetails))
  const renewed = vi.fn()
  onTestFinished(bus.on(GlobalEvents.REFRESH_EVENT, renewed))
  await savePrices([costPrice], () => ({}))
  // The refused change still announces a refresh of `goodPage`, although nothing was sent.
  expect(renewed.mock.lastCall?.[0]).toEqual(['goodPage'])
  expect(showTipConfirm).toHaveBeenCalledOnce()
  expect(send).not.toHaveBeenCalled()
  expect((await savePrices([sellPrice], () => ({}))).code).toBe(200)
  expect(send).toHaveBeenCalledOnce()
})
