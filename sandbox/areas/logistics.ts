/*
 * Lists parcels, shows their details and tracks, and marks them as sent or received. A parcel has
 * a `side`, 1 for sending and 2 for receiving, and may belong to an order, an after-sales case or
 * a purchase return, which refers to the same parcel object. Requests first find the parcel and
 * check that the user sees it; a change of status then goes through the document if there is one,
 * so that both stay in step. Shipments are found by their own id, too, as transfers also have
 * them.
 */
import { isInTransit } from '@/models/good/states'
import { isHidden } from '@/models/hidden'
import {
  type LogisticsListQuery,
  type LogisticsListRow,
  type LogisticsRecord,
  LogisticsBusinessType,
} from '@/models/logistics'
import { getDicName } from '@/models/source-item'
import { receiveReturn, undoReceipt, visibleCases } from '../store/after-sales.ts'
import { type Context, refuse } from '../store/context.ts'
import { customersById } from '../store/customers.ts'
import { type Good, searchedTexts } from '../store/goods.ts'
import { visibleOrders } from '../store/orders.ts'
import {
  type Parcel,
  type Shipment,
  IN_TRANSIT,
  addParcel,
  comingWith,
  findParcel,
  lastTrack,
  newShipment,
  noteParcel,
  settleParcel,
  trackOf,
} from '../store/parcels.ts'
import { settleReturn } from '../store/purchase-returns.ts'
import { check, findGood, handlesAllParcels, need, needOneOf, seesGood } from '../store/rights.ts'
import { ship, unship } from '../store/sales.ts'
import { lineIn, undoArrival, takeIn, visibleTransfers } from '../store/transfers.ts'
import { among, mentioned, within } from '../utils/filters.ts'
import { contactOf, customerNamed, employeeOf, goodInfo } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'
import { goodsAmong } from './parcel-goods.ts'

/**
 * The parcels of orders and of what comes back from them are seen by who sees the order. All others, and for who manages
 * no documents all parcels, are seen by who sees one of their goods, or the place from where it came.
 */
function seesParcel(context: Context) {
  const { orders, afterSales } = context.merchant
  // What is gathered here holds for the whole request, so the returned function can test many
  // parcels without going through the documents again. It mustn't be kept beyond changes of
  // documents or rights.
  const good = seesGood(context)
  // Parcels are matched by identity. Documents without one add undefined to the set, which matches
  // no parcel.
  const seen = new Set([...visibleOrders(context), ...visibleCases(context)].map(({ parcel }) => parcel))
  const ofDocuments = new Set([...orders, ...afterSales].map(({ parcel }) => parcel))
  const handlesAll = handlesAllParcels(context)
  // For goods on a transfer, the test is repeated with a copy that lies in the warehouse it came
  // from. That lets the people of the sending place see the parcel, while the item itself isn't
  // changed.
  return (parcel: Parcel) =>
    seen.has(parcel) ||
    ((handlesAll || !ofDocuments.has(parcel)) &&
      parcel.lines.some(
        ({ good: one, transfer }) =>
          good(one) || (!!transfer && good({ ...one, wareHouseId: lineIn(transfer, one).from.id })),
      ))
}
function seenParcel(context: Context, id: string) {
  // Handlers that get a parcel's id from the client go through here, so that knowing an id isn't
  // enough to open the parcel.
  const parcel = findParcel(context, id)
  check(seesParcel(context)(parcel))
  return parcel
}
const stateOf = ({ done }: Parcel) => (done ? 1 : 2)
/** The parcel's state as a `LogistisType`; 0 if it was sent or received without reports of a carrier. */
function stageOf({ side, done, shipment }: Parcel) {
  const { status } = lastTrack(shipment)
  // A status of 4 stands for a parcel yet to be sent, so it can't hold for one that is done and
  // becomes 0. Until then, side 1 gives 4 whatever the track says, and side 2 gives the status of
  // its last track.
  if (done) return status === 4 ? 0 : status
  return side === 1 ? 4 : status
}
/** Who gets the parcel, or sends it: of goods in transit that is their provider, whom somebody may have corrected since. */
const partnerOf = ({ business, customerId, lines: [line] }: Parcel) =>
  business === IN_TRANSIT && line ? line.good.productProvider : customerId
