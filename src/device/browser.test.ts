import { beforeEach, expect, test, vi } from 'vitest'
import { showSystemToast } from '@/shell'
import { openInBrowser, openInStore } from './browser'

vi.mock('@/shell', () => ({ showSystemToast: vi.fn() }))

const app = 'https://app.example'
let isInstalled = false
const opened = vi.fn()
vi.stubGlobal('location', {
  origin: app,
  get href() {
    return `${app}/`
  },
  set href(address) {
    opened(address)
  },
})
vi.stubGlobal('navigator', {})
vi.stubGlobal('window', {
  open: (address: string) => (opened(address), {}),
  Capacitor: { isNativePlatform: () => isInstalled },
})
beforeEach(() => void vi.clearAllMocks())

test.each([
  ['https://help.example/1', true],
  ['http://help.example/1', true],
  ['HTTPS://help.example/1', true],
  ['javascript:alert(document.cookie)', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['blob:https://app.example/1', false],
  ['intent://scan/#Intent;scheme=zxing;end', false],
  ['tel:10086', false],
  ['https://', false],
])('%s leaves the app: %s', async (address, leaves) => {
  for (isInstalled of [false, true]) await openInBrowser(address)
  expect(opened.mock.calls).toEqual(leaves ? [[address], [address]] : [])
  expect(showSystemToast).toHaveBeenCalledTimes(leaves ? 0 : 2)
})

test('a page of our own opens beside the app, and the store with its own address', async () => {
  isInstalled = false
  await openInBrowser('/embed/help')
  await openInStore('market://details?id=app.vornex')
  expect(opened.mock.calls).toEqual([['/embed/help'], ['market://details?id=app.vornex']])
})
