/*
 * Answers requests for lists of goods and for the figures about them: stock, costs, overdue goods
 * and history. The paged lists go through answerPage, which starts a search or reopens a kept
 * result, filters it, cuts out one page and turns its goods into rows. The statistics search with
 * the same kind of query and then narrow the goods themselves, usually by dropping those off the
 * shelf. A sum of costs is hidden as a whole as soon as one good in it has a cost that the user
 * may not see.
 */
import Big from 'big.js'
import { type PriceKey, priceNames, savedOn } from '@/models/good/price'
import type {
  GoodListItem,
  GoodListQuery,
  GoodOverdueStats,
  GoodStockCostStats,
  StockedWarehouse,
} from '@/models/good/list'
import { GoodStatusCode, isOffShelf } from '@/models/good/states'
import { HIDDEN } from '@/models/hidden'
import { LogType } from '@/models/search'
import type { Context } from '../../store/context.ts'
import { changedOn, visibleResult, isOverdue, search, trend } from '../../store/good-search.ts'
import {
  type Good,
  channelsOf,
  isOnMarketplace,
  marksOf,
  countInStock,
  countStockedIn,
  inStock as piecesIn,
} from '../../store/goods.ts'
import { shownIn } from '../../store/photos.ts'
import { sentBack } from '../../store/purchase-returns.ts'
import { pricesFor, valueOrHidden, seesCost, seesPrice } from '../../store/rights.ts'
import { rememberSearch } from '../../store/searches.ts'
import { isHere, isLendable } from '../../store/whereabouts.ts'
import { figure } from '../../utils/figures.ts'
import { providerOf, shopOf, sourceOf, warehouseOf } from '../embedded.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

/**
 * Without resultId a request starts a new search; with it, the kept result is reopened and the
 * other filters of the query are not applied again.
 */
export type Query = GoodListQuery & Paging & { resultId?: string }

/**
 * Later fields win over earlier ones of the same name, so the order of the spreads matters when a
 * field is added.
 */
export function toRow(context: Context, good: Good): GoodListItem {
  const { merchant } = context
  const [prices, sees] = [pricesFor(context)(good), seesPrice(context)]
  // Gives two fields for each price the user may see: sellPrice leads to sellPriceUp and to the
  // name that savedOn returns. Prices the user may not see get no such fields at all.
  const changes = Object.fromEntries(
    (Object.keys(priceNames) as PriceKey[])
      .filter((key) => sees(good, key))
      .flatMap((key) => [
        [`${key}Up`, trend(good, key)],
        [savedOn(key), changedOn(good, key)],
      ]),
  )
  // The shop's own number takes precedence over showCode unless it is empty. Other prices carry
  // the group name instead of the id, or an empty name if their kind no longer exists.
  return {
    ...prices,
    ...changes,
    ...channelsOf(good),
    sellShowPrice: prices.sellPrice,
    id: good.id,
    imgUrl: good.imgUrlList[0]?.url ?? '',
    name: good.name,
    showCode: good.shopGoodNo || good.showCode,
    source: sourceOf(context, good).name,
    provider: providerOf(context, good)?.name ?? '',
    shopName: shopOf(context, good.shopId).name,
    wareHouse: warehouseOf(context, good.wareHouseId).name,
    productCount: piecesIn(good),
    identifyCount: good.identifyCount,
    ...marksOf(good),
    b2BStatus: isOnMarketplace(good) ? 1 : 2,
    priceList: good.priceList.map(({ key, value }) => ({
      key: merchant.goodForm.prices.find(({ id }) => id === key)?.groupName ?? '',
      value: valueOrHidden(context, 'products_manage_otherprice', value),
    })),
    stockInDate: good.stockInDate.slice(0, 10),
  }
}

