/*
 * Decides which pages and forms the sweep visits and which props they get. The records come from
 * the seeded world, while the kinds of pages are found by searching the Vue files for tags. The
 * samples chosen at the top feed the table of props, and the lists of forms below combine that
 * table with further records and with the beginnings of new ones. All of this runs once, on
 * import, from top to bottom, so a constant must stand above its first use. If the seed no longer
 * has a fitting record, reading its id throws then, before a test starts.
 */
import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { inject } from 'vitest'
import { numberOf, styles } from '../../sandbox/constants/styles'
import { seededWorld } from '../../sandbox/seed/world'
import type { EntryKind } from '../../sandbox/store/entries'
import { isFree } from '../../sandbox/store/goods'
import { refundState } from '../../sandbox/store/money'
import type { ServiceKind } from '../../sandbox/store/services'
import { ordersOf, suppliesOf } from '../../sandbox/store/customer-business'
import { routes } from '../../src/pages'

/**
 * The samples belong to the first merchant, whose data the pages are opened with. Picking a record
 * of another merchant here would give pages an id from outside that merchant's lists.
 */
const merchant = seededWorld().merchants[0]!
/**
 * The gift, the shop and the warehouse are the first of their lists, and undefined if a list is
 * empty. The `!` where their fields are read is for TypeScript only and checks nothing at run
 * time.
 */
const {
  accountGroups,
  accounts,
  afterSales,
  customers,
  dailyEntries,
  dailyTypes,
  departments,
  deposits,
  employees,
  goods,
  orders,
  points,
  wallet,
  gifts: [gift],
  roles,
  settlements,
  shops: [shop],
  warehouses: [warehouse],
} = merchant
/**
 * This good stands for stock in many props below: its id opens the pages of goods and is repeated
 * in counting lines, sold items and the product of new forms. It needs at least one picture, since
 * `bill` reads the first one. Callbacks further down that take an `id` of their own hide this one.
 */
const { id, imgUrlList } = goods.find((good) => good.status === 3 && !good.deleteTime)!
/**
 * Skips the first role. The detail pages of roles get this second one, while their edit pages get
 * the last role of the list.
 */
const [, role] = roles
/** A customer with business of each kind. */
const busiest = customers.find(
  (customer) => customer.follows.length && ordersOf(merchant, customer).length && suppliesOf(merchant, customer).length,
)!
/** A row of one of the small dictionaries, from before its entry was renamed and stopped. */
const entryOf = (kind: EntryKind) => {
  // Takes the last entry because `firstChoices` treats the first of each dictionary as something
  // that a form may propose by itself. With the last of several entries, a value from the record
  // can be told from such a proposal.
  const entry = merchant.entries[kind].at(-1)!
  // The name and the status must come after the spread, or the values of the entry would win. The
  // spread makes a copy, so the seeded entry keeps its own name and status, and a page that shows
  // 旧名称 has used this row.
  return { id: entry.id, detail: { ...entry, name: '旧名称', status: 1 } }
}
/**
 * The first employee with a truthy `leads` is shown in the detail page and sends the sample
 * pictures of the chat. The edit page takes the last such employee instead, who is the same one if
 * there is only one.
 */
const leader = employees.find(({ leads }) => leads)
/** An item with all the values that may be missing. */
const filled = goods.find((good) => good.shopGoodNo)!
/**
 * Its first cost opens the detail and the record of a cost, but the edit page takes its last cost
 * of type 1. So this good needs a cost of that type as well, not just any cost, or the import
 * fails.
 */
const costly = goods.find((good) => good.otherCosts.length && !good.deleteTime)!
/**
 * Both success pages for goods get this same result. The id is that of a seeded good, whereas the
 * name and the number are fixed texts that needn't agree with it.
 */
const arrived = { name: '香奈儿 Classic Flap', result: { id, showCode: '1' } }
/**
 * Holds nothing but the id, so it can be spread into other props without overwriting them. The
 * same order is used again in `furtherRecords`, where the sale form opens with an existing order
 * instead of a deposit.
 */
const order = { id: orders.at(-1)!.id }
/** Its goods can come back. */
const handedOver = orders.findLast(({ state, parcel, cases }) => state === 1 && parcel.done && !cases.length)!
/**
 * The sums agree with each other: one account pays 500, which is the total collected and also the
 * receivable. The pages that edit a collection get 500 as `shouldGet` too, so nothing is left to
 * pay. Whoever changes one of these numbers must change the others.
 */
