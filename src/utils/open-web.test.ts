/*
 * Checks which addresses open inside the app and which in the browser. Both openers are mocks,
 * while the check of the address is the real one.
 */
import { expect, test, vi } from 'vitest'
import { openInBrowser } from '@/device/browser'
import { openPage } from '@/shell'
import { openWeb } from './open-web'

vi.mock('@/shell', () => ({ openPage: vi.fn() }))
vi.mock('@/device/browser', () => ({ openInBrowser: vi.fn() }))

// "%2574" is a "t" coded twice, so that row holds a token, too.
test.for([
  ['http://localhost/embed/help', true],
  ['http://localhost/embed/help?token=of-somebody-else', false],
  ['http://localhost/embed/help?to%6Ben=of-somebody-else', false],
  ['http://localhost/embed/help#/a?%2574oken=of-somebody-else', false],
  ['http://localhost/embed/help?title=50%25', true],
  ['http://localhost/storage/uploaded-page', false],
  ['https://example.com/', false],
] as const)('%s is opened inside the app: %s', async ([url, inside]) => {
  await openWeb(url)
  expect(vi.mocked(openPage).mock.calls).toEqual(inside ? [['pages/webview/webview', { url }]] : [])
  expect(vi.mocked(openInBrowser).mock.calls).toEqual(inside ? [] : [[url]])
  // The rows share the mocks, so earlier calls would otherwise be compared again.
  vi.clearAllMocks()
})
