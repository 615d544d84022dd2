/*
 * Serves the record of a single good: its form, details, costs and logs, the settings of the form,
 * and the operations that add, edit, reprice or delete it. Reading goes through functions that
 * replace ids by names and hide the prices and tags the user may not see. Writing checks first and
 * changes afterwards, so that a refusal leaves nothing half done. Edits drop fields that the user
 * can't see or that are fixed, compare the rest with the stored good, and log only real
 * differences. Prices, tags, sharing and the warehouse each have their own store function and must
 * not be simply assigned.
 */
import Big from 'big.js'
import { channels } from '@/models/good/channels'
import { GoodPriceType, priceNames, type PriceKey } from '@/models/good/price'
import type {
  AnsweredBase,
  BoundSku,
  ComprehensiveCost,
  GoodRecord,
  LoadedGood,
  Price,
  ProductDetails,
} from '@/models/good/record'
import { GoodType, isInTransit } from '@/models/good/states'
import { HIDDEN, isHidden } from '@/models/hidden'
import { isInUse } from '@/models/in-use'
import { brands } from '../../constants/brands.ts'
import { categories, materials, optionName, parentOf } from '../../constants/dictionaries.ts'
import { type Context, refuse } from '../../store/context.ts'
import { allAttributes, chosenAttributes, inWords, watchAttributes } from '../../store/good-form.ts'
import { trend } from '../../store/good-search.ts'
import {
  noteOperation,
  type Good,
  type GoodValues,
  goodsOf,
  inStock,
  isOnMarketplace,
  isPaidFor,
  marksOf,
  notePrice,
  offerToPeers,
  setTags,
  moveToRecycleBin,
  reprice,
  sharesGoods,
  stockIn,
} from '../../store/goods.ts'
import { refundState } from '../../store/money.ts'
import { soldItems } from '../../store/orders.ts'
import { addRecord, inLog } from '../../store/records.ts'
import {
  changesGood,
  check,
  findGood,
  need,
  pricesFor,
  valueOrHidden,
  seesCost,
  seesPrice,
  seesTag,
  withHiddenTags,
} from '../../store/rights.ts'
import { isSettled } from '../../store/settlements.ts'
import { tagOf } from '../../store/tags.ts'
import { relocate } from '../../store/transfers.ts'
import { checkMovable, checkPlace, checkUnused } from '../../store/whereabouts.ts'
import { brandOf, providerOf, shopOf, sourceOf, warehouseOf } from '../embedded.ts'
import type { Operations } from '../operations.ts'
import { saleEvent } from '../order.ts'

/** Whether an item was entered from this draft, and not another one before it: they share a picture or the name. */
const isFromDraft = ({ name, imgUrlList = [] }: GoodRecord, draft = '') =>
  [name, ...imgUrlList.map(({ url }) => url)].some((text) => text && draft.includes(JSON.stringify(text)))

/** An item that the user may change. */
function changeableGood(context: Context, id: string) {
  // Finding comes first: an id that can't be found is handled by findGood before the right to
  // change it is checked.
  const good = findGood(context, id)
  check(changesGood(context)(good))
  return good
}
/** Refuses a provider whom a colleague has deleted while the form was open: nobody could pay him or send the item back. */
const checkProvider = ({ merchant }: Context, id?: string) =>
  void (
    !id ||
    merchant.customers.some(({ customerId }) => customerId === id) ||
    refuse('所选商品来源方已被删除，请重新选择')
  )
/**
 * Also sets the order in which several new prices of one edit are written and logged.
 */
const priceKeys = Object.keys(priceNames) as PriceKey[]

// The functions below find the names for ids.
const findEmployees = ({ merchant }: Context, ids: string[]) =>
  ids.flatMap((id) => {
    const user = merchant.employees.find(({ userId }) => userId === id)
    // The empty array makes flatMap skip ids without an employee, so the answer can be shorter
    // than the list of ids.
    return user ? { id, name: user.userName } : []
  })
/**
 * The result follows the order of the dictionary, not that of the ids, and unknown ids are
 * dropped.
 */