/** Stands for a customer who was deleted, which is possible as long as he has only sold goods to the shop. */
const nobody = { id: '', name: '', codeName: '', mobile: '' }
function customerOf(context: Context, parcel: Parcel) {
  const customerId = partnerOf(parcel)
  // The contact goes through `contactOf` instead of being copied from the customer, so the mobile
  // number shown depends on the context. A missing customer yields blank texts, which spares the
  // callers a test for undefined.
  const customer = context.merchant.customers.find((one) => one.customerId === customerId)
  return customer ? { ...customerNamed(context, customerId)!, mobile: contactOf(context, customer).mobile } : nobody
}

function search(context: Context, { keyWords, type: side = 1, select = {}, shortcut = {} }: Loose<LogisticsListQuery>) {
  // The filters for shop, tag and warehouse concern goods and not parcels, so the matching goods
  // are collected first. A parcel passes if at least one of its lines has such an item; one
  // without lines isn't listed.
  const goods = goodsAmong(context, { shopIds: select.shopId, tagList: select.tagList }, select.wareHouseId)
  // Built once before filtering, so that neither the rights nor the customers are worked out anew
  // for each parcel.
  const [sees, customers] = [seesParcel(context), customersById(context.merchant)]
  return context.merchant.parcels
    .filter((parcel) => {
      // Without the fallback, a parcel of a deleted customer would throw here. With it, the parcel
      // can still be found by its document, its express number or its goods.
      const { name, codeName, mobile } = customers.get(partnerOf(parcel)) ?? nobody
      // An absent or zero shortcut doesn't filter. `businessType` is compared together with the
      // side, and the default side is 1.
      return (
        parcel.side === side &&
        sees(parcel) &&
        (!shortcut.businessType || parcel.business === shortcut.businessType) &&
        (!shortcut.logisticsStatus || stateOf(parcel) === shortcut.logisticsStatus) &&
        within(select.businessTimeRange, parcel.time) &&
        among(select.operator, parcel.operatorId) &&
        among(select.customerId, partnerOf(parcel)) &&
        among(select.deliveryStatus, stageOf(parcel)) &&
        parcel.lines.some(({ good }) => goods.has(good)) &&
        mentioned(
          keyWords,
          name,
          codeName,
          mobile,
          parcel.document.showCode,
          parcel.shipment?.expressNo ?? '',
          ...parcel.lines.flatMap(({ good }) => searchedTexts(good)),
        )
      )
    })
    .toSorted((one, other) => other.time.localeCompare(one.time))
}
function toRow(context: Context, parcel: Parcel): LogisticsListRow {
  const { id, side, shipment, lines, time, operateTime, operatorId } = parcel
  const { name, codeName } = customerOf(context, parcel)
  // Of the two states, the one that doesn't fit the side is fixed at 2. Goods without a picture
  // add nothing to `imgUrl`, so it can be shorter than the lines, while `productCount` adds up
  // their counts: lines of 2 and 1 give 3. A parcel not yet handled shows its own time as
  // `operateTime`.
  return {
    id,
    customerName: name,
    customerCodeName: codeName,
    sendStatus: side === 1 ? stateOf(parcel) : 2,
    receiveStatus: side === 2 ? stateOf(parcel) : 2,
    deliveryType: shipment?.mode ?? 0,
    expressNo: shipment?.expressNo ?? '',
    logisticsTrack: lastTrack(shipment),
    logisticsCode: shipment?.id ?? '',
    imgUrl: lines.flatMap(({ good }) => good.imgUrlList[0]?.url ?? []),
    productCount: lines.reduce((sum, { count }) => sum + count, 0),
    operateTime: operateTime ?? time,
    operator: employeeOf(context, operatorId).name,
  }
}
function toDetail(context: Context, parcel: Parcel): LogisticsRecord {
  const { side, business, document, time, shipment, lines, operatorId, operateTime = '' } = parcel
  // A parcel may have no shipment yet. The defaults then fill the form with blanks and mode 0, and
  // the list of pictures and videos stays empty.
  const { mode = 0, expressNo = '', tailNumber = '', memo: remark = '', imgUrl, videoUrl } = shipment ?? {}
  const { id, name, codeName, mobile } = customerOf(context, parcel)
  return {
    id: parcel.id,
    logisticsTrack: { ...lastTrack(shipment), expressNo },
    shipment: {
      shipmentId: shipment?.id ?? '',
      mode,
      expressNo,
      tailNumber,
      createTime: shipment?.time ?? '',
      remark,
      imgUrlList: [...(imgUrl ? [{ type: 1, url: imgUrl }] : []), ...(videoUrl ? [{ type: 2, url: videoUrl }] : [])],
    },
    receiveInfo: {
      businessTypeName: getDicName(LogisticsBusinessType[side], business),
      // Without an id the client doesn't offer to open the customer.
      customer: name ? { id: isHidden(codeName) ? '' : id, name, mobile } : undefined,
      businessTime: time,
      operator: employeeOf(context, operatorId).name,
      operateTime,
      sendStatus: side === 1 ? stateOf(parcel) : 2,
      receiveStatus: side === 2 ? stateOf(parcel) : 2,
    },
    orderInfo: {
      saleOrderId: document.id,
      saleOrderShowCode: document.showCode,
      products: lines.map(({ good }) => goodInfo(context, good)),
    },
  }
}

