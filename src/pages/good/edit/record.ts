import { flag } from '@/models/flag'
import { type PriceKey, priceNames } from '@/models/good/price'
import type { GoodForm, GoodRecord, KeyedValue, LoadedGood } from '@/models/good/record'
import { isHidden } from '@/models/rights'
import type { Rows } from './rows'
import { type GoodValues, entriesOf } from './values'

interface Circumstances {
  rows: Rows
  config: GoodForm
  parentCategoryId: string | 0
  /** The stock-in button of a new item. */
  status?: 1 | 2 | 3
  /** The record that is edited, as it was loaded, and when that was. */
  edited?: { good: LoadedGood; updateTime: number; remarks: Partial<Record<PriceKey, string>> }
}

/** A list with one hidden value would lose it, too. */
const hidesSome = (value: unknown): boolean =>
  isHidden(value) || (Array.isArray(value) && value.some((entry) => hidesSome(entry?.value)))
/** What the user may not see has come as "***" and never goes back. */
const withoutHidden = (record: GoodRecord, loaded?: LoadedGood) =>
  Object.fromEntries(
    Object.entries(record).filter(([key, value]) => !hidesSome(value) || !hidesSome(loaded?.[key as keyof LoadedGood])),
  ) as unknown as GoodRecord
const ids = (chosen: { id: string }[]) => chosen.map(({ id }) => id)
/** Why prices have changed, as the server names it: that of `costPrice` is `costMemo`. */
const memosOf = (remarks: Partial<Record<PriceKey, string>>) =>
  Object.fromEntries(
    (Object.keys(priceNames) as PriceKey[]).map((key) => [key.replace('Price', 'Memo'), remarks[key] ?? '']),
  )

/** What is sent of a form. An edited record keeps what has no row here, and loses what its rows no longer hold. */
export function recordOf(
  values: GoodValues,
  { rows, config, parentCategoryId, status, edited }: Circumstances,
): GoodRecord {
  const price = (key: PriceKey) => (rows[key] ? values[key] : undefined)
  /** A new item has values of the groups that are set up now, an edited one keeps those of old groups, too. */
  const keyed = <Value extends string | string[]>(
    held: Record<string, Value>,
    groups: { id: string }[],
  ): KeyedValue<Value>[] => entriesOf(held).filter(({ key }) => edited || groups.some(({ id }) => id === key))
  const chosen = (list: { id: string }[]) => (edited || list.length ? ids(list) : undefined)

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
    priceList: keyed(values.priceList, config.priceList),
    payAccount: values.payAccount,
    choosable: keyed(values.choosable, config.list),
    clockList: keyed(values.clockList, Object.values(config.clockList).flat()),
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

/** What lists show of the item, so that they change its row without asking. */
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
