/*
 * Builds the table of pages with their options, and the list of tabs. `folders` holds the pages as
 * compact text, one string per folder, in which an entry is a path, then perhaps a colon and a
 * profile, then perhaps "!". When the module loads, `routes` expands each entry into a `Route`:
 * the profile fills in a shared set of options, and `exceptions` adds what a single page needs.
 * `tabs` is written out by hand, and its paths and order have to agree with the routes that carry
 * a `tab` number.
 */
import type { Route } from './shell/page'
import type { Tab } from './shell/tab-bar'

/**
 * Every page by folder, with the profile that it has beside the usual one. Those with "!" leave it to the page below them
 * to say whose money, goods or parcel they change, or to save what is entered. No link from outside may open them: the user
 * wouldn't see whose it is, and might pay into its sender's wallet, or would lose his entries.
 */
const folders: Record<string, string> = {
  login: 'index',
  'nvue-login': 'index',
  scan: 'scan',
  versions: 'versions',
  'apply-in': 'index success',
  register: 'index',
  index: 'index',
  'tab-pages': `
    home/index statement/index statement/member-rank-detail mine/index home/guidance:dialog
    home/components/secondary-jump:dialog home/components/apply-poster home/components/fen home/components/apply-brawer:dialog
    home/components/chat-poster:dialog`,
  account: 'index:bar',
  'picker-pages': `
    employee:bar customer:bar customer-order:bar customer-multiple:bar customer-label:bar customer-source:bar customer-follow:bar
    customer-tag:bar authenticate-org:bar good-all-picker:bar consign-all-picker:bar brand good-label-filter label-group
    good-accessory good-label warehouse shifting-parking sell-warehouse collection-detail collection-detail-merchants
    collection-detail-edit material good-batch-picker shifting-batch-picker:stay gift/gift account-type maintain-org:bar
    maintain-project:bar tag-group-move allocation-merchant settle-account all-warehouse`,
  shop: 'list:bar edit components/change-merchant:dialog',
  orgnization: `
    list search department/detail department/edit employee/detail employee/warehouse-list employee/edit role/detail
    n-role/detail/detail role/edit/edit n-role/edit/edit:stay n-role/detail/employee-detail select/department select/employee
    select/role guidance/guidance:dialog`,
  customer: `
    list/list list/filter list/search detail/detail edit-follow-type! edit/edit edit/business-intent label/list label/edit source/list
    source/edit follow-type/list follow-type/edit wallet/list! wallet/edit! wallet/detail score/list! score/edit! score/detail
    out-system/list! out-system/edit! out-system/record guidance/list:dialog`,
  'global-pages': 'textarea-page customer-account-textarea-page',
  setting: `
    list features/features flow/flow customer/overview customer/analysis-setting customer/information-setting good-info-setting
    print/print-setting print/print-commodity print/print-createPrint print/print-setPrinter print/print-search-print
    customer-operate/overview customer-operate/customer-level/list customer-operate/customer-level/record
    customer-operate/customer-level/edit customer-operate/score-setting customer-operate/score-record sale-print/list:bar
    sale-print/add:bar print/print-debug:bar`,
  good: `
    list/list list/search filter/filter detail/components/good-label! accessory/list accessory/edit exceed/exceed-set
    batch/batch-operate:stay batch/batch-print:stay batch/batch-price:stay batch/change-price:dialog edit/edit:stay
    edit/out-picture:stay! success/arrive-success success/way-success detail/detail other-cost/edit! other-cost/type/list
    other-cost/type/edit other-cost/detail other-cost/record guidance/guidance:dialog guidance/list:dialog
    guidance/detail-change:dialog`,
  'good-recycle': 'index',
  'good-other-filter': 'filter',
  B2B: `
    list/change-price:dialog detail/components/contact-qrcode-modal:dialog detail/components/contact-modal:dialog home/list index
    home/search detail/detail home/filter shop/filter shop/list find-same/list mine/index list/list options/options options/edit
    list/list-filter recommend/list`,
  'official-price': `
    feedback/feedback:dialog search/search-record record index/increase-list search/search:bar index/index:bar index:bar
    home/index:bar list/hot-list:bar list/new-list:bar list/rose-list:bar result/result:bar detail/detail:bar purchase/purchase:bar
    success:bar`,
  sku: 'sku spu detail',
  components: 'components',
  modal: `
    modal:dialog b2b-advertise-modal:dialog dimensional-code-modal:dialog login-agree-modal:dialog description-tip-modal:dialog
    confirm:dialog forceupdate-modal:dialog date-picker:dialog calendar-picker:dialog simple-picker:dialog secondary-picker:dialog
    update-modal:dialog shop-mp-modal:dialog`,
  drawer: 'drawer:dialog',
  sell: `
    edit/components/point-deduct-drawer-page:dialog list/list list/filter record edit/edit:stay edit/logistics! cancel/cancel
    sale-channel/list sale-channel/edit detail/detail edit/success edit/success-gathering:stay guidance/edit:dialog
    guidance/detail:dialog`,
  'select-index-list': 'index',
  warehouse: 'list/list list/edit list/employee',
  tag: `
    list add good-add-tag tag-group add-success operate-record operate-record-two tag-group-detail tag-detail tag-shiftIn:stay
    tag-shiftOut:stay tag-filter/filter tag-edit filter/filter components/tag-record-product:bar`,
  gift: 'gift-manager gift-add gift-detail gift-record',
  reserve: `
    list filter/filter reserve-particulars/reserve-particulars receipt edit/edit:stay edit/success cancel/cancel record/record
    edit/success-gathering:stay reserve-particulars/amount-new-detail reserve-particulars/collection-detail-edit`,
  'find-goods': `
    list/list edit/edit detail/detail filter/filter cancel/cancel edit/success edit/success-gathering:stay record/record
    detail/amount-new-detail detail/collection-detail-edit`,
  'shifting-parking':
    'list/list detail/detail logistics-detail/detail logistics-detail/logistics! edit/edit:stay edit/logistics filter/filter',
  logistics: 'list/list edit/goods-logistics! detail/detail edit/logistics! edit/edit! filter/filter',
  'after-sale':
    'sale-return/edit exchange/edit refund/edit list/list list/filter sale-return/detail refund/detail exchange/detail record logistics!',
  'settlement-account': 'list/list edit detail/detail account-type/list account-type/edit',
  statement: 'statement',
  feature: 'list edit',
  settle: 'list add detail cancel status filter add-filter record',
  webview: 'webview webview-gesture-disabled:stay',
  'webview-nv': 'webview-nv:bar',
  'stock-counting': `
    list guidance/guidance:dialog status-list scan-detail add detail change-stock:dialog repetition:dialog search search-result
    rfid-list:bar rfid-result-list:bar`,
  'amount-detail': 'amount-detail amount-new-detail amount-success',
  lumea: `
    customer-score/list! customer-score/edit! customer-score/detail setting/customer-operate/customer-level/list
    setting/customer-operate/customer-level/install:dialog setting/customer-operate/customer-level/edit-lumea
    setting/customer-operate/score-setting-lumea`,
  'purchase-return': 'list customer good-batch-picker detail edit create record filter',
  'daily-ie': 'list/list list/filter category/list category/edit edit/edit detail/detail record/record',
  authenticate: `
    list/list list/filter organization/list organization/edit move-setting/move-setting edit/edit edit/complete! edit/out-product!
    detail/detail detail/record detail/out-product-detail cancel/cancel! fittings/detail/detail fittings/edit/edit! fittings/record
    channel/list channel/edit`,
  curing: `
    list more/organization-manager more/organization-add more/project-manager more/project-add more/transfer-warehouse stock-add
    detail out-product:bar! components/cancel:bar! maintain:bar! record:bar filter:bar components/out-product-detail:bar`,
  'about-us': 'about-us',
  splash: 'splash',
  record: 'list/list:bar',
  'check-market':
    'home/home:bar identify/index:bar search/search:bar preview:bar gallery:bar detail/detail:bar market-detail/market-detail:bar',
  'image-download': 'image-download:bar image-share:bar',
  cropper: 'cropper',
  'peer-allocation': `
    list/list:bar filter/filter:bar send/setting:bar send/select-good:bar send/detail:bar receive/detail:bar
    receive/extract-detail:bar receive/setting:bar! receive/receive-drawer`,
  'image-preview': 'image-preview:bar',
  'image-preview-nv': 'index:bar',
  chat: `
    preview index virtual-chat-demo setting/index:bar setting/components/change-stock:dialog conversation
    single-chat search notice gallery context user-list user-detail user-init notice-preview`,
  'skeleton-demo': 'index',
  error: 'index',
  'chat-manage': 'index',
}

