import { GoodBusinessRecordType } from '@/models/good/record'
import {
  type LogisticsSide,
  type LogisticsTrack,
  type ShipmentInfo,
  type TrackRecord,
  isBySF,
  isSignedFor,
} from '@/models/logistics'
import { momentOf, stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, noteHistory, unlinkHistory } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { addRecord, inLog } from './records.ts'
import type { Transfer } from './transfers.ts'

/** The shipment of a parcel. It has an id of its own, by which it is tracked and changed. */
export interface Shipment extends ShipmentInfo {
  id: string
  time: string
}
export const newShipment = ({ world }: Pick<Context, 'world'>, info: ShipmentInfo, time = stamp()): Shipment => ({
  ...info,
  id: world.newId('shipment'),
  time,
})

/**
 * The goods that are sent or received for a document, such as a sale or a return. `done`: they were sent, or have
 * arrived.
 */
export interface Parcel {
  id: string
  side: LogisticsSide
  /** The kind of business, an id of `LogisticsBusinessType`. */
  business: number
  document: { id: string; showCode: string }
  customerId: string
  time: string
  /** `transfer`: that with which incoming goods have arrived. */
  lines: { good: Good; count: number; transfer?: Transfer }[]
  done: boolean
  /** The goods' day of arrival is the one on which the carrier delivered them, not the one when they are taken in. */
  countsFromDelivery?: boolean
  operatorId?: string
  operateTime?: string
  shipment?: Shipment
}
export const SALE = 2
export const PURCHASE_RETURN = 3
/** Goods that the shop has bought and that are still in transit. */
export const IN_TRANSIT = 4

type New = Pick<Parcel, 'side' | 'business' | 'customerId' | 'lines'> & Partial<Parcel>
export function addParcel({ world, merchant }: Pick<Context, 'world' | 'merchant'>, given: New): Parcel {
  const parcel: Parcel = {
    id: world.newId('parcel'),
    document: { id: '', showCode: '' },
    time: stamp(),
    done: false,
    ...given,
  }
  merchant.parcels.push(parcel)
  if (parcel.side === 2) for (const { good } of parcel.lines) good.documents.parcel = parcel
  return parcel
}
/** What an incoming parcel still brings: its goods may arrive one by one. */
export const comingWith = (parcel: Parcel) => parcel.lines.filter(({ good }) => good.documents.parcel === parcel)
export function dropParcel(merchant: Merchant, parcel: Parcel) {
  merchant.parcels.splice(merchant.parcels.indexOf(parcel), 1)
  unlinkHistory(merchant, parcel.id)
}
export const findParcel = ({ merchant }: Pick<Context, 'merchant'>, id: string) =>
  merchant.parcels.find((one) => one.id === id) ?? refuse('物流单不存在')

/** Adds a step of a parcel to the history of its goods and to the operation log. */
export function noteParcel({ merchant, user }: Asker, parcel: Parcel, name: string, time = stamp()) {
  for (const { good } of parcel.lines)
    noteHistory(
      good,
      { user },
      { businessType: name, type: GoodBusinessRecordType.PARCEL, businessId: parcel.id },
      time,
    )
  addRecord(
    merchant,
    'parcel',
    user,
    {
      操作: name,
      ...inLog(parcel.lines.map(({ good }) => good)),
      ...(parcel.document.showCode && { 关联单号: parcel.document.showCode }),
    },
    time,
  )
}
/** The names of the steps for parcels that the shop sends (1) and receives (2). */
const settlings = { 1: ['发货', '取消发货'], 2: ['收货', '取消收货'] } as const
/** Marks a parcel as sent or received, or undoes that. */
export function settleParcel(context: Asker, parcel: Parcel, done: boolean, time = stamp()) {
  Object.assign(parcel, {
    done,
    operatorId: done ? context.user.userId : undefined,
    operateTime: done ? time : undefined,
  })
  noteParcel(context, parcel, `物流${settlings[parcel.side][done ? 0 : 1]}`, time)
}

/** The carrier's states of a parcel. */
const TRAVELLING = 1
const SIGNED_FOR = 4
/** The carrier's reports on each parcel, and after how many hours they come. */
const reports = [
  [0, TRAVELLING, '顺丰速运 已收取快件'],
  [4, TRAVELLING, '快件已发车，前往【上海虹桥集散中心】'],
  [12, TRAVELLING, '快件到达【上海虹桥集散中心】'],
  [22, TRAVELLING, '快件正在派送中，请保持电话畅通'],
  [26, SIGNED_FOR, '快件已签收，感谢使用顺丰'],
] as const
/** The carrier's reports so far, the latest first. The carrier answers only with the receiver's number. */
export function trackOf(shipment?: Shipment): NonNullable<TrackRecord['details']> {
  if (!shipment || !isBySF(shipment) || !shipment.expressNo || !shipment.tailNumber) return []
  const begin = momentOf(shipment.time)
  const past = reports
    .map(([hours, status, content]) => ({ status, at: begin + hours * 3_600_000, content }))
    .filter(({ at }) => at <= Date.now())
    .reverse()
  return [SIGNED_FOR, TRAVELLING]
    .map((state) => ({
      status: state,
      contents: past
        .filter(({ status }) => status === state)
        .map(({ at, content }) => ({ updateTime: stamp(at), content })),
    }))
    .filter(({ contents }) => contents.length)
}
/** The carrier's latest report, for lists. */
export function lastTrack(shipment?: Shipment): LogisticsTrack {
  const [group] = trackOf(shipment)
  return group
    ? { status: isSignedFor(group) ? 2 : 1, ...group.contents[0]! }
    : { status: 4, updateTime: '', content: '' }
}