const materialsOf = (ids: string[]) =>
  materials
    .filter(({ materialId }) => ids.includes(materialId))
    .map(({ materialId, name }) => ({ id: materialId, name }))
const findEntries = ({ merchant }: Context, name: 'accessories' | 'goodTags', ids: string[]) =>
  merchant.entries[name].filter(({ id }) => ids.includes(id)).map(({ id, name }) => ({ id, name }))
/**
 * A sku without an id counts as not bound and is answered as undefined.
 */
const withId = (sku: BoundSku) => (sku.id ? sku : undefined)

const visiblePrices = (context: Context, good: Good): Record<PriceKey, Price> => pricesFor(context)(good)
const kindsOf = ({ merchant }: Context) => merchant.goodForm.prices

/** The values of an item without its costs, documents and history, which have operations of their own. */
const valuesOf = ({ priceChanges, otherCosts, operations, events, documents, arrival, payment, ...values }: Good) =>
  values
/**
 * The order of the spreads protects the prices: valuesOf still contains the real ones, and
 * visiblePrices must come after it to replace them. The account to be paid is withheld together
 * with the cost.
 */
const toLoadedGood = (context: Context, good: Good): LoadedGood => ({
  ...valuesOf(good),
  ...visiblePrices(context, good),
  payAccount: seesCost(context)(good) ? good.payAccount : undefined,
  brand: brandOf(good.brandId),
  productCategory: { id: good.productCategoryId },
  productNewOrOld: { id: good.productNewOrOld },
  productSource: { id: good.productSource, ...sourceOf(context, good) },
  productProvider: providerOf(context, good),
  wareHouse: warehouseOf(context, good.wareHouseId),
  buyer: findEmployees(context, [good.buyerId])[0]!,
  identifier: findEmployees(context, good.identifierIds),
  maintainer: findEmployees(context, good.maintainerIds),
  size: good.size ? { id: good.size } : undefined,
  material: materialsOf(good.material),
  tagList: findEntries(context, 'goodTags', good.tagList.filter(seesTag(context))),
  annexList: findEntries(context, 'accessories', good.annexList),
  priceList: good.priceList.map(({ key, value }) => ({
    key,
    value: valueOrHidden(context, 'products_manage_otherprice', value),
  })),
  stockInDate: good.stockInDate.slice(0, 10),
  productCount: String(inStock(good)),
  lockStatus: good.locked ? 1 : 2,
  costPaymentStatus: isPaidFor(good) ? 2 : 1,
  settlemenStauts: isSettled(context.merchant, good) ? 1 : 2,
})

function priceTrends(context: Context, good: Good) {
  const sees = seesPrice(context)
  // Trends of prices the user may not see are left out, not answered as hidden.
  return Object.fromEntries(priceKeys.filter((key) => sees(good, key)).map((key) => [`${key}Up`, trend(good, key)]))
}

function toDetails(context: Context, good: Good): ProductDetails {
  // Takes the last matching sale in the list, so a good that was sold more than once shows that
  // one. Without a sale, both prices below start from 0.
  const sale = soldItems(context.merchant).findLast((one) => one.good === good)
  // Divides the revenue of the line by its pieces: 100 for 3 pieces gives "33.33".
  const earned = sale ? Big(sale.revenue).div(sale.line.count).round(2).toFixed() : 0
  // Each channel the good is offered on gets two fields: its price field, filled with the visible
  // selling price, and its own key, filled with the good's id.
  return {
    productId: good.id,
    name: good.name,
    showCode: good.showCode,
    productCount: inStock(good),
    imgUrlList: good.imgUrlList,
    whName: warehouseOf(context, good.wareHouseId).name,
    shopName: shopOf(context, good.shopId).name,
    priceInfo: {
      ...visiblePrices(context, good),
      sellShowPrice: visiblePrices(context, good).sellPrice,
      // For one piece, like all other prices.
      dealPrice: valueOrHidden(context, 'business_order_deal', sale?.line.dealPrice ?? 0),
      salePrice: valueOrHidden(context, 'business_order_deal', earned),
      ...priceTrends(context, good),
      ...Object.fromEntries(good.offeredOn.map((key) => [channels[key].price, visiblePrices(context, good).sellPrice])),
    },
    priceList: good.priceList.map(({ key, value }) => ({
      key: kindsOf(context).find(({ id }) => id === key)?.groupName ?? '',
      value: valueOrHidden(context, 'products_manage_otherprice', value),
    })),
    ...marksOf(good),
    ...Object.fromEntries(good.offeredOn.map((key) => [key, good.id])), // the channels call it the same
    settlemenStauts: isSettled(context.merchant, good) ? 1 : 2,
    identifyCount: good.identifyCount,
    qualityId: good.quality?.id,
    qualityRemark: good.quality?.remark,
    b2BStatus: isOnMarketplace(good) ? 1 : 2,
    editStatus: changesGood(context)(good),
    logisticsId: isInTransit(good) ? good.documents.parcel?.id : undefined,
  }
}

