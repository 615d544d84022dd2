import type { GivenCollection } from '../collection'
import type { Price } from './record'
import type { Named } from '../named'

/** A further cost of an item, besides its purchase. */
export interface OtherCost {
  id: string
  amount: Price
  /** Missing if it was deleted. */
  type?: Named
  /** The account that was paid to. */
  account?: string
  date?: string
  remark?: string
  imgList?: string[]
  creator?: string
  /** `ReceiptType` */
  payStatus: number
  /** The payment. */
  payInfo?: GivenCollection
}

/** A further cost as its form sends it. */
export interface OtherCostForm extends Required<Pick<OtherCost, 'account' | 'date' | 'remark' | 'imgList'>> {
  id?: string
  productId: string
  typeId: string
  amount: string
}
