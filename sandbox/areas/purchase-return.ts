/*
 * Answers the requests about goods that go back to where they were bought: the list, the details,
 * the log, and adding, changing and shipping a return. Reading goes from the store's returns
 * through the filters and paging to rows or a detail, which share one mapping for their common
 * fields. That mapping also replaces costs the user may not see. Nothing is kept here between
 * requests; writing is left to the store's functions.
 */
import Big from 'big.js'
import { HIDDEN } from '@/models/hidden'
import {
  type PurchaseReturn,
  type PurchaseReturnQuery,
  type PurchaseReturnRow,
  PurchaseReturnReason,
} from '@/models/purchase-return'
import type { Context } from '../store/context.ts'
import { searchedTexts } from '../store/goods.ts'
import { answeredCollection } from '../store/money.ts'
import {
  type PurchaseReturn as Saved,
  changeReturn,
  findReturn,
  refundStateOf,
  returnGoods,
  sendReturn,
  visibleReturns,
} from '../store/purchase-returns.ts'
import { need, seesCost } from '../store/rights.ts'
import { among, isBetween, mentioned, within } from '../utils/filters.ts'
import { customerNamed, employeeOf, goodInfo } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'
import { goodsAmong } from './parcel-goods.ts'

/**
 * Adds up in Big, so decimals stay exact: 3 pieces at 19.9 and 2 at 5 give 69.7. Without lines the
 * sum is 0. The result is a Big, which callers format or compare themselves.
 */
const costOf = ({ lines }: Saved) => lines.reduce((sum, { cost, count }) => sum.plus(Big(cost).times(count)), Big(0))
function commonFields(context: Context, one: Saved) {
  const sees = seesCost(context)
  // One hidden cost hides the total and the receivable too, because with the other costs shown the
  // missing one could be worked out from them. The products below are judged one by one instead.
  const isSeen = one.lines.every(({ good }) => sees(good))
  // The cost of a line counts as paid (2) once all its pieces are: 1 of 3 paid gives 1, 3 of 3
  // gives 2. HIDDEN has to be spread after the collection, or the real receivable would overwrite
  // it.
  return {
    id: one.id,
    showCode: one.showCode,
    returnTime: one.day,
    memo: one.memo,
    productCount: one.lines.length,
    returnAmount: isSeen ? costOf(one).toFixed() : HIDDEN,
    products: one.lines.map(({ good, count, cost, paid }) => ({
      productInfo: goodInfo(context, good),
      count,
      costPrice: sees(good) ? cost : HIDDEN,
      costPayStatus: paid < count ? 1 : 2,
    })),
    shipmentStatus: one.parcel.done ? 1 : 2,
    receiptStatus: refundStateOf(one),
    receivablesInfo: {
      ...answeredCollection(one.collection, one.due),
      ...(!isSeen && { receivable: HIDDEN }),
    },
  }
}
const toRow = (context: Context, one: Saved): PurchaseReturnRow => {
  // A customer who isn't found leaves both names empty, so the row still appears.
  const { name = '', codeName = '' } = customerNamed(context, one.customerId) ?? {}
  return {
    ...commonFields(context, one),
    customerName: name,
    customerCodeName: codeName,
    createUser: employeeOf(context, one.creatorId).name,
  }
}
function toDetail(context: Context, one: Saved): PurchaseReturn {
  const { name = '', codeName: shopCode = '' } = customerNamed(context, one.customerId) ?? {}
  // The order of the spread matters: the defaults stand in for what the stored shipment lacks, and
  // the parcel's id comes last so that it wins over an id in the shipment.
  return {
    ...commonFields(context, one),
    customer: { id: one.customerId, name, shopCode },
    reason: PurchaseReturnReason.find(({ id }) => id === one.reason),
    shipment: { mode: 0, imgUrl: '', ...one.parcel.shipment, id: one.parcel.id },
    createUser: employeeOf(context, one.creatorId),
  }
}

function search(context: Context, { keywords, select = {} }: Loose<PurchaseReturnQuery>) {
  const { provider, warehouse, buyer, brand, category, source, newOrOld, tagList, returnAmount } = select
  // Collected once for the whole search, so that the filter below just looks goods up in the
  // result.
  const goods = goodsAmong(
    context,
    { tagList, brands: brand, categorys: category, sources: source, newOrOlds: newOrOld },
    warehouse,
  )
  return visibleReturns(context)
    .filter((one) => {
      const { name = '', codeName = '' } = customerNamed(context, one.customerId) ?? {}
      // A status that is missing or 0 doesn't filter. For the shipment, 1 asks for parcels that
      // are done and another number for those that aren't. The goods and the buyer have to fit the
      // same line: one line of the right brand and another of the right buyer are not enough.
      return (
        within(select.returnTimeRange, one.day) &&
        among(provider, one.customerId) &&
        isBetween(returnAmount, costOf(one)) &&
        (!select.receiptStatus || refundStateOf(one) === select.receiptStatus) &&
        (!select.shipmentStatus || one.parcel.done === (select.shipmentStatus === 1)) &&
        one.lines.some(({ good }) => goods.has(good) && among(buyer, good.buyerId)) &&
        mentioned(keywords, one.showCode, name, codeName, ...one.lines.flatMap(({ good }) => searchedTexts(good)))
      )
    })
    .toSorted((one, other) => other.time.localeCompare(one.time))
}

export const operations: Operations = {
  '/api/PurchaseReturn/GetPurchaseReturnList': (query, context) => {
    need(context, 'products_purchasereturn')
    // Rows are built after paging, so names and costs are worked out just for the returns that are
    // answered.
    const { list, total } = paged(search(context, query), query)
    return { list: list.map((one) => toRow(context, one)), total }
  },
  '/api/PurchaseReturn/GetPurchaseReturnDetails': ({ id }, context) => toDetail(context, findReturn(context, id)),
  '/api/PurchaseReturn/GetOperatingRecord': ({ id, ...page }, context) => paged(findReturn(context, id).log, page),
  '/api/PurchaseReturn/AddPurchaseReturn': (given, context) => ({
    id: returnGoods(context, given).id,
  }),
  '/api/PurchaseReturn/SavePurchaseReturnInfo': (given, context) => {
    need(context, 'products_purchasereturn')
    changeReturn(context, given)
  },
  '/api/PurchaseReturn/SaveShipmentInfo': ({ id, shipment }, context) => {
    need(context, 'products_purchasereturn')
    // The lookup is an argument, so it runs before sendReturn and a failure there leaves the
    // parcel as it was.
    sendReturn(context, findReturn(context, id), shipment)
  },
}
