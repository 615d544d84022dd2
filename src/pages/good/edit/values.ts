import { type PriceKey, isFilledIn, priceNames } from '@/models/good/price'
import type { BoundSku, KeyedValue, LoadedGood, Media, Price, Provider } from '@/models/good/record'
import { HIDDEN, isHidden } from '@/models/hidden'
import type { Named } from '@/models/named'
import { nameWithCode } from '@/models/source-item'
import { today } from '@/utils/day'
import { strPriceFormat } from '@/utils/price'

const priceKeys = Object.keys(priceNames) as PriceKey[]

/** The form's values; null stands for nothing chosen. */
export interface GoodValues extends Record<PriceKey, string> {
  name: string
  productCategoryId: string | null
  brandId: Named | null
  productNewOrOld: string | null
  productSource: string | null
  productProvider: Named | null
  wareHouseId: Named | null
  shopGoodNo: string
  payAccount: string
  /** The merchant's own prices and fields by their ids. */
  priceList: Record<string, string>
  choosable: Record<string, string | string[]>
  clockList: Record<string, string | string[]>
  isB2BSync: boolean
  sku: BoundSku
  productType: number
  size: string | null
  dimension: string
  material: Named[]
  materialDescription: string
  color: string
  productCount: string
  arrivalDate: string
  stockInDate: string
  buyerId: Named | null
  identifierIds: Named[]
  maintainerIds: Named[]
  maintainStatus: number
  tagList: Named[]
  annexList: Named[]
  articleContent: string
  memo: string
  /** The shop's own pictures, and those for outsiders. */
  imgUrlList: Media[]
  showimgUrlList: Media[]
}

export const noSku = (): BoundSku => ({ id: '', name: '', type: 1, imgUrl: '' })

export const blankValues = (): GoodValues => ({
  name: '',
  productCategoryId: null,
  brandId: null,
  productNewOrOld: null,
  productSource: null,
  productProvider: null,
  wareHouseId: null,
  shopGoodNo: '',
  costPrice: '',
  sellPrice: '',
  peerPrice: '',
  livePrice: '',
  shoppePrice: '',
  payAccount: '',
  priceList: {},
  choosable: {},
  clockList: {},
  isB2BSync: true,
  sku: noSku(),
  productType: 1,
  size: null,
  dimension: '',
  material: [],
  materialDescription: '',
  color: '',
  productCount: '1',
  arrivalDate: '',
  stockInDate: '',
  buyerId: null,
  identifierIds: [],
  maintainerIds: [],
  maintainStatus: 2,
  tagList: [],
  annexList: [],
  articleContent: '',
  memo: '',
  imgUrlList: [],
  showimgUrlList: [],
})
export const newValues = (buyer: Named | null): GoodValues => ({
  ...blankValues(),
  buyerId: buyer,
  productType: 2,
  arrivalDate: today(),
  stockInDate: today(),
})

type Keyed<Value> = Record<string, Value>
const byKey = <Value>(entries: KeyedValue<Value>[] = []): Keyed<Value> =>
  Object.fromEntries(entries.map(({ key, value }) => [key, value]))
/** The fields that have a value, in the form in which they are sent. */
export const entriesOf = <Value extends string | string[]>(values: Keyed<Value>): KeyedValue<Value>[] =>
  Object.entries(values).flatMap(([key, value]) => (isFilledIn(value) ? { key, value } : []))

const provider = (owner?: Provider) => (owner?.id ? { id: owner.id, name: nameWithCode(owner) } : null)

/** The values that have the same key and form in the record. */
const sameInRecord = [
  'name',
  'shopGoodNo',
  'payAccount',
  'dimension',
  'material',
  'materialDescription',
  'color',
  'arrivalDate',
  'stockInDate',
  'tagList',
  'annexList',
  'articleContent',
  'memo',
  'imgUrlList',
  'showimgUrlList',
] as const

/** Converts an item, or a draft of one, to the form's values. Missing values are left out. */
export function valuesOf(good: Partial<LoadedGood>, { hidden = HIDDEN } = {}): Partial<GoodValues> {
  const amount = (price?: Price) => (isHidden(price) ? hidden : price === '' ? '' : String(strPriceFormat(price)))
  const values = {
    ...Object.fromEntries(sameInRecord.map((key) => [key, good[key]])),
    ...Object.fromEntries(priceKeys.flatMap((key) => (key in good ? [[key, amount(good[key])]] : []))),
    productType: good.productType || undefined,
    maintainStatus: good.maintainStatus || undefined,
    priceList: good.priceList && byKey(good.priceList.map(({ key, value }) => ({ key, value: amount(value) }))),
    choosable: good.choosable && byKey(good.choosable),
    clockList: good.clockList && byKey(good.clockList),
    productCategoryId: good.productCategory?.id,
    productNewOrOld: good.productNewOrOld?.id,
    // The form of a copy offers the sources, and would show which one is hidden.
    productSource: hidden || !isHidden(good.productSource?.name) ? good.productSource?.id : undefined,
    productProvider: provider(good.productProvider),
    brandId: good.brand,
    wareHouseId: good.wareHouse,
    buyerId: good.buyer,
    identifierIds: good.identifier,
    maintainerIds: good.maintainer,
    size: (typeof good.size === 'object' ? good.size?.id : good.size) || undefined, // drafts have only the id
    productCount: Number(good.productCount) ? String(good.productCount) : undefined,
    sku: good.sku?.id ? good.sku : undefined,
    isB2BSync: good.isB2BSync !== 0,
  }
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined && value !== null))
}

/**
 * Drafts leave today's date out, and get that of the day on which they are used: otherwise what comes in in January
 * would count for December.
 */
const unlessToday = (day: string) => (day === today() ? undefined : day)

/**
 * The draft as it is saved. Some values are included twice: under the form's keys, and under those of a loaded item.
 */
export const draftOf = (
  values: GoodValues,
  options: { productCategory?: unknown; productNewOrOld?: unknown; productSource: unknown },
) => ({
  ...values,
  ...options,
  arrivalDate: unlessToday(values.arrivalDate),
  stockInDate: unlessToday(values.stockInDate),
  brand: values.brandId,
  wareHouse: values.wareHouseId,
  buyer: values.buyerId,
  identifier: values.identifierIds,
  maintainer: values.maintainerIds,
  priceList: entriesOf(values.priceList),
  choosable: entriesOf(values.choosable),
  clockList: entriesOf(values.clockList),
  isB2BSync: values.isB2BSync ? 1 : 0,
})

/** These are filled in automatically. */
const prefilled = new Set([
  'productType',
  'wareHouseId',
  'wareHouse',
  'maintainStatus',
  'buyer',
  'buyerId',
  'arrivalDate',
  'stockInDate',
  'productCount',
  'productProvider',
  'isB2BSync',
  'productNewOrOld',
])
/** Whether a draft has anything that the user has entered. */
export const hasContent = (draft: ReturnType<typeof draftOf>) =>
  Object.entries(draft).some(([key, value]) => {
    if (prefilled.has(key)) return false
    if (key === 'sku') return !!draft.sku.id
    return Array.isArray(value) ? value.length > 0 : !!value
  })
