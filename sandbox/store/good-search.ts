/*
 * Filters and sorts a merchant's goods for a query, and reads back results kept under an id for
 * the user they belong to. Each condition of the query becomes a test or drops out; an item is
 * found if it passes all tests that remain, and one value per item then decides the order. Prices
 * take part only if the user may know them. Dates are compared as texts by their first ten
 * characters, and price changes are expected oldest first.
 */
import { AfterSaleKind } from '@/models/after-sale'
import { type GoodConditions, type GoodListQuery, priceDownKeys } from '@/models/good/list'
import type { PriceKey } from '@/models/good/price'
import { GoodTargetType, isOffShelf } from '@/models/good/states'
import { day } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { crowdOf } from './good-form.ts'
import { type Good, type Hold, holdsOf, isPaidFor } from './goods.ts'
import { soldItems } from './orders.ts'
import { knowsPrices, seesGood, visibleGoods } from './rights.ts'

/**
 * The order matters: search works out the position in this list from the number in priceSort.
 */
const priceKeys = ['costPrice', 'sellPrice', 'peerPrice', 'livePrice'] as const

/** Whether an item has been in stock for longer than the merchant's rule for its source allows. */
export function tookTooLong({ overdue }: Context['merchant'], good: Good, until = Date.now()) {
  // A source without a rule is never overdue.
  const rule = overdue.list.find(({ overdueType }) => String(overdueType) === good.productSource)
  // The standard picks the date to count from. If that date is empty, or the standard is another
  // number, the day of the stock-in counts.
  const since =
    { 2: good.arrivalDate, 3: good.stockInDate, 4: good.onSaleDate }[overdue.overDueStandard as 2 | 3 | 4] ||
    good.stockInDate
  // The last allowed day itself is still in time: with 30 days and until on 31 January, the limit
  // is 1 January, so an item of 1 January passes and one of 31 December is overdue.
  return !!rule && since.slice(0, 10) < day(until - Number(rule.overdueDay) * 86_400_000)
}
export const isOverdue = (merchant: Context['merchant'], good: Good) => !isOffShelf(good) && tookTooLong(merchant, good)

/** The conditions of pages that leave out reserved, counted or locked goods. */
const withouts: Partial<Record<keyof GoodConditions, [value: number, holds: Hold[]]>> = {
  isDeposit: [2, ['booked', 'matched']],
  checkStatusType: [2, ['counting']],
  checkStatus: [2, ['counting']],
  is_dd: [0, ['dd']],
  isFilterOutDd: [1, ['dd']],
  isFilterOutFen: [1, ['fen']],
  isFilterOutXy: [1, ['xy']],
}

/** What the filter for the state of an item's business looks for; the others follow from documents. */
const heldAs: Partial<Record<number, Hold>> = { 4: 'booked', 5: 'matched', 6: 'dd', 7: 'fen' }
/** The goods with pieces that are sold (1), that a customer has brought back (2), or that their provider got back (3). */
function tradedGoods(merchant: Context['merchant'], wanted: number[] = []) {
  // These are functions so that only the documents of the wanted codes are walked through.
  const lines: Partial<Record<number, () => { good: Good }[]>> = {
    1: () => soldItems(merchant),
    // Lines of plain refunds are left out. Each line of an after-sale wraps the sold line that
    // holds the item.
    2: () =>
      merchant.afterSales.flatMap(({ kind, lines }) =>
        kind === AfterSaleKind.REFUND ? [] : lines.map(({ line }) => line),
      ),
    3: () => merchant.purchaseReturns.flatMap(({ lines }) => lines),
  }
  // Codes without a function here, such as those in heldAs, add nothing. The set compares objects,
  // not ids, so documents must refer to the same objects as the list that is searched.
  return new Set(wanted.flatMap((code) => lines[code]?.() ?? []).map(({ good }) => good))
}

/**
 * The helpers below return undefined instead of a test when their condition isn't set, and search
 * then leaves it out.
 */
type Test = (good: Good) => boolean
/**
 * An empty list means no condition, not that nothing matches. Both sides are compared as texts, so
 * a status of 1 matches '1' from a query.
 */
const listed = <T>(list: readonly T[] | undefined, of: (good: Good) => unknown): Test | undefined => {
  if (!list?.length) return undefined
  const wanted = new Set(list.map(String))
  return (good) => wanted.has(String(of(good)))
}
/**
 * For conditions that need more than comparing one field; one match among the wanted codes is
 * enough.
 */
const any = (list: readonly unknown[] | undefined, test: (wanted: number, good: Good) => boolean): Test | undefined =>
  list?.length ? (good) => list.some((wanted) => test(Number(wanted), good)) : undefined
/**
 * Whether a value lies in a range. `read` converts texts to what can be compared: days stay texts, amounts become
 * numbers.
 */
const between = (
  from: string | undefined,
  to: string | undefined,
  of: (good: Good) => string,
  read: (text: string) => string | number,
): Test | undefined =>
  from || to
    ? (good) => (!from || read(of(good)) >= read(from)) && (!to || read(of(good)) <= read(to)) && of(good) !== ''
    : undefined