function toBase(context: Context, good: Good): AnsweredBase {
  // Reuses the loaded form, so the tags are already reduced to those the user may see.
  const form = toLoadedGood(context, good)
  const category = parentOf(good.productCategoryId)
  // Unlike the form, this answers stockInDate in full. The overview skips empty parts: without a
  // color it is just the name and the dimension.
  return {
    showCode: good.showCode,
    source: form.productSource,
    provider: form.productProvider,
    buyer: form.buyer,
    identifierList: form.identifier,
    maintainerList: form.maintainer,
    brand: form.brand,
    category: category?.option!.find(({ id }) => id === good.productCategoryId) as AnsweredBase['category'],
    parentCategory: category as AnsweredBase['parentCategory'],
    newOrOld: { id: good.productNewOrOld, name: optionName('ProductNewOrOld', good.productNewOrOld) },
    sku: withId(good.sku),
    productType: GoodType.find(({ id }) => id === good.productType)?.name,
    size: good.size ? { name: optionName('ProductSize', good.size) } : undefined,
    dimension: good.dimension,
    material: form.material,
    materialDescription: good.materialDescription,
    color: good.color,
    memo: good.memo,
    choosable: inWords(good.choosable),
    clockList: inWords(good.clockList),
    annexTag: form.annexList,
    tagList: form.tagList,
    arrivalDate: good.arrivalDate,
    stockInDate: good.stockInDate,
    onSaleDate: good.onSaleDate,
    offSaleDate: good.offSaleDate,
    imgUrlList: good.imgUrlList,
    showimgUrlList: good.showimgUrlList,
    isExternalShow: good.isExternalShow,
    marketDescription: good.articleContent,
    overview: [good.name, good.color, good.dimension].filter(Boolean).join(' '),
  }
}

function totalCosts(context: Context, good: Good): ComprehensiveCost {
  const { costPrice } = visiblePrices(context, good)
  // A hidden cost price hides the other costs as well and empties their list, because the total
  // and the single amounts would otherwise give away part of the cost.
  if (isHidden(costPrice))
    return { productCost: HIDDEN, otherCost: HIDDEN, comprehensiveCost: HIDDEN, otherCostData: [] }
  const other = good.otherCosts.reduce((sum, { amount }) => sum.plus(amount), Big(0))
  // A cost price of 1000 with other costs of 50 and 12.5 gives otherCost "62.5" and
  // comprehensiveCost "1062.5". An empty cost price counts as 0.
  return {
    productCost: costPrice,
    otherCost: other.toFixed(),
    comprehensiveCost: other.plus(costPrice || 0).toFixed(),
    otherCostData: good.otherCosts.map(({ id, name, type, payment, amount }) => ({
      id,
      name,
      type,
      payStatus: refundState(payment),
      amount,
    })),
  }
}

