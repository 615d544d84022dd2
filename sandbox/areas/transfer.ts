/*
 * Lists, counts and details the transfers of goods between warehouses and hands changes to the
 * store. transfersOf yields the transfers the user may see, and both the list and the statistics
 * start from it, while search narrows them further by place, operator, parcel and goods. toRow and
 * toDetail then shape the answers from the stored transfer. The handlers that create, confirm or
 * move back a transfer check the right 'products_stocktransfer' before they touch the store.
 */
import type {
  StockTransfer,
  TransferListQuery,
  TransferListRow,
  TransferScope,
  TransferStatisticsRow,
  TransferredGood,
} from '@/models/transfer'
import type { Context } from '../store/context.ts'
import { searchedTexts } from '../store/goods.ts'
import { lastTrack } from '../store/parcels.ts'
import { need, pricesFor } from '../store/rights.ts'
import {
  type Transfer,
  arrive,
  findTransfer,
  isArrived,
  createTransfer,
  moveBack,
  placeName,
  visibleTransfers,
} from '../store/transfers.ts'
import { among, mentioned, within } from '../utils/filters.ts'
import { grouped } from '../utils/grouped.ts'
import { employeeOf, goodInfo } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'
import { goodsAmong } from './parcel-goods.ts'

/** The transfers of a range of days, the latest first. */
const transfersOf = (context: Context, { iQueryOwn, operateTimeRange }: Loose<TransferScope>) =>
  visibleTransfers(context)
    .filter(
      ({ creatorId, time }) => (iQueryOwn !== 1 || creatorId === context.user.userId) && within(operateTimeRange, time),
    )
    .toSorted((one, other) => other.time.localeCompare(one.time))
/**
 * A transfer has to meet all the criteria. The sources of all its lines are passed to among,
 * because one transfer can take goods from several warehouses.
 */
function search(context: Context, { iQueryOwn, wareHouseIds, select = {}, keyWords }: Loose<TransferListQuery>) {
  // Found once, before the filter runs. The lookup with has compares objects, so it works only if
  // goodsAmong yields the very objects that the lines hold. One matching good is enough for a
  // transfer.
  const goods = goodsAmong(context, select)
  // The range of days lies inside select here, while the statistics have it at the top level, so
  // it is handed over separately.
  return transfersOf(context, { iQueryOwn, operateTimeRange: select.operateTimeRange }).filter(
    ({ to, lines, creatorId, shipment, showCode }) =>
      among(wareHouseIds, to.id) &&
      among(select.targetWareHouseIds, to.id) &&
      among(select.oldWareHouseIds, ...lines.map(({ from }) => from.id)) &&
      among(select.operators, creatorId) &&
      among(select.trackStatus, lastTrack(shipment).status) &&
      lines.some(({ good }) => goods.has(good)) &&
      mentioned(
        keyWords,
        showCode,
        placeName(context.merchant, to),
        shipment?.expressNo ?? '',
        ...lines.flatMap(({ good }) => searchedTexts(good)),
      ),
  )
}
/**
 * Adds up the counts of the lines: two lines with 2 and 3 pieces give 5, where countGoods gives 2.
 */
const piecesOf = ({ lines }: Pick<Transfer, 'lines'>) => lines.reduce((sum, { count }) => sum + count, 0)
/** Counts items, not pieces. */
const countGoods = (transfers: Transfer[]) => transfers.reduce((sum, { lines }) => sum + lines.length, 0)