/** Finds a shipment by its own id, whether it belongs to a parcel or to a transfer. */
function findShipment(context: Context, id: string): { shipment: Shipment; parcel?: Parcel } {
  // The test of `id` comes first because a parcel without a shipment has no shipment id: a missing
  // `id` would otherwise equal it and match the first such parcel.
  const isIt = ({ shipment }: { shipment?: Shipment }) => id && shipment?.id === id
  const parcel = context.merchant.parcels.find(isIt)
  // The parcels are searched unfiltered, so the right has to be checked here. For transfers, the
  // search is limited to the visible ones from the start.
  if (parcel) check(seesParcel(context)(parcel))
  // The default is evaluated only if no shipment was found, so `refuse` doesn't run otherwise.
  const { shipment = refuse('物流信息不存在') } = parcel ?? visibleTransfers(context).find(isIt) ?? {}
  return { shipment, parcel }
}

/** Takes in what has come with a parcel. */
function receiveGoods(context: Context, parcel: Parcel, status: 1 | 3) {
  // Each item is looked up before the first is taken in, so a failing lookup leaves the whole
  // parcel as it was.
  const coming = comingWith(parcel).map(({ good }) => findGood(context, good.id))
  // Nothing is coming any more once the goods have arrived, so a second receipt is refused instead
  // of passing without effect.
  if (!coming.length) refuse('该物流单已收货')
  for (const good of coming) takeIn(context, good, status)
}

