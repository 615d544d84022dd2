import { onBeforeUnmount } from 'vue'
import { SKU_CHANGE_EVENT, type SkuChange } from '@/models/good/sku'
import { bus } from '@/shell'
import type { StockForm } from './form'
import { type GoodValues, noSku } from './values'

/** The form's new values for a style. A name that the user has entered stays. */
function valuesFrom(
  { sku, brandId, name, shoppePrice, color, dimension, productType, productCategoryId }: SkuChange,
  { name: written }: GoodValues,
): Partial<GoodValues> {
  const changed = {
    shoppePrice,
    color,
    dimension,
    productType,
    productCategoryId,
    sku: sku && (sku.id ? sku : noSku()),
    brandId: brandId && (brandId.id ? brandId : null),
    name: written ? undefined : name?.slice(0, 50),
  }
  return Object.fromEntries(Object.entries(changed).filter(([, value]) => value !== undefined))
}

/** Fills the form when the user chooses a style on another page. */
export function useSkuChange({ values, pictures }: StockForm) {
  const stop = bus.on(SKU_CHANGE_EVENT, (change: SkuChange) => {
    Object.assign(values, valuesFrom(change, values))
    if (change.skuShare) pictures.value?.add(change.skuShare)
  })
  onBeforeUnmount(stop)
}
