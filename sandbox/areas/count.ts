/*
 * Answers the stock count requests: listing plans, starting and ending a count, showing its lines
 * and saving what was counted. The rules and the stored state live in store/counts.ts, and the
 * code here checks input, filters, pages and shapes the answers. A good becomes a line through
 * lineOf and then an answer through itemOf, whether it came from a list, a scanned label or a set
 * of tags. Single counts and tag counts both end in saveCounts.
 */
import type { CheckItem, CheckPlan, Count, CountableWarehouse } from '@/models/count'
import { LogType } from '@/models/search'
import { type Context, refuse } from '../store/context.ts'
import {
  type CountLine,
  type CountPlan,
  beginCount,
  saveCounts,
  endCount,
  figuresOf,
  findPlan,
  isCounted,
  isThere,
  lineByGood,
  lineNow,
  piecesThere,
  placeOf,
  removeCount,
  surplusOf,
  underCount,
  visibleLines,
  visiblePlans,
} from '../store/counts.ts'
import { type Good, goodsOf, inStock, searchedTexts } from '../store/goods.ts'
import { need, seesWarehouse, valueOrHidden, visibleGoods } from '../store/rights.ts'
import { rememberSearch } from '../store/searches.ts'
import { among, mentioned } from '../utils/filters.ts'
import { employeeOf, goodInfo } from './embedded.ts'
import { type Operations, paged } from './operations.ts'

/**
 * The result follows the merchant's order of warehouses. An id that no longer matches a warehouse
 * is dropped silently.
 */
const warehousesOf = ({ merchant }: Context, { warehouseIds }: CountPlan) =>
  merchant.warehouses
    .filter(({ warehouseId }) => warehouseIds.includes(warehouseId))
    .map(({ warehouseId: id, name }) => ({ id, name }))
const toPlan = (context: Context, plan: CountPlan): CheckPlan => {
  // Takes remainingQuantity out so that the spread below doesn't carry it into the plan.
  // GetCheckList does pass it on.
  const { remainingQuantity: _, ...figures } = figuresOf(visibleLines(context, plan))
  return {
    id: plan.id,
    warehouse: warehousesOf(context, plan),
    status: plan.done ? 2 : 1,
    lockStatus: plan.locks ? 1 : 2,
    ...figures,
    createUser: employeeOf(context, plan.creatorId).name,
    createTime: plan.time,
  }
}
/** The stock counts whose warehouses or creator match the words, the latest first. */
function plansOf(context: Context, keyWords = '') {
  // The right is checked here, so both the plan list and its statistics are covered.
  need(context, 'products_stockcheck')
  // Plans are mapped before the filter because the creator's name exists only in the mapped form.
  // Empty words match all of them. reverse changes just the new array from filter, not the stored
  // plans.
  return visiblePlans(context)
    .map((plan) => toPlan(context, plan))
    .filter(({ createUser, warehouse = [] }) =>
      [createUser, ...warehouse.map(({ name }) => name)].some((text) => text.includes(keyWords.trim())),
    )
    .reverse()
}

/** Finds an item's line in a plan. An item that the plan lacks gets a line as if it were found outside. */
function lineOf(plan: CountPlan): (good: Good) => CountLine {
  // The index is built once per call of lineOf. Pass lineOf(plan) to map as it stands; calling it
  // inside the callback would rebuild the index for every good.
  const lines = lineByGood(plan.lines)
  return (good) => {
    const line = lines.get(good)
    // The made-up line is returned but not added to the plan. It has no found value, so it counts
    // as 0 pieces in itemOf.
    return line ? lineNow(plan, line) : { good, quantity: inStock(good), outside: true, remark: '' }
  }
}
function itemOf(context: Context, plan: CountPlan, line: CountLine): CheckItem {
  // An uncounted line shows 0 found, just like one counted as 0. Use isCounted on the line to tell
  // them apart.
  const { good, quantity, outside, found = 0, remark, operatorId } = line
  const { merchant } = context
  const { warehouse, ...info } = goodInfo(context, good)
  const provider = {
    id: good.productProvider,
    name: valueOrHidden(
      context,
      'products_manage_customers_visible_products',
      merchant.customers.find(({ customerId }) => customerId === good.productProvider)?.name ?? '',
    ),
  }
  // SaveCheckInfo splits this id at the dash to get both parts back: "p1-g7" becomes plan p1 and
  // product g7. Neither id may contain a dash itself.
  return {
    id: `${plan.id}-${good.id}`,
    productInfo: {
      ...info,
      provider,
      warehouse: { id: good.wareHouseId, ...warehouse },
      annexNames: merchant.entries.accessories.filter(({ id }) => good.annexList.includes(id)).map(({ name }) => name),
      quantity,
      actualQuantity: found,
      operator: employeeOf(context, operatorId).name,
      remark,
      planStatus: outside ? 2 : 1,
    },
  }
}
const countOne = (context: Context, planId: string, productId: string, { quantity, remark }: Count) =>
  saveCounts(context, planId, [{ productId, quantity, remark }])

