import { onBeforeUnmount } from 'vue'
import { SKU_CHANGE_EVENT, type SkuChange } from '@/models/good/sku'
import { bus } from '@/shell'
import type { StockForm } from './form'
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
    name: name?.slice(0, 50),
  }
  return Object.fromEntries(Object.entries(changed).filter(([, value]) => value !== undefined))
}

/** Fills the form when the user chooses a style on another page. */
export function useSkuChange({ values, pictures }: StockForm) {
  /** The name of the last style. It goes if the user corrects the style, while a name that he has entered stays. */
  let filledName = ''
  const stop = bus.on(SKU_CHANGE_EVENT, (change: SkuChange) => {
    const { name, ...others } = valuesFrom(change)
    Object.assign(values, others)
    if (name && (!values.name || values.name === filledName)) values.name = filledName = name
    if (change.skuShare) pictures.value?.add(change.skuShare)
  })
  onBeforeUnmount(stop)
}