const bill = {
  accounts: [{ colSetAccId: 1, colType: 2, name: '微信-静安旗舰店', amount: 500, qrCodeUrl: 'https://pay.example/1' }],
  imgList: [imgUrlList[0]!.url],
  receivable: 500,
  totalCollectionAmount: 500,
  remark: '尾款',
}
/**
 * The order of the seed matters here: the first deposit serves the pages of reservations, the
 * second those of goods that are looked for. Only the id and the number are kept, so a page has to
 * load everything else or get it from the props beside them.
 */
const [booked, sought] = deposits.map(({ id, showCode }) => ({ id, showCode }))
/**
 * Both cancel pages get this reservation, which is built on the first deposit with a fixed amount
 * of 2000. Its customer, the first of the seed, is also used for purchase returns and settlements,
 * so changing it here changes those forms as well.
 */
const cancelled = {
  reservation: {
    ...booked,
    receiptStatus: 2,
    depositAmount: 2000,
    customer: { id: customers[0]!.customerId, name: customers[0]!.name },
  },
}
/**
 * The allocations and both merchants must come from the same call, because the sender and the
 * receiver of an allocation are compared with `own` by identity. An equal merchant from another
 * world would match none of them.
 */
const {
  allocations,
  merchants: [own, peer],
} = seededWorld()
/**
 * A good of the other merchant, as the pages for peers show what others offer. It must have
 * `isB2BSync` set to exactly 1; the search for similar goods uses the same id as its product.
 */
const offered = { id: peer!.goods.find(({ isB2BSync }) => isB2BSync === 1)!.id }
/**
 * Goes through the two cases in the order of the names: false finds the first allocation received
 * without `stored`, which becomes `fetched`, and true finds one with it, which becomes `stocked`.
 * The double negation turns a missing value into false, so that it can be compared. Swapping the
 * names would give the receiving forms an allocation that is already in stock.
 */
const [fetched, stocked] = [false, true].map((taken) => ({
  id: allocations.find(({ receiver, stored }) => receiver === own && !!stored === taken)!.id,
}))
/**
 * A transfer without a shipment would leave the logistics pages nothing to show. The detail and
 * edit pages share this one, so they all speak of the same transfer.
 */
const sent = { id: own!.transfers.find(({ shipment }) => shipment)!.id }
/**
 * This is the id of the parcel, not that of its order. The order must have no after-sale cases,
 * and its shipment must have a memo; orders that aren't shipped yet are skipped by the optional
 * chaining. The last match is taken.
 */
const parcel = { id: orders.findLast(({ parcel, cases }) => parcel.shipment?.memo && !cases.length)!.parcel.id }
/**
 * Shared by the confirmation and the forced update, which take the same two props.
 */
const question = { title: '提示', message: '是否继续？' }
/**
 * Finds the first case of a kind, whatever its state. The props below use 1 for a return, 2 for an
 * exchange and 3 for a refund, which agrees with `caseForms`. A kind without any case throws on
 * import.
 */
const caseOf = (kind: number) => ({ id: afterSales.find((one) => one.kind === kind)!.id })
/**
 * Pages for a single picture get the first of these, galleries get them all. The chat pages wrap
 * each url in a message with a time and a sender.
 */
const images = imgUrlList.map(({ url }) => url)
/**
 * Describes an item by its own values instead of pointing to a seeded good. The appraisal page
 * replaces the id with that of a real item of the order, so there the spread has to come first.
 * The maintenance page wants the category one level deeper, under `children`, and wraps it
 * accordingly.
 */
const brought = {
  id: '1',
  name: '菱格链条口盖包',
  showCode: 'W1',
  brand: { id: '2', name: '巴黎世家' },
  category: { id: '10002', name: '单肩包' },
  price: 38000,
  productImgList: images,
}
/** Two items of a customer: the second one is edited, lest the first one is taken for it. */
const appraised = merchant.services.find(({ type, items }) => type === 2 && items.length > 1)!
/**
 * A line of a stock count that doesn't add up: 2 are expected and 1 is there, and the remark
 * explains the difference. The pages put their own fields around it, such as a second `quantity`
 * beside `productInfo`, so a change in here reaches the repetition, the scan and the result list
 * alike.
 */
