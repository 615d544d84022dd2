import { onBeforeUnmount } from 'vue'
import type { OfficialGoodDraft } from '@/models/check-price'
import { SKU_CHANGE_EVENT, type SkuChange } from '@/models/good/sku'
import { bus } from '@/shell'
import { isSame } from '@/utils/merge'
import type { StockForm } from './form'
import { officialValues } from './initial-values'
import { type GoodValues, noSku } from './values'

type Key = keyof GoodValues
const only = (values: Partial<GoodValues>, isMeant: (key: Key) => boolean): Partial<GoodValues> =>
  Object.fromEntries((Object.keys(values) as Key[]).filter(isMeant).map((key) => [key, values[key]]))

const facts: Key[] = ['name', 'brandId', 'productCategoryId', 'productType', 'shoppePrice', 'dimension', 'color']
/** Only an item from the official prices gets these from its style. */
const descriptions: Key[] = ['articleContent', 'materialDescription', 'showimgUrlList']

/** Fills the form when the user chooses a style on another page. An item from the official prices has come with one. */
export function useSkuChange({ values, pictures }: StockForm, official?: Partial<OfficialGoodDraft>) {
  const keys = official ? [...facts, ...descriptions] : facts
  function valuesOf(style: SkuChange | Partial<OfficialGoodDraft>) {
    const all = officialValues(style)
    return only(all, (key) => keys.includes(key) && !isSame(all[key], ''))
  }

  const atStart = official ? valuesOf(official) : {}
  /** What the style has filled in, and what was there before: that comes back, unless the user has changed it since. */
  let filled = atStart
  let before: Partial<GoodValues> = { ...values }
  function takeBack() {
    const isUnchanged = (key: Key) => key in filled && isSame(values[key], filled[key])
    Object.assign(values, only(before, isUnchanged))
    filled = {}
  }
  function fill(style: SkuChange) {
    const isFirst = !!official && style.name === official.name
    const known = { ...(isFirst && atStart), ...valuesOf(style) }
    // What the user has written or photographed himself stays.
    filled = only(known, (key) => !['name', ...descriptions].includes(key) || isSame(values[key], ''))
    before = { ...values }
    Object.assign(values, filled)
  }

  const stop = bus.on(SKU_CHANGE_EVENT, (change: SkuChange) => {
    const { sku, skuShare } = change
    takeBack()
    if (sku?.id !== '') fill(change)
    if (sku) values.sku = sku.id ? sku : noSku()
    pictures.value?.setStyleCard(skuShare)
  })
  onBeforeUnmount(stop)
}
