/*
 * Replaces Alipay by a promise that a test settles through `report`, and the clock by a fake one.
 * This way a payment can end by its report, by the user's return or by the closing of its page, in
 * any order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage, page } from '@/components/testing'
import { alipay } from '@/device/alipay'
import { usePayment } from './payment'

vi.mock('@/device/alipay', () => ({ alipay: { pay: vi.fn() } }))

let report: () => void
beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(alipay.pay)
    .mockReset()
    .mockImplementation(() => new Promise((resolve) => (report = resolve)))
  // Vitest runs a function returned from `beforeEach` after the test.
  return () => vi.useRealTimers()
})

function openPage() {
  let pay!: ReturnType<typeof usePayment>
  const view = mountInPage({ setup: () => ((pay = usePayment()), () => null) })
  return { pay, close: () => view.unmount(), comeBack: () => page.hooks.show.forEach((hook) => hook()) }
}

test('a payment ends once: with its report, or a second after the return without one', async () => {
  const { pay, comeBack } = openPage()
  const over = vi.fn()
  void pay('a=1&b="2"', over)
  expect(alipay.pay).toHaveBeenCalledWith({ order: 'a=1&b="2"' })
  comeBack()
  await vi.advanceTimersByTimeAsync(999)
  expect(over).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  // The payment is over since 1000 ms after the return, so this late report may not end it again.
  report()
  await vi.advanceTimersByTimeAsync(0)
  expect(over).toHaveBeenCalledTimes(1)

  void pay('next', over)
  comeBack()
  // Now the report is first, and the second that is still running may add no further call.
  report()
  await vi.advanceTimersByTimeAsync(2000)
  expect(over).toHaveBeenCalledTimes(2)
})

test('one at a time in the whole app, until its page is closed', () => {
  const first = openPage()
  const second = openPage()
  void first.pay('1', vi.fn())
  // Refused while the first is under way, so the count stays at 1. No report ever comes; closing
  // the first page is what lets the third payment through.
  void second.pay('2', vi.fn())
  expect(alipay.pay).toHaveBeenCalledTimes(1)
  second.close()
  first.close()
  void openPage().pay('3', vi.fn())
  expect(alipay.pay).toHaveBeenCalledTimes(2)
})
