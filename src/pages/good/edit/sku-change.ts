import { onBeforeUnmount } from 'vue'
import type { OfficialGoodDraft } from '@/models/check-price'
import { SKU_CHANGE_EVENT, type SkuChange } from '@/models/good/sku'
import { inOneLine } from '@/models/named'
import { bus } from '@/shell'
import { isSame } from '@/utils/merge'
import type { StockForm } from './form'
import { officialValues } from './initial-values'
import { type GoodValues, noSku } from './values'

/** The form's new values for a style. */
function valuesFrom({
  sku,
  brandId,
  name,
  shoppePrice,
  color,
  dimension,
  productType,
  productCategoryId,
}: SkuChange): Partial<GoodValues> {
  const changed = {
    shoppePrice,
    color,
    dimension,
    productType,
    productCategoryId,
    sku: sku && (sku.id ? sku : noSku()),
    brandId: brandId && (brandId.id ? brandId : null),
    name: name && inOneLine(name.slice(0, 50)), // as the field leaves it
  }
  return Object.fromEntries(Object.entries(changed).filter(([, value]) => value !== undefined))
}

/**
 * Fills the form when the user chooses a style on another page. An item from the official prices has come with a style, and
 * with texts and pictures that other styles don't fill in.
 */
export function useSkuChange({ values, pictures }: StockForm, official?: Partial<OfficialGoodDraft>) {
  const atStart: Partial<GoodValues> = official ? officialValues(official) : {}
  /** What the last style has filled in. It goes if the user corrects the style, while what he has entered stays. */
  let filled = atStart
  const isFilled = (key: keyof GoodValues) => isSame(values[key], filled[key])
  /** A style without a colour or a counter price must not keep those of the former one. */
  const cleared = () =>
    Object.fromEntries(
      (['shoppePrice', 'color', 'dimension'] as const).flatMap((key) => (isFilled(key) ? [[key, '']] : [])),
    )
  /** The official texts and pictures give way to those of another style. The same one may be chosen once more. */
  function replaceOfficial({ sku, articleContent, materialDescription }: SkuChange) {
    if (!sku || !official || sku.name === official.sku?.name) return
    const others = officialValues({ articleContent, materialDescription })
    for (const key of ['articleContent', 'materialDescription', 'showimgUrlList'] as const)
      if (isSame(values[key], atStart[key])) Object.assign(values, { [key]: others[key] })
  }
  const stop = bus.on(SKU_CHANGE_EVENT, (change: SkuChange) => {
    const { name, ...others } = valuesFrom(change)
    const takesName = !!name && (!values.name || isFilled('name'))
    replaceOfficial(change)
    Object.assign(values, cleared(), others, takesName && { name })
    filled = { ...others, name: takesName ? name : filled.name }
    if (change.fillType) pictures.value?.setStyleCard(change.skuShare)
  })
  onBeforeUnmount(stop)
}
