import { type InjectionKey, computed, inject, provide, reactive, ref, useTemplateRef } from 'vue'
import { afterPaint } from '@/hooks/after-paint'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import type { PriceKey } from '@/models/good/price'
import { type AnsweredForm, type LoadedGood, NewConditionId, clockCategoryId, withGroups } from '@/models/good/record'
import {
  InstoreType,
  isCostFixed,
  isCostPaid,
  isInTransit,
  isLocked,
  isOffShelf,
  isSettled,
} from '@/models/good/states'
import { isHidden } from '@/models/hidden'
import { accountAfterMerge } from '@/models/payee'
import { getDicName, isSameId } from '@/models/source-item'
import { b2bService } from '@/services/b2b'
import { goodService } from '@/services/good'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import { getSourceParentId } from '@/utils/dictionary'
import { quietly } from '@/utils/request/request'
import { rowsOf } from './rows'
import { type GoodValues, blankValues, newValues, valuesOf } from './values'

/** The usual rows are shown until the merchant's settings have loaded. */
const usualFields: AnsweredForm = { shopGoodNoStatus: 1, priceTypeStatus: 1 }

/** The functions of `picture-rows.vue`. */
interface PictureRows {
  /** Puts the picture of a style, if it has one, in place of the former style's. Its file is deleted after use. */
  setStyleCard: (path?: string) => void
  /** Whether all chosen pictures are uploaded. If not, the user is told why. */
  areReady: () => boolean
  showBanner: () => void
}

interface StockFormOptions {
  /** The item to edit. */
  id?: string
  /** The item to copy for a new one. */
  copyId?: string
  /** 1: the goods have arrived, 2: they are in transit. */
  type?: number
  /** Whether the page below waits for the new item. */
  awaited: boolean
}

/**
 * What a copy doesn't take over: when the copied item came in, its appraisal and maintenance, which the form for a new
 * item doesn't show, and how many used pieces its record stands for, because these come into stock one by one.
 */
function valuesOfCopy(copied: LoadedGood): Partial<GoodValues> {
  const { arrivalDate, stockInDate, identifierIds, maintainerIds, maintainStatus, productCount } = newValues(null)
  return {
    arrivalDate,
    stockInDate,
    identifierIds,
    maintainerIds,
    maintainStatus,
    ...(!isSameId(copied.productNewOrOld?.id, NewConditionId) && { productCount }),
  }
}

/**
 * What can't be changed about an item that was locked, paid or settled with its owner, and the place to which a sold one
 * returns.
 */
function frozenValues(good: LoadedGood, values: GoodValues): Partial<GoodValues> {
  const stored = { ...blankValues(), ...valuesOf(good) }
  const { productSource, productProvider, costPrice, buyerId, payAccount, wareHouseId } = stored
  const place = isOffShelf(good) && { wareHouseId }
  if (!isCostFixed(good)) return { ...place }
  const isOtherProvider = productProvider?.id !== values.productProvider?.id
  return {
    ...place,
    productSource,
    productProvider,
    costPrice,
    ...(isLocked(good) && { buyerId }),
    // The account of another provider would get the money.
    ...((isOtherProvider || isCostPaid(good)) && { payAccount }),
  }
}

const paymentIn = ({ productProvider, payAccount }: GoodValues) => ({ payee: productProvider, account: payAccount })

/** Loads the item that is edited or copied, and fills the form with it. */
function useLoadedGood(values: GoodValues, id?: string, copyId?: string) {
  /** When the shown record was requested. The server compares this time with that of the last change. */
  const requestedAt = ref(0)
  /** The remarks for the last change of each price. */
  const remarks = ref<Partial<Record<PriceKey, string>>>({})
  let latestRequest = 0
  function load() {
    latestRequest = Date.now()
    return goodService.getGoodEditDetail({ id: (id || copyId)! })
  }
  const {
    record: loaded,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id || copyId ? load : undefined,
    isTemplate: !id,
    read: (record): GoodValues => ({
      ...blankValues(),
      ...valuesOf(record, { hidden: id ? undefined : '' }),
      ...(!id && valuesOfCopy(record)),
    }),
    settled: frozenValues,
    filled(record, own) {
      requestedAt.value = latestRequest
      if (own) {
        const stored = { ...blankValues(), ...valuesOf(record) }
        values.payAccount = accountAfterMerge(paymentIn(values), paymentIn(own), paymentIn(stored))
      }
      if (frozen.value) delete remarks.value.costPrice // of a change that was undone
    },
  })

  /** The edited item; undefined for a copy, which is neither locked nor paid. */
  const good = computed(() => (id ? loaded.value : undefined))
  const locked = computed(() => !!good.value && isLocked(good.value))
  const paid = computed(() => !!good.value && isCostPaid(good.value))
  const settled = computed(() => !!good.value && isSettled(good.value))
  /** Whether the source, the provider and the cost can't be changed. */
  const frozen = computed(() => !!good.value && isCostFixed(good.value))
  return { loading, useSaving, loaded, good, requestedAt, remarks, locked, paid, settled, frozen }
}

