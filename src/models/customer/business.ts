import type { Price } from '../good/record'

/** What a customer has done with the shop, one kind of business each; amount and count are texts such as "58000/元". */
export interface ConsumeStat { type: number; amount: string; count: string }

/** The kinds of `ConsumeStat`. */
export const ConsumeStatType = { book: 1, find: 2, order: 3, appraisal: 4, maintain: 5, outSystem: 6, consign: 7, recycle: 8 } as const

export interface RecordGoodsLine { product: { id: string; name: string; imageUrl?: string; showCode?: string }; shop?: { name?: string }; price: Price; count: number }

/** Something that a customer bought or had done. */
export interface ConsumeRecord {
  id: string
  /** 1 reservation, 2 sourcing, 3 sale, 4 appraisal, 5 maintenance */
  type: number
  /** What it means depends on `type`. */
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
export interface ConsignRecord { id: string; type: number | string; billTime: string; items: RecordGoodsLine[] }
