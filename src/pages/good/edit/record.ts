import { flag } from '@/models/flag'
import { type PriceKey, priceNames } from '@/models/good/price'
import type { GoodForm, GoodRecord, KeyedValue, LoadedGood } from '@/models/good/record'
import { isHidden } from '@/models/hidden'
import type { Rows } from './rows'
import { type GoodValues, entriesOf } from './values'

interface RecordOptions {
  rows: Rows
  config: GoodForm
  parentCategoryId: string | 0
  /** The stock-in button that was pressed for a new item. */
  status?: 1 | 2 | 3
  /** The edited item as it was loaded, and when that was. */
  edited?: { good: LoadedGood; updateTime: number; remarks: Partial<Record<PriceKey, string>> }
}

/** Whether a value, or an entry of a list, is hidden from the user. */
const hasHiddenValue = (value: unknown): boolean =>
  isHidden(value) || (Array.isArray(value) && value.some((entry) => hasHiddenValue(entry?.value)))
/** Leaves out values that are hidden from the user, so that "***" is never saved. */
const withoutHidden = (record: GoodRecord, loaded?: LoadedGood) =>
  Object.fromEntries(
    Object.entries(record).filter(
      ([key, value]) => !hasHiddenValue(value) || !hasHiddenValue(loaded?.[key as keyof LoadedGood]),
    ),
  ) as unknown as GoodRecord
const ids = (chosen: { id: string }[]) => chosen.map(({ id }) => id)
/** The remarks for the prices, with the server's keys: the one for `costPrice` is `costMemo`. */
const memosOf = (remarks: Partial<Record<PriceKey, string>>) =>
  Object.fromEntries(
    (Object.keys(priceNames) as PriceKey[]).map((key) => [key.replace('Price', 'Memo'), remarks[key] ?? '']),
  )

/**
 * The record to save. Values of an edited item that have no row in the form stay unchanged; those with an empty row are
 * removed.
 */
export function recordOf(
  values: GoodValues,
  { rows, config, parentCategoryId, status, edited }: RecordOptions,
): GoodRecord {
  const price = (key: PriceKey) => (rows[key] ? values[key] : undefined)
  /** For a new item only the fields that the settings have now; an edited one also keeps values of former fields. */
  const entriesOfGroups = <Value extends string | string[]>(
    entered: Record<string, Value>,
    groups: { id: string }[],
  ): KeyedValue<Value>[] => entriesOf(entered).filter(({ key }) => edited || groups.some(({ id }) => id === key))
  const chosen = (list: { id: string }[]) => (edited || list.length ? ids(list) : undefined)

  const isOtherProvider = values.productProvider?.id !== edited?.good.productProvider?.id

  const record: GoodRecord = {
    name: values.name,
    productCategoryId: values.productCategoryId!,
    parentCategoryId,
    brandId: values.brandId!.id,
    productNewOrOld: values.productNewOrOld!,
    productSource: rows.source ? values.productSource! : null,
    productProvider: values.productProvider?.id ?? '',
    wareHouseId: values.wareHouseId!.id,
    buyerId: values.buyerId?.id ?? '',
    shopGoodNo: rows.shopGoodNo ? values.shopGoodNo : undefined,
    costPrice: price('costPrice'),
    sellPrice: price('sellPrice'),
    peerPrice: price('peerPrice'),
    livePrice: price('livePrice'),
    shoppePrice: price('shoppePrice'),
    priceList: entriesOfGroups(values.priceList, config.priceList),
    // Who doesn't see the cost isn't told its account either, and must not empty it.
    payAccount: !edited || rows.costPrice || isOtherProvider ? values.payAccount : undefined,
    choosable: entriesOfGroups(values.choosable, config.list),
    clockList: entriesOfGroups(values.clockList, Object.values(config.clockList).flat()),
    isB2BSync: rows.sync ? (values.isB2BSync ? 1 : 0) : (edited?.good.isB2BSync ?? 0),
    sku: values.sku,
    productType: values.productType,
    size: values.size ?? (edited?.good.size?.id ? '' : undefined),
    dimension: values.dimension,
    material: chosen(values.material),
    materialDescription: values.materialDescription,
    color: values.color,
    productCount: rows.productCount ? values.productCount : undefined,
    arrivalDate: rows.arrivalDate ? values.arrivalDate : undefined,
    stockInDate: values.stockInDate,
    identifierIds: chosen(values.identifierIds),
    maintainerIds: chosen(values.maintainerIds),
    maintainStatus: values.maintainStatus,
    tagList: chosen(values.tagList),
    annexList: chosen(values.annexList),
    articleContent: values.articleContent,
    memo: values.memo,
    imgUrlList: values.imgUrlList,
    showimgUrlList: values.showimgUrlList,
    isExternalShow: flag(values.showimgUrlList.length),
    status,
    ...(edited && { id: edited.good.id, updateTime: edited.updateTime, ...memosOf(edited.remarks) }),
  }
  return withoutHidden(record, edited?.good)
}

/** The values that lists show, so that they can change the item's row without loading it again. */
export function listItemOf(record: GoodRecord, values: GoodValues, sourceName: string, { priceList }: GoodForm) {
  const { costPrice, sellPrice, peerPrice, livePrice, shoppePrice, shopGoodNo, stockInDate } = record
  const changed = { sellPrice, costPrice, peerPrice, livePrice, shoppePrice, showCode: shopGoodNo, stockInDate }
  return {
    name: record.name,
    imgUrl: record.imgUrlList.find(({ type }) => type === 1)?.url ?? '',
    source: sourceName,
    provider: values.productProvider?.name.replace(/\((\d{4}|\*{3})\)$/, '') ?? '',
    wareHouse: values.wareHouseId!.name,
    ...Object.fromEntries(Object.entries(changed).filter(([, value]) => value)),
    ...(record.priceList && {
      priceList: priceList.map(({ id, groupName }) => ({ key: groupName, value: values.priceList[id] ?? '' })),
    }),
  }
}
