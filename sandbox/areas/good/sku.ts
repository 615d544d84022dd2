/*
 * Answers lookups in the `styles` constants: the families of a brand and category, the styles of
 * one family or ordered by likeness to a picture, and a single style by one of its numbers. The id
 * that `familyId` builds goes out with a family and comes back as `spuId`, so both lookups must
 * build it the same way. Nothing here changes state.
 */
import type { SkuRow, SpuRow } from '@/models/good/sku'
import { type Style, numberOf, pictureOf, styleHas, styles } from '../../constants/styles.ts'
import { refuse } from '../../store/context.ts'
import { type Operations, paged } from '../operations.ts'

const familyId = ({ brandID, categoryID, family }: Style) => `${brandID}-${categoryID}-${family}`
const rowOf = (style: Style): SkuRow => ({
  id: style.wgSkuNo,
  img: pictureOf(style),
  name: style.productName,
  skuNo: style.skuno,
  skuPrice: style.shoppePrice,
  vnxSkuNo: style.vnxSkuNo,
  wgSkuNo: style.wgSkuNo,
})

/**
 * The styles by their likeness to a picture. Only pictures of the sandbox's own goods are recognised; for others the
 * order stays.
 */
const bySimilarity = (img: string) =>
  styles.toSorted((one, other) => Number(img.includes(lookOf(other))) - Number(img.includes(lookOf(one))))
/**
 * Takes the folder that holds the picture: '/a/b/c.png' splits into '', 'a', 'b' and 'c.png', and
 * `at(-2)` gives 'b'.
 */
const lookOf = (style: Style) => pictureOf(style).split('/').at(-2)!

export const operations: Operations = {
  '/api/Product/GetSPU': ({ keyWords, brandId, categoryId, ...page }) => {
    const found = styles
      .filter(styleHas(keyWords))
      .filter((style) => style.categoryID === categoryId && (!brandId || style.brandID === brandId))
    // A Map keeps a key's first position but its last value, so after reversing, the first style
    // of a family supplies the picture: A1, B1, A2 gives the families A and B, with A shown by A1.
    const families = new Map(
      found
        .toReversed()
        .map((style): [string, SpuRow] => [
          familyId(style),
          { id: familyId(style), img: pictureOf(style), name: style.family },
        ]),
    )
    return paged([...families.values()], page)
  },
  '/api/Product/GetSKUNew': ({ keyWords, img, spuId, ...page }) => {
    // A picture takes precedence: `spuId` is then ignored, and likeness merely orders the styles
    // without dropping any.
    const found = (img ? bySimilarity(img) : styles.filter((style) => familyId(style) === spuId)).filter(
      styleHas(keyWords),
    )
    return { ...paged(found.map(rowOf), page), resultId: `styles-${found.length}` }
  },
  '/api/Product/GetSearchDetailsNew': ({ skuNo }) =>
    styles.find((style) => [numberOf(style), style.wgSkuNo, style.skuno].includes(skuNo)) ?? refuse('未找到该款式'),
}