/** The values to change. Missing ones, and an unchanged source, are left out. */
function toGoodValues({
  id,
  updateTime,
  status,
  productCount,
  costMemo,
  sellMemo,
  peerMemo,
  liveMemo,
  shoppeMemo,
  ...values
}: GoodRecord): Partial<GoodValues> {
  // Only undefined and null count as missing. An empty text, an empty list or 0 stays and
  // overwrites the stored value, which is how a field gets cleared.
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined && value !== null))
}
/** Whether the cost can't be changed: the item is locked, or its provider was paid for it, or is about to be. */
const isCostFixed = ({ merchant }: Context, good: Good) => good.locked || isPaidFor(good) || isSettled(merchant, good)
/** The values that are fixed together with the cost. */
const fixedValues = ['productSource', 'productProvider', 'costPrice'] as const
/**
 * Names for the operation log. Changed fields without an entry are not named there; if no changed
 * field has one, the log uses a general word.
 */
const labels: Partial<Record<keyof GoodValues, string>> = {
  name: '商品名称',
  brandId: '品牌',
  productCategoryId: '品类',
  productNewOrOld: '成色',
  productSource: '商品来源',
  productProvider: '商品来源方',
  shopGoodNo: '店铺货编',
  buyerId: '买手',
  tagList: '标签',
  annexList: '附件',
  imgUrlList: '商品图片',
  showimgUrlList: '对外展示图',
  memo: '备注',
  articleContent: '朋友圈文案',
}

/** The remark that was entered with a new price. */
const memoOf = (key: PriceKey) => key.replace('Price', 'Memo') as `${'cost' | 'sell' | 'peer' | 'live' | 'shoppe'}Memo`
/** Adds a new price to the item's history, with its remark, and to the operation log. */
function noteNewPrice(
  context: Context,
  good: Good,
  key: PriceKey | 'otherPrice',
  name: string,
  from: string | undefined,
  to: string,
  remark = '',
) {
  notePrice(context, good, { key, name, from, to })
  // A missing old price is written as 0, and the remark is added only if there is one: from
  // nothing to 50 with the remark x reads 由0改为50，备注：x after the name.
  const content = `${name}由${from || 0}改为${to}${remark && `，备注：${remark}`}`
  noteOperation(good, context, '修改价格', content, undefined, key)
}

/**
 * The order matters: checks and dropped fields first, then the comparison with the old values,
 * then the writing, and the move to another warehouse last. Comparing after the first write would
 * miss changes.
 */
