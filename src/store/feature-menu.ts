import { getCheckMarketEnv, getEmbedEnv, getXyEnv } from '@/configs'
import type { PermissionCode } from '@/models/rights'
import type { UserFeature } from '@/models/user'
import { openPage, type PagePath } from '@/shell'
import { GlobalDrawerTypes, openGlobalDrawer } from '@/utils/dialogs'

/** An entry of the menu on the home page. */
export interface MenuItem {
  /** The right that the feature needs; the server lists features by it. */
  id: string
  icon: string
  name: string
  /** A page of the app, or a path on the web server that `open` adds. */
  path: string
  open: (item: MenuItem) => unknown
  isNew?: boolean
}
export interface MenuSection {
  name: string
  list: MenuItem[]
  slogan: string
}

const openWeb = (url: string) => openPage('pages/webview/webview', { url })
/** Opens a page of a web server. Its address is read at the tap, because the environment may have changed. */
const webPageOn =
  (server: () => { url: string }) =>
  ({ path }: MenuItem) =>
    openWeb(server().url + path)

const FEN_PAGE = '/vnx/mobile/fen_products'

/** The merchant's settings that decide what entries open. The user store sets them when it loads the menu. */
interface Setup {
  /** Goods can be taken into stock while they are in transit. */
  hasTransit: () => boolean
  isBoundToFen: () => boolean
}
let setup: Setup
export const setMenuSetup = (current: Setup) => void (setup = current)

const takeIntoStock = () =>
  setup.hasTransit()
    ? openGlobalDrawer(GlobalDrawerTypes.GOOD_IN, ({ type, close }) => type === 'cancel' && close())
    : openPage('pages/good/edit/edit', { type: 1 })

/** Opens the web page of the 95分 channel. */
export const openFenPage = () => openWeb(getEmbedEnv().url + FEN_PAGE)
/** Leads to the 95分 channel. Shops that aren't bound to it sign up first, then bind. */
async function openFen() {
  if (setup.isBoundToFen()) return openFenPage()
  const { fenService } = await import('@/services/fen')
  const { data } = await fenService.getFenIsAdReged()
  if (data?.isReged === false) return openPage('pages/tab-pages/home/components/apply-poster')
  if (data?.isReged) return openPage('pages/tab-pages/home/components/fen')
  if (data) return openFenPage()
}

const menuItem = (
  id: PermissionCode,
  name: string,
  icon: string,
  path: PagePath,
  open: MenuItem['open'] = () => openPage(path),
): MenuItem => ({ id, name, icon: `/static/images/menu/${icon}.png`, path, open })
const webItem = (id: PermissionCode, name: string, icon: string, path: string, open: MenuItem['open']): MenuItem => ({
  id,
  name,
  icon: `/static/images/menu/${icon}.png`,
  path,
  open,
})

