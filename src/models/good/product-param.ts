import { strPriceFormat } from '@/utils/price'
import { HIDDEN } from '../hidden'
import { type Price, type ProductBase, type ProductDetails, picturesOf } from './record'

/** An item as one page hands it to the form of another. */
export interface ProductParam {
  id: string
  showCode: string
  source?: string
  shopName: string
  imgUrl: string
  /** The number to begin with, whatever the stock. */
  count: string
  productCount: number
  isBooked: number
  isPayDeposit: number
  name: string
  /** "***" where the user may not see it. */
  dealPrice?: string
  sellPrice: string
  costPrice?: string
  realSellPrice?: Price
  depositPrice?: string
  wareHouse: string
  checked?: boolean
}

/** An item as another page hands it to the forms of appraisal and maintenance. */
export interface AppraisalProductParam extends Pick<
  ProductParam,
  'id' | 'showCode' | 'source' | 'imgUrl' | 'count' | 'name'
> {
  appraisalCount: number
}

/** An item with its states, prices and values. */
export interface WholeGood {
  id: string
  details: ProductDetails
  base: ProductBase
}

const priceText = (value?: Price) => String(strPriceFormat(value, '0'))
const commonFields = ({ id, details: { showCode, name }, base: { source, imgUrlList } }: WholeGood) => ({
  id,
  showCode,
  source: source?.name,
  imgUrl: picturesOf(imgUrlList)[0] ?? '',
  name,
})

export function toProductParam(good: WholeGood): ProductParam {
  const { shopName, whName, priceInfo } = good.details
  const sellPrice = priceText(priceInfo.sellPrice)
  return {
    ...commonFields(good),
    shopName: shopName || '',
    count: '1',
    productCount: 1,
    isBooked: 2,
    isPayDeposit: 2,
    dealPrice: sellPrice,
    sellPrice,
    costPrice: priceText(priceInfo.costPrice ?? HIDDEN), // undefined prices are hidden from the user
    realSellPrice: priceInfo.sellShowPrice,
    depositPrice: '',
    wareHouse: whName,
  }
}

export const toAppraisalProductParam = (good: WholeGood): AppraisalProductParam => ({
  ...commonFields(good),
  count: '5',
  appraisalCount: good.details.identifyCount,
})
