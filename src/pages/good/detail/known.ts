import type { GoodListItem } from '@/models/good/list'
import type { Media, ProductDetails } from '@/models/good/record'

/** What the row that opened the page told of the item. It is shown until the item itself has come. */
export function knownFrom(row: GoodListItem) {
  const imgUrlList: Media[] = row.imgUrl ? [{ url: row.imgUrl, type: 1 }] : []
  return { ...row, whName: row.wareHouse, imgUrlList, priceInfo: row } as unknown as ProductDetails
}
