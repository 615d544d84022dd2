import type { GivenCollection } from '../collection'
import type { Price } from './record'
import type { SourceItem } from '../source-item'

/** An expense for one item besides what was paid for it. */
export interface OtherCost {
  id: string
  amount: Price
  type: SourceItem<string>
  /** To whom it went. */
  account: string
  date: string
  remark: string
  imgList: string[]
  creator: string
  /** `ReceiptType` */
  payStatus: number
  /** The document of its payment. */
  payInfo?: GivenCollection | null
}

/** The same as its form sends it. */
export interface OtherCostForm extends Pick<OtherCost, 'account' | 'date' | 'remark' | 'imgList'> {
  id?: string
  productId: string
  typeId: string
  amount: string
}
