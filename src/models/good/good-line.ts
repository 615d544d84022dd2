import type { GoodListItem } from './list'

/** An item as the rows of forms show it, whatever is typed about it. */
export interface GoodLine {
  id: string
  showCode: string
  name: string
  imgUrl: string
  source: string
  shopName: string
  wareHouse: string
}
/** An item as saved documents have it. */
export interface DocumentGood {
  id: string
  showCode: string
  name: string
  imageUrl: string
  source?: { name: string }
  shop?: { name: string }
  warehouse?: { name: string }
}

export const goodOfRow = ({ id, showCode, name, imgUrl, source, shopName, wareHouse }: GoodListItem): GoodLine => ({
  id,
  showCode,
  name,
  imgUrl,
  source,
  shopName,
  wareHouse,
})
export const goodOfDocument = ({
  id,
  showCode,
  name,
  imageUrl: imgUrl,
  source,
  shop,
  warehouse,
}: DocumentGood): GoodLine => ({
  id,
  showCode,
  name,
  imgUrl,
  source: source?.name ?? '',
  shopName: shop?.name ?? '',
  wareHouse: warehouse?.name ?? '',
})
