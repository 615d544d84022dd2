import type { Days, TagChoice } from './order/list'
import { type SourceItem, getDicName } from './source-item'

// Shipments: to customers, back from them, to suppliers and between warehouses.

/** How goods are sent, or collected in person. */
export interface ShipmentInfo {
  /** 1 collected or brought in person, 2 sent with 顺丰, 3 with another carrier. */
  mode: number
  expressNo?: string
  /** The last four digits of the receiver's mobile number. */
  tailNumber?: string
  /** The picture of the waybill. */
  imgUrl: string
  memo?: string
  videoUrl?: string
}
/** The same as records have it: empty texts may be missing, and mode 0 means that no shipment is recorded. */
export type SavedShipment = Partial<ShipmentInfo> & Pick<ShipmentInfo, 'mode'>
export const pickUp = (): ShipmentInfo => ({ mode: 1, expressNo: '', tailNumber: '', imgUrl: '', memo: '' })
export const bySF = (): ShipmentInfo => ({ ...pickUp(), mode: 2 })
/** The goods are sent with a carrier, and have a waybill. */
export const isParcel = ({ mode }: Pick<ShipmentInfo, 'mode'>) => mode !== 1
export const isBySF = ({ mode }: Pick<ShipmentInfo, 'mode'>) => mode === 2
/** A shipment without missing values; goods that are collected in person have no waybill. */
export const shipmentOf = ({
  mode,
  memo = '',
  expressNo = '',
  tailNumber = '',
  imgUrl = '',
  videoUrl,
}: SavedShipment): ShipmentInfo =>
  isParcel({ mode })
    ? { mode, memo, expressNo, tailNumber, imgUrl, ...(videoUrl !== undefined && { videoUrl }) }
    : { mode, memo, imgUrl: '' }

/**
 * Whether a shipment has a waybill, as the id of the shipment in a form: the waybill that one person enters and the
 * pick-up that another chooses at the same time are two choices, of which the user decides.
 */
export const kindOfShipment = (shipment: Pick<ShipmentInfo, 'mode'>) => ({
  id: isParcel(shipment) ? 'parcel' : 'pickup',
})

/** The modes in the order of the forms. */
export const LogisticsliveryType: SourceItem<number>[] = [
  { id: 2, name: '顺丰' },
  { id: 1, name: '自提' },
  { id: 3, name: '其他' },
]

/** A changed shipment, with the keys of that operation. */
export interface ShipmentChange {
  /** The shipment's own id. */
  id: string
  isInTransit?: 1 | true
  deliveryType: number
  expressOddNumber?: string
  mobileTailNumber?: string
  remarks: string
  imgurl: string
  videoUrl?: string
}
export function toShipmentChange(shipment: ShipmentInfo): Omit<ShipmentChange, 'id'> {
  const {
    mode: deliveryType,
    memo: remarks = '',
    imgUrl: imgurl,
    expressNo,
    tailNumber,
    videoUrl,
  } = shipmentOf(shipment)
  return {
    deliveryType,
    remarks,
    imgurl,
    ...(isParcel(shipment) && { expressOddNumber: expressNo, mobileTailNumber: tailNumber }),
    ...(videoUrl !== undefined && { videoUrl }),
  }
}

/** The shipment of an item in transit, with the keys of that operation. */
export interface GoodsParcel {
  productId: string
  /** 1: the day of the carrier's delivery becomes that of the stock-in. */
  useSigningTime: 1 | 2
  imgUrl: string
  deliveryType: number
  tailNumber: string
  expressNo?: string
  remark: string
  video: string
}

/** The states of a shipment in lists. */
export const LogisticsTrackStatus: SourceItem<number>[] = [
  { id: 1, name: '运输中' },
  { id: 2, name: '已签收' },
  { id: 3, name: '物流异常' },
  { id: 4, name: '无信息' },
]
/** The same for filters. */
export const LogistisType: SourceItem<number>[] = [
  { id: 4, name: '待发货' },
  { id: 1, name: '运输中' },
  { id: 2, name: '已签收' },
  { id: 3, name: '物流异常' },
]
/** The carrier's latest report: a `LogisticsTrackStatus` with time and text. */
export interface LogisticsTrack {
  status: number
  updateTime?: string
  content?: string
}
/**
 * All reports of the carrier, grouped by state. These codes are others: 4 delivered, 3 a problem, any other number: on
 * its way.
 */
export interface TrackRecord {
  expressNo?: string
  customer?: { name?: string; mobile?: string; address?: string }
  details?: { status: number; contents: { updateTime: string; content: string }[] }[]
}
export const isSignedFor = ({ status }: { status: number }) => status === 4
export const trackGroupName = ({ status }: { status: number }) =>
  isSignedFor({ status }) ? '已签收' : status === 3 ? '物流异常' : '运输中'

/** A parcel as a row tells of it. */
export interface ParcelSummary {
  /** The mode of its shipment. */
  deliveryType: number
  expressNo?: string
  logisticsTrack?: LogisticsTrack
  /** The shipment's own id, by which it is tracked. */
  logisticsCode: string
}

