/*
 * Answers the requests about paying consignors for their sold goods. There are two sources: sold
 * items that still wait, grouped by consignor, and settlements already made. Both go through
 * shared filters and are shown with the same mapping of products, and the statistics use the same
 * searches as the lists, so their figures belong to the same goods. Costs are hidden by the user's
 * rights, and so are totals and payments that would give them away. Creating, changing and
 * cancelling are left to the store once the right is checked.
 */
import { HIDDEN, isHidden } from '@/models/hidden'
import {
  type ConsignmentSettlement,
  type SettleGoodsRow,
  type SettleGoodsSelect,
  type SettlementOrderRow,
  type SettlementPendingRow,
  type SettlementProduct,
  type SettlementQuery,
  soldDays,
} from '@/models/settlement'
import type { Context } from '../store/context.ts'
import { type Good, searchedTexts } from '../store/goods.ts'
import { knownGood, may, need, pricesFor, valueOrHidden, seesCost, seesGood } from '../store/rights.ts'
import {
  type Settlement,
  activeLines,
  cancelSettlement,
  changeSettlement,
  findSettlement,
  isPaid,
  owedFor,
  piecesOf,
  createSettlement,
  stateOf,
  visibleSettlements,
  waitingItems,
} from '../store/settlements.ts'
import { figure } from '../utils/figures.ts'
import { among, isBetween, mentioned, within } from '../utils/filters.ts'
import { grouped } from '../utils/grouped.ts'
import { enteredAt } from '../utils/time.ts'
import {
  customerNamed,
  employeeOf,
  goodInfo,
  historyOf,
  payeeAccountOf,
  paymentOf,
  providerOf,
  shopOf,
  sourceOf,
  warehouseOf,
} from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'

/**
 * A good needs at least one of the wanted tags and none of the unwanted ones. Tagged a and b, it
 * fails if a is wanted but b unwanted. An empty list of wanted tags doesn't restrict.
 */
const hasTags = (tags: SettleGoodsSelect['tagList'], { tagList }: Good) =>
  (!tags?.lookList?.length || tagList.some((id) => tags.lookList!.includes(id))) &&
  !tagList.some((id) => tags?.lookNotList.includes(id))

/**
 * The lists of waiting goods and the statistics all start here, so goods the user may not see are
 * left out of each.
 */
const waitingGoods = (context: Context) => {
  const sees = seesGood(context)
  return waitingItems(context.merchant).filter(({ good }) => sees(good))
}
/** `source` 1: consigned by a peer, 2: by a customer. */
const isFrom = (source: number | undefined, { productSource }: Good) =>
  !source || productSource === (source === 1 ? '4' : '3')
/**
 * The conditions that waiting and settled goods share. The category is compared with the good's
 * parent category here.
 */
const isWanted = (select: Loose<SettlementQuery['select']>, good: Good) =>
  among(select.buyer, good.buyerId) &&
  among(select.sourceCustomer, good.productProvider) &&
  among(select.brand, good.brandId) &&
  among(select.category, good.parentCategoryId) &&
  hasTags(select.tagList, good) &&
  isFrom(select.source, good)

const productOf = (context: Context, good: Good, count: number, cost: string): SettlementProduct => {
  // The good's own cost decides whether to hide, but the cost shown is the one passed in. For a
  // settled line this is the cost stored in the settlement, which need not equal the good's
  // present one.
  const hidden = isHidden(pricesFor(context)(good).costPrice)
  return {
    productInfo: {
      ...goodInfo(context, good),
      resource: { name: providerOf(context, good)!.name },
      saleType: 1,
    },
    count,
    costPrice: hidden ? HIDDEN : cost,
    ...(may(context, 'sale_settlement') && { costShowPrice: Number(cost) }), // whoever settles has to calculate with it
  }
}
const ownerOf = (context: Context, id: string) => {
  // The consignor has to exist, since destructuring undefined would throw.
  const { name, codeName } = customerNamed(context, id)!
  return { id, name, showCode: codeName }
}
/** The goods to settle, by consignor. */
const pendingRows = (context: Context, { keyWords = '', select = {} }: Loose<SettlementQuery>) =>
  grouped(
    waitingGoods(context).filter(
      ({ good, soldAt, sellerId }) =>
        isWanted(select, good) &&
        among(select.sellers, sellerId) &&
        isBetween(select.soldDaysRange, soldDays({ sellTime: soldAt })) &&
        mentioned(keyWords, ...searchedTexts(good)),
    ),
    ({ good }) => good.productProvider,
  )
