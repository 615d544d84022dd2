import { getEmbedEnv, getXyEnv } from '@/configs'
import { type ChannelKey, channels } from '@/models/good/channels'
import type { ProductDetails } from '@/models/good/record'
import { isOnShelf } from '@/models/good/states'
import { type PermissionCode, NO_RIGHT } from '@/models/rights'
import type { Distribution } from '@/models/user'
import { openPage } from '@/shell'
import { useUserStore } from '@/store/user'
import { showToast } from '@/utils/toast'

type Listing = Pick<ProductDetails, 'productId' | ChannelKey>
/** Answers the path of the web page to open; nothing for an item that is listed and has no page. */
type PageOf = (good: Listing, shop: Distribution) => string | undefined

/**
 * The page of a channel that lists goods. An unbound shop is led to binding first, an item that isn't listed yet is
 * named by our own number.
 */
const listingPageOf =
  (key: Exclude<ChannelKey, 'kwai'>, name: string, binding: string): PageOf =>
  (good, shop) => {
    if (!shop[key]) return binding
    const [listing, ownNumber] = good[key] ? [good[key], ''] : ['@@@@', `&product_id=${good.productId}`]
    return `/vnx/mobile/${name}_products/${listing}?frompage=product&${name}_shop_id=${shop[key]}${ownNumber}`
  }
const kuaishou: PageOf = (good, shop) => {
  if (shop.kwai !== 1) return '/api/kwai/authentication'
  return good.kwai ? undefined : `/vnx/mobile/kwais/batches?product_id=${good.productId}`
}

/** The channels by the share drawer's events. */
const ways = {
  douyin: { right: channels.dd.right, page: listingPageOf('dd', 'dd', '/api/dd/authentication'), server: getEmbedEnv },
  kuaishou: { right: channels.kwai.right, page: kuaishou, server: getEmbedEnv },
  '95fen': {
    right: channels.fen.right,
    page: listingPageOf('fen', 'fen', '/vnx/mobile/fen_shops/new'),
    server: getEmbedEnv,
  },
  feiyu: {
    right: channels.feiyu.right,
    page: listingPageOf('feiyu', 'feiyu', '/vnx/mobile/feiyu_shops/new'),
    server: getEmbedEnv,
  },
  xianyu: {
    right: channels.xianyu.right,
    page: listingPageOf('xianyu', 'xy', '/vnx/mobile/xy_products'),
    server: getXyEnv,
  },
} satisfies Record<string, { right: PermissionCode; page: PageOf; server: () => { url: string } }>
export type Channel = keyof typeof ways

/** Opens the web page for listing an item on a channel, or says why it can't be listed. */
export async function openChannel(channel: Channel, good: ProductDetails) {
  const { right, page, server } = ways[channel]
  const { hasPermission, distribution } = useUserStore()
  if (!hasPermission(right)) return showToast({ message: NO_RIGHT })
  if (!isOnShelf(good)) return showToast({ message: '该商品非已上架状态' })
  const path = page(good, distribution)
  if (path) await openPage('pages/webview/webview', { url: server().url + path })
  else showToast({ message: '该商品已上传快手分销平台' })
}
