/*
 * Checks what is read from the browser's user agent, and that the device's id lasts.
 */
import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { parseUserAgent, readSystem, system } from './system'

// The rows cover underscores in versions, a language or `wv` among the parts, and a build after
// the model. Firefox tells no model, so `Mobile` is taken for it.
test.for([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4_1 like Mac OS X) AppleWebKit/605.1.15', 'ios', 'iPhone', '17.4.1'],
  ['Mozilla/5.0 (iPad; CPU OS 12_2 like Mac OS X) AppleWebKit/605.1.15', 'ios', 'iPad', '12.2'],
  ['Mozilla/5.0 (Linux; Android 13; SM-G998B) AppleWebKit/537.36', 'android', 'SM-G998B', '13'],
  [
    'Mozilla/5.0 (Linux; Android 12; M2102K1C Build/SKQ1.211006.001; wv) AppleWebKit/537.36',
    'android',
    'M2102K1C',
    '12',
  ],
  [
    'Mozilla/5.0 (Linux; U; Android 8.1.0; zh-cn; Redmi Note 5 Build/OPM1) AppleWebKit/537.36',
    'android',
    'Redmi Note 5',
    '8.1.0',
  ],
  ['Mozilla/5.0 (Android 14; Mobile; rv:128.0) Gecko/128.0 Firefox/128.0', 'android', 'Mobile', '14'],
  ['Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36', 'web', '', ''],
])('%s', ([userAgent, platform, model, systemVersion]) => {
  expect(parseUserAgent(userAgent!)).toMatchObject({ platform, model, systemVersion })
})

test('a browser keeps the id it once got', async () => {
  const { deviceId } = await readSystem()
  expect(deviceId).toMatch(/^[\da-f-]{36}$/)
  // The second call has to find the stored id, as a new one would differ.
  expect((await readSystem()).deviceId).toBe(deviceId)
  expect(system.deviceId).toBe(deviceId)
})
