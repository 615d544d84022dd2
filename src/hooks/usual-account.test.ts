import { expect, test, vi } from 'vitest'
import { customerService } from '@/services/customer'
import { usualAccountOf } from './usual-account'

test('a line that swallows requests keeps nobody waiting for an account', async () => {
  vi.useFakeTimers()
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(new Promise(() => {}))
  const given = vi.fn()
  void usualAccountOf('c1').then(given)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(given).toHaveBeenCalledWith('')
})
