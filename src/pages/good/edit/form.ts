import { type InjectionKey, computed, inject, provide, reactive, ref, useTemplateRef } from 'vue'
import { afterPaint } from '@/hooks/after-paint'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { currentEmployee } from '@/hooks/seller-shops'
import type { PriceKey } from '@/models/good/price'
import { type AnsweredForm, clockCategoryId, withGroups } from '@/models/good/record'
import { InstoreType, isCostPaid, isInTransit, isLocked, isSettled } from '@/models/good/states'
import { isHidden } from '@/models/rights'
import { getDicName } from '@/models/source-item'
import { b2bService } from '@/services/b2b'
import { goodService } from '@/services/good'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import { getSourceParentId } from '@/utils/dictionary'
import { isSame } from '@/utils/merge'
import { rowsOf } from './rows'
import { type GoodValues, blankValues, newValues, valuesOf } from './values'

/** Until the merchant's own fields have come, the usual rows show. */
const usualFields: AnsweredForm = { shopGoodNoStatus: 1, priceTypeStatus: 1 }

/** Where pictures are uploaded. */
interface PictureRows {
  /** Adds a local file that nobody else needs. */
  add: (path: string) => void
  /** Whether all that were chosen are there. If not, the user reads why. */
  areReady: () => boolean
  showBanner: () => void
}

interface StockFormOptions {
  /** The item to edit. */
  id?: string
  /** The item that a new one is a copy of. */
  copyId?: string
  /** 1 the goods have arrived, 2 they are on their way. */
  type?: number
  /** The page below waits for the new item. */
  awaited: boolean
}

/** The record that is edited or copied. Its values fill the rows. */
function useLoadedGood(values: GoodValues, id?: string, copyId?: string) {
  /** When the record was asked for: a change that somebody makes later counts as unknown here. */
  const opened = ref(0)
  /** What was noted with the last change of each price. */
  const remarks = ref<Partial<Record<PriceKey, string>>>({})
  let askedAt = 0
  function load() {
    askedAt = Date.now()
    return goodService.getGoodEditDetail({ id: (id || copyId)! })
  }
  const {
    record: loaded,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id || copyId ? load : undefined,
    isTemplate: !id,
    read: (record): GoodValues => ({ ...blankValues(), ...valuesOf(record, { hidden: id ? undefined : '' }) }),
    filled: () => void (opened.value = askedAt),
  })

  /** Only the edited one: a copy is neither locked nor paid. */
  const good = computed(() => (id ? loaded.value : undefined))
  const locked = computed(() => !!good.value && isLocked(good.value))
  const paid = computed(() => !!good.value && isCostPaid(good.value))
  const settled = computed(() => !!good.value && isSettled(good.value))
  /** Source, provider and cost stay as they are. */
  const frozen = computed(() => locked.value || paid.value || settled.value)
  /** Undoes what the user has changed of that, where a colleague was faster. Says whether there was any. */
  function takeBackFrozen() {
    if (!frozen.value) return false
    const keys = [
      'productSource',
      'productProvider',
      'costPrice',
      ...(locked.value ? ['buyerId' as const] : []),
    ] as const
    const stored = { ...blankValues(), ...valuesOf(good.value!) }
    const changed = keys.filter((key) => !isSame(values[key], stored[key]))
    for (const key of changed) Object.assign(values, { [key]: stored[key] })
    return changed.length > 0
  }
  return { loading, useSaving, loaded, good, opened, remarks, locked, paid, settled, frozen, takeBackFrozen }
}

/** Whether the shop takes part in the marketplace. Its setting also says whether new items go there. */
function useMarketplace(values: GoodValues, isNew: () => boolean) {
  const trades = ref(true)
  async function loadSetting() {
    const { code, data } = await b2bService.getB2BSetting()
    if (code !== 200 || !data) return
    trades.value = data.syncInformation !== 2
    if (isNew() && data.defaultUpload !== 1) values.isB2BSync = false
  }
  afterPaint(() => loadSetting().catch(console.error))
  return trades
}

function createStockForm({ id, copyId, type, awaited }: StockFormOptions) {
  const editing = !!id
  const copying = !editing && !!copyId
  const { hasPermission } = useUserStore()
  const app = useAppStore()

  const values = reactive(newValues(currentEmployee() ?? null))
  const { loading, ...record } = useLoadedGood(values, id, copyId)
  const { loaded, good } = record
  const trades = useMarketplace(values, () => !loaded.value)
  /** What the merchant has set up. Without it nothing can be saved. */
  const configured = useRecord(goodService.getGoodConfigsInEdit, { initial: usualFields })
  const fields = computed(() => withGroups(configured.record.value!))

  /** 1 the goods have arrived, 2 they are on their way. */
  const kind = computed<1 | 2>(() => ((loaded.value && isInTransit(loaded.value)) || type === 2 ? 2 : 1))
  /** Where the tree doesn't tell, an unchanged category stays where it was. */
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
    kind,
    values,
    fields,
    parentCategoryId,
    pictures: useTemplateRef<PictureRows>('pictures'),
    title: computed(() => (editing ? '商品编辑' : copying ? '复制新建' : getDicName(InstoreType, kind.value))),
    /** Whether all that the form needs is here, and a retry for what isn't. */
    needed: joinRecords(loading, configured),
    rows: computed(() =>
      rowsOf({
        editing,
        inTransit: kind.value === 2,
        status: good.value?.status,
        costHidden: isHidden(good.value?.costPrice),
        productCount: values.productCount,
        config: fields.value,
        trades: trades.value,
        may: hasPermission,
      }),
    ),
    /** While the provider's account is asked for, the item waits for it. */
    account: { coming: Promise.resolve() },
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
/** The form that a row stands in. */
export const useStockForm = () => inject(key)!