export const operations: Operations = {
  '/api/StockCheck/GetCheckPlanDataList': ({ status, keyWords, ...page }, context) =>
    paged(
      plansOf(context, keyWords).filter((plan) => !status || plan.status === status),
      page,
    ),
  '/api/StockCheck/GetCheckPlanStats': ({ keyWords }, context) => {
    const plans = plansOf(context, keyWords)
    // Plans have just two states, so the finished ones are the remainder: 5 plans with 2 underway
    // leave 3.
    const underway = plans.filter(({ status }) => status === 1).length
    return { allCount: plans.length, underway, finished: plans.length - underway }
  },
  '/api/Warehouse/GetWarehouseSelect': ({ keyWords = '', shopId }, context) => {
    need(context, 'products_stockcheck')
    const { merchant } = context
    const stock = goodsOf(merchant)
    const counted = underCount(merchant)
    // Each number sums the pieces over the merchant's whole stock, while the rows are limited to
    // warehouses that the user may see.
    const rows = merchant.warehouses
      .filter(seesWarehouse(context))
      .filter((warehouse) => warehouse.name.includes(keyWords.trim()) && among(shopId, warehouse.shopId))
      .map(({ warehouseId: id, name }): CountableWarehouse => ({
        id,
        name,
        number: stock.reduce((sum, good) => (good.wareHouseId === id ? sum + piecesThere(good) : sum), 0),
      }))
    // A warehouse with no pieces can't be counted, nor can one that underCount already lists. Both
    // lists use this one test, so each row lands in exactly one of them.
    const isUsable = ({ id, number }: CountableWarehouse) => number > 0 && !counted.has(id)
    return { usable: rows.filter(isUsable), disabled: rows.filter((warehouse) => !isUsable(warehouse)) }
  },
  '/api/StockCheck/AddCheckPlanInfo': (given, context) => ({ id: beginCount(context, given).id }),
  '/api/StockCheck/SaveCheckPlanInfo': ({ id }, context) => endCount(context, id),
  '/api/StockCheck/DelCheckPlanById': ({ id }, context) => removeCount(context, id),

  /** The figures are those of the chosen warehouses, independent of the filter for lines. */
  '/api/StockCheck/GetCheckList': ({ id, warehouseId, status, checkItemsStatus, ...page }, context) => {
    const plan = findPlan(context, id)
    const lines = visibleLines(context, plan).filter((line) => among(warehouseId, placeOf(line)))
    // Status 1 keeps counted lines and any other nonzero value the uncounted ones. Likewise
    // checkItemsStatus 1 keeps surpluses and others keep shortages, so a line with a surplus of 0
    // passes neither.
    const found = lines.filter(
      (line) =>
        (!status || isCounted(line) === (status === 1)) &&
        (!checkItemsStatus || (checkItemsStatus === 1 ? surplusOf(line) > 0 : surplusOf(line) < 0)),
    )
    const { list, total } = paged(found, page)
    return {
      list: list.map((line) => itemOf(context, plan, line)),
      total,
      status: plan.done ? 2 : 1,
      warehouse: warehousesOf(context, plan),
      ...figuresOf(lines),
    }
  },
  '/api/StockCheck/SaveCheckInfo': ({ id, ...given }, context) =>
    countOne(context, ...(id.split('-') as [string, string]), given),
  '/api/StockCheck/SaveCheckInfoById': ({ id, productId, ...given }, context) =>
    countOne(context, id, productId, given),

  '/api/StockCheck/GetCheckDetails': ({ id, productId }, context) => {
    const plan = findPlan(context, id)
    const code = productId.trim()
    // The check for an empty code matters: without it, a blank scan would match every good whose
    // showCode or shopGoodNo is blank.
    const found = goodsOf(context.merchant)
      .filter((one) => code && [one.id, one.showCode, one.shopGoodNo].includes(code))
      .map(lineOf(plan))
    // A label may stand for several records of an item: those that can be counted here come first, and before all the next one.
    const here = found.filter(({ good }) => plan.warehouseIds.includes(good.wareHouseId) && piecesThere(good))
    // With two records under one label, the first scan yields the first and, once that is counted,
    // the next scan yields the second. When both are counted the first comes back, for a
    // correction. A match that can't be counted here is the last resort before refusing.
    const line = here.find((one) => !isCounted(one)) ?? here[0] ?? found[0] ?? refuse('未找到该商品')
    const item = itemOf(context, plan, line)
    const { remark, quantity, actualQuantity } = item.productInfo
    // The operator is added only if someone has counted the line.
    return {
      ...item,
      ...(line.operatorId && { operator: employeeOf(context, line.operatorId) }),
      isStockChecked: isCounted(line),
      remark,
      stockCheckedTime: line.time?.replace(' ', 'T') ?? '',
      quantity,
      actualQuantity,
    }
  },
  '/api/StockCheck/GetCheckProductsList': ({ id, selectAll, keyWords = '', ...page }, context) => {
    const plan = findPlan(context, id)
    rememberSearch(context.user, keyWords, LogType.stockCount)
    // With selectAll, goods that the plan lacks can appear and get an outside line. Otherwise the
    // plan's lines are reduced to goods, so both cases go through lineOf below.
    const goods =
      selectAll === 1 ? visibleGoods(context).filter(isThere) : visibleLines(context, plan).map(({ good }) => good)
    // Lines are built before the filter because the words may also match a remark, which belongs
    // to the line and not to the good.
    const { list, total } = paged(
      goods.map(lineOf(plan)).filter(({ good, remark }) => mentioned(keyWords, ...searchedTexts(good), remark)),
      page,
    )
    return { list: list.map((line) => itemOf(context, plan, line)), total }
  },

  /** The goods for the tags that a reader has found, counted or not. Unknown tags are left out. */
  '/api/StockCheck/GetRFIDCheckList': ({ id, productIds }, context) => {
    // The set makes repeated reads harmless: tags a, a, b give two items. The answer follows the
    // order of the stock, not of the reads.
    const [plan, seen] = [findPlan(context, id), new Set(productIds)]
    const found = goodsOf(context.merchant).filter((good) => seen.has(good.id))
    return found.map(lineOf(plan)).map((line) => itemOf(context, plan, line))
  },
  '/api/StockCheck/SaveRFIDCheckInfo': ({ id, checkProducts }, context) => saveCounts(context, id, checkProducts),
}