function pendingRow(context: Context, [owner, items]: ReturnType<typeof pendingRows>[number]): SettlementPendingRow {
  // The row is dated by the consignor's earliest sale: with goods sold 10 and 3 days ago, it is
  // the older one that counts. toSorted leaves `items` alone, so the products below keep their
  // sequence.
  const [first] = items.toSorted((one, other) => one.soldAt.localeCompare(other.soldAt))
  // A good without a cost price is shown with 0.
  return {
    customer: ownerOf(context, owner),
    soldDay: soldDays({ sellTime: first!.soldAt }),
    createTime: first!.soldAt,
    products: items.map(({ good, count, order }) => ({
      ...productOf(context, good, count, good.costPrice || '0'),
      orderNo: order.showCode,
    })),
  }
}
/**
 * A single status is wrapped in a list for `among`, and an empty list means no filter. One fitting
 * line is enough to find a settlement, even a cancelled line. Reversing before the stable sort
 * puts the later stored of two settlements with the same time first.
 */
const settledRows = (context: Context, { keyWords = '', select = {} }: Loose<SettlementQuery>) =>
  visibleSettlements(context)
    .filter(
      (one) =>
        within(select.sellTimeRange, one.day) &&
        among(select.paymentStatus ? [select.paymentStatus] : [], isPaid(one) ? 2 : 1) &&
        among(select.receiptVoucher ? [select.receiptVoucher] : [], one.payment.imgList.length ? 1 : 2) &&
        one.lines.some(({ line: { good } }) => isWanted(select, good)) &&
        mentioned(keyWords, one.showCode, ...one.lines.flatMap(({ line }) => searchedTexts(line.good))),
    )
    .toReversed()
    .toSorted((one, next) => enteredAt(next).localeCompare(enteredAt(one)))

/** The amount, hidden if the user may not see one of the costs. */
const amountOf = (context: Context, one: Settlement) =>
  one.lines.some(({ line }) => isHidden(pricesFor(context)(line.good).costPrice))
    ? HIDDEN
    : Number(owedFor(activeLines(one)))
/**
 * Cancelled lines stay visible and are marked with a label instead of being dropped.
 */
const settledProduct = (context: Context, { line, count, cost, cancelled }: Settlement['lines'][number]) => ({
  ...productOf(context, line.good, count, cost),
  ...(cancelled && { showLable: '已取消' }),
})
/**
 * The products include cancelled lines, but the amount doesn't: with one of two lines cancelled,
 * both are listed and the amount covers the other.
 */
const toRow = (context: Context, one: Settlement): SettlementOrderRow => ({
  id: one.id,
  customer: ownerOf(context, one.customerId),
  products: one.lines.map((line) => settledProduct(context, line)),
  settlementAmount: amountOf(context, one),
  paymentStatus: isPaid(one) ? 2 : 1,
  createTime: enteredAt(one),
  seller: { name: employeeOf(context, one.operatorId).name },
})
function toDetail(context: Context, one: Settlement): ConsignmentSettlement {
  const [active, settlementAmount] = [activeLines(one), amountOf(context, one)]
  // The payment is left out if the amount is hidden, since it would reveal the sum. Pieces are
  // counted apart for active and cancelled lines, while `details` has both, grouped by the sale
  // they came from.
  return {
    id: one.id,
    showCode: one.showCode,
    status: stateOf(one),
    paymentStatus: isPaid(one) ? 2 : 1,
    customer: ownerOf(context, one.customerId),
    customerAccount: payeeAccountOf(context, one.payment),
    operate: employeeOf(context, one.operatorId),
    settlementDate: one.day,
    memo: one.memo,
    settlementAmount,
    actualQuantity: piecesOf(active),
    cancelQuantity: piecesOf(one.lines.filter(({ cancelled }) => cancelled)),
    payInfo: isHidden(settlementAmount) ? undefined : paymentOf(context, one.payment),
    details: grouped(one.lines, ({ order }) => order.id).map(([id, own]) => ({
      id,
      showCode: own[0]!.order.showCode,
      products: own.map((line) => settledProduct(context, line)),
    })),
  }
}