/**
 * Cutting off the time makes the last day of a range count in full.
 */
const days = (text: string) => text.slice(0, 10)

function words(keyWords: string | undefined, type = 8): Test | undefined {
  const text = keyWords?.trim().toLowerCase()
  if (!text) return undefined
  // Type 9 looks only at the name and 10 only at the remark; any other type looks at all four
  // fields.
  const keys = { 9: ['name'], 10: ['memo'] }[type] ?? ['name', 'memo', 'showCode', 'shopGoodNo']
  return (good) =>
    keys.some((key) =>
      String(good[key as 'name'])
        .toLowerCase()
        .includes(text),
    )
}

/**
 * A scanned label stands for the item with its number, which others may have in theirs, if it is short. The label of a peer
 * is only found in a remark.
 */
function scanned(code: string, goods: Good[]) {
  // Unlike the search for words, this needs the whole number and the same case.
  const isLabelled: Test = ({ showCode, shopGoodNo }) => [showCode, shopGoodNo].includes(code)
  return goods.some(isLabelled) ? isLabelled : words(code)
}

/** The results of an earlier search of the same user. */
export function storedResult({ world, user }: Context, resultId = '') {
  // An unknown id and a result of another user get the same refusal.
  const known = world.results.get(resultId)
  return known?.userId === user.userId ? known.found : refuse('列表已更新，请重新加载')
}
/** The same without goods that he may no longer see. */
export const visibleResult = (context: Context, resultId = '') =>
  storedResult(context, resultId).filter(seesGood(context))

