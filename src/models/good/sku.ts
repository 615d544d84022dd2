import type { BoundSku, Price } from './record'
import { type SourceItem, isSameId } from '../source-item'

/** A family of styles, such as "Classic Flap". */
export interface SpuRow {
  id: string
  img: string
  name: string
}

/** A style that a search has found. */
export interface SkuRow extends SpuRow {
  /** The maker's model number. */
  skuNo: string
  skuPrice?: Price
  /** The style's number in our own library; undefined if only its official price is known. */
  vnxSkuNo?: string
  wgSkuNo: string
}

export interface OfficialPrice {
  id: string | number
  /** "CHN" is the mainland. */
  country: string
  price: Price
  /** The price in yuan. */
  exPrice?: Price
  countryIcon?: string
}

export interface SkuDetail {
  /** Type 0 is a cover. */
  productImageList?: { imgUrl: string; type: number }[]
  productPriceList?: OfficialPrice[]
  brandID?: string | number
  brandName?: string
  /** 1 bags, 4 watches, 7 jewellery. */
  categoryID?: number
  categoryName?: string
  productName: string
  skuno?: string
  size?: string
  /** The material. */
  spec?: string
  color?: string
  productMarket?: string
  productNote?: string
  /** The brand's state of the style: -1 unknown, 0 no longer sold, any other number: on sale. */
  status?: number
  shoppePrice?: string
  vnxSkuNo?: string
}

/** Tells the stock-in form the values of a style, or that the item has none any more. */
export const SKU_CHANGE_EVENT = 'SKU_CHANGE_EVENT'
export interface SkuChange {
  sku?: BoundSku
  fillType?: 2
  brandId?: SourceItem<string>
  shoppePrice?: string
  color?: string
  dimension?: string
  /** `GoodType` */
  productType?: number
  name?: string
  articleContent?: string
  materialDescription?: string
  productCategoryId?: string
  /** A local picture with the style's name and price, to be uploaded. */
  skuShare?: string
}

/** The brands that the official-price service knows. */
export type OfficialBrands = Partial<
  Record<'bagBrandList' | 'watchBrandList' | 'jewelryBrandList', { id: string | number; name?: string }[]>
>

const groups = [
  { id: 1, key: 'bag', name: '箱包', list: 'bagBrandList', category: '10001' },
  { id: 4, key: 'watch', name: '钟表', list: 'watchBrandList', category: '10025' },
  { id: 7, key: 'jewelry', name: '首饰', list: 'jewelryBrandList', category: '10029' },
] as const

/** The brands for the drawer. A brand may stand in several groups, so its id contains the group: "bag-12". */
export const brandGroups = (brands: OfficialBrands) =>
  groups.map(({ id, key, name, list }) => ({
    id,
    name,
    children: (brands[list] ?? []).map((brand): SourceItem<string> => {
      const [first = '', second] = (brand.name ?? '').split('/')
      return { id: `${key}-${brand.id}`, name: second || first }
    }),
  }))

/** The brand of an item for the drawer. Its group is that of the item's category; without one it counts as a bag's. */
export const brandInGroup = (brandId: string, parentCategoryId: string | 0) =>
  `${groups.find(({ id }) => isSameId(id, parentCategoryId))?.key ?? 'bag'}-${brandId}`

export function brandQuery(value: string) {
  const [key, brandId = ''] = value.split('-')
  return { brandId, categoryId: groups.find((group) => group.key === key)?.id ?? 1 }
}

export const coverOf = ({ productImageList }: SkuDetail) =>
  productImageList?.find(({ type }) => type === 0)?.imgUrl ?? ''

/**
 * The values that a form takes over from a style. Values that the style lacks are left out, so that they don't clear
 * the form's.
 */
export function fillFrom(sku: SkuDetail, id: string, type: number): SkuChange {
  const skuValues = {
    sku: sku.vnxSkuNo && { id, name: sku.productName, type, imgUrl: coverOf(sku) || sku.productImageList?.[0]?.imgUrl },
    brandId: sku.brandID && { id: String(sku.brandID), name: sku.brandName },
    productCategoryId: sku.categoryID && (groups.find((group) => group.id === sku.categoryID)?.category ?? '10029'),
    shoppePrice: sku.shoppePrice,
    color: sku.color,
    dimension: sku.size,
    name: sku.productName,
    articleContent: sku.productMarket,
    materialDescription: sku.spec,
  }
  return {
    fillType: 2,
    productType: sku.productPriceList?.length ? 1 : 2,
    ...Object.fromEntries(Object.entries(skuValues).filter(([, value]) => value)),
  }
}

/** Removes the style from a form, together with its values. */
export const unlinked: SkuChange = {
  sku: { id: '', name: '', type: 1, imgUrl: '' },
  brandId: { id: '', name: '' },
  productType: 2,
  productCategoryId: '',
  shoppePrice: '',
  color: '',
  dimension: '',
  name: '',
  articleContent: '',
  materialDescription: '',
}
