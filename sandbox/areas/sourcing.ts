/*
 * Serves the requests about deposits that customers pay for a wanted item. Apart from adding one,
 * a handler first looks the deposit up as 'matched', and the lookup depends on the purpose:
 * findDeposit for reading, ownDeposit for acting on it, changeableDeposit for the edit form and
 * for saving it. Store functions then make the change, while detailOf and toEditedMatch only build
 * answers. Both describe the item through wantedGood and rely on the deposit having a wish.
 */
import { HIDDEN } from '@/models/hidden'
import type { DepositMatch, EditedMatch } from '@/models/sourcing'
import { categories, optionName } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import {
  type Deposit,
  cancelDeposit,
  changeSourcing,
  changeableDeposit,
  depositsSum,
  findDeposit,
  ownDeposit,
  setFoundGood,
  createSourcing,
  restartSourcing,
  stateOf,
} from '../store/deposits.ts'
import { answeredCollection } from '../store/money.ts'
import { changesDocument, chosenGood, need, valueOrHidden, seesCost } from '../store/rights.ts'
import { stamp } from '../utils/time.ts'
import {
  brandOf,
  customerNamed,
  customerOf,
  employeeOf,
  goodInfo,
  historyWithPayee,
  providerOf,
  shopOf,
} from './embedded.ts'
import { type Operations, paged } from './operations.ts'
import { moneyOf } from './reservation.ts'

/** The wanted item. Its condition is only the grade, without the explanation. */
export const wantedGood = ({ wish }: Deposit) => {
  // Throws for a deposit without a wish, so callers must pass one that has it.
  const { product } = wish!
  // Keeps the text before the first hyphen: 'A-like new' becomes 'A', and a name without a hyphen
  // stays whole.
  const condition = optionName('ProductNewOrOld', product.newOrold.id).split('-')[0]!
  // The spread comes first so that the named brand, category and grade replace the stored ones.
  // Categories are searched one level down, among their options, and an unknown id leaves the name
  // undefined.
  return {
    ...product,
    brand: brandOf(product.brand.id),
    category: {
      id: product.category.id,
      name: categories.flatMap(({ option }) => option ?? []).find(({ id }) => id === product.category.id)?.name,
    },
    newOrold: { id: product.newOrold.id, name: condition },
  }
}

function detailOf(context: Context, deposit: Deposit): DepositMatch {
  const { id, showCode, customerId, mainSellerId, shopId, time, cancelTime, cancelReason, cancelMemo, lines } = deposit
  const { budget, cycle, requirements, media, findTime } = deposit.wish!
  // Only the first line leads to the sale. If no order has that id, dealTime and orderNo stay
  // undefined.
  const sale = context.merchant.orders.find((order) => order.id === lines[0]?.saleId)
  // Whether the cost shows is decided good by good, and HIDDEN takes its place where it does not.
  const products = lines.map(({ good }) => ({
    productInfo: {
      ...goodInfo(context, good),
      productProvider: { name: providerOf(context, good)?.name ?? '' },
    },
    sellPrice: valueOrHidden(context, 'products_manage_sellprice', good.sellPrice),
    realSellPrice: good.sellPrice,
    costPrice: seesCost(context)(good) ? good.costPrice : HIDDEN,
  }))
  // With products, details holds a single group with all of them; without any it is empty, not a
  // group with an empty list.
  return {
    id,
    showCode,
    orderStatus: stateOf(deposit),
    ...moneyOf(context, deposit),
    budgetAmount: Number(budget),
    matchCycle: cycle,
    requirements,
    imgUrlList: media,
    createTime: time,
    nowTime: stamp(),
    findTime,
    dealTime: sale?.time,
    cancelTime,
    cancelReason,
    cancelMemo,
    orderNo: sale?.showCode,
    productInfo: wantedGood(deposit),
    editStatus: changesDocument(context)(deposit),
    customer: customerOf(context, customerId),
    seller: employeeOf(context, mainSellerId),
    shop: shopOf(context, shopId),
    details: products.length ? [{ products }] : [],
  }
}

/**
 * Fills the edit form. The customer must be found, as the result is destructured at once. Budget
 * and deposit become numbers, while the receipt gets the sum of the deposits as text.
 */
function toEditedMatch(context: Context, deposit: Deposit): EditedMatch {
  const { customerId, mainSellerId, collection, wish } = deposit
  const { id, name, codeName } = customerNamed(context, customerId)!
  return {
    customer: { id, name, showCode: codeName },
    budgetAmount: Number(wish!.budget),
    depositAmount: Number(wish!.deposit),
    matchCycle: wish!.cycle,
    seller: employeeOf(context, mainSellerId),
    requirements: wish!.requirements,
    productInfo: wantedGood(deposit),
    imgUrlList: wish!.media,
    receiptInfo: answeredCollection(collection, depositsSum(deposit).toFixed()),
  }
}

export const operations: Operations = {
  '/api/DepositMatch/AddDepositMatch': (given, context) => {
    need(context, 'sale_match')
    const { id, showCode } = createSourcing(context, given)
    return { id, showCode }
  },
  '/api/DepositMatch/SaveDepositMatch': (given, context) => {
    need(context, 'sale_match')
    changeSourcing(context, changeableDeposit(context, 'matched', given.id), given)
  },
  '/api/DepositMatch/GetDepositMatchInfo': ({ id }, context) =>
    toEditedMatch(context, changeableDeposit(context, 'matched', id)),
  '/api/DepositMatch/GetDepositMatchDetails': ({ id }, context) =>
    detailOf(context, findDeposit(context, 'matched', id)),
  '/api/DepositMatch/FindProduct': ({ id, productId }, context) =>
    setFoundGood(context, ownDeposit(context, 'matched', id), chosenGood(context, productId)),
  '/api/DepositMatch/AgainMatch': ({ id }, context) => restartSourcing(context, ownDeposit(context, 'matched', id)),
  '/api/DepositMatch/CancelMatch': ({ id, ...choice }, context) =>
    cancelDeposit(context, ownDeposit(context, 'matched', id), choice),
  '/api/DepositMatch/GetOperatingRecord': ({ id, ...page }, context) =>
    paged(historyWithPayee(context, findDeposit(context, 'matched', id)), page),
}