const line = {
  id: '1',
  productInfo: {
    id,
    name: 'Kelly 28',
    showCode: '1',
    imageUrl: images[0],
    quantity: 2,
    actualQuantity: 1,
    operator: '周敏',
    remark: '一件在维修',
    planStatus: 2,
    annexNames: ['防尘袋'],
  },
}
/**
 * The logistics forms for after-sales, sales and transfers get this as `value`, so they start with
 * a shipment that has been filled in already, with a number, a picture and a memo.
 */
const waybill = { mode: 3, expressNo: 'YT1234567890', tailNumber: '0012', imgUrl: images[0], memo: '易碎' }
/**
 * The id is that of the last plan, but the status is set to 1 here and not read from the plan.
 * Pages that need only the id take it alone.
 */
const plan = { id: own!.countPlans.at(-1)!.id, status: 1 }
/**
 * One item at a cost of 900 and a count of 1. It is an array since a return or a settlement may
 * have several items, and both forms get this same list, as does the cancelling of a settlement.
 */
const sold = [
  {
    productInfo: {
      id,
      name: 'Kelly 28',
      showCode: '1',
      imageUrl: images[0],
      source: { name: '同行寄卖' },
      shop: { name: shop!.shopName },
      warehouse: { name: warehouse!.name },
    },
    costPrice: 900,
    count: 1,
  },
]

/**
 * Routes without a Vue file of exactly that name are left out, so `codeOf` can read each page that
 * remains. The path is relative, so the tests must run from the root of the project.
 */
export const pages = routes.map(({ path }) => path).filter((path) => existsSync(`src/${path}.vue`))

/** The code of a page, with that of its own parts. */
function codeOf(file: string): string {
  // Throws if a file doesn't exist, so an import of a part that has been moved or deleted shows up
  // on import of these queries.
  const code = readFileSync(file, 'utf8')
  // Follows only imports in single quotes that start with a dot and end in .vue; parts imported by
  // an alias are not searched. In src/pages/good/list/list.vue, './row.vue' leads to
  // src/pages/good/list/row.vue. Parts must not import each other in a circle, since nothing
  // remembers which files have been read.
  const parts = [...code.matchAll(/from '(\..+\.vue)'/g)].map(([, name]) => codeOf(join(dirname(file), name!)))
  // A part that is imported by two others appears twice, which does no harm as the text is only
  // searched for a tag.
  return [code, ...parts].join('\n')
}
/** The pages that have the tag in their template, or in that of one of their parts. */
export const pagesWith = (tag: RegExp) => pages.filter((path) => tag.test(codeOf(`src/${path}.vue`)))

