import { onBeforeUnmount, watch } from 'vue'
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
/** An item whose style is taken off keeps its name. */
const noFacts: Partial<GoodValues> = {
  brandId: null,
  productCategoryId: null,
  productType: 2,
  shoppePrice: '',
  dimension: '',
  color: '',
}

/** Fills the form when the user chooses a style on another page. An item from the official prices has come with one. */
export function useSkuChange({ values, pictures }: StockForm, official?: Partial<OfficialGoodDraft>) {
  const keys = official ? [...facts, ...descriptions] : facts
  function valuesOf(style: SkuChange | Partial<OfficialGoodDraft>) {
    const all = officialValues(style)
    return only(all, (key) => keys.includes(key) && !isSame(all[key], ''))
  }

  /** Replaces the values that the user hasn't changed since. */
  function replace(former: Partial<GoodValues>, others: Partial<GoodValues>) {
    const isUnchanged = (key: Key) => key in former && isSame(values[key], former[key])
    Object.assign(values, only(others, isUnchanged))
  }

  const atStart = official ? valuesOf(official) : {}
  /** What the style has filled in, and what was there before: that comes back, unless the user has changed it since. */
  let filled = atStart
  let before: Partial<GoodValues> = { ...values }
  function takeBack() {
    replace(filled, before)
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

  /** The values with which a stored item or a draft has brought its style: nobody knows what was there before. */
  let brought: Partial<GoodValues> = {}
  let chosen = official?.sku?.id ?? ''
  watch(
    () => values.sku.id,
    (id) => {
      if (id !== chosen) brought = { ...values }
    },
  )
  function clear() {
    replace(brought, noFacts)
    brought = {}
  }

  const stop = bus.on(SKU_CHANGE_EVENT, (change: SkuChange) => {
    const { sku, skuShare } = change
    takeBack()
    if (sku?.id === '') clear()
    else fill(change)
    if (sku) values.sku = sku.id ? sku : noSku()
    chosen = values.sku.id
    pictures.value?.setStyleCard(skuShare)
  })
  onBeforeUnmount(stop)
}