function updateGood(context: Context, good: Good, record: GoodRecord) {
  // Refuses a form that was loaded before somebody else's latest change. The user's own later
  // change doesn't count as a conflict.
  if (record.updateTime! < good.changed.time && good.changed.userId !== context.user.userId)
    refuse('商品信息已被其他账号修改', 10001)
  const values = toGoodValues(record)
  const isMoved = !!values.wareHouseId && values.wareHouseId !== good.wareHouseId
  // Checks the move before anything is written, although it happens at the very end.
  if (isMoved) {
    checkPlace(context.merchant, values.wareHouseId)
    checkMovable(good)
  }
  const sees = seesPrice(context)
  // A form loaded by this user holds no real value for these prices, so saving it would overwrite
  // the stored ones.
  for (const key of priceKeys) if (!sees(good, key)) delete values[key]
  // Without sight of the cost the form has no account either, so the stored one is kept. If
  // another provider is chosen, the account from the form applies.
  if (!sees(good, 'costPrice') && [undefined, good.productProvider].includes(values.productProvider))
    delete values.payAccount
  if (!sees(good, 'otherPrice')) delete values.priceList
  // Called only to check each tag; the result isn't used.
  values.tagList?.forEach((id) => tagOf(context.merchant, id))
  // Runs before the comparison, so that tags the user can't see are neither removed nor reported
  // as a change.
  if (values.tagList) values.tagList = withHiddenTags(context, good, values.tagList)
  // Drops fixed values silently instead of refusing, so the other fields of the form can still be
  // saved.
  if (isCostFixed(context, good)) for (const key of fixedValues) delete values[key]
  // Comes after the fixed values are dropped. A missing provider passes the check, so a good with
  // a fixed cost can be saved even if its provider was deleted.
  if (values.productProvider !== good.productProvider) checkProvider(context, values.productProvider)
  if (good.locked) delete values.buyerId
  // If the stored value is "2024-05-01 10:30:00" and the form sends "2024-05-01", the day is
  // unchanged, and saving it would lose the time.
  if (values.stockInDate === good.stockInDate.slice(0, 10)) delete values.stockInDate // the form knows no time of day
  const isPrice = (key: keyof GoodValues): key is PriceKey => key in priceNames
  // Prices are compared as numbers, so "10" and "10.00" are no change. Other values are compared
  // as JSON, in which the order of a list counts. The warehouse is left out because it is moved
  // separately.
  const news = (Object.keys(values) as (keyof GoodValues)[]).filter((key) =>
    isPrice(key)
      ? Number(values[key]) !== Number(good[key])
      : key !== 'wareHouseId' && JSON.stringify(values[key]) !== JSON.stringify(good[key]),
  )
  for (const key of priceKeys) {
    const to = values[key]
    if (to === undefined) continue
    // Must run before reprice, as it reads the old price from the good.
    if (news.includes(key)) noteNewPrice(context, good, key, priceNames[key], good[key], to, record[memoOf(key)])
    reprice(good, key, to)
  }
  // Only logs the other prices; the list itself is stored by the assignment below, so the old
  // values are still readable here. Missing, empty and 0 count as equal, and kinds the merchant no
  // longer has are not logged.
  for (const { key, value: to } of values.priceList ?? []) {
    const kind = kindsOf(context).find(({ id }) => id === key)
    const from = good.priceList.find((one) => one.key === key)?.value
    if (kind && Number(from || 0) !== Number(to || 0))
      noteNewPrice(context, good, 'otherPrice', kind.groupName, from, to)
  }
  // Takes out the values that need their own functions. Without a value in the form, isB2BSync
  // defaults to the stored one and so changes nothing.
  const { tagList, isB2BSync = good.isB2BSync, wareHouseId, ...others } = values
  if (tagList) setTags(good, tagList, context.user)
  if (isB2BSync !== good.isB2BSync && sharesGoods(context.merchant)) offerToPeers(good, isB2BSync === 1)
  Object.assign(good, others)
  // Prices already have entries of their own, so the general entry doesn't mention them.
  const changed = news.filter((key) => !isPrice(key) && key !== 'priceList')
  if (changed.length)
    noteOperation(
      good,
      context,
      '编辑商品',
      `修改了${
        changed
          .map((key) => labels[key])
          .filter(Boolean)
          .join('、') || '商品信息'
      }`,
    )
  // Comes last, so the good already has its new values when it is moved.
  if (isMoved) relocate(context, good, wareHouseId!)
}

/** Checks a new price. The returned function sets it, after the checks of all others. */
function pricing(
  context: Context,
  { id, priceType, price, remark }: { id: string; priceType: number; price: string; remark: string },
) {
  const good = changeableGood(context, id)
  const key = priceKeys.find((one) => GoodPriceType[one] === priceType)
  // Types from 6 on stand for the merchant's own kinds by position: 6 is the first, 7 the second.
  // Lower types give a negative index and so no kind.
  const kind = kindsOf(context)[priceType - 6]
  if (!key && !kind) refuse('没有该价格类型')
  // All other prices share one right, while each standard price is checked by its own key.
  check(seesPrice(context)(good, key ?? 'otherPrice'))
  if (key === 'costPrice' && isCostFixed(context, good)) refuse('成本价不可修改')
  // Everything above has run by the time this is called. The old price is read only here, so if
  // one request sets the same price twice, the second entry starts from the first one's value.
  return () => {
    const before = key ? good[key] : good.priceList.find((one) => one.key === kind!.id)?.value
    if (key) reprice(good, key, price)
    else good.priceList = [...good.priceList.filter((one) => one.key !== kind!.id), { key: kind!.id, value: price }]
    noteNewPrice(context, good, key ?? 'otherPrice', key ? priceNames[key] : kind!.groupName, before, price, remark)
  }
}

