import { type PriceKey, knowsPrice, priceNames, priceRights } from '@/models/good/price'
import { HIDDEN } from '@/models/hidden'
import { type PermissionCode, permissions } from '@/models/rights'
import { type RolePowers, codesOf } from '@/models/role'
import { type Asker, refuse } from './context.ts'
import type { Customer } from './customers.ts'
import { type Good, called, goodsOf } from './goods.ts'
import { type Warehouse, isSuperAdmin, isVisible, ownPeople, roleOf } from './organisation.ts'

// Decides what users may do, and which goods, costs, customers and documents they see and may change.

/** Rights that come with others, because no form offers them. */
const implied: Partial<Record<PermissionCode, PermissionCode[]>> = {
  sysconfig_organization: ['sysconfig_organization_role_add_ro_edit', 'sysconfig_organization_role_del_ro_disable'],
  sysconfig_member: ['sysconfig_member_edit', 'sysconfig_member_del', 'sysconfig_member_set_rule'],
  finance_payment: ['receipt_bill_zhaoshang'],
  sysconfig_warehouse: ['products_stocktransfer_all'],
}
/** Rights that limit what users see. Super administrators have none of them. */
const hiding: PermissionCode[] = [
  'products_businesstime_power',
  'products_tag_power',
  'products_manage_costprice_disable',
  'products_manage_customers_disable',
]
/** Rights that only merchants with the newer points have. */
const lumea: PermissionCode[] = ['lumea_power', 'customer_point_power']

const known = new WeakMap<RolePowers, Set<PermissionCode>>()
export function rightsOf(asker: Asker): Set<PermissionCode> {
  const { powers } = roleOf(asker)
  const before = known.get(powers)
  if (before) return before
  const ticked = isSuperAdmin(asker)
    ? permissions.filter((code) => !hiding.includes(code) && !lumea.includes(code))
    : ([...codesOf(powers)] as PermissionCode[])
  const rights = new Set([
    ...ticked,
    ...ticked.flatMap((code) => implied[code] ?? []),
    ...(asker.merchant.isLumea ? lumea : []),
  ])
  known.set(powers, rights)
  return rights
}
export const may = (asker: Asker, right: PermissionCode) => rightsOf(asker).has(right)

/** The value, or "***" if the user may not see it. */
export const valueOrHidden = <T>(asker: Asker, right: PermissionCode, value: T) => (may(asker, right) ? value : HIDDEN)
const no = () => refuse('暂无该项数据查看权限，请联系管理员', 100401)
/** Refuses the operation if the user lacks a right. */
export const need = (asker: Asker, right: PermissionCode) => void (may(asker, right) || no())
/** The same if he has none of these. */
export const needOneOf = (asker: Asker, ...rights: PermissionCode[]) => check(!hasNone(asker, rights))
export const check = (allowed: boolean) => void (allowed || no())

/** Answers the range for the first of these rights that the user has. Wider ranges come first. */
function range<Item>(asker: Asker, ranges: [PermissionCode, (item: Item) => boolean][]): (item: Item) => boolean {
  return ranges.find(([right]) => may(asker, right))?.[1] ?? (() => false)
}
const all = () => true
/**
 * The form of a role offers ranges of customers and documents only together with the functions that manage these. Who has
 * none of them isn't limited, but sees only what his own work needs.
 */
const hasNone = (asker: Asker, rights: PermissionCode[]) => !rights.some((right) => may(asker, right))
const customerRanges: PermissionCode[] = [
  'sale_customer_all',
  'sale_customer_peer',
  'sale_customer_direct',
  'sale_customer_oneself',
]

const ofOwnPeople = (asker: Asker) => {
  const own = ownPeople(asker)
  return ({ creatorId, buyerId }: Good) => own.has(creatorId) || own.has(buyerId)
}
/** Whether the user sees a warehouse: by right, or because he or his department was chosen for it. */
export const seesWarehouse = (asker: Asker) => (warehouse: Warehouse) =>
  may(asker, 'products_manage_select_all_warehouse') || isVisible(asker, warehouse)
