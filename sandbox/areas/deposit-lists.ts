/*
 * Searches two kinds of deposits, reservations of items in stock and sourcing orders for wished
 * items, and answers them as pages with figures. Each search narrows the deposits by the query and
 * sorts them; the rows are then built for the current page only, while the figures are summed over
 * the whole result. Nothing is stored here: state, receipt and remaining days are worked out from
 * the deposits and the sales at the time of the request.
 */
import Big from 'big.js'
import { isByCode } from '@/models/collection'
import type { CategoryChoice } from '@/models/order/list'
import type { BookedOrderListRow, ReserveQuery } from '@/models/reservation'
import { type DepositMatchFigures, type DepositMatchRow, type MatchQuery, daysLeft } from '@/models/sourcing'
import { categories } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import {
  type Deposit,
  bookingsOf,
  depositReceipt,
  depositsSum,
  estimateOf,
  matchesOf,
  stateOf,
} from '../store/deposits.ts'
import { figure } from '../utils/figures.ts'
import { among, isBetween } from '../utils/filters.ts'
import { momentOf, stamp } from '../utils/time.ts'
import { customerNamed, employeeOf, goodInfo } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'
import { asksFor, openOrDone, wantedGoods, waysOf } from './order-list.ts'
import { wantedGood } from './sourcing.ts'

/**
 * Adds with Big so that amounts stay exact; an empty list gives 0.
 */
const sumOf = (deposits: Deposit[], of: (deposit: Deposit) => Big | number) =>
  deposits.reduce((sum, deposit) => sum.plus(of(deposit)), Big(0))
const piecesOf = ({ lines }: Deposit) => lines.reduce((sum, { count }) => sum + count, 0)
const isPaidSo = (
  { receiptStatus, recBillOnline }: Pick<Partial<ReserveQuery['select']>, 'receiptStatus' | 'recBillOnline'>,
  deposit: Deposit,
) =>
  among(receiptStatus, openOrDone(depositReceipt(deposit))) &&
  (!recBillOnline || deposit.collection.accounts.some(isByCode))
/**
 * Reversing first makes the deposit that was stored later come first among equal times, as the
 * sort is stable. The copy keeps the caller's array in its order.
 */
const latestFirst = (deposits: Deposit[]) =>
  [...deposits].reverse().sort((one, other) => other.time.localeCompare(one.time))

/**
 * Leaves out filters that are not set. A reservation is found if at least one of its lines has a
 * wanted item, and it is then returned whole, so the statistics also count its other lines.
 */
function searchReservations(
  context: Context,
  { select: { category, ...select } = {}, keyWords, keywords = keyWords ?? '', shortcut = {} }: Loose<ReserveQuery>,
) {
  // The choice of categories names its parent parentId, but wantedGoods takes parentCategoryId.
  const wanted = wantedGoods(context, {
    ...select,
    category: category?.map(({ parentId, children }) => ({ parentCategoryId: parentId, children })),
  })
  const isAskedFor = asksFor(context, select, keywords)
  return latestFirst(
    bookingsOf(context).filter(
      (deposit) =>
        isAskedFor(deposit) &&
        isPaidSo(select, deposit) &&
        (!shortcut.orderStatus || stateOf(deposit) === shortcut.orderStatus) &&
        isBetween(select.estimateAmount, estimateOf(deposit)) &&
        deposit.lines.some(({ good }) => wanted.has(good)),
    ),
  )
}
function bookedRow(context: Context, deposit: Deposit): BookedOrderListRow {
  const { id, customerId, mainSellerId, subSellerIds, lines, time } = deposit
  const { name, codeName } = customerNamed(context, customerId)!
  return {
    id,
    orderStatus: stateOf(deposit),
    customer: { name, shopCode: codeName },
    receiptBillWay: waysOf(deposit.collection),
    productCount: piecesOf(deposit),
    products: lines.map(({ good, count, depositPrice, estimatePrice, saleId, cancelled }, at) => ({
      id: `${id}-${at}`,
      productInfo: goodInfo(context, good),
      billingStatus: cancelled ? 3 : saleId ? 2 : 1,
      count,
      depositPrice: Number(depositPrice),
      estimatePrice: Number(estimatePrice),
    })),
    estimateAmount: Number(estimateOf(deposit)),
    depositAmount: Number(depositsSum(deposit)),
    receiptStatus: depositReceipt(deposit),
    createTime: time,
    mainSeller: employeeOf(context, mainSellerId),
    subSellersCount: subSellerIds.length,
  }
}

/**
 * Looks at the first line only. An unsold deposit has no saleId there and normally finds no order.
 */
const saleOf = ({ merchant }: Context, { lines }: Deposit) => merchant.orders.find(({ id }) => id === lines[0]?.saleId)
/** The remaining days of a sourcing order, or those that were left when the item was sold; below 0 if it is late. */
function leftOf(context: Context, deposit: Deposit) {
  // State 4 has no remaining days and ends as 0, so the search and the figures do not count it as
  // late.
  const left =
    stateOf(deposit) === 4
      ? undefined
      : daysLeft(
          { createTime: deposit.time, matchCycle: deposit.wish!.cycle },
          saleOf(context, deposit)?.time ?? stamp(),
        )
  // Three days late gives -3, three days left gives 3. Callers test for values below 0.
  return left ? (left.late ? -left.days : left.days) : 0
}
/**
 * An empty choice fits every category, and one fitting choice is enough. A choice with children
 * fits just these; one without children fits any option of its parent. Parent ids are compared as
 * text, so 5 and "5" are equal.
 */
