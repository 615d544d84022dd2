/*
 * Checks the native way of sending requests, with a mocked plug-in that records what it is asked.
 * The stubbed window makes the app count as installed, and `fetch` is stubbed only to prove that
 * it stays unused. The tests cover the translation of requests and answers, the rules for each
 * platform and the time limit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { callServer } from './server-call'
import { system } from './system'

const phone = vi.hoisted(() => ({ request: vi.fn() }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: phone }))
const fetch = vi.fn()

beforeEach(() => {
  vi.stubGlobal('window', { Capacitor: { isNativePlatform: () => true } })
  vi.stubGlobal('fetch', fetch)
})
afterEach(() => {
  // Stands here so that it holds for each test of the file.
  expect(fetch).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

// The plug-in may hand over parsed JSON, which has to become text again, while a string passes
// unchanged.
test.for([
  ['JSON that it has read', { code: 200, data: '中文' }, '{"code":200,"data":"中文"}'],
  ['any other text', '<h1>502</h1>', '<h1>502</h1>'],
] as const)('the installed app asks past its web view and hands on %s', async ([, data, body]) => {
  // `Headers` would throw at the Chinese value, so the date has to be found without it.
  const headers = { Via: '网关', Date: 'Wed, 23 Dec 2026 10:00:00 GMT' }
  phone.request.mockResolvedValue({ status: 502, data, headers, url: '' })
  const call = { method: 'POST', headers: new Headers({ DeviceInfo: 'a=1;' }), body: '{"id":1}' }
  expect(await callServer('https://a.example/api', call, 1000)).toEqual({
    status: 502,
    body,
    date: 'Wed, 23 Dec 2026 10:00:00 GMT',
  })
  // `Headers` puts names into lower case, hence `deviceinfo`.
  expect(phone.request).toHaveBeenCalledWith(
    expect.objectContaining({
      url: 'https://a.example/api',
      method: 'POST',
      headers: { deviceinfo: 'a=1;' },
      data: '{"id":1}',
    }),
  )
})

test('no call of an Android phone leaves a connection open, on which the next one could be sent twice', async () => {
  phone.request.mockResolvedValue({ status: 200, data: '', headers: {}, url: '' })
  // A quarter of the patience goes to connecting: 60,000 / 4 = 15,000 ms.
  for (const [platform, headers, connectTimeout] of [
    ['android', { Connection: 'close' }, 15_000],
    ['ios', {}, undefined], // would cut off a slow answer
  ] as const) {
    system.platform = platform
    for (const method of ['GET', 'POST']) {
      await callServer('https://a.example/api', { method }, 60_000)
      const { headers: sent, connectTimeout: limit, readTimeout } = phone.request.mock.lastCall![0]
      expect([sent, limit, readTimeout]).toEqual([headers, connectTimeout, 60_000])
    }
  }
})

test('it gives up when the phone does not', async () => {
  vi.useFakeTimers()
  phone.request.mockReturnValue(new Promise(() => {}))
  // The expectation is attached before the clock moves, so that the rejection finds a handler.
  const answer = expect(callServer('https://a.example/api', {}, 1000)).rejects.toThrow(
    expect.objectContaining({ name: 'TimeoutError' }),
  )
  await vi.advanceTimersByTimeAsync(1000)
  await answer
})
