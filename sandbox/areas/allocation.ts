import {
  type AllocationQuery,
  type AllocationSide,
  type PeerAllocation,
  type ReceivedGoodsLine,
  AllocationProductType,
} from '@/models/allocation'
import { type Price, picturesOf } from '@/models/good/record'
import { GoodStatusCode, isOffShelf } from '@/models/good/states'
import {
  type Allocation,
  type AllocationLine,
  countsFor,
  extractState,
  fetchBatch,
  findBatch,
  linesFor,
  picturesFor,
  piecesLeft,
  pricesIn,
  removeBatch,
  renewCode,
  sendBatch,
  sendState,
  soldOf,
  takeBatchIntoStock,
} from '../store/allocations.ts'
import { type Context, refuse } from '../store/context.ts'
import { type Good, inStock } from '../store/goods.ts'
import { need, pricesFor, valueOrHidden } from '../store/rights.ts'
import { among, mentioned, within } from '../utils/filters.ts'
import { customerNamed, goodInfo } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'

const sumOf = (lines: AllocationLine[], of: (line: AllocationLine) => number) =>
  lines.reduce((sum, line) => sum + of(line), 0)
/** When the batch was sent, or fetched, as the last step of this side tells. */
const begunOn = ({ history }: Allocation, of: AllocationSide) => history.findLast(({ side }) => side === of)!.dateTime

const ofSide = ({ world, merchant }: Context, side: AllocationSide) =>
  world.allocations.filter(({ sender, receiver }) => (side === 1 ? sender : receiver) === merchant)
function search(context: Context, { type = 1, status, select = {}, keyWords }: Loose<AllocationQuery>) {
  return ofSide(context, type)
    .filter((batch) => {
      const people =
        type === 1
          ? among(select.sender, batch.creatorId) && among(select.extractMerchant, batch.receiver?.merchantId)
          : among(select.sendMerchant, batch.sender.merchantId) &&
            among(select.extractor, batch.extractorId) &&
            among(select.stockInUser, batch.stored?.userId)
      return (
        people &&
        among(status, type === 1 ? sendState(batch) : extractState(batch)) &&
        within(select.createTimeRange, begunOn(batch, 1)) &&
        within(select.extractionTimeRange, batch.extractTime ?? '') &&
        mentioned(
          keyWords,
          batch.code,
          remarkOf(batch, type),
          ...batch.lines.flatMap(({ good, received }) => [
            type === 1 ? good.showCode : (received?.showCode ?? ''),
            good.name,
          ]),
        )
      )
    })
    .toReversed()
    .toSorted((one, other) => begunOn(other, type).localeCompare(begunOn(one, type)))
}
/** The remark of the sender, or that of the receiver. */
const remarkOf = ({ setting, stored }: Allocation, side: AllocationSide) =>
  side === 1 ? setting.remark : (stored?.remark ?? '')
const toRow = (context: Context, batch: Allocation, side: AllocationSide): PeerAllocation => ({
  id: batch.id,
  type: side,
  fetchCode: side === 1 ? batch.code : '',
  sendStatus: sendState(batch),
  extractStatus: extractState(batch),
  count: sumOf(linesFor(context.merchant, batch), countsFor(context.merchant, batch)),
  price: pricesIn(context, batch).sum,
  returnCount: sumOf(batch.lines, ({ returned }) => returned),
  salesCount: sumOf(batch.lines, (line) => soldOf(batch, line)),
  merchantName: batch.sender.name,
  remark: remarkOf(batch, side),
  allocationInfoList: batch.history
    .filter((entry) => entry.side === side)
    .map(({ status, user, dateTime }) => ({ status, user, dateTime })),
})

/** An item of a batch as its receiver has it: a row for each place where pieces lie, so that each can be returned. */
function toReceivedLines(context: Context, batch: Allocation, line: AllocationLine, price: Price): ReceivedGoodsLine[] {
  const { returned } = line
  const received = line.received!
  const sold = soldOf(batch, line)
  const elsewhere = context.merchant.goods.filter(
    (good) => good !== received && good.showCode === received.showCode && inStock(good),
  )
  const row = (own: Good, returnCount: number, soldCount: number): ReceivedGoodsLine => {
    const { id, imageUrl: img, name, showCode: showNo, source, shop, warehouse } = goodInfo(context, own)
    return {
      id,
      img,
      name,
      showNo,
      source,
      shop,
      warehouse,
      price,
      count: inStock(own) + returnCount + soldCount,
      returnCount,
      soldCount,
      offStatus: isOffShelf(own) ? 1 : 2,
      returnStatus: returnCount ? 1 : 2,
      costShowPrice: pricesFor(context)(own).costPrice,
    }
  }
  return [row(received, returned, sold), ...elsewhere.map((good) => row(good, 0, 0))].filter(({ count }) => count)
}