/**
 * Sets of options that an entry picks by the word behind its colon; an entry without one gets none
 * of them. An entry can name one profile only, so a page that needs a mixture, such as a scroll
 * bar without the swipe back, has its options in `exceptions`. A word that isn't a key here adds
 * nothing and raises no error.
 */
const profiles: Record<string, Partial<Route>> = {
  bar: { scrollBar: true },
  stay: { swipeBack: false },
  dialog: { transparent: true, motion: 'fade-in', swipeBack: false },
}

/**
 * Options of single pages, keyed by folder and page without the leading "pages/", the profile or
 * the "!". They are spread last, so they win over a profile that sets the same option. A key has
 * to match its entry in `folders` to the letter: one that matches none is never looked up, and the
 * page silently keeps its usual options. `profiles.dialog` is read while this object is being
 * built, so `profiles` has to be declared above it.
 */
const exceptions: Record<string, Partial<Route>> = {
  'login/index': { root: true, swipeBack: false, keyboard: 'resize' },
  'nvue-login/index': { root: true, swipeBack: false, keyboard: 'resize' },
  'scan/scan': { swipeBack: false, keyboard: 'resize' },
  'tab-pages/home/index': { root: true, tab: 0 },
  'tab-pages/statement/index': { root: true, tab: 1 },
  'tab-pages/mine/index': { root: true, tab: 2 },
  'versions/versions': { background: '#1B1B1D' },
  'splash/splash': { motion: 'fade-in' },
  'orgnization/search': { motion: 'fade-in' },
  'feature/edit': { motion: 'slide-in-bottom' },
  'peer-allocation/receive/receive-drawer': profiles.dialog!,
  'picker-pages/tag-group-move': { scrollBar: true, swipeBack: false },
  'cropper/cropper': { scrollBar: true, scrollLock: true, swipeBack: false, keyboard: 'resize' },
  'chat/preview': { motion: 'fade-in', scrollBar: true, swipeBack: false },
  'chat/index': { keyboard: 'resize' },
  'chat/single-chat': { keyboard: 'resize' },
  'chat/notice-preview': { swipeBack: false, keyboard: 'resize' },
}