export const DeliverType: SourceItem<number>[] = [
  { id: 2, name: '未发货' },
  { id: 1, name: '已发货' },
]
export const PuyType: SourceItem<number>[] = [
  { id: 2, name: '未收货' },
  { id: 1, name: '已收货' },
]
/** 1 means done on either side. */
export const isDone = (status: number) => status === 1

/** 1: the shop sends. 2: it receives. */
export type LogisticsSide = 1 | 2
/** The parcel's state for sending and for receiving, of which one applies. */
export interface ParcelStates {
  sendStatus: number
  receiveStatus: number
}
export const statesOf = (side: LogisticsSide) => (side === 1 ? DeliverType : PuyType)
/** Whether the parcel was sent, or received. */
export const isSettled = (side: LogisticsSide, { sendStatus, receiveStatus }: ParcelStates) =>
  isDone(side === 1 ? sendStatus : receiveStatus)
export const stateName = (side: LogisticsSide, parcel: ParcelStates) =>
  getDicName(statesOf(side), isSettled(side, parcel) ? 1 : 2)
/** The kinds of business that parcels belong to. Lists ask for the id, details answer only the name. */
export const LogisticsBusinessType: Record<LogisticsSide, SourceItem<number>[]> = {
  1: [
    { id: 2, name: '销售发货' },
    { id: 3, name: '采购退货' },
    { id: 1, name: '其他' },
  ],
  2: [
    { id: 4, name: '在途收货' },
    { id: 5, name: '销售退货' },
    { id: 1, name: '其他' },
  ],
}
/** Whether the shop sends or receives a parcel of this kind; undefined for other names. */
export const sideOf = (businessTypeName: string): LogisticsSide | undefined =>
  (({ 销售发货: 1, 采购退货: 1, 在途收货: 2, 销售退货: 2 }) as const)[businessTypeName]
/** Bought goods in transit, which are taken into stock with their parcel. */
export const isArrival = (businessTypeName: string) => businessTypeName === '在途收货'
/** Goods that a customer sends back. */
export const isReturn = (businessTypeName: string) => businessTypeName === '销售退货'

export interface LogisticsRecord {
  id: string
  logisticsTrack?: LogisticsTrack & Pick<TrackRecord, 'expressNo'>
  shipment: {
    shipmentId: string
    /** 0: nothing has been recorded yet. */
    mode: number
    expressNo?: string
    tailNumber?: string
    createTime?: string
    /** Type 1 is a picture, 2 a video. */
    imgUrlList?: { type: number; url: string }[]
    remark?: string
  }
  receiveInfo: {
    businessTypeName: string
    /** Missing if he was deleted. */
    customer?: { id: string; name: string; mobile?: string }
    businessTime?: string
    /** Who sent or received it, and when. */
    operator?: string
    operateTime?: string
    /** `DeliverType` */
    sendStatus: number
    /** `PuyType` */
    receiveStatus: number
  }
  orderInfo: {
    /** The document that the parcel belongs to, if there is one. */
    saleOrderId?: string
    saleOrderShowCode?: string
    products?: { id: string; name: string; showCode: string; imageUrl: string }[]
  }
}
/** Whether a shipment is recorded. */
export const hasShipment = ({ shipment }: Pick<LogisticsRecord, 'shipment'>) => shipment.mode > 0
/** The values of a parcel for a row of a list. */
export function toParcelSummary({ shipment, logisticsTrack }: LogisticsRecord): ParcelSummary {
  return {
    deliveryType: shipment.mode,
    expressNo: logisticsTrack?.expressNo || shipment.expressNo,
    logisticsTrack,
    logisticsCode: shipment.shipmentId,
  }
}

export interface LogisticsListRow extends ParcelSummary {
  id: string
  customerName: string
  customerCodeName: string
  sendStatus: number
  receiveStatus: number
  imgUrl?: string[]
  productCount: number
  operateTime?: string
  /** The person who has sent the parcel. */
  operator?: string
}
/** The query of the list of parcels. */
export interface LogisticsListQuery {
  keyWords: string
  type: LogisticsSide
  shortcut: {
    /** A `LogisticsBusinessType` of the side. */
    businessType: number
    /** `DeliverType`, or `PuyType` */
    logisticsStatus?: number
  }
  select: {
    businessTimeRange: Days
    shopId: string[]
    wareHouseId: string[]
    tagList: TagChoice
    operator: string[]
    customerId: string[]
    deliveryStatus: number[]
  }
}

/** A new state for one side; that of the other side stays. */
export interface LogisticsStateChange {
  id: string
  status: 1 | 2
  sendStatus: number
  receiveStatus: number
}
export const toStateChange = (
  { id, sendStatus, receiveStatus }: Omit<LogisticsStateChange, 'status'>,
  side: LogisticsSide,
  status: 1 | 2,
): LogisticsStateChange => ({
  id,
  status,
  sendStatus: side === 1 ? status : sendStatus,
  receiveStatus: side === 2 ? status : receiveStatus,
})

/** How arrived goods are taken into stock. */
export const TransferArrivalType: SourceItem<1 | 2>[] = [
  { id: 1, name: '暂不上架' },
  { id: 2, name: '直接上架' },
]
/** The same, with how the parcel's goods are taken into stock. */
export type GoodsReceiptChoice = LogisticsStateChange & { type: 1 | 2 }