export const seesGood = (asker: Asker) => {
  const warehouses = new Set(asker.merchant.warehouses.filter(seesWarehouse(asker)).map((one) => one.warehouseId))
  return range<Good>(asker, [
    ['products_manage_select_all_warehouse', all],
    ['products_manage_select_specify_warehouse', ({ wareHouseId }) => warehouses.has(wareHouseId)],
    ['products_manage_select_oneself_warehouse', ofOwnPeople(asker)],
  ])
}
export const visibleGoods = (asker: Asker) => goodsOf(asker.merchant).filter(seesGood(asker))
// Searched from the end, where the latest goods are: most requests are about these.
const goodWithId = ({ merchant: { goods } }: Asker, id: string) =>
  goods.findLast((one) => one.id === id) ?? refuse('该商品已被删除')
const undeleted = (good: Good) => (good.deleteTime ? refuse(`${called(good)}已被删除`) : good)
/** Who sees only some warehouses can also open, and take in, what is on its way there. */
export function opensGood(asker: Asker): (good: Good) => boolean {
  const sees = seesGood(asker)
  const isComing = (good: Good) => {
    const { transfer } = good.documents
    return !!transfer && sees({ ...good, wareHouseId: transfer.to.id })
  }
  return (good) => sees(good) || isComing(good)
}
/** Finds an item, also in the recycle bin. */
export function knownGood(asker: Asker, id: string) {
  const good = goodWithId(asker, id)
  check(opensGood(asker)(good))
  return good
}
export const findGood = (asker: Asker, id: string) => undeleted(knownGood(asker, id))
/**
 * One of the goods that the user has chosen for a document, also from the recycle bin. A colleague may have moved it
 * where he sees nothing: he is told which one it is.
 */
export function chosenOrDeleted(asker: Asker, id: string) {
  const good = goodWithId(asker, id)
  return opensGood(asker)(good) ? good : refuse(`商品${good.showCode}不在您可查看的范围内`)
}
/** The same without deleted ones. */
export const chosenGood = (asker: Asker, id: string) => undeleted(chosenOrDeleted(asker, id))
/** Whether the user may see a price of an item. Rights for prices hold for all goods, those for costs may not. */
export function seesPrice(asker: Asker) {
  const seesCostOf = seesCost(asker)
  return (good: Good, key: PriceKey | 'otherPrice') => {
    if (key === 'costPrice') return seesCostOf(good)
    const right = key === 'otherPrice' ? 'products_manage_otherprice' : priceRights[key]
    return !right || may(asker, right)
  }
}
export function pricesFor(asker: Asker) {
  const sees = seesPrice(asker)
  return (good: Good) =>
    Object.fromEntries(
      (Object.keys(priceNames) as PriceKey[]).map((key) => [key, sees(good, key) ? good[key] : HIDDEN]),
    ) as Record<PriceKey, string>
}
/** Whether the user may see an item's cost: of all goods, or only of those that he or his employees have added. */
export function seesCost(asker: Asker): (good: Good) => boolean {
  if (!may(asker, 'products_manage_costprice')) return () => false
  const own = ownPeople(asker)
  return may(asker, 'products_manage_costprice_visible_products') ? all : ({ creatorId }) => own.has(creatorId)
}
export const knowsPrices = (asker: Asker, key: PriceKey) => knowsPrice(key, (right) => may(asker, right))
/** Hides sums of sales that the user may not see. */
export function sumsFor(asker: Asker) {
  const as =
    (known: boolean) =>
    <Sum>(sum: Sum) =>
      known ? sum : HIDDEN
  return {
    revenue: as(may(asker, 'business_order_deal')),
    cost: as(knowsPrices(asker, 'costPrice')),
    profit: as(may(asker, 'business_order_profit')),
  }
}
export function changesGood(asker: Asker): (good: Good) => boolean {
  const opens = opensGood(asker)
  const changes = range<Good>(asker, [
    ['products_manage_edit_visible', all],
    ['products_manage_edit_oneself', ofOwnPeople(asker)],
  ])
  return (good) => opens(good) && changes(good)
}