export const GoodMenus = [
  menuItem('products_manage', '商品管理', 'search-good', 'pages/good/list/list'),
  menuItem('products_add', '商品入库', 'in-store', 'pages/good/edit/edit', takeIntoStock),
  menuItem('products_purchasereturn', '采购退货', 'return', 'pages/purchase-return/list'),
  menuItem('products_stocktransfer', '批量移库', 'batch-transfer', 'pages/shifting-parking/list/list'),
  menuItem('products_tag', '标签管理', 'tag-manage', 'pages/tag/list'),
  menuItem('products_identify_manage', '鉴定管理', 'authenticate', 'pages/authenticate/list/list'),
  menuItem('products_maintain_manage', '养护管理', 'maintain', 'pages/curing/list'),
  menuItem('products_stockcheck', '库存盘点', 'stock-count', 'pages/stock-counting/list'),
  menuItem('products_allocate', '同行调拨', 'peer-allocation', 'pages/peer-allocation/list/list'),
  menuItem('products_manage_delete', '回收站', 'trash', 'pages/good-recycle/index'),
]
export const SellMenus = [
  menuItem('sale_bill', '销售开单', 'sale-open', 'pages/sell/edit/edit'),
  menuItem('sale_order', '订单管理', 'order-manage', 'pages/sell/list/list'),
  menuItem('sale_booked', '预订管理', 'book-manage', 'pages/reserve/list'),
  menuItem('sale_aftermarket', '售后管理', 'after-sale', 'pages/after-sale/list/list'),
  menuItem('sale_gift', '赠品管理', 'gift', 'pages/gift/gift-manager'),
  menuItem('sale_settlement', '寄卖结款', 'settlement', 'pages/settle/list'),
  menuItem('sale_match', '定金找货', 'find-good', 'pages/find-goods/list/list'),
  menuItem('sale_customer', '客户管理', 'customer-manage', 'pages/customer/list/list'),
  menuItem('sale_daily_payments', '日常收支', 'daily-el', 'pages/daily-ie/list/list'),
  menuItem('sale_logistics', '物流管理', 'logistic', 'pages/logistics/list/list'),
  menuItem('finance_account', '结算账户', 'settlement-account', 'pages/settlement-account/list/list'),
  menuItem('sale_applets', '店铺小程序', 'shop-mini', 'pages/modal/shop-mp-modal'),
]
export const ChannelMenus = [
  webItem('distribution_douyin', '抖音分销', 'dy', '/vnx/mobile/dds', webPageOn(getEmbedEnv)),
  webItem('distribution_feiyu', '妃鱼分销', 'fy', '/vnx/mobile/feiyu_products', webPageOn(getEmbedEnv)),
  webItem('distribution_95fen', '95分分销', '95', FEN_PAGE, openFen),
  webItem('distribution_kuaishou', '快手分销', 'ks', '/vnx/mobile/kwais', webPageOn(getEmbedEnv)),
  webItem('distribution_xianyu', '闲鱼分销', 'xy', '/vnx/mobile/xy_products', webPageOn(getXyEnv)),
]
export const OtherMenus = [
  webItem('other_peer_warehouse', '同行大仓', 'peer-stock', '/vnx/mobile/peers', webPageOn(getEmbedEnv)),
  webItem('other_peer_trade', '同行贸易', 'peer-trade', '/vnx/mobile/exhibitions', webPageOn(getEmbedEnv)),
  menuItem('other_b2b', 'VornexB2B', 'b2b', 'pages/B2B/index'),
]
export const AIMenus = [
  menuItem('products_public_price', '查公价', 'official-price', 'pages/official-price/index'),
  menuItem('products_market_price', '行情查询', 'check-market', 'pages/check-market/home/home'),
  webItem('products_check_price', '找货查价', 'find-product', '/public/index.html#/', webPageOn(getCheckMarketEnv)),
]

export const MenuList: MenuSection[] = [
  { name: '商品功能', list: GoodMenus, slogan: '全面管库 省心经营' },
  { name: '销售功能', list: SellMenus, slogan: '轻松开单 高效赚钱' },
  { name: '分销功能', list: ChannelMenus, slogan: '百亿流量 一键上货' },
  { name: '同行贸易', list: OtherMenus, slogan: '货多价好 上新极速' },
  { name: 'AI工具', list: AIMenus, slogan: '全新升级 腕表箱包' },
]
export const TotalMenu = MenuList.flatMap(({ list }) => list)

/**
 * The features that the user has chosen, in his order. Those that this version of the app doesn't have are left out.
 */
export const transferFeatureToMenu = (features: UserFeature[]) =>
  features.flatMap(({ id, mark }) =>
    TotalMenu.filter((item) => item.id === id).map((item) => ({ ...item, isNew: mark === 2 })),
  )

/** All features that the user may use, in the sections of the menu. */
export const filterUserFeature = (features: UserFeature[]) =>
  MenuList.map((section) => ({
    ...section,
    list: section.list.filter(({ id }) => features.some((feature) => feature.id === id)),
  })).filter(({ list }) => list.length > 0)
