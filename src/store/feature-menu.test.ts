/*
 * Taps menu entries and checks which page or drawer they open, then how the server's list of
 * features is turned into menus. The shell, the dialogs and the service are mocked, so nothing
 * really opens and the paths are read from the calls of `openPage`. The merchant's settings come
 * from `shop`, which a test changes before it taps.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { VnxEnv, getEmbedEnv } from '@/configs'
import { routes } from '@/pages'
import { fenService } from '@/services/fen'
import { openPage } from '@/shell'
import { openGlobalDrawer } from '@/utils/dialogs'
import { TotalMenu, filterUserFeature, setMenuSetup, transferFeatureToMenu } from './feature-menu'

vi.mock('@/shell', () => ({ openPage: vi.fn(), setTabVisible: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ openGlobalDrawer: vi.fn(), GlobalDrawerTypes: { GOOD_IN: 4 } }))
vi.mock('@/services/fen', () => ({ fenService: { getFenIsAdReged: vi.fn() } }))

/**
 * Hands the entry to its own `open`, because web entries read their path from it. The second
 * parameter is for a menu that was imported anew.
 */
const choose = (id: string, menu = TotalMenu) => {
  const item = menu.find((item) => item.id === id)!
  return item.open(item)
}
const shop = { hasTransit: false, isBoundToFen: false }
beforeEach(() => {
  vi.clearAllMocks()
  Object.assign(shop, { hasTransit: false, isBoundToFen: false })
  // The functions read `shop` at the tap, so a change made in the middle of a test counts.
  setMenuSetup({ hasTransit: () => shop.hasTransit, isBoundToFen: () => shop.isBoundToFen })
})

test('every feature opens a page that exists', async () => {
  // An answer with data but without `isReged` lets the 95分 entry open its web page. With null it
  // would open nothing, and one of the 33 calls would be lacking.
  vi.mocked(fenService.getFenIsAdReged).mockResolvedValue({ code: 200, msg: '', data: {} })
  for (const { id } of TotalMenu) await choose(id)
  const opened = vi.mocked(openPage).mock.calls.map(([path]) => path)
  expect(opened).toHaveLength(33)
  expect(opened.filter((path) => !routes.some((route) => route.path === path))).toEqual([])
})

test('taking into stock asks for the kind where goods can be on their way', async () => {
  await choose('products_add')
  expect(openPage).toHaveBeenCalledWith('pages/good/edit/edit', { type: 1 })
  shop.hasTransit = true
  await choose('products_add')
  expect(openGlobalDrawer).toHaveBeenCalledWith(4, expect.any(Function))
  // The one call is from the first tap; the second opened the drawer instead.
  expect(openPage).toHaveBeenCalledOnce()
})

test('a web feature follows the environment of the moment', async () => {
  vi.stubEnv('VITE_SERVERS', '{"web/test":"https://test.example"}')
  // The modules imported below are new instances that start with the stubbed servers. The
  // environment has to be set on these new configs, which the new menu reads, and not on those
  // imported at the top.
  vi.resetModules()
  const configs = await import('@/configs')
  const { TotalMenu } = await import('./feature-menu')
  const { openPage } = await import('@/shell')
  configs.setCurrentEnv(VnxEnv.test)
  await choose('distribution_douyin', TotalMenu)
  expect(openPage).toHaveBeenCalledWith('pages/webview/webview', { url: 'https://test.example/vnx/mobile/dds' })
  vi.unstubAllEnvs()
})

describe('95分', () => {
  const url = `${getEmbedEnv().url}/vnx/mobile/fen_products`
  test.each([
    ['is not signed up', false, { isReged: false }, [['pages/tab-pages/home/components/apply-poster']]],
    ['is signed up, but not bound', false, { isReged: true }, [['pages/tab-pages/home/components/fen']]],
    ['is bound', true, { isReged: false }, [['pages/webview/webview', { url }]]],
    ['is unknown, since no answer came', false, null, []],
  ])('where the shop %s', async (_, isBoundToFen, data, opened) => {
    shop.isBoundToFen = isBoundToFen
    vi.mocked(fenService.getFenIsAdReged).mockResolvedValue({ code: 200, msg: '', data })
    await choose('distribution_95fen')
    expect(vi.mocked(openPage).mock.calls).toEqual(opened)
  })
})

test("the common features have the server's order, all features that of the menu", () => {
  const listed = [
    { id: 'sale_order', mark: 2 },
    { id: 'unknown', mark: 1 },
    { id: 'products_add', mark: 1 },
  ]
  expect(transferFeatureToMenu(listed).map(({ name, isNew }) => [name, isNew])).toEqual([
    ['订单管理', true],
    ['商品入库', false],
  ])
  expect(filterUserFeature(listed).map(({ name, list }) => [name, list.length])).toEqual([
    ['商品功能', 1],
    ['销售功能', 1],
  ])
})