/** A page of the results. Later pages belong to the results of the first one, so that nothing shifts. */
function answerPage(query: Query, context: Context, isOffered?: (good: Good) => boolean) {
  // Only typed words are remembered, not scanned codes.
  if (!query.resultId && !query.richScan) rememberSearch(context.user, query.keyWords, query.type ?? LogType.good)
  const all = query.resultId ? visibleResult(context, query.resultId) : search(context, query)
  // The filter also runs on a reopened result, so goods that have stopped qualifying since the
  // first page are not offered.
  const found = isOffered ? all.filter(isOffered) : all
  const { list, total } = paged(found, query)
  // The whole filtered result is kept, not just this page. The client sends the returned id back
  // to get the next page.
  return {
    list: list.map((good) => toRow(context, good)),
    total,
    resultId: context.world.keep(context.user, found, query.resultId),
  }
}

/** All warehouses with their number of these goods. */
export const stockByWarehouse = ({ merchant }: Context, goods: Good[]): StockedWarehouse[] =>
  merchant.warehouses.map(({ warehouseId, name, status }) => ({
    id: warehouseId,
    name,
    status,
    stock: countInStock(goods.filter(({ wareHouseId }) => wareHouseId === warehouseId)),
  }))
/**
 * Multiplies the cost of one piece by the pieces in stock, in Big to avoid rounding errors. A
 * missing or unreadable cost counts as 0: 2 pieces at 12.50 and 1 without a cost make 25.
 */
const costOfGoods = (goods: Good[]) =>
  goods.reduce((sum, good) => sum.plus(Big(Number(good.costPrice) || 0).times(piecesIn(good))), Big(0))
const fromSources = (goods: Good[], ...sources: string[]) =>
  goods.filter(({ productSource }) => sources.includes(productSource))
/**
 * Groups of source codes, whose names become field names in the answers. They overlap: recycle is
 * customerRecycle and peerRecycle together, so adding up all groups would count those goods twice.
 */
const kinds = {
  newProduct: ['1'],
  recycle: ['2', '5'],
  customerRecycle: ['2'],
  peerRecycle: ['5'],
  consignment: ['3', '4'],
  customerConsignment: ['3'],
  peerConsignment: ['4'],
}
/**
 * Applies one calculation to each group. With the ending 'Piece', the group recycle is answered as
 * recyclePiece. Groups without goods are still present, with the result for an empty list.
 */
const byKind = <Value>(goods: Good[], of: (goods: Good[]) => Value, ending = '') =>
  Object.fromEntries(
    Object.entries(kinds).map(([kind, sources]) => [kind + ending, of(fromSources(goods, ...sources))]),
  )

/**
 * Returns goods, unlike the function of this name in the store, which is imported as piecesIn and
 * gives a number.
 */
const inStock = (query: Query, context: Context) => search(context, query).filter((good) => !isOffShelf(good))
const overdueGoods = (query: Query, context: Context) =>
  inStock(query, context).filter((good) => isOverdue(context.merchant, good))
/** Whether the user sees the costs of all these goods. Otherwise their sum is hidden, too. */
const seesCosts = (context: Context, goods: Good[]) => goods.every(seesCost(context))

/** The pieces that were ever added to the stock, and those that were returned to their providers. */
function historyOf({ merchant }: Context, found: Good[]) {
  const known = new Set(found)
  // The set limits the returns to goods of this search, so both numbers cover the same goods. With
  // 10 added and 2 sent back, totalHistory is 8.
  const [historyStock, refund] = [countStockedIn(found), sentBack(merchant, (good) => known.has(good))]
  return { historyStock, refund, totalHistory: historyStock - refund }
}

/** Whoever chooses goods for a transfer gets none that a peer has. */
const isOffered = ({ select }: Query) => (select?.checkStatus === 2 ? isHere : () => true)

/**
 * Of the three plain lists only the first heeds the choice of goods for a transfer; the other two
 * answer whatever the search finds.
 */