/** The components that are a whole form, such as that for cancelling an order. */
const frames = readdirSync('src/layout-components', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue') && /<editor-page/.test(readFileSync(`src/layout-components/${file}`, 'utf8')))
  .map((file) => basename(file, '.vue'))
/**
 * A page is a form if it uses the editor page itself or one of the frames, whose tags must be
 * written like their file names. The word boundary keeps longer words out, though a hyphen after
 * the name still matches. The expression must not get the flag `g`: `test` would then remember its
 * position from one page to the next and miss some.
 */
export const formPages = pagesWith(new RegExp(`<(editor-page|${frames.join('|')})\\b`))

/** The props for pages that show little without any. All other pages are opened without. */
export const queries: Record<string, Record<string, unknown>> = {
  'pages/after-sale/exchange/detail': caseOf(2),
  'pages/after-sale/exchange/edit': caseOf(2),
  'pages/after-sale/logistics': { value: waybill },
  'pages/after-sale/record': caseOf(1),
  'pages/after-sale/refund/detail': caseOf(3),
  'pages/after-sale/refund/edit': caseOf(3),
  'pages/after-sale/sale-return/detail': caseOf(1),
  'pages/after-sale/sale-return/edit': { orderId: handedOver.id },
  'pages/amount-detail/amount-detail': { detail: bill },
  'pages/amount-detail/amount-new-detail': { detail: { ...order, receivablesInfo: bill }, status: 1 },
  'pages/amount-detail/amount-success': { result: order },
  'pages/authenticate/cancel/cancel': { id: own!.services[0]!.id, type: 1 },
  'pages/authenticate/channel/edit': entryOf('purchasingChannels'),
  'pages/authenticate/detail/detail': {
    id: own!.services.find(({ kind, state }) => kind === 'appraisal' && state === 'done')!.id,
  },
  'pages/authenticate/detail/record': {
    id: own!.services.find(({ kind, state }) => kind === 'appraisal' && state === 'done')!.id,
  },
  'pages/authenticate/detail/out-product-detail': {
    orderId: appraised.id,
    product: { ...brought, id: appraised.items.at(-1)!.id },
  },
  'pages/authenticate/edit/complete': {
    id: own!.services.find(({ kind, type, state }) => kind === 'appraisal' && type === 1 && state === 'running')!.id,
    type: 1,
  },
  'pages/authenticate/edit/edit': {
    id: own!.services.find(({ kind, type, state }) => kind === 'appraisal' && type === 2 && state === 'running')!.id,
    type: 2,
  },
  'pages/authenticate/edit/out-product': { orderId: appraised.id, product: { id: appraised.items.at(-1)!.id } },
  'pages/authenticate/fittings/detail/detail': { id: goods.find((good) => good.quality)!.id },
  'pages/authenticate/fittings/edit/edit': { id: goods.find((good) => good.quality)!.id, type: 2 },
  'pages/authenticate/fittings/record': { id: goods.find((good) => good.quality)!.quality!.id },
  'pages/authenticate/organization/edit': entryOf('appraisalOrganizations'),
  'pages/B2B/detail/components/contact-modal': { contact: peer!.b2b.linkmen },
  'pages/B2B/detail/components/contact-qrcode-modal': { img: images[0] },
  'pages/B2B/detail/detail': offered,
  'pages/B2B/find-same/list': {
    imageUrl: images[0],
    price: 900,
    productId: offered.id,
    name: 'Kelly 28',
    condition: 'S',
  },
  'pages/B2B/list/change-price': { price: '900' },
  'pages/B2B/options/edit': { id: own!.b2b.linkmen[0]!.id },
  'pages/B2B/shop/list': { shopId: peer!.shops[0]!.shopId },
  'pages/chat/context': { messageId: 'M1' },
  'pages/chat/preview': {
    urls: images.map((url) => ({
      url,
      sentTime: 1,
      text: '98新',
      user: { userId: leader!.userId, userName: '梁思远' },
    })),
    targetId: 'VNX_ERP_Group',
  },
  'pages/chat/search': { targetId: 'VNX_ERP_Group' },
  'pages/chat/single-chat': { targetId: peer!.employees[0]!.userId },
  'pages/chat/user-detail': { id: peer!.employees[0]!.userId },
  'pages/check-market/detail/detail': { skuNo: numberOf(styles[0]!), imageUrl: images[0] },
  'pages/check-market/gallery': { imageUrl: images[0] },
  'pages/check-market/identify/index': { value: images[0] },
  'pages/check-market/market-detail/market-detail': { skuNo: numberOf(styles[0]!), imageUrl: images[0] },
  'pages/check-market/preview': {
    urls: images.map((url) => ({ url, sentTime: 1, user: { userId: leader!.userId, userName: '梁思远' } })),
    current: 1,
  },
  'pages/cropper/cropper': { url: images[0] },
  'pages/curing/components/cancel': { id: own!.services.find(({ kind }) => kind === 'maintenance')!.id, type: 1 },
  'pages/curing/components/out-product-detail': {
    product: { id: '1', products: [{ ...brought, category: { children: brought.category } }] },
  },
  'pages/curing/detail': {
    id: own!.services.find(({ kind, state }) => kind === 'maintenance' && state === 'done')!.id,
  },
  'pages/curing/maintain': {
    id: own!.services.find(({ kind, state }) => kind === 'maintenance' && state === 'running')!.id,
    maintainType: 1,
    status: 1,
  },
  'pages/curing/more/organization-add': entryOf('maintainOrganizations'),
  'pages/curing/more/project-add': entryOf('maintainProjects'),
  'pages/curing/out-product': {
    product: { id: own!.services.find(({ kind, items }) => kind === 'maintenance' && items[0]!.brought)!.id },
  },
  'pages/curing/record': {
    id: own!.services.find(({ kind, state }) => kind === 'maintenance' && state === 'done')!.id,
  },
  'pages/customer/detail/detail': { id: busiest.customerId },
  'pages/customer/edit/edit': { id: customers[0]!.customerId },
  'pages/customer/edit-follow-type': {
    id: customers[0]!.follows[0]!.id,
    customerId: customers[0]!.customerId,
  },
  'pages/customer/follow-type/edit': entryOf('followTypes'),
  'pages/customer/label/edit': entryOf('customerTags'),
  'pages/customer/out-system/edit': { customerId: customers[0]!.customerId },
  'pages/customer/out-system/list': { customerId: customers[0]!.customerId },
  'pages/customer/out-system/record': { customerId: customers[0]!.customerId },
  'pages/customer/score/detail': { id: points[0]!.id },
  'pages/customer/score/edit': { customerId: customers[0]!.customerId },
  'pages/customer/score/list': { id: points[0]!.customerId },
  'pages/customer/source/edit': entryOf('customerSources'),
  'pages/customer/wallet/detail': { id: wallet[0]!.id },
  'pages/customer/wallet/edit': { customerId: customers[0]!.customerId },
  'pages/customer/wallet/list': { id: wallet[0]!.customerId },
  'pages/daily-ie/category/edit': { id: dailyTypes.at(-1)!.id },
  'pages/daily-ie/detail/detail': { id: dailyEntries.at(-1)!.id },
  'pages/daily-ie/edit/edit': { id: dailyEntries.at(-1)!.id },
  'pages/daily-ie/record/record': { id: dailyEntries[0]!.id },
  'pages/drawer/drawer': { type: 1 },
  'pages/find-goods/cancel/cancel': cancelled,
  'pages/find-goods/detail/amount-new-detail': { detail: { ...sought, receivablesInfo: bill } },
  'pages/find-goods/detail/collection-detail-edit': { ...sought, value: bill, shouldGet: 500 },
  'pages/find-goods/detail/detail': sought!,
  'pages/find-goods/edit/edit': {
    id: deposits.find((one) => one.kind === 'matched' && !one.lines.length && !one.cancelTime)!.id,
    type: 2,
  },
  'pages/find-goods/edit/success': { result: sought },
  'pages/find-goods/edit/success-gathering': { result: sought },
  'pages/find-goods/record/record': sought!,
  'pages/gift/gift-add': { isEdit: 1, item: gift },
  'pages/gift/gift-detail': { id: gift!.id, type: 1 },
  'pages/gift/gift-record': { id: gift!.id },
  'pages/global-pages/textarea-page': { title: '备注', placeholder: '请输入备注' },
  'pages/good/accessory/edit': entryOf('accessories'),
  'pages/good/detail/components/good-label': { id },
  'pages/good/detail/detail': { id },
  'pages/good/edit/edit': { id },
  'pages/good/edit/out-picture': { id: filled.id },
  'pages/good/other-cost/detail': { id: costly.otherCosts[0]!.id },
  'pages/good/other-cost/edit': { id: costly.otherCosts.findLast(({ type }) => type === 1)!.id },
  'pages/good/other-cost/record': { id: costly.otherCosts[0]!.id },
  'pages/good/other-cost/type/edit': entryOf('costTypes'),
  'pages/good/success/arrive-success': arrived,
  'pages/good/success/way-success': arrived,
  'pages/image-download/image-download': { images },
  'pages/image-download/image-share': { images },
  'pages/image-preview-nv/index': { urls: images },
  'pages/image-preview/image-preview': { urls: images },
  'pages/lumea/customer-score/detail': { id: points[0]!.id },
  'pages/lumea/customer-score/edit': { customerId: customers[0]!.customerId },
  'pages/lumea/customer-score/list': { id: points[0]!.customerId },
  'pages/lumea/setting/customer-operate/customer-level/edit-lumea': { id: merchant.levels[0]!.id },
  'pages/modal/confirm': question,
  'pages/modal/dimensional-code-modal': { detail: bill.accounts[0] },
  'pages/modal/forceupdate-modal': question,
  'pages/modal/update-modal': {
    update: { version: '1.0.93-250110009', updateWay: 2, url: '', popupContent: '新增盘点进度' },
  },
  'pages/logistics/detail/detail': parcel,
  'pages/logistics/edit/goods-logistics': { goodId: id },
  'pages/logistics/edit/edit': { ...parcel, type: 1 },
  'pages/logistics/edit/logistics': { ...parcel, shipmentId: '1', type: '销售发货' },
  'pages/logistics/filter/filter': { status: 1 },
  'pages/official-price/detail/detail': { id: styles[0]!.wgSkuNo.slice(1) },
  'pages/official-price/feedback/feedback': {
    source: [
      { id: 1, name: '其他' },
      { id: 2, name: '品牌识别错误' },
    ],
  },
  'pages/official-price/purchase/purchase': {
    product: {
      productId: styles[0]!.wgSkuNo.slice(1),
      price: 82400,
      area: '中国大陆',
      imgUrl: images[0],
      productName: 'Classic Flap',
      brandName: 'Chanel',
    },
  },
  'pages/official-price/result/result': { imageUrl: images[0] },
  'pages/official-price/search/search': { key: 'Flap' },
  'pages/orgnization/department/detail': { id: departments.at(-1)!.deptId },
  'pages/orgnization/department/edit': { id: departments.at(-1)!.deptId },
  'pages/orgnization/employee/detail': { id: leader!.userId },
  'pages/orgnization/employee/edit': { id: employees.findLast(({ leads }) => leads)!.userId },
  'pages/orgnization/employee/warehouse-list': { warehouseList: [{ id: '1', name: '静安旗舰店仓' }] },
  'pages/orgnization/n-role/detail/detail': { id: role!.id },
  'pages/orgnization/n-role/detail/employee-detail': { id: role!.id },
  'pages/orgnization/n-role/edit/edit': { id: roles.at(-1)!.id },
  'pages/orgnization/role/detail': { id: role!.id },
  'pages/orgnization/role/edit/edit': { id: roles.at(-1)!.id },
  'pages/peer-allocation/receive/detail': stocked!,
  'pages/peer-allocation/receive/extract-detail': fetched!,
  'pages/peer-allocation/receive/setting': fetched!,
  'pages/peer-allocation/send/detail': { id: allocations.find(({ sender }) => sender === own)!.id, status: 4 },
  'pages/peer-allocation/send/select-good': {
    fields: { priceType: 3, imgType: 1, hasOldProductShowCode: 2, remark: '' },
  },
  'pages/picker-pages/tag-group-move': { id: own!.tagGroups[0]!.id, type: 2, multiple: 1 },
  'pages/purchase-return/create': {
    product: {
      id,
      name: 'Kelly 28',
      showCode: '1',
      imgUrl: images[0],
      shopName: '',
      wareHouse: '',
      count: '1',
      costPrice: 900,
    },
    customer: cancelled.reservation.customer,
    paymentStatus: 2,
  },
  'pages/purchase-return/detail': { id: own!.purchaseReturns[0]!.id },
  'pages/purchase-return/edit': {
    item: {
      id: own!.purchaseReturns.find(({ parcel }) => !parcel.done)!.id,
      customer: cancelled.reservation.customer,
      receivablesInfo: bill,
      products: sold,
    },
  },
  'pages/purchase-return/record': { id: own!.purchaseReturns[0]!.id },
  'pages/reserve/edit/edit': { id: deposits[0]!.id, type: 1 },
  'pages/reserve/reserve-particulars/reserve-particulars': { id: deposits[0]!.id },
  'pages/reserve/cancel/cancel': cancelled,
  'pages/reserve/edit/success': { result: booked },
  'pages/reserve/edit/success-gathering': { result: booked },
  'pages/reserve/receipt': { detail: bill },
  'pages/reserve/record/record': booked!,
  'pages/reserve/reserve-particulars/amount-new-detail': { detail: { ...booked, receivablesInfo: bill } },
  'pages/reserve/reserve-particulars/collection-detail-edit': { ...booked, value: bill, shouldGet: 500 },
  'pages/sell/cancel/cancel': order,
  'pages/sell/detail/detail': order,
  'pages/sell/record': order,
  'pages/picker-pages/collection-detail-edit': { ...order, value: bill, shouldGet: 500 },
  'pages/sell/edit/logistics': { value: waybill },
  'pages/sell/edit/success': { result: order },
  'pages/sell/edit/success-gathering': { result: order },
  'pages/sell/edit/components/point-deduct-drawer-page': {
    rule: { useRule: { use: 100, deduct: 10 } },
    enablePoint: 5000,
    maxDeductAmount: 200,
  },
  'pages/sell/edit/edit': { bookId: deposits[0]!.id },
  'pages/sell/sale-channel/edit': { id: '203' },
  'pages/setting/customer-operate/customer-level/edit': { id: merchant.levels[0]!.id },
  'pages/setting/print/print-createPrint': { item: own!.labelTemplates.at(-1) },
  'pages/setting/print/print-search-print': { type: 1 },
  'pages/setting/print/print-setPrinter': { type: 2, imageData: images[0] },
  'pages/setting/sale-print/add': { id: own!.orderTemplates.at(-1)!.id },
  'pages/shifting-parking/detail/detail': sent,
  'pages/shifting-parking/edit/edit': sent,
  'pages/shifting-parking/edit/logistics': { value: waybill },
  'pages/shifting-parking/logistics-detail/detail': sent,
  'pages/shifting-parking/logistics-detail/logistics': sent,
  'pages/settlement-account/account-type/edit': { id: accountGroups[0]!.id },
  'pages/settlement-account/detail/detail': { id: accounts[0]!.id },
  'pages/settlement-account/edit': { id: accounts.find(({ accountNumber }) => accountNumber)!.id },
  'pages/settle/add': { item: { customer: cancelled.reservation.customer, products: sold } },
  'pages/settle/cancel': { editInfo: { id: settlements[1]!.id, details: [{ id: order.id, products: sold }] } },
  'pages/settle/detail': { id: settlements[1]!.id },
  'pages/settle/record': { id: settlements[1]!.id },
  'pages/shop/components/change-merchant': { name: '壹藏名品' },
  'pages/shop/edit': { id: shop!.shopId },
  'pages/sku/detail': { id: numberOf(styles[0]!) },
  'pages/stock-counting/change-stock': { title: '修改盘点', quantity: '1', remark: '一件在维修' },
  'pages/stock-counting/detail': plan,
  'pages/stock-counting/repetition': {
    detail: { ...line, operator: { name: '周敏' }, stockCheckedTime: '2026-12-24T10:00:00' },
  },
  'pages/stock-counting/rfid-list': { id: plan.id },
  'pages/stock-counting/rfid-result-list': { ...plan, list: [line] },
  'pages/stock-counting/scan-detail': { ...plan, detail: { ...line, quantity: 2 } },
  'pages/stock-counting/search': plan,
  'pages/stock-counting/search-result': plan,
  'pages/stock-counting/status-list': { title: '未盘', status: 1, params: { id: plan.id } },
  'pages/tab-pages/statement/member-rank-detail': {
    type: 1,
    shopId: [handedOver.shopId],
    date: handedOver.time.slice(0, 10),
  },
  'pages/tag/add': { type: 1 },
  'pages/tag/add-success': { id: own!.entries.goodTags[0]!.id, name: '情人节橱窗' },
  'pages/tag/tag-edit': { item: own!.entries.goodTags.find(({ id }) => own!.tagGroups[0]!.tagIds.includes(id)) },
  'pages/tag/tag-group-detail': { id: own!.tagGroups[0]!.id, groupName: own!.tagGroups[0]!.name },
  'pages/tag/components/tag-record-product': {
    productIds: own!.tagMoves[0]!.goodIds,
    operator: '周敏',
    operateTime: '2026-12-24 10:00:00',
    type: 2,
  },
  'pages/tag/operate-record-two': { id: own!.entries.goodTags[2]!.id },
  'pages/tag/tag-detail': { item: own!.entries.goodTags[0] },
  'pages/tag/tag-shiftIn': { ...own!.entries.goodTags[0] },
  'pages/tag/tag-shiftOut': { ...own!.entries.goodTags[0] },
  'pages/warehouse/list/edit': { id: merchant.warehouses.at(-1)!.warehouseId },
  'pages/warehouse/list/employee': { multiple: 1, belongShop: shop!.shopId, shopIds: [shop!.shopId] },
  'pages/webview-nv/webview-nv': { url: `${inject('url')}embed/help` },
  'pages/webview/webview-gesture-disabled': { url: `${inject('url')}embed/help` },
  'pages/webview/webview': { url: `${inject('url')}embed/help` },
}

/** The appraisals, or the maintenance orders, that can still be changed. */
const ofService = (path: string, kind: ServiceKind, more?: object) =>
  merchant.services
    .filter((order) => order.kind === kind && /running|waiting/.test(order.state))
    .map(({ id, type }) => [`pages/${path}`, { id, type, ...more }] as const)
/** One that is finished: only its results can be corrected. */
const finished = (kind: ServiceKind) => {
  // Takes the first one that is done, and throws on import if the seed has none of this kind.
  const { id, type } = merchant.services.find((order) => order.kind === kind && order.state === 'done')!
  // The type goes along with the id, as in `ofService`. Callers add what else their form needs,
  // such as `status` for appraisals or `maintainType` for maintenance.
  return { id, type }
}
/**
 * Maps the kind of a case to the folder of its form: kind 3 gives pages/after-sale/refund/edit.
 * The cast to 1 where it is read only satisfies TypeScript; the lookup uses the real kind. A new
 * kind needs an entry here, or its path would contain "undefined".
 */
const caseForms = { 1: 'sale-return', 2: 'exchange', 3: 'refund' }
/** Further records for forms in which one of another kind, or in another state, has other values. */
export const furtherRecords: (readonly [path: string, query: object])[] = [
  ['pages/good/edit/edit', { id: filled.id }],
  ['pages/sell/edit/edit', order],
  ['pages/sell/edit/edit', { id: orders.find((one) => one.parcel.done && !one.cases.length)!.id }],
  ['pages/customer/edit/edit', { id: customers.findLast(({ choosable }) => choosable.length)!.customerId }],
  ['pages/daily-ie/edit/edit', { id: dailyEntries.at(-3)!.id }],
  ['pages/warehouse/list/edit', { id: warehouse!.warehouseId }], // the last one is stopped
  // What was paid back can't be changed any more.
  ...afterSales
    .filter(({ payment }) => !payment || refundState(payment) === 1)
    .map(({ id, kind }) => [`pages/after-sale/${caseForms[kind as 1]}/edit`, { id }] as const),
  ...['edit', 'complete'].flatMap((form) => ofService(`authenticate/edit/${form}`, 'appraisal')),
  ...ofService('curing/maintain', 'maintenance'),
  ...ofService('curing/maintain', 'maintenance', { maintainType: 3 }),
  ['pages/authenticate/edit/complete', { ...finished('appraisal'), status: 1 }],
  ['pages/curing/maintain', { ...finished('maintenance'), maintainType: 2 }],
  ['pages/good/edit/edit', { id: goods.find((good) => good.productCount > 1 && isFree(good))!.id }],
  ['pages/reserve/edit/edit', { id: deposits.find(({ collection }) => collection.accounts.length > 1)!.id }],
  ['pages/authenticate/fittings/edit/edit', { id: goods.findLast((good) => good.quality)!.id, type: 2 }],
  ['pages/settle/add', { editInfo: { id: settlements[1]!.id } }],
]

/**
 * New appraisals, maintenance orders, reservations and sales all begin with the product of the
 * purchase return, and a new cost takes its id. The values of `queries` are unknown to TypeScript,
 * hence the cast below.
 */
const { product } = queries['pages/purchase-return/create']!
/**
 * Leaves out the id that stands beside it in `queries`: with both, the form edits an existing
 * follow-up, with the customer alone it begins a new one.
 */
const { customerId } = queries['pages/customer/edit-follow-type']!
/** What these forms need for a new record. */
const beginnings: typeof queries = {
  'pages/authenticate/edit/edit': { type: 1, product },
  'pages/curing/stock-add': { type: 1, product },
  'pages/customer/edit-follow-type': { customerId },
  'pages/good/other-cost/edit': { productId: (product as { id: string }).id },
  'pages/reserve/edit/edit': { product },
  'pages/sell/edit/edit': { product },
}
/** The forms with a record, also those of sales, and the forms that can be opened without one or at least say that it's missing. */
export const filledForms = [
  ...formPages.flatMap((path) => (path in queries ? [{ path, query: queries[path]!, isNew: false }] : [])),
  ...furtherRecords
    .filter(([path]) => path === 'pages/sell/edit/edit') // the one above is a new sale
    .map(([path, query]) => ({ path, query, isNew: false })),
  ...formPages
    .filter((path) => path !== 'pages/purchase-return/edit')
    .map((path) => ({ path, query: beginnings[path] ?? {}, isNew: true })),
]

/** The ids of what stands first in the drawers of forms, and of the user: a form may propose these. */
export const firstChoices = [
  employees[0]!.userId,
  shop!.shopId,
  warehouse!.warehouseId,
  accountGroups[0]!.id,
  dailyTypes[0]!.id,
  merchant.saleChannels[0]!.children[0]!.id,
  ...Object.values(merchant.entries).flatMap(([first]) => first?.id ?? []),
]

/** Pages that show loading marks as examples. */
export const samples = ['pages/components/components', 'pages/skeleton-demo/index']