const toRow = (context: Context, transfer: Transfer): TransferListRow => {
  const { id, to, shipment, lines, time, creatorId } = transfer
  // Without a shipment the delivery type is 0 and the texts are empty. The pictures are the first
  // one of each good; flatMap drops goods that have none, so there can be fewer pictures than
  // lines.
  return {
    id,
    warehouseName: placeName(context.merchant, to),
    stockTransfer: isArrived(transfer) ? 2 : 1,
    deliveryType: shipment?.mode ?? 0,
    expressNo: shipment?.expressNo ?? '',
    logisticsTrack: lastTrack(shipment),
    logisticsCode: shipment?.id ?? '',
    imgUrl: lines.flatMap(({ good }) => good.imgUrlList[0]?.url ?? []),
    productCount: piecesOf(transfer),
    operateTime: time,
    operator: employeeOf(context, creatorId).name,
  }
}
function toDetail(context: Context, transfer: Transfer): StockTransfer {
  const { id, showCode, to, lines, shipment, creatorId, time: operateTime, memo, isBack } = transfer
  const prices = pricesFor(context)
  // Renames the picture field of goodInfo to the one the answer uses. The prices come after the
  // spread, so those from pricesFor win over any of the same name in info.
  const goodOf = ({ good, count }: Transfer['lines'][0]): TransferredGood => {
    const { imageUrl: imgUrl, ...info } = goodInfo(context, good)
    const { costPrice, sellPrice } = prices(good)
    return { ...info, imgUrl, costPrice, sellPrice, count }
  }
  // Lines are grouped by the warehouse they come from: 2 and 1 pieces from one and 4 from another
  // give groups with counts 3 and 4, and a productCount of 7. The blank shipment is spread first,
  // so its fields exist even when the transfer has no shipment, as spreading undefined adds
  // nothing.
  return {
    id,
    showCode,
    stockTransfer: isArrived(transfer) ? 2 : 1,
    productCount: piecesOf(transfer),
    warehouseName: placeName(context.merchant, to),
    operator: employeeOf(context, creatorId).name,
    operateTime,
    memo,
    inTransitStatus: 2,
    isBack,
    products: grouped(lines, ({ from }) => from.id).map(([warehouseId, own]) => ({
      warehouseId,
      warehouseName: placeName(context.merchant, own[0]!.from),
      count: own.reduce((sum, { count }) => sum + count, 0),
      productInfo: own.map(goodOf),
    })),
    shipment: { id: '', mode: 0, expressNo: '', tailNumber: '', imgUrl: '', memo: '', ...shipment },
    logisticsTrack: lastTrack(shipment),
  }
}

export const operations: Operations = {
  '/api/StockTransfer/GetTransferDataList': (query, context) => {
    // Pages before mapping, so that rows are built only for the transfers on the page.
    const { list, total } = paged(search(context, query), query)
    return { list: list.map((transfer) => toRow(context, transfer)), total }
  },
  /** Without a range of days there are no figures. */
  '/api/StockTransfer/GetTransferStatistics': (scope, context) => {
    if (!scope.operateTimeRange?.startTime) return []
    const found = transfersOf(context, scope)
    // A single row sums up the whole range. Three transfers by one operator to two warehouses give
    // a wareHouseCount of 2 and an operatorCount of 1.
    return [
      {
        productCount: countGoods(found),
        wareHouseCount: new Set(found.map(({ to }) => to.id)).size,
        operatorCount: new Set(found.map(({ creatorId }) => creatorId)).size,
      },
    ]
  },
  '/api/StockTransfer/GetTransferStatisticsByType': ({ statisticsType, ...query }, context) => {
    // Type 1 groups by target warehouse, any other value by operator. The displayed name is itself
    // the key of the group.
    const nameOf = ({ to, creatorId }: Transfer) =>
      statisticsType === 1 ? placeName(context.merchant, to) : employeeOf(context, creatorId).name
    const rows = grouped(transfersOf(context, query), nameOf).map(([name, own]): TransferStatisticsRow => ({
      name,
      productCount: countGoods(own),
    }))
    // Returns the bare rows of the page, without the total that the list has.
    return paged(rows, query).list
  },
  '/api/StockTransfer/GetTransferDetails': ({ id }, context) => toDetail(context, findTransfer(context, id)),

  '/api/StockTransfer/AddTransferInfo': (given, context) => {
    need(context, 'products_stocktransfer')
    return { id: createTransfer(context, given).id }
  },
  '/api/StockTransfer/ConfirmTransfer': ({ id, type }, context) => {
    need(context, 'products_stocktransfer')
    // The codes of the request differ from those of the store: 2 becomes 3, and everything else
    // becomes 1.
    arrive(context, findTransfer(context, id), type === 2 ? 3 : 1)
  },
  '/api/StockTransfer/AddBacktrackInfo': ({ id, ...given }, context) => {
    need(context, 'products_stocktransfer')
    moveBack(context, findTransfer(context, id), given)
  },
}