/** Whether the shop takes part in the marketplace. The same setting decides whether new items are offered there. */
function useMarketplace(values: GoodValues, isNew: () => boolean) {
  const isOnMarketplace = ref(true)
  let isKnown = false
  async function loadSetting() {
    const answer = await quietly(b2bService.getB2BSetting).catch(console.error)
    if (isKnown || !answer) return
    isKnown = true // also if the shop has no setting, or the user may not see it
    if (answer.code !== 200 || !answer.data) return
    isOnMarketplace.value = answer.data.syncInformation !== 2
    if (isNew() && answer.data.defaultUpload !== 1) values.isB2BSync = false
  }
  afterPaint(loadSetting)
  return {
    isOnMarketplace,
    /** Saving asks again if no answer has come: all peers would see an item that the shop keeps to itself. */
    needMarketSetting: async () => isKnown || loadSetting(),
  }
}

function createStockForm({ id, copyId, type, awaited }: StockFormOptions) {
  const editing = !!id
  const copying = !editing && !!copyId
  const { hasPermission } = useUserStore()
  const app = useAppStore()

  const values = reactive(newValues(currentEmployee() ?? null))
  const { loading, ...record } = useLoadedGood(values, id, copyId)
  const { loaded, good } = record
  const { isOnMarketplace, needMarketSetting } = useMarketplace(values, () => !loaded.value)
  /** The merchant's settings for the form, which can't be saved without them. */
  const settings = useRecord(goodService.getGoodConfigsInEdit, { initial: usualFields })
  const fields = computed(() => withGroups(settings.record.value!))

  /** 1: the goods have arrived, 2: they are in transit. */
  const stockInType = computed<1 | 2>(() => ((loaded.value && isInTransit(loaded.value)) || type === 2 ? 2 : 1))
  /** The parent of the chosen category. If the tree lacks it, an unchanged category keeps the parent that was saved. */
  const parentCategoryId = computed(() => {
    const parent = getSourceParentId(app.getCategory, values.productCategoryId ?? '')
    if (parent !== undefined) return String(parent)
    return (values.productCategoryId === loaded.value?.productCategory?.id && loaded.value?.parentCategoryId) || 0
  })

  return {
    ...record,
    editing,
    copying,
    awaited,
    stockInType,
    values,
    fields,
    parentCategoryId,
    pictures: useTemplateRef<PictureRows>('pictures'),
    title: computed(() => (editing ? '商品编辑' : copying ? '复制新建' : getDicName(InstoreType, stockInType.value))),
    /** What has to be loaded before the form can be saved, with a function that tries again. */
    records: joinRecords(loading, settings),
    rows: computed(() =>
      rowsOf({
        editing,
        inTransit: stockInType.value === 2,
        status: good.value?.status,
        costHidden: isHidden(good.value?.costPrice),
        productCount: values.productCount,
        config: fields.value,
        isOnMarketplace: isOnMarketplace.value,
        may: hasPermission,
      }),
    ),
    /** The request for the provider's account, and what it has filled in: nothing, if none came. Saving waits for it. */
    payAccountRequest: { done: Promise.resolve(), filled: undefined as string | undefined },
    /** What is being recognised in the name. It may fill required rows, so they are checked afterwards. */
    recognition: { done: Promise.resolve() },
    needMarketSetting,
    isWatch: computed(() => parentCategoryId.value === clockCategoryId),
  }
}
export type StockForm = ReturnType<typeof createStockForm>

const key: InjectionKey<StockForm> = Symbol('stock form')
export function provideStockForm(options: StockFormOptions) {
  const form = createStockForm(options)
  provide(key, form)
  return form
}
/** The form that this component belongs to. */
export const useStockForm = () => inject(key)!
