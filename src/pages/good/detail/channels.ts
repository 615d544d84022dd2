import { getEmbedEnv, getXyEnv } from '@/configs'
import type { ProductDetails } from '@/models/good/record'
import { isOnShelf } from '@/models/good/states'
import type { Distribution } from '@/models/user'
import { openPage } from '@/shell'
import type { PermissionCode } from '@/models/rights'
import { useUserStore } from '@/store/user'
import { showToast } from '@/utils/toast'

type Listing = Pick<ProductDetails, 'productId' | 'dd' | 'fen' | 'feiyu' | 'xianyu' | 'kwai'>
/** The path of the web page to open; nothing where the item is listed and has no page. */
type PageOf = (good: Listing, shop: Distribution) => string | undefined

/** Shops that are not bound bind first. An item that is not listed yet goes by our own number. */
const listed = (key: 'dd' | 'fen' | 'feiyu' | 'xianyu', name: string, binding: string): PageOf => (good, shop) => {
  if (!shop[key]) return binding
  const [place, more] = good[key] ? [good[key], ''] : ['@@@@', `&product_id=${good.productId}`]
  return `/vnx/mobile/${name}_products/${place}?frompage=product&${name}_shop_id=${shop[key]}${more}`
}
const kuaishou: PageOf = (good, shop) => {
  if (shop.kwai !== 1) return '/api/kwai/authentication'
  return good.kwai ? undefined : `/vnx/mobile/kwais/batches?product_id=${good.productId}`
}

const channels = {
  douyin: { right: 'distribution_douyin', page: listed('dd', 'dd', '/api/dd/authentication'), server: getEmbedEnv },
  kuaishou: { right: 'distribution_kuaishou', page: kuaishou, server: getEmbedEnv },
  '95fen': { right: 'distribution_95fen', page: listed('fen', 'fen', '/vnx/mobile/fen_shops/new'), server: getEmbedEnv },
  feiyu: { right: 'distribution_feiyu', page: listed('feiyu', 'feiyu', '/vnx/mobile/feiyu_shops/new'), server: getEmbedEnv },
  xianyu: { right: 'distribution_xianyu', page: listed('xianyu', 'xy', '/vnx/mobile/xy_products'), server: getXyEnv },
} satisfies Record<string, { right: PermissionCode; page: PageOf; server: () => { url: string } }>
export type Channel = keyof typeof channels

/** Opens the web page on which an item is put up for sale on a channel, or tells why it can't be. */
export async function openChannel(channel: Channel, good: ProductDetails) {
  const { right, page, server } = channels[channel]
  const { hasPermission, distribution } = useUserStore()
  if (!hasPermission(right)) return showToast({ message: '暂无权限，请联系管理员' })
  if (!isOnShelf(good)) return showToast({ message: '该商品非已上架状态' })
  const path = page(good, distribution)
  if (path) await openPage('pages/webview/webview', { url: server().url + path })
  else showToast({ message: '该商品已上传快手分销平台' })
}
