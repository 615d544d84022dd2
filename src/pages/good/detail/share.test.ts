import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { copyText } from '@/device/clipboard'
import { shareFiles } from '@/device/share'
import { wechat } from '@/device/wechat'
import type { Media, ProductBase, ProductDetails } from '@/models/good/record'
import type { Distribution } from '@/models/user'
import { openForAnswer, openPage } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import { saveImages } from '@/utils/save-media'
import { showToast } from '@/utils/toast'
import '@/components/testing'
import type { ShareWay } from './components/share-drawer.vue'
import { useGoodShare } from './share'

vi.mock('@/shell', async (original) => ({
  ...(await original<object>()),
  openForAnswer: vi.fn(),
  openPage: vi.fn(),
}))
vi.mock('@/device/share', async (original) => ({ ...(await original<object>()), shareFiles: vi.fn() }))
vi.mock('@/device/wechat', () => ({ wechat: { shareMiniProgram: vi.fn() } }))
vi.mock('@/device/clipboard', () => ({ copyText: vi.fn(async () => true) }))
vi.mock('@/utils/save-media', () => ({ saveImages: vi.fn(async (urls: string[]) => urls), saveVideos: vi.fn() }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
const copied = () => vi.mocked(copyText).mock.calls.map(([text]) => text)
const toasts = () => vi.mocked(showToast).mock.calls.map(([{ message }]) => message)
const successes = () => toasts().filter((message) => message!.startsWith('商品已分享成功'))

const picture = (width: number) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="1"/>`)}`
const pictures = (count: number, first = 1) =>
  Array.from({ length: count }, (_, at): Media => ({ url: picture(first + at), type: 1 }))
const item = { name: 'Kelly 28', productId: '77', status: 3, imgUrlList: pictures(1) } as ProductDetails
const about = {
  isExternalShow: 2,
  imgUrlList: pictures(12),
  showimgUrlList: [] as Media[],
  marketDescription: '',
  overview: '爱马仕 Kelly',
} as ProductBase
const shareOf = (base: Partial<ProductBase> = {}, details: Partial<ProductDetails> = {}) =>
  useGoodShare(() => ({ details: { ...item, ...details }, base: { ...about, ...base } }))

beforeEach(() => void vi.mocked(shareFiles).mockImplementation(async (_, __, opens) => opens?.()))
afterEach(() => void vi.clearAllMocks())

test.each<[ShareWay, Partial<ProductBase>, number | undefined, number[]]>([
  ['share-wechat', {}, undefined, [1, 2, 3, 4, 5, 6, 7, 8, 9]],
  ['share-pyq', {}, undefined, [1]],
  ['share-wsxc', { isExternalShow: 1, showimgUrlList: pictures(2, 20) }, 2, [20, 21]],
  ['share-wechat', { isExternalShow: 1, imgUrlList: pictures(3) }, 1, [1, 2, 3]],
  ['share-wechat', { isExternalShow: 1 }, undefined, []],
])('%s of %o, choice %s, hands over the pictures %j', async (way, base, choice, widths) => {
  const shared: number[] = []
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValue(choice)
  vi.mocked(shareFiles).mockImplementation(async (paths, _, opens) => {
    for (const path of paths) shared.push((await createImageBitmap(await (await fetch(path)).blob())).width)
    // The text is there before the other app is, the message only with it.
    expect([copied(), successes()]).toEqual([['爱马仕 Kelly'], []])
    opens!()
  })
  const { sharing, ways } = shareOf(base)
  sharing.value = true
  await ways[way]()
  expect([shared, sharing.value]).toEqual([widths, false])
  expect(successes()).toHaveLength(widths.length ? 1 : 0)
})

test('a picture that does not come ends the sharing, and the next tap starts anew', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { ways } = shareOf({ imgUrlList: [...pictures(1), { url: 'data:text/plain,none', type: 1 }, ...pictures(1)] })
  await Promise.all([ways['share-wechat'](), ways['share-wechat'](), ways['save-image']()])
  expect(toasts()).toEqual(['下载中', '图片下载失败，请重试'])
  expect(shareFiles).not.toHaveBeenCalled()
  await ways['share-pyq']()
  expect(shareFiles).toHaveBeenCalledOnce()
})

test('who does not want to tap again for a late share shares nothing, and nothing is called a success', async () => {
  vi.mocked(copyText).mockResolvedValueOnce(false)
  await shareOf().ways['share-wechat']()
  expect(shareFiles).not.toHaveBeenCalled()
  expect(toasts()).toEqual(['下载中'])
})

test('a download asks which pictures, and copies the text for customers', async () => {
  const { ways } = shareOf({ marketDescription: '九成新' })
  vi.mocked(openForAnswer as OwnPages['openForAnswer'])
    .mockResolvedValueOnce(2)
    .mockResolvedValueOnce(1)
  await ways['save-image']()
  expect(toasts()).toEqual(['暂无对外展示图'])
  expect(saveImages).not.toHaveBeenCalled()
  await ways['save-image']()
  expect([vi.mocked(saveImages).mock.calls[0]![0].length, copied()]).toEqual([12, ['九成新']])
  await ways['save-video']()
  expect(toasts().at(-1)).toBe('该商品暂无视频')
})

const bound: Distribution = { dd: 'd1', fen: 'f1', feiyu: 'y1', xianyu: 'x1', kwai: 1 }
test.each<[ShareWay, Distribution, Partial<ProductDetails>, string]>([
  ['douyin', bound, { dd: '5' }, '/vnx/mobile/dd_products/5?frompage=product&dd_shop_id=d1'],
  ['95fen', bound, {}, '/vnx/mobile/fen_products/@@@@?frompage=product&fen_shop_id=f1&product_id=77'],
  ['feiyu', { kwai: 2 }, {}, '/vnx/mobile/feiyu_shops/new'],
  ['xianyu', bound, { xianyu: '6' }, '/vnx/mobile/xy_products/6?frompage=product&xy_shop_id=x1'],
  ['kuaishou', bound, {}, '/vnx/mobile/kwais/batches?product_id=77'],
  ['kuaishou', { kwai: 2 }, { kwai: '8' }, '/api/kwai/authentication'],
  ['kuaishou', bound, { kwai: '8' }, '该商品已上传快手分销平台'],
  ['douyin', bound, { status: 1 }, '该商品非已上架状态'],
])('%s with the shop %o and the item %o leads to %s', async (way, shop, details, result) => {
  const user = useUserStore()
  user.distribution = shop
  user.permission = {
    ...user.permission,
    powerList: [
      'distribution_douyin',
      'distribution_95fen',
      'distribution_feiyu',
      'distribution_xianyu',
      'distribution_kuaishou',
    ],
  }
  const { sharing, ways } = shareOf({}, details)
  sharing.value = true
  await ways[way]()
  const opened = vi.mocked(openPage as OwnPages['openPage']).mock.lastCall?.[1]?.url.replace(/^.*\/embed/, '')
  expect([opened ?? toasts()[0], sharing.value]).toEqual([result, true])
})

test('a channel needs its right before anything else', async () => {
  await shareOf({}, { status: 1 }).ways.douyin()
  expect(toasts()).toEqual(['暂无权限，请联系管理员'])
})

test.each([
  ['5', 'recycles'],
  ['2', 'recycles'],
  ['1', 'consigns'],
])('the price card of source %s leads to %s', async (id, folder) => {
  await shareOf({ source: { id, name: '' } }).sharePriceCard()
  expect(wechat.shareMiniProgram).toHaveBeenCalledWith(
    expect.objectContaining({ title: 'Kelly 28', path: `/pages/${folder}/show/show?id=77&from=vnxapp` }),
  )
})