export const operations: Operations = {
  '/api/PeerAllocation/GetAllocationList': (query, context) => {
    need(context, 'products_allocate')
    const { list, total } = paged(search(context, query), query)
    return { list: list.map((batch) => toRow(context, batch, query.type ?? 1)), total }
  },
  /** The other merchants: `type` 1 those who have fetched batches from this one, 2 those who have sent it some. */
  '/api/PeerAllocation/GetAllotMerchantList': ({ type, name }, context) => {
    need(context, 'products_allocate')
    return [...new Set(ofSide(context, type).flatMap(({ sender, receiver }) => (type === 1 ? receiver : sender) ?? []))]
      .filter((merchant) => mentioned(name, merchant.name))
      .map(({ merchantId: id, name }) => ({ id, name }))
  },

  '/api/PeerAllocation/AddAllocation': (given, context) => {
    need(context, 'products_allocate')
    return sendBatch(context, given).code
  },
  '/api/PeerAllocation/SaveFetchCode': ({ id }, context) => renewCode(context, findBatch(context, id, 1)),
  '/api/PeerAllocation/DelAllocationById': ({ id }, context) => removeBatch(context, findBatch(context, id, 1)),
  /** Both merchants can read a batch, but only the sender sees the remark, the numbers and the settings. */
  '/api/PeerAllocation/GetAllocationInfo': ({ id, status, keyWords, ...page }, context) => {
    const batch = findBatch(context, id)
    const prices = pricesIn(context, batch)
    const own = batch.sender === context.merchant
    const countOf = countsFor(context.merchant, batch)
    const found = batch.lines.filter(({ good }) =>
      mentioned(keyWords, good.name, ...(own ? [good.showCode, good.shopGoodNo] : [])),
    )
    const back = found.filter(({ returned }) => returned)
    const { list, total } = paged(status === 2 ? back : found, page)
    return {
      list: list.map((line) => ({
        productCode: line.good.id,
        imgUrl: picturesOf(own ? line.good.imgUrlList : picturesFor(batch, line.good))[0] ?? '',
        storageStatus: own
          ? line.good.status
          : piecesLeft(batch, line)
            ? GoodStatusCode.ON_SHELF
            : GoodStatusCode.OFF_SHELF,
        name: line.good.name,
        status: line.returned ? 4 : 1,
        showCode: own ? line.good.shopGoodNo || line.good.showCode : '',
        price: prices.of(line),
        count: status === 2 ? line.returned : countOf(line),
      })),
      total,
      allTotal: sumOf(found, countOf),
      returnTotal: sumOf(back, ({ returned }) => returned),
      totalAmount: prices.sum,
      fetchCode: own ? batch.code : '',
      setting: own ? batch.setting : { ...batch.setting, remark: '' },
    }
  },

  '/api/PeerAllocation/ExtractAllocation': ({ code }, context) => {
    need(context, 'products_allocate')
    return fetchBatch(context, code)
  },
  '/api/PeerAllocation/SetStorage': (setting, context) =>
    takeBatchIntoStock(context, findBatch(context, setting.id, 2), setting),
  '/api/PeerAllocation/GetReceiveInfo': ({ id, status, keyWords, ...page }, context) => {
    const batch = findBatch(context, id, 2)
    if (!batch.stored) refuse('该调拨尚未入库')
    const prices = pricesIn(context, batch)
    const all = linesFor(context.merchant, batch)
      .flatMap((line) => toReceivedLines(context, batch, line, prices.of(line)))
      .filter(({ name, showNo }) => mentioned(keyWords, name, showNo))
    const unsold = ({ count, soldCount, returnCount }: ReceivedGoodsLine) => count - soldCount - returnCount
    const is: Record<number, (line: ReceivedGoodsLine) => number> = {
      [AllocationProductType.sold]: ({ soldCount }) => soldCount,
      [AllocationProductType.unsold]: unsold,
      [AllocationProductType.hasBack]: ({ returnCount }) => returnCount,
    }
    const sum = (of: (line: ReceivedGoodsLine) => number) => all.reduce((total, line) => total + of(line), 0)
    return {
      ...paged(
        all.filter((line) => !status || is[status]!(line) > 0),
        page,
      ),
      amount: prices.sum,
      sold: sum(is[1]!),
      unsold: sum(unsold),
      return: sum(is[3]!),
      priceType: batch.stored!.priceType ?? 1,
    }
  },
  '/api/PeerAllocation/GetSetStorageInfo': ({ id }, context) => {
    const { stored = refuse('该调拨尚未入库') } = findBatch(context, id, 2)
    const { merchant } = context
    return {
      provider: customerNamed(context, stored.provider) ?? { id: '', codeName: '', name: '' },
      payAccount: valueOrHidden(context, 'products_manage_costprice', stored.payAccount),
      warehouse: merchant.warehouses.find(({ warehouseId }) => warehouseId === stored.warehouse)?.name ?? '',
      tag: merchant.entries.goodTags.filter((tag) => stored.tag.includes(tag.id)).map(({ name }) => name),
      priceType: stored.priceType ?? 1,
      storageStatus: stored.storageStatus,
      source: stored.source,
      remark: stored.remark,
    }
  },
}
