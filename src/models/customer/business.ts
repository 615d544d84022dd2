import type { Price } from '../good/record'
import type { PagePath } from '@/shell'

/** A customer's business with the shop, by kind; amount and count are texts such as "58000/元". */
export interface ConsumeStat {
  type: number
  amount: string
  count: string
}

/** The kinds of `ConsumeStat`. */
export const ConsumeStatType = {
  book: 1,
  find: 2,
  order: 3,
  appraisal: 4,
  maintain: 5,
  outSystem: 6,
  consign: 7,
  recycle: 8,
} as const

export interface RecordGoodsLine {
  product: { id: string; name: string; imageUrl?: string; showCode?: string }
  shop?: { name?: string }
  price: Price
  count: number
}

/** `ProductSource` of goods that were sold to the shop, and of consigned ones. */
export const sources = { recycled: ['2', '5'], consigned: ['3', '4'] }

/** A purchase or a service in a customer's history. */
export interface ConsumeRecord {
  id: string
  /** 1 reservation, 2 sourcing, 3 sale, 4 appraisal, 5 maintenance */
  type: number
  /** The state of the document, whose codes depend on `type`. */
  billStatus: number
  /** 0 void, 1 not collected, 2 collected */
  receiptStatus: number
  billTime: string
  showCode: string
  items: RecordGoodsLine[]
  totalCount: number
  totalAmount: Price
}
/** Goods that a customer sold to the shop (1) or left to be sold (2). */
export interface ConsignRecord {
  id: string
  type: number | string
  billTime: string
  items: RecordGoodsLine[]
}

/** The state of a document: open, done or cancelled. */
interface BillState {
  name: string
  look: 'open' | 'done' | 'gone'
}
interface RecordKind {
  name: string
  /** The page of the document. */
  page: PagePath
  /** By `billStatus`. */
  states?: Record<number, BillState | undefined>
}
const open = (name: string): BillState => ({ name, look: 'open' })
const done = (name: string): BillState => ({ name, look: 'done' })
const cancelled: BillState = { name: '已取消', look: 'gone' }

/** The documents behind `ConsumeRecord`, by its type. */
export const recordKinds: Record<number, RecordKind | undefined> = {
  1: {
    name: '预订单',
    page: 'pages/reserve/reserve-particulars/reserve-particulars',
    states: { 1: open('未开单'), 2: open('开单中'), 3: done('已开单'), 4: cancelled },
  },
  2: {
    name: '定金找货',
    page: 'pages/find-goods/detail/detail',
    states: { 1: open('找货中'), 2: open('已找到'), 3: done('已开单'), 4: open('已取消') },
  },
  3: { name: '销售单', page: 'pages/sell/detail/detail', states: { 1: done('已售'), 2: open('有售后'), 3: cancelled } },
  4: { name: '鉴定单', page: 'pages/authenticate/detail/detail' },
  5: { name: '养护单', page: 'pages/curing/detail' },
}
/** By `receiptStatus`; undefined if nothing is due. */
export const recordReceipts: Record<number, string | undefined> = { 0: '收款作废', 1: '未收款', 2: '已收款' }
export const consignKinds: Record<string, string | undefined> = { 1: '回收', 2: '寄卖' }