/**
 * Runs once, when the module loads, and makes one flat list in the order of `folders`. The longer
 * strings begin with a line break and spaces: without `trim`, the split would yield an empty first
 * entry, and with it a route such as "pages/setting/" that has no page. Splitting at any run of
 * white space lets the entries be wrapped freely over lines.
 */
export const routes: Route[] = Object.entries(folders).flatMap(([folder, pages]) =>
  pages
    .trim()
    .split(/\s+/)
    .map((entry) => {
      // Takes the entry apart: "edit/out-picture:stay!" loses its mark, then gives the page
      // "edit/out-picture" and the profile "stay", while "list/list" gives the page alone and an
      // empty profile. The mark has to go before the split, or the profile would read "stay!" and
      // match none. `replace` with a string removes the first "!" only, which is enough, as an
      // entry has one at most.
      const [page, profile = ''] = entry.replace('!', '').split(':')
      // For "edit/out-picture" in the folder "good" this is "good/edit/out-picture", the form in
      // which `exceptions` has its keys.
      const name = `${folder}/${page}`
      // `nameless` is read from the untouched entry and looks at its end, so the "!" has to come
      // last, behind the profile too. Spreading undefined adds nothing, which is why pages without
      // a profile or an exception need no check. "scan/scan" ends up with the path
      // "pages/scan/scan", `nameless` false, `swipeBack` false and `keyboard` "resize".
      return { path: `pages/${name}`, nameless: entry.endsWith('!'), ...profiles[profile], ...exceptions[name] }
    }),
)

/**
 * `icon('home')` gives "/static/images/tabs/home.png"; the picture of the chosen tab has the same
 * name with "-selected" behind it.
 */
const icon = (name: string) => `/static/images/tabs/${name}.png`
/**
 * Position counts here: the routes of home, statement and mine carry `tab` 0, 1 and 2 for these
 * three entries. The statement tab keeps its place while it is `hidden`; without its entry the
 * last one would move to 1, while its route still says 2. Each path is the full one of a route,
 * with "pages/" in front.
 */
export const tabs: Tab[] = [
  { path: 'pages/tab-pages/home/index', text: '首页', icon: icon('home'), selectedIcon: icon('home-selected') },
  // Shown to users with the right to the daily sales figures.
  {
    path: 'pages/tab-pages/statement/index',
    text: '报表',
    icon: icon('piechart'),
    selectedIcon: icon('piechart-selected'),
    hidden: true,
  },
  { path: 'pages/tab-pages/mine/index', text: '我的', icon: icon('user'), selectedIcon: icon('user-selected') },
]
