/*
 * Checks which addresses count as ours, and that the token is added to those alone and can be
 * taken out of a text again. All tests share one copy of the module, loaded after the environment
 * has been stubbed.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest'

let own: typeof import('./own-address')
beforeAll(async () => {
  vi.stubEnv('VITE_OWN_HOSTS', 'shop.example, partner.example, aliyuncs.com')
  vi.stubEnv('VITE_FILES_URL', 'https://img.shop.example, http://10.0.0.5:8080/files')
  vi.stubEnv('VITE_SERVERS', '{"web/production":"http://10.0.0.5:8080/pages","web/test":"https://test.example"}')
  // The module reads its hosts while it loads. A copy loaded before the stubs would keep the
  // former values, so the cache is emptied before the import.
  vi.resetModules()
  own = await import('./own-address')
  // Vitest runs a function returned from here after the tests.
  return () => vi.unstubAllEnvs()
})

// A host must match whole or behind a dot, and a server with its port. The path of the uploads is
// refused on any host, after decoding: "..%252ffiles" becomes "../files".
test.for([
  ['https://shop.example', true],
  ['https://m.shop.example:8443/a', true],
  ['http://10.0.0.5:8080', true],
  ['http://shop.example', false], // anybody on the way could answer
  ['https://test.example', false], // another environment's
  ['https://evilshop.example', false],
  ['https://shop.example.evil.test', false],
  ['https://shop.example@evil.test/', false],
  ['https://evil.test/?https://shop.example', false],
  ['http://10.0.0.5', false],
  ['https://img.shop.example', false], // also other merchants' files lie there
  ['https://bucket.aliyuncs.com/page', false],
  ['http://10.0.0.5:8080/files/page', false],
  ['https://shop.example/files/page', false], // the same server by another name
  ['http://10.0.0.5:8080/%66iles/page', false],
  ['http://10.0.0.5:8080/pages/..%252ffiles/page', false],
  ['file://', false],
  ['null', false],
] as const)('%s is ours: %s', ([address, expected]) => {
  expect(own.isOwnAddress(address)).toBe(expected)
})

describe('the token', () => {
  test.for([
    ['https://shop.example/vnx/mobile/peers', 'https://shop.example/vnx/mobile/peers?token=a%2Bb'],
    ['https://shop.example/a?b=1', 'https://shop.example/a?b=1&token=a%2Bb'],
    ['https://shop.example/#/', 'https://shop.example/#/?token=a%2Bb'],
    ['https://shop.example/?b=1#/a?c=2#d', 'https://shop.example/?b=1#/a?c=2#d&token=a%2Bb'],
    ['https://shop.example/a?token=x', 'https://shop.example/a?token=x'],
    ['https://evil.test/a', 'https://evil.test/a'],
  ])('%s becomes %s, and is the same again for others', ([address, expected]) => {
    // The "+" is coded as "%2B", since a query may read a bare one as a blank.
    expect(own.withToken(address!, 'a+b')).toBe(expected)
    expect(own.withoutToken(`看看 ${expected}`, 'a+b')).toBe(`看看 ${address}`)
  })

  test('is taken from between other values', () => {
    // The "&" goes with the token and the "?" stays for "c=1".
    expect(own.withoutToken('https://shop.example/?token=a%2Bb&c=1', 'a+b')).toBe('https://shop.example/?c=1')
  })

  test('is taken from an address inside another one', () => {
    // Codes the inner address once; nested, it is coded twice, the deepest that is searched for.
    const back = (address: string) => `https://wechat.example/?to=${encodeURIComponent(address)}&scope=1`
    for (const wrap of [back, (address: string) => back(back(address))])
      expect(own.withoutToken(wrap('https://shop.example/?token=a%2Bb&c=1'), 'a+b')).toBe(
        wrap('https://shop.example/?c=1'),
      )
  })

  test('nobody signed in, nothing added or taken', () => {
    expect(own.withToken('https://shop.example/', '')).toBe('https://shop.example/')
    expect(own.withoutToken('https://shop.example/?token=x', '')).toBe('https://shop.example/?token=x')
  })
})