/** Searches and sorts goods. All lists, scans and figures use this function. */
export function search(
  context: Asker,
  { select = {}, shortcut = {}, keyWords, type, richScan, isUseImg, productShowCode, productId }: GoodListQuery,
  goods = visibleGoods(context),
): Good[] {
  const { merchant } = context
  // A range, a price-drop filter or a sort on a price that the user may not know is ignored.
  // Applied anyway, it would reveal the hidden amount through which items appear and in what
  // order.
  const knows = (key: PriceKey) => knowsPrices(context, key)
  const { category, tagList, businessType } = select
  // The query counts from 1; with 0 or nothing the index is -1, which gives no key and so no
  // filter.
  const dropKey = priceDownKeys[(shortcut.priceDown ?? 0) - 1]
  const priceDown = dropKey && knows(dropKey)
  // The lowerings of the chosen price within the wanted days, both ends included. A missing end
  // becomes '9999', which sorts after the usual dates. The filter and the sort by price drops
  // share this function, so they judge the same changes.
  const drops = ({ priceChanges }: Good) =>
    priceChanges.filter(
      ({ key, from, to, time }) =>
        key === dropKey &&
        to < from &&
        days(time) >= (shortcut.priceDownStartTime ?? '') &&
        days(time) <= (shortcut.priceDownEndTime || '9999'),
    )
  // Collected once here, since the test for the business type runs for each item and would
  // otherwise walk the documents every time.
  const traded = tradedGoods(merchant, businessType)
  const customers = new Map(merchant.customers.map(({ customerId, customerType }) => [customerId, customerType]))

  // Conditions that aren't set leave undefined, false or 0 here, which the filter at the end
  // removes. Within one list a single match is enough, but all the tests must hold. An empty
  // productId, or an empty productShowCode with isUseImg, has to find nothing; as listed ignores
  // empty lists, '-' stands in as a value to look for. The conditions in withouts apply only at
  // their exact number: isDeposit 2 leaves out booked and matched items, while other values do
  // nothing.
  const tests = [
    richScan && keyWords ? scanned(keyWords, goods) : words(keyWords, type),
    productId && listed(productId.length ? productId : ['-'], ({ id }) => id),
    isUseImg === 1 && listed(productShowCode?.length ? productShowCode : ['-'], ({ showCode }) => showCode),
    listed(shortcut.wareHousrList, ({ wareHouseId }) => wareHouseId),
    priceDown && ((good: Good) => drops(good).length > 0),
    listed(select.status, ({ status }) => status),
    listed(select.source, ({ productSource }) => productSource),
    listed(select.brand, ({ brandId }) => brandId),
    listed(select.shopList, ({ shopId }) => shopId),
    listed(select.buyer, ({ buyerId }) => buyerId),
    listed(select.provider, ({ productProvider }) => productProvider),
    listed(select.newOrOld, ({ productNewOrOld }) => productNewOrOld),
    listed(select.type ? [select.type] : [], ({ productType }) => productType),
    listed(select.maintainStatus, ({ maintainStatus }) => maintainStatus),
    any(
      select.identifyStatus,
      (wanted, { identifyStatus }) => wanted === (identifyStatus === 5 ? 2 : identifyStatus === 4 ? 3 : 1),
    ),
    listed(select.payment ? [select.payment] : [], (good) => (isPaidFor(good) ? 2 : 1)),
    listed(select.lockStatus ? [select.lockStatus] : [], ({ locked }) => (locked ? 1 : 2)),
    listed(select.providerType ? [select.providerType] : [], ({ productProvider }) => customers.get(productProvider)),
    listed(select.overdue ? [select.overdue] : [], (good) => (isOverdue(merchant, good) ? 1 : 2)),
    any(businessType, (wanted, good) => (heldAs[wanted] ? holdsOf(good).includes(heldAs[wanted]) : traded.has(good))),
    listed(select.targetUserType, (good) => GoodTargetType.find(({ name }) => name === crowdOf(good))?.id),
    category?.length &&
      ((good: Good) =>
        category.some(
          ({ parentCategoryId, children }) =>
            String(good.parentCategoryId) === String(parentCategoryId) &&
            (!children.length || children.includes(good.productCategoryId)),
        )),
    tagList?.lookList?.length && ((good: Good) => good.tagList.some((id) => tagList.lookList!.includes(id))),
    tagList?.lookNotList?.length && ((good: Good) => !good.tagList.some((id) => tagList.lookNotList.includes(id))),
    select.identifierCode?.length &&
      ((good: Good) => good.identifierIds.some((id) => select.identifierCode!.includes(id))),
    select.maintainerCode?.length &&
      ((good: Good) => good.maintainerIds.some((id) => select.maintainerCode!.includes(id))),
    between(select.stockInStartDate, select.stockInEndDate, ({ stockInDate }) => stockInDate, days),
    between(select.arrivalStartDate, select.arrivalEndDate, ({ arrivalDate }) => arrivalDate, days),
    between(select.onSaleStartDate, select.onSaleEndDate, ({ onSaleDate }) => onSaleDate, days),
    knows('costPrice') && between(select.minCostPrice, select.maxCostPrice, ({ costPrice }) => costPrice, Number),
    knows('sellPrice') && between(select.minSellPrice, select.maxSellPrice, ({ sellPrice }) => sellPrice, Number),
    knows('peerPrice') && between(select.minPeerPrice, select.maxPeerPrice, ({ peerPrice }) => peerPrice, Number),
    ...Object.entries(withouts).map(
      ([key, [value, holds]]) =>
        select[key as keyof GoodConditions] === value &&
        ((good: Good) => !holdsOf(good).some((hold) => holds.includes(hold))),
    ),
  ].filter((test): test is Test => !!test)
  // With no tests left, every item passes, so an empty query returns all the goods given.
  const found = goods.filter((good) => tests.every((test) => test(good)))

  const { priceSort = -1, timeSort = -1, priceDownDetail = 1 } = shortcut
  // By default the latest stock-in comes first, as timeSort is then -1 and the order falls.
  let value: (good: Good) => number | string =
    timeSort === 3 || timeSort === 4
      ? ({ arrivalDate, stockInDate }) => days(arrivalDate || stockInDate) // what is on its way hasn't arrived yet
      : ({ stockInDate }) => days(stockInDate)
  let rising = timeSort === 2 || timeSort === 4
  // Two numbers belong to each price, the odd one falling and the even one rising: 3 and 4 both
  // give index 1, sellPrice. The default -1 gives index -1 and thus no key.
  const key = priceKeys[Math.ceil(priceSort / 2) - 1]
  // A sort by price takes precedence over timeSort; one by a price that the user may not know
  // falls through to the other orders.
  if (key && knows(key)) {
    value = (good) => Number(good[key])
    rising = priceSort % 2 === 0
  } else if (priceDown && priceDownDetail > 1) {
    // There is at least one drop, because the test for priceDown has already removed items without
    // any.
    const last = (good: Good) => drops(good).at(-1)!
    // By the time of the last drop, its amount or its share: from 1000 to 800 gives 200 for 3 and
    // 0.2 for 4. The direction still comes from timeSort, so the largest is first unless that asks
    // for a rising order.
    value = {
      2: (good: Good) => last(good).time,
      3: (good: Good) => last(good).from - last(good).to,
      4: (good: Good) => 1 - last(good).to / last(good).from,
    }[priceDownDetail]!
  }
  const turn = rising ? 1 : -1
  // The value is worked out once per item rather than at each comparison, and the position is kept
  // to settle ties.
  const rows = found.map((good, at) => ({ good, at, value: value(good) }))
  // The direction applies to ties too: when falling, the later of two equal items comes first, so
  // that a falling list is the exact reverse of the rising one.
  return rows
    .sort((one, other) => (one.value === other.value ? one.at - other.at : one.value > other.value ? 1 : -1) * turn)
    .map(({ good }) => good)
}

/** The day of a price's last change; without any, that of the stock-in. */
export const changedOn = ({ priceChanges, stockInDate }: Good, wanted: PriceKey) =>
  days(priceChanges.findLast(({ key }) => key === wanted)?.time ?? stockInDate)

/** 1 raised, 2 lowered, 3 unchanged. */
export function trend({ priceChanges }: Good, wanted: PriceKey) {
  // Only the latest change counts, whatever came before: 1000 to 1200 and then to 1100 is lowered.
  // Without a change, or without a former price in it, the answer is 3.
  const last = priceChanges.findLast(({ key }) => key === wanted)
  return !last?.from || last.from === last.to ? 3 : last.to > last.from ? 1 : 2
}
