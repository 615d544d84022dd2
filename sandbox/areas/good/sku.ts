import type { OfficialBrands, SkuDetail, SkuRow, SpuRow } from '@/models/good/sku'
import { type Operations, type Paging, paged, refuse } from '../../operations.ts'
import { brands } from '../../seed/brands.ts'
import { type Style, numberOf, styles } from '../../seed/styles.ts'

interface Search extends Paging { keyWords?: string }
const holds = (words = '') =>
  ({ productName, family, skuno }: Style) => [productName, family, skuno].some((text) => text.toLowerCase().includes(words.trim().toLowerCase()))
const pictureOf = ({ productImageList }: Style) => productImageList[0]!.imgUrl

const familyId = ({ brandID, categoryID, family }: Style) => `${brandID}-${categoryID}-${family}`
const rowOf = (style: Style): SkuRow => ({
  id: style.wgSkuNo, img: pictureOf(style), name: style.productName, skuNo: style.skuno,
  skuPrice: style.shoppePrice, vnxSkuNo: style.vnxSkuNo, wgSkuNo: style.wgSkuNo,
})

/** The seeded goods are recognised in their pictures; a photo of anything else resembles all styles alike. */
const alike = (img: string) => styles.toSorted((one, other) => Number(img.includes(lookOf(other))) - Number(img.includes(lookOf(one))))
const lookOf = (style: Style) => pictureOf(style).split('/').at(-2)!

const brandsOf = (categoryId: number) => brands.filter(({ brandId }) =>
  styles.some((style) => style.brandID === brandId && style.categoryID === categoryId))
  .map(({ brandId, nameEn, nameCn }) => ({ id: brandId, name: `${nameEn}/${nameCn}` }))

export const operations: Operations = {
  'GET /price/api/Product/BrandList': (): OfficialBrands => ({
    bagBrandList: brandsOf(1), watchBrandList: brandsOf(4), jewelryBrandList: brandsOf(7),
  }),

  '/api/Product/GetSPU': ({ keyWords, brandId, categoryId, ...page }: Search & { brandId: string; categoryId: number }) => {
    const found = styles.filter(holds(keyWords)).filter((style) => style.categoryID === categoryId && (!brandId || style.brandID === brandId))
    const families = new Map(found.toReversed()
      .map((style): [string, SpuRow] => [familyId(style), { id: familyId(style), img: pictureOf(style), name: style.family }]))
    return paged([...families.values()], page)
  },
  '/api/Product/GetSKUNew': ({ keyWords, img, spuId, ...page }: Search & { img?: string; spuId?: string }) => {
    const found = (img ? alike(img) : styles.filter((style) => familyId(style) === spuId)).filter(holds(keyWords))
    return { ...paged(found.map(rowOf), page), resultId: `styles-${found.length}` }
  },
  '/api/Product/GetSearchDetailsNew': ({ skuNo }: { skuNo: string }): SkuDetail =>
    styles.find((style) => [numberOf(style), style.wgSkuNo, style.skuno].includes(skuNo)) ?? refuse('未找到该款式'),
}
