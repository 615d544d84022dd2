/*
 * Checks which way a label takes for each platform and type of printer: to the page for choosing a
 * printer, or straight to the wifi printer. The page, the printer and the loading of the picture
 * are mocked.
 */
import { expect, test, vi } from 'vitest'
import { system } from '@/device/system'
import { wifiPrinter } from '@/device/wifi-printer'
import { openPage } from '@/shell'
import { print } from './print'

// The rest of the shell stays real.
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openPage: vi.fn() }))
vi.mock('@/device/wifi-printer', () => ({ wifiPrinter: { touchOnWifiPrint: vi.fn() } }))
vi.mock('./base64', () => ({ getUrlBase64: async (address: string) => `bytes of ${address}` }))

// The type comes as text or number; without a query no page may open.
test.each([
  ['android', '1', { type: 2, sizeChartName: '40x60' }],
  ['ios', 1, { type: 2, sizeChartName: '40x60' }],
  ['android', '2', { type: 1 }],
  ['ios', 2, undefined],
] as const)('%s, a template for printers of type %s: the page opens with %o', async (platform, printerType, query) => {
  vi.clearAllMocks()
  // The platform is read at each call, so setting it here is enough.
  system.platform = platform
  await print('label.png', { printerType, sizeChartName: '40x60' })
  expect(vi.mocked(openPage).mock.calls).toEqual(
    query ? [['pages/setting/print/print-setPrinter', { imageData: 'label.png', ...query }]] : [],
  )
  expect(vi.mocked(wifiPrinter.touchOnWifiPrint).mock.calls).toEqual(query ? [] : [[{ image: 'bytes of label.png' }]])
})