const keeps = (asker: Asker) => {
  const own = ownPeople(asker)
  return ({ maintainer, assistIds }: Customer) => own.has(maintainer) || assistIds.some((id) => own.has(id))
}
/** The rights with which users create buyers, in the forms of their orders, reservations and searches. */
const dealing: PermissionCode[] = ['sale_bill', 'sale_booked', 'sale_match']
export const mayCreateBuyers = (asker: Asker) => dealing.some((right) => may(asker, right))
export const seesCustomer = (asker: Asker) =>
  range<Customer>(asker, [
    ['sale_customer_all', all],
    ['sale_customer_peer', ({ customerType }) => customerType === 2],
    ['sale_customer_direct', ({ customerType }) => customerType === 1],
    ['sale_customer_oneself', keeps(asker)],
    ...dealing.map((right): [PermissionCode, (customer: Customer) => boolean] => [right, keeps(asker)]),
  ])
/** The rights for forms that name whose goods these are, and who pays or is paid. No customer can be created there. */
const naming: PermissionCode[] = [
  'products_add',
  'products_allocate',
  'products_purchasereturn',
  'products_identify_manage',
  'products_maintain_manage',
  'sale_settlement',
  'finance_payment',
]
/** Whether the user may name a customer in such forms. They can't do without, so who manages no customers names any. */
export const namesCustomer = (asker: Asker) =>
  hasNone(asker, customerRanges) && !hasNone(asker, naming) ? all : seesCustomer(asker)
/** Whether the user sees to which accounts customers are paid. Who pays them has to, also if he manages none. */
export const seesAccounts = (asker: Asker) =>
  may(asker, 'sale_customer_all_info') || (hasNone(asker, customerRanges) && may(asker, 'finance_payment'))
export const changesCustomer = (asker: Asker) =>
  range<Customer>(asker, [
    ['sale_customer_edit_visible', all],
    ['sale_customer_edit_oneself', keeps(asker)],
  ])

/** The people of a document, who decide who may see it: who has created it, sells for it or works on it. */
interface Document {
  creatorId: string
  mainSellerId?: string
  subSellerIds?: string[]
  workerIds?: string[]
}
const works = (asker: Asker) => {
  const own = ownPeople(asker)
  return ({ creatorId, mainSellerId = '', subSellerIds = [], workerIds = [] }: Document) =>
    [creatorId, mainSellerId, ...subSellerIds, ...workerIds].some((id) => own.has(id))
}
/**
 * Sales, reservations, searches, after-sales (by their sale), appraisals, maintenance and the daily book. Whoever has no
 * range of documents still needs his own, for example to show payment codes.
 */
export const seesDocument = (asker: Asker): ((document: Document) => boolean) =>
  may(asker, 'business_order_view_all') ? all : works(asker)
/** Whoever sees a document may also cancel it: this right is about what it says. */
export const changesDocument = (asker: Asker): ((document: Document) => boolean) =>
  may(asker, 'business_order_edit_all') ? all : works(asker)

/** Whether the user sends and receives the parcels of all documents, because he manages none. */
export const handlesAllParcels = (asker: Asker) =>
  may(asker, 'sale_logistics') && hasNone(asker, ['business_order_view_all', 'business_order_view_oneself'])

/** Transfers, returns and settlements are seen by their creator, and by everybody who sees one of their goods. */
export function seesMove(asker: Asker) {
  const [own, sees] = [ownPeople(asker), seesGood(asker)]
  return ({ creatorId, lines }: { creatorId: string; lines: { good: Good }[] }) =>
    own.has(creatorId) || lines.some(({ good }) => sees(good))
}

/** The tag groups that the user sees. */
export const tagGroupsOf = (asker: Asker) =>
  asker.merchant.tagGroups.filter(({ id }) => !may(asker, 'products_tag_power') || roleOf(asker).tagGroup.includes(id))
/** Whether the user sees a tag. Tags of hidden groups are also hidden on the goods. */
export function seesTag(asker: Asker): (id: string) => boolean {
  const shown = tagGroupsOf(asker)
  const hidden = new Set(
    asker.merchant.tagGroups.filter((group) => !shown.includes(group)).flatMap(({ tagIds }) => tagIds),
  )
  return (id) => !hidden.has(id)
}
/** The chosen tags, together with the item's tags that the user doesn't see: these stay. */
export const withHiddenTags = (asker: Asker, { tagList }: Good, chosen: string[]) => [
  ...tagList.filter((id) => !seesTag(asker)(id)),
  ...chosen,
]