export const operations: Operations = {
  /** The sold goods that have to be settled, a row for each sale. */
  '/api/ConsignmentSettlement/GetSettlementProductInfos': ({ select = {}, keywords = '', ...page }, context) => {
    // Made once for the whole list, not for each row.
    const prices = pricesFor(context)
    // A category fits if the parent and one of its chosen children do. The parents' ids are
    // compared as texts, so a number and a text with the same digits are equal.
    const found = waitingGoods(context).filter(
      ({ good, sellerId, soldAt }) =>
        mentioned(keywords, ...searchedTexts(good)) &&
        among(select.productProviders, good.productProvider) &&
        among(select.brands, good.brandId) &&
        among(select.buyers, good.buyerId) &&
        among(select.sellers, sellerId) &&
        (!select.categorys?.length ||
          select.categorys.some(
            ({ parentCategoryId, children }) =>
              String(parentCategoryId) === String(good.parentCategoryId) && among(children, good.productCategoryId),
          )) &&
        hasTags(select.tagList, good) &&
        isBetween(select.soldDaysRange, soldDays({ sellTime: soldAt })),
    )
    // Reversed before paging, or the first page would show the items stored first.
    const { list, total } = paged(found.toReversed(), page)
    // The cost and the selling price depend on different rights, so a user may see one without the
    // other. The time gets a T in place of its space: '08:15' after a day and a space becomes
    // 'T08:15'.
    return {
      total,
      list: list.map(({ order, good, count, price, soldAt }): SettleGoodsRow => ({
        productCode: good.id,
        productShowCode: good.showCode,
        productName: good.name,
        productSource: sourceOf(context, good).name,
        productCount: count,
        imgUrl: good.imgUrlList[0]?.url ?? '',
        costPrice: String(prices(good).costPrice),
        sellPrice: valueOrHidden(context, 'business_order_deal', price),
        sellTime: soldAt.replace(' ', 'T'),
        shopName: shopOf(context, good.shopId).name,
        wareHouseName: warehouseOf(context, good.wareHouseId).name,
        saleType: 1,
        orderCode: order.id,
      })),
    }
  },

  '/api/ConsignmentSettlement/GetSettlementOrderDataList': (query, context) => {
    need(context, 'sale_settlement')
    // Status 2 asks for settlements already made. Any other value, or none, gives the goods that
    // wait.
    if (query.shortcut?.orderStatus !== 2) {
      // The rows are consignors, so `total` counts these: five goods of two consignors give 2.
      const { list, total } = paged(pendingRows(context, query), query)
      return { list: list.map((own) => pendingRow(context, own)), total }
    }
    const { list, total } = paged(settledRows(context, query), query)
    return { list: list.map((one) => toRow(context, one)), total }
  },
  '/api/ConsignmentSettlement/GetSettlementOrderStats': (query, context) => {
    need(context, 'sale_settlement')
    // Brings both sources into one shape, an owner with lines of count and cost, so that the sums
    // below work for either. Settlements contribute their active lines with the stored cost,
    // waiting goods their present cost, or 0 without one.
    const rows =
      query.shortcut?.orderStatus === 2
        ? settledRows(context, query).map((one) => ({ owner: one.customerId, own: activeLines(one) }))
        : pendingRows(context, query).map(([owner, items]) => ({
            owner,
            own: items.map(({ line, count }) => ({ line, count, cost: line.good.costPrice || '0' })),
          }))
    const lines = rows.flatMap(({ own }) => own)
    const sees = seesCost(context)
    // A single cost the user may not see hides the whole amount, but not the quantities.
    // Consignors are counted once however many rows they have: three settlements of two people
    // give 2.
    return {
      amount: lines.every(({ line }) => sees(line.good)) ? figure(owedFor(lines)) : `${HIDDEN}/元`,
      productQuantity: `${piecesOf(lines)}/件`,
      customerQuantity: `${new Set(rows.map(({ owner }) => owner)).size}/位`,
    }
  },
  '/api/ConsignmentSettlement/GetSettlementOrderDetails': ({ id }, context) =>
    toDetail(context, findSettlement(context, id)),
  '/api/ConsignmentSettlement/GetOperatingRecord': ({ id, ...page }, context) => {
    const one = findSettlement(context, id)
    // The amount in the log follows the same test as the amount in the list, so the history
    // doesn't tell what the row hides.
    return paged(historyOf(one.log, '结款金额', !isHidden(amountOf(context, one))), page)
  },
  '/api/ConsignmentSettlement/AddSettlementOrder': (given, context) => {
    need(context, 'sale_settlement')
    return { id: createSettlement(context, given).id }
  },
  '/api/ConsignmentSettlement/SaveSettlementOrder': ({ id, ...given }, context) => {
    need(context, 'sale_settlement')
    // findSettlement runs before changeSettlement, so an id it rejects changes nothing.
    changeSettlement(context, findSettlement(context, id), given)
  },
  '/api/ConsignmentSettlement/CancelSettlementOrder': ({ id, detailsId, cancelMemo }, context) => {
    need(context, 'sale_settlement')
    cancelSettlement(context, findSettlement(context, id), detailsId, cancelMemo)
  },
  /** The payment to an item's provider; null if there is none, or if the user may not see the cost. */
  '/api/BgFinancial/GetPaymentDetailsByProductId': ({ id }, context) => {
    const good = knownGood(context, id)
    // Stops before the payment is read, because its sum would tell the cost.
    if (!seesCost(context)(good)) return null
    const { payment } = good
    return payment ? paymentOf(context, payment) : null
  },
}