const isOf = (wanted: CategoryChoice[] | undefined, id: string) =>
  !wanted?.length ||
  wanted.some(({ parentId, children }) =>
    children?.length
      ? children.includes(id)
      : categories.find((parent) => String(parent.id) === String(parentId))?.option?.some((child) => child.id === id),
  )

/**
 * Sourcing orders have a wish instead of items in stock, so brand, condition and category are
 * compared with the wished product. These filters are taken out of the query, and the rest goes to
 * asksFor, with sellerId renamed to mainSellerId.
 */
function searchSourcing(context: Context, { select = {}, keyWords = '', shortcut = {} }: Loose<MatchQuery>) {
  const { category, sellerId, budgetAmount, cycleRange, brand, newOrold, ...common } = select
  const isAskedFor = asksFor(context, { ...common, mainSellerId: sellerId }, keyWords)
  const rows = matchesOf(context).filter((deposit) => {
    const { product, budget } = deposit.wish!
    return (
      isAskedFor(deposit, [product.name]) &&
      isPaidSo(select, deposit) &&
      (!shortcut.orderStatus || stateOf(deposit) === shortcut.orderStatus) &&
      isBetween(budgetAmount, Big(budget)) &&
      among(cycleRange, leftOf(context, deposit) < 0 ? 2 : 1) &&
      among(brand, product.brand.id) &&
      among(newOrold, product.newOrold.id) &&
      isOf(category, product.category.id)
    )
  })
  const { timeSort = 1, budgetSort } = shortcut
  // The creation time plus the cycle in milliseconds: a cycle of 7 adds 7 × 86,400,000.
  const end = ({ time, wish }: Deposit) => momentOf(time) + wish!.cycle * 86_400_000
  // Missing times count as empty text and therefore come last in sorts 2 and 4. Sort 3 puts the
  // earliest end first.
  const sorts: Record<number, (one: Deposit, other: Deposit) => number> = {
    2: (one, other) => (other.wish!.findTime ?? '').localeCompare(one.wish!.findTime ?? ''),
    3: (one, other) => end(one) - end(other),
    4: (one, other) => (other.cancelTime ?? '').localeCompare(one.cancelTime ?? ''),
  }
  // With budgetSort 1, a budget of 300 comes before 100; any other set value turns this round.
  const byBudget = (one: Deposit, other: Deposit) =>
    Big(other.wish!.budget).cmp(one.wish!.budget) * (budgetSort === 1 ? 1 : -1)
  // A budget sort takes precedence over timeSort. A timeSort without an entry, such as the default
  // 1, compares everything as equal and so keeps the latest first; ties in the other sorts keep
  // that order too.
  return latestFirst(rows).sort(budgetSort ? byBudget : (sorts[timeSort] ?? (() => 0)))
}
function matchRow(context: Context, deposit: Deposit): DepositMatchRow {
  const { id, customerId, mainSellerId, time, cancelTime } = deposit
  const { budget, cycle, media, findTime } = deposit.wish!
  const { name, codeName } = customerNamed(context, customerId)!
  const { name: wanted, newOrold } = wantedGood(deposit)
  // Sent twice with opposite signs: -3 becomes a surplusTime of -3 and a timeout of 3.
  const surplusTime = leftOf(context, deposit)
  return {
    id,
    matchStatus: stateOf(deposit),
    receiptStatus: depositReceipt(deposit),
    customer: { name, shopCode: codeName },
    seller: employeeOf(context, mainSellerId),
    createTime: time,
    findTime,
    dealTime: saleOf(context, deposit)?.time,
    cancelTime,
    products: [
      {
        productInfo: { imageUrl: media.find(({ type }) => type === 1)?.url, name: wanted, newOrOld: newOrold.name },
        depositPrice: Number(depositsSum(deposit)),
        budgetAmount: Number(budget),
        matchCycle: cycle,
        surplusTime,
        timeout: -surplusTime,
        count: 1,
      },
    ],
  }
}

export const operations: Operations = {
  '/api/BookedOrder/GetBookedOrdersList': (query, context) => {
    const { list, total } = paged(searchReservations(context, query), query)
    return { list: list.map((deposit) => bookedRow(context, deposit)), total }
  },
  '/api/BookedOrder/GetBookedOrderStatistics': (query, context) => {
    const all = searchReservations(context, query)
    return {
      orderQuantity: `${all.length}/单`,
      productQuantity: `${sumOf(all, piecesOf)}/件`,
      estimateAmount: figure(sumOf(all, estimateOf)),
      depositAmount: figure(sumOf(all, depositsSum)),
    }
  },
  '/api/DepositMatch/GetDepositMatchList': (query, context) => {
    // The page and the figures come from this one search, so they agree with each other.
    const all = searchSourcing(context, query)
    const figures: DepositMatchFigures = {
      orderQuantity: `${all.length}/单`,
      timeoutQuantity: `${all.filter((deposit) => leftOf(context, deposit) < 0).length}/件`,
      depositAmount: figure(sumOf(all, depositsSum)),
    }
    const { list, total: count } = paged(all, query)
    return { list: list.map((deposit) => matchRow(context, deposit)), total: count, ...figures }
  },
}
