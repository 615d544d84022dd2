/*
 * Checks the countdown on fake timers: it starts when the page calls the function that onGetCode
 * receives, and a tap during it asks for nothing.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '../testing'
import CodeButton from './code-button.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('counts down by the clock once the code is sent, and then asks again', async () => {
  const onGetCode = vi.fn()
  const button = mountInPage(CodeButton, { props: { onGetCode } })
  const after = async (ms: number) => (await vi.advanceTimersByTimeAsync(ms), button.text())
  await button.trigger('click')
  expect(await after(1000)).toBe('获取验证码') // nothing sent yet
  onGetCode.mock.calls[0]![0]()
  expect(await after(0)).toBe('59s后重试')
  await button.trigger('click')
  expect(onGetCode).toHaveBeenCalledTimes(1)
  // This moves the clock but runs no timers; 59 less these 30 and the next second gives 28,
  // whereas counted ticks would give 58.
  vi.setSystemTime(Date.now() + 30_000) // the phone was locked
  expect(await after(1000)).toBe('28s后重试')
  expect(await after(28_000)).toBe('获取验证码')
  await button.trigger('click')
  expect(onGetCode).toHaveBeenCalledTimes(2)
})
