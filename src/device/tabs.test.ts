/*
 * Checks that a save waits about 5 seconds for a lock that another tab holds, then runs anyway.
 */
import { expect, test, vi } from 'vitest'

test('who has left another tab with a question open can save in this one after 5 seconds', async () => {
  vi.useFakeTimers()
  // Never grants the lock; only the caller's signal ends the wait.
  const request = (_: string, { signal }: LockOptions) =>
    new Promise((_, refuse) => signal?.addEventListener('abort', () => refuse(signal.reason as Error)))
  vi.stubGlobal('navigator', { locks: { request } })
  // Imported after the stub, because the module takes `navigator.locks` when it loads.
  const { oneTabAtATime } = await import('./tabs')
  const save = vi.fn(async () => {})
  void oneTabAtATime('gift', save)
  await vi.advanceTimersByTimeAsync(4900)
  expect(save).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(save).toHaveBeenCalledOnce()
})