export const operations: Operations = {
  '/api/Product/GetProductDataList': (query, context) => answerPage(query, context, isOffered(query)),
  '/api/Product/GetProductDataListByBatch': (query, context) => answerPage(query, context),
  '/api/Product/GetSavePriceProductList': (query, context) => answerPage(query, context),
  /** The goods that can be lent to a peer, with the merchant's own prices as separate fields. */
  '/api/Product/GetAllocationProductList': (query, context) => {
    const { list, ...found } = answerPage(query, context, isLendable)
    const kinds = context.merchant.goodForm.prices
    // Numbers the fields by the order of the merchant's price kinds, so the second becomes
    // otherPrice2. The search is by group name because toRow has already replaced the ids. A good
    // without that price gets undefined.
    return {
      ...found,
      list: list.map((good) => ({
        ...good,
        ...Object.fromEntries(
          kinds.map(({ groupName }, at) => [
            `otherPrice${at + 1}`,
            good.priceList?.find(({ key }) => key === groupName)?.value,
          ]),
        ),
      })),
    }
  },

  '/api/Product/GetProductListStats': (query, context) => {
    // Keeps the goods off the shelf as well, since the history needs them; the other figures use
    // only the stock.
    const found = search(context, query)
    const stock = found.filter((good) => !isOffShelf(good))
    return {
      stockCount: `${countInStock(stock)}/件`,
      cost: seesCosts(context, stock) ? figure(costOfGoods(stock)) : '***/元',
      totalHistory: `${historyOf(context, found).totalHistory}/件`,
      overdueCount: `${countInStock(stock.filter((good) => isOverdue(context.merchant, good)))}/件`,
    }
  },
  '/api/Product/GetStocksStats': (query, context) => {
    const stock = inStock(query, context)
    const of = (wanted: number) => countInStock(stock.filter(({ status }) => status === wanted))
    // The total is counted on its own, not added up from the three statuses, so goods in another
    // status are still part of it.
    return {
      stocks: countInStock(stock),
      transit: of(GoodStatusCode.IN_TRANSIT),
      waitSale: of(GoodStatusCode.WAITING),
      onSale: of(GoodStatusCode.ON_SHELF),
    }
  },
  '/api/Product/GetStockCostStats': (query, context) => {
    const stock = inStock(query, context)
    // Decides for each group separately: the total can be hidden while a group with only visible
    // costs shows its sum. An empty group gives 0, not the hidden mark.
    const yuan = (goods: Good[]) => (seesCosts(context, goods) ? Number(costOfGoods(goods)) : HIDDEN)
    return { cost: yuan(stock), ...byKind(stock, yuan) } as GoodStockCostStats
  },
  '/api/Product/GetHistoryStats': (query, context) => {
    const found = search(context, query)
    const stock = found.filter((good) => !isOffShelf(good))
    const book = countInStock(stock.filter(({ documents }) => documents.deposit?.kind === 'booked'))
    const history = historyOf(context, found)
    // Booked pieces are taken out of stock, and sale is what remains of the history. With 10
    // added, 2 sent back and 5 in stock, 1 of them booked, this gives stock 4, book 1 and sale 3.
    return {
      ...history,
      stock: countInStock(stock) - book,
      book,
      sale: history.totalHistory - countInStock(stock),
      saveStorage: history.refund,
      other: 0,
    }
  },
  '/api/Product/GetOverdueStats': (query, context) => {
    const late = overdueGoods(query, context)
    const yuan = (goods: Good[]) => (seesCosts(context, goods) ? Number(costOfGoods(goods)) : HIDDEN)
    // The ending keeps the counts apart from the costs; without it the second spread would
    // overwrite the first.
    return {
      overduePiece: countInStock(late),
      overdueCount: yuan(late),
      ...byKind(late, countInStock, 'Piece'),
      ...byKind(late, yuan),
    } as GoodOverdueStats
  },
  '/api/Warehouse/GetWarehouseSelectList': (query, context) => {
    // Empties the warehouse filter but keeps the others, so that choosing one warehouse doesn't
    // turn the numbers of the rest to zero.
    const stock = inStock({ ...query, shortcut: { ...query.shortcut, wareHousrList: [] } }, context)
    return { list: stockByWarehouse(context, stock.filter(isOffered(query))) }
  },

  '/api/Product/SearchVNXV2ProductList': ({ imgUrl }, context) => {
    const found = shownIn(context.world, imgUrl, search(context, {}), ({ imgUrlList, parentCategoryId }) => ({
      picture: imgUrlList[0]?.url,
      category: parentCategoryId,
    }))
    // Answers 12 matches at most, in the order in which shownIn returns them.
    return { list: found.slice(0, 12).map(({ showCode }) => ({ productNo: showCode })) }
  },
}
