/*
 * Checks that a wrapped action excludes a second call while it runs, and is released by a failure.
 */
import { expect, test, vi } from 'vitest'
import { oneAtATime } from './one-at-a-time'

test('an action runs once after a double tap, and again after it has failed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const action = vi.fn(() => Promise.reject(new Error('no printer')))
  const print = oneAtATime(action)
  // The second call starts before the first has settled; neither rejects.
  await Promise.all([print(), print()])
  expect(action).toHaveBeenCalledTimes(1)
  await print()
  expect(action).toHaveBeenCalledTimes(2)
})