/** Recognises brand, category, material and year in an item's name. */
function recognise({ articleContent }: { articleContent: string }) {
  const text = articleContent.toLowerCase()
  // Takes the first brand in the order of the list whose Chinese or English name occurs in the
  // text, regardless of case.
  const brand = brands.find(
    ({ nameCn, nameEn }) => text.includes(nameCn.toLowerCase()) || text.includes(nameEn.toLowerCase()),
  )
  // An exact category name wins. Only without one do the general words for bag and watch decide,
  // and bag is tried first.
  const category =
    categories.flatMap(({ option }) => option!).find(({ name }) => text.includes(name)) ??
    (/包|bag/.test(text) ? { id: '10001' } : /表|watch/.test(text) ? { id: '10025' } : undefined)
  const found = materials
    .filter(({ name }) => text.includes(name.toLowerCase()))
    .map(({ materialId, name }) => ({ id: materialId, name }))
  // The year must stand alone: "2019" is found, also before a Chinese character, but "20195" and
  // "a2019" are not. Of several years the first is taken.
  return {
    brand: brand && brandOf(brand.brandId),
    category: category && { id: String(category.id) },
    material: found,
    year: /\b(?:19|20)\d\d\b/.exec(text)?.[0],
  }
}

/** Sorts the history, because the sandbox's first entries weren't created in order. */
const latestFirst = <Entry extends { operateTime: string }>(entries: Entry[]) =>
  entries.toSorted((one, other) => other.operateTime.localeCompare(one.operateTime))