export const operations: Operations = {
  '/api/Logistics/GetLogisticsList': (query, context) => {
    need(context, 'sale_logistics')
    // The search covers the whole list, but rows with their customers and pictures are made for
    // one page only.
    const { list, total } = paged(search(context, query), query)
    return { list: list.map((parcel) => toRow(context, parcel)), total }
  },
  '/api/Logistics/GetLogisticsDetails': ({ id }, context) => toDetail(context, seenParcel(context, id)),
  '/api/Logistics/GetTrackList': ({ id }, context) => {
    const { shipment, parcel } = findShipment(context, id)
    // The shipment of a transfer has no customer, so the name and mobile stay blank.
    const { name, mobile } = parcel ? customerOf(context, parcel) : { name: '', mobile: '' }
    return { expressNo: shipment.expressNo ?? '', customer: { name, mobile, address: '' }, details: trackOf(shipment) }
  },

  /** Marks a parcel as sent or received, or undoes that. If it belongs to a document, that changes, too. */
  '/api/Logistics/SaveLogisticsStatus': ({ id, status }, context) => {
    const parcel = seenParcel(context, id)
    const done = status === 1
    // Stops a request from a page that is out of date: shipping an order or receiving goods twice
    // would otherwise repeat its effects.
    if (parcel.done === done) refuse(done ? '该物流单已处理，请刷新' : '该物流单已取消，请刷新')
    // The documents are found by the identity of the parcel. At this point it doesn't matter which
    // kind it is, as the ones that don't apply stay undefined.
    const order = context.merchant.orders.find((one) => one.parcel === parcel)
    const returned = context.merchant.afterSales.find((one) => one.parcel === parcel)
    const sentBack = context.merchant.purchaseReturns.find((one) => one.parcel === parcel)
    // Whoever may not send or receive it from its document doesn't here, unless parcels are his job.
    if (order) needOneOf(context, 'sale_logistics', 'sale_bill', 'sale_order')
    if (returned) needOneOf(context, 'sale_logistics', 'sale_aftermarket')
    // The rights are settled before anything changes. The branches below then pick one path: a
    // document's own function moves the parcel along with it, a parcel without a document is
    // settled directly, and goods in transit are taken in, or their arrival is undone.
    if (sentBack) needOneOf(context, 'sale_logistics', 'products_purchasereturn')
    if (order) (done ? ship : unship)(context, order)
    else if (returned) (done ? receiveReturn : undoReceipt)(context, returned)
    else if (sentBack) settleReturn(context, sentBack, done)
    else if (parcel.business !== IN_TRANSIT) settleParcel(context, parcel, done)
    else if (done) receiveGoods(context, parcel, 1)
    else undoArrival(context, parcel)
  },
  '/api/Logistics/SaveProductDelivery': ({ id, type }, context) => {
    const parcel = seenParcel(context, id)
    // Unlike the status request, this one accepts nothing but open parcels of goods in transit, so
    // orders and returns can't be received through it.
    if (parcel.done || parcel.business !== IN_TRANSIT) refuse('该物流单已收货')
    // The type 2 takes the goods in with status 3, and other types with status 1, the one that
    // `SaveLogisticsStatus` uses.
    receiveGoods(context, parcel, type === 2 ? 3 : 1)
  },

  '/api/Logistics/SaveReceiveInfo': ({ id, shipment }, context) => {
    const parcel = seenParcel(context, id)
    // This request only adds a first shipment. Replacing an existing one would change its id, by
    // which `findShipment` finds it; edits go through `SaveLogisticsinfo`.
    if (parcel.shipment) refuse('物流信息已存在，请刷新后编辑')
    parcel.shipment = newShipment(context, shipment)
    noteParcel(context, parcel, '完善物流信息')
  },
  '/api/Logistics/SaveLogisticsinfo': (
    { id, deliveryType: mode, expressOddNumber, mobileTailNumber, remarks, imgurl, videoUrl },
    context,
  ) => {
    const { shipment, parcel } = findShipment(context, id)
    // The shipment is changed in place, so the parcel or transfer that holds it shows the new
    // values, and its id and time remain. The form has to send all fields: `Object.assign` copies
    // undefined, too, so a missing remark or picture clears the old one.
    Object.assign(shipment, {
      mode,
      expressNo: expressOddNumber ?? '',
      tailNumber: mobileTailNumber ?? '',
      memo: remarks,
      imgUrl: imgurl,
      videoUrl,
    })
    // The shipment of a transfer comes without a parcel, so there is nothing to write this note
    // on.
    if (parcel) noteParcel(context, parcel, '编辑物流信息')
  },
  '/api/ProductLogistics/AddLogisticsInfo': (given, context) => {
    const good = findGood(context, given.productId)
    if (!isInTransit(good)) refuse('该商品已到货')
    // An item travels in one parcel at a time. If it already has one, a second would leave the two
    // disagreeing about where it is.
    if (good.documents.parcel) refuse('该商品已有物流信息')
    // The form knows one of the pieces that have just been taken in together. Some may travel elsewhere by now.
    const isAlong = (one: Good) =>
      isInTransit(one) &&
      !one.deleteTime &&
      !one.documents.parcel &&
      one.documents.transfer === good.documents.transfer &&
      one.wareHouseId === good.wareHouseId &&
      one.productProvider === good.productProvider
    // The user may not have taken in anything yet, which gives an empty list and leaves the item
    // to travel alone.
    const added = context.user.lastStockIn?.added ?? []
    // If the item belongs to the last goods taken in, those that still share its way come along:
    // of A, B and C, with C already in a parcel, a request for A sends A and B. An older item goes
    // by itself.
    const sent = added.includes(good) ? added.filter(isAlong) : [good]
    const { deliveryType: mode, expressNo = '', tailNumber, imgUrl, video: videoUrl, remark: memo } = given
    // The provider becomes the customer of the parcel. `isAlong` has made sure that the pieces
    // share it, so one parcel can stand for them all.
    const parcel = addParcel(context, {
      side: 2,
      business: IN_TRANSIT,
      customerId: good.productProvider,
      countsFromDelivery: given.useSigningTime === 1,
      lines: sent.map((good) => ({ good, count: good.productCount })),
      shipment: newShipment(context, { mode, expressNo, tailNumber, imgUrl, videoUrl, memo }),
    })
    noteParcel(context, parcel, '添加物流')
  },
}
