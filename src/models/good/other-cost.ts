import type { GivenCollection } from '../collection'
import type { Price } from './record'
import type { Named } from '../named'

/** An expense for one item besides what was paid for it. */
export interface OtherCost {
  id: string
  amount: Price
  type: Named
  /** To whom it went. */
  account?: string
  date?: string
  remark?: string
  imgList?: string[]
  creator?: string
  /** `ReceiptType` */
  payStatus: number
  /** The document of its payment. */
  payInfo?: GivenCollection
}

/** The same as its form sends it. */
export interface OtherCostForm extends Required<Pick<OtherCost, 'account' | 'date' | 'remark' | 'imgList'>> {
  id?: string
  productId: string
  typeId: string
  amount: string
}