export const operations: Operations = {
  '/api/FormConfig/GetConfigInfo': (_, { merchant: { goodForm } }) => ({
    shopGoodNoStatus: goodForm.shopGoodNoStatus,
    priceTypeStatus: goodForm.priceTypeStatus,
    list: chosenAttributes(goodForm),
    clockList: watchAttributes,
    priceList: goodForm.prices.filter(({ checked }) => checked === 1),
  }),
  '/api/FormConfig/GetConfigListById': (_, { merchant: { goodForm } }) => ({
    shopGoodNoStatus: goodForm.shopGoodNoStatus,
    priceTypeStatus: goodForm.priceTypeStatus,
    list: allAttributes(goodForm),
    priceList: goodForm.prices,
  }),
  '/api/FormConfig/SaveConfigInfo': ({ shopGoodNoStatus, priceTypeStatus, list, priceList }, context) => {
    need(context, 'sysconfig_set')
    const { goodForm } = context.merchant
    // The merchant's kinds are kept and only their mark is set. A kind that is missing from the
    // request becomes unchecked.
    const prices = goodForm.prices.map((kind) => ({
      ...kind,
      checked: priceList.some(({ id, checked }) => id === kind.id && checked === 1) ? (1 as const) : (2 as const),
    }))
    // Only the ids are stored, so their order in this list is what remains of the sort numbers.
    Object.assign(goodForm, {
      shopGoodNoStatus,
      priceTypeStatus,
      prices,
      chosen: list.toSorted((one, other) => one.sort - other.sort).map(({ id }) => id),
    })
  },

  '/api/Product/GetAddProductInfo': (_, context) => {
    const last = context.user.lastStockIn
    // Without an earlier entry by this user there is nothing to suggest.
    if (!last) return null
    const { good, wareHouseId } = last
    // A warehouse that was closed or removed since is not suggested again; the provider and the
    // condition still are.
    const isOpen = context.merchant.warehouses.some((one) => one.warehouseId === wareHouseId && isInUse(one))
    return {
      wareHouse: isOpen ? warehouseOf(context, wareHouseId) : undefined,
      productProvider: providerOf(context, good),
      productNewOrOld: { id: good.productNewOrOld },
    }
  },
  '/api/Product/GetProductDraft': ({ status }, { user }) => user.drafts[status] ?? '',
  '/api/Product/AddProductDraft': ({ draft, status }, { user }) => void (user.drafts[status] = draft),
  '/api/Product/VerifyShopGoodNo': ({ shopGoodNo }, { merchant }) =>
    goodsOf(merchant).some((good) => good.shopGoodNo === shopGoodNo),
  '/api/Common/GetBrandOrCategoryInfo': recognise,

  '/api/Product/AddProductInfo': (record, context) => {
    need(context, 'products_add')
    // This and the following checks precede the first stockIn, so a refusal adds no item at all.
    toGoodValues(record).tagList?.forEach((id) => tagOf(context.merchant, id))
    checkPlace(context.merchant, record.wareHouseId)
    checkProvider(context, record.productProvider)
    if (Number(record.productCount) > 9999) refuse('商品数量过多') // each piece becomes an item
    // A count of "3" stocks in three items, each from a fresh copy of the values. An empty,
    // missing or zero count still adds one.
    const added = Array.from({ length: Number(record.productCount) || 1 }, () =>
      stockIn(context, toGoodValues(record), record.status!),
    )
    // The first item stands for all of them in the answer and in the suggestions for the next
    // entry.
    const [good] = added as [Good]
    context.user.lastStockIn = { good, wareHouseId: good.wareHouseId, added }
    const kind = isInTransit(record) ? 2 : 1
    // Goods in transit have a draft of their own, in slot 2. A draft of another item is kept, so
    // entering one good doesn't discard unfinished work on the next.
    if (isFromDraft(record, context.user.drafts[kind])) delete context.user.drafts[kind]
    return { id: good.id, showCode: good.showCode }
  },
  '/api/Product/SaveProductInfo': (record, context) => {
    updateGood(context, changeableGood(context, record.id!), record)
  },
  '/api/Product/SaveShowimgUrl': ({ id, type, showimgUrlList }, context) => {
    // Type 2 replaces the good's own pictures and needs the right to change the good. Otherwise
    // the display pictures are replaced, and an empty list also switches isExternalShow to 2.
    if (type === 1) need(context, 'products_manage_editimg')
    const good = type === 2 ? changeableGood(context, id) : findGood(context, id)
    Object.assign(
      good,
      type === 2 ? { imgUrlList: showimgUrlList } : { showimgUrlList, isExternalShow: showimgUrlList.length ? 1 : 2 },
    )
    noteOperation(good, context, '编辑商品', `修改了${type === 2 ? '商品图片' : '对外展示图'}`)
  },

  '/api/Product/GetProductInfo': ({ id }, context) => toLoadedGood(context, findGood(context, id)),
  '/api/Product/GetProductDetails': ({ id }, context) => toDetails(context, findGood(context, id)),
  '/api/Product/GetProductBase': ({ id }, context) => toBase(context, findGood(context, id)),
  '/api/Product/GetComprehensiveCost': ({ id }, context) => totalCosts(context, findGood(context, id)),
  '/api/Product/GetStatusRecord': ({ id }, context) => {
    need(context, 'products_manage_businessstatus')
    return latestFirst(findGood(context, id).events).map((event) => saleEvent(context, event))
  },
  '/api/Product/GetOperatingRecord': ({ id }, context) => {
    need(context, 'products_manage_operating_record')
    const [good, sees] = [findGood(context, id), seesPrice(context)]
    // An entry linked to a price the user may not see stays in the log, but its content is hidden.
    // The link itself is never sent.
    return latestFirst(good.operations).map(({ price, ...entry }) =>
      !price || sees(good, price) ? entry : { ...entry, content: HIDDEN },
    )
  },

  '/api/Product/SavePriceInfo': (changes, context) => {
    // The map runs the checks of all changes before the loop sets the first price, so one refusal
    // leaves every price as it was.
    for (const set of changes.map((change) => pricing(context, change))) set()
  },
  '/api/Product/DeleteProductInfo': ({ id }, context) => {
    need(context, 'products_manage_delete')
    const good = findGood(context, id)
    // Must precede the move, so that a good still in use is not put into the recycle bin.
    checkUnused(good)
    moveToRecycleBin(good)
    noteOperation(good, context, '删除商品', '商品已移入回收站')
    addRecord(context.merchant, 'deleteGood', context.user, inLog([good]))
  },
}
