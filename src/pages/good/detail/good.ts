import { computed, reactive, shallowRef, watch } from 'vue'
import { type LoadState, joinAnswers, joinRecords, useRecord } from '@/hooks/record'
import { dispatchRefreshEvent, useRefreshEvent } from '@/hooks/refresh-event'
import { type GoodListItem, type ShownGood, isWhole } from '@/models/good/list'
import { type PriceKey, priceNames, withPriceMarks } from '@/models/good/price'
import type { WholeGood } from '@/models/good/product-param'
import { type PriceInfo, type ProductDetails, withLists } from '@/models/good/record'
import { goodService } from '@/services/good'

/** The query for an item; `richScan` 1: the code on its label was scanned. */
export interface GoodQuestion {
  id: string
  richScan?: 1
}

/** The part of an item's details that its row in a list has. */
const detailsFrom = (row: GoodListItem): ProductDetails => ({
  ...row,
  productId: row.id,
  whName: row.wareHouse,
  imgUrlList: row.imgUrl ? [{ url: row.imgUrl, type: 1 }] : [],
  priceInfo: row,
  identifyCount: row.identifyCount ?? 0,
  settlemenStauts: 2,
  is_xy: 2,
  editStatus: false,
})

const marks = [
  'status',
  'productCount',
  'lockStatus',
  'checkStatus',
  'isBooked',
  'isMatched',
  'identifyStatus',
  'maintainStatus',
] as const
const prices = Object.keys(priceNames) as PriceKey[]
/** The part of a list's row that the item's details have. */
const rowFrom = ({ name, shopName = '', whName, priceInfo, ...details }: ProductDetails) => ({
  name,
  shopName,
  wareHouse: whName,
  ...(Object.fromEntries(marks.map((key) => [key, details[key]])) as Pick<ProductDetails, (typeof marks)[number]>),
  ...(Object.fromEntries(prices.map((key) => [key, priceInfo[key]])) as Pick<PriceInfo, PriceKey>),
})
const isOutdated = (row: Partial<ShownGood>, item: ReturnType<typeof rowFrom>) =>
  (['name', 'wareHouse', ...marks] as const).some((key) => key in row && row[key] !== item[key]) ||
  prices.some((key) => key in row && (Number(row[key]) || 0) !== (Number(item[key]) || 0))

/**
 * The item of the page, its total cost and the settings of its prices. Each is loaded separately, and again when the
 * item has changed. The list's row is shown until the item has loaded.
 */
export function useGood(question: GoodQuestion, row?: ShownGood) {
  const { id } = question

  /** Loads the details and the form's values of an item together. Actions need both, and from the same moment. */
  const load = () =>
    joinAnswers(
      [goodService.getGoodBaseDetail(question), goodService.getGoodDetail(question)],
      (details, base): WholeGood => {
        const complete = withLists(base)
        const { priceInfo } = details
        return {
          id,
          // An item that was never sold has no deal price; 0 says so, since a missing price counts as still loading.
          details: { ...details, priceInfo: { ...priceInfo, dealPrice: priceInfo.dealPrice ?? 0 } },
          base: { ...complete, tagList: complete.tagList.toReversed() },
        }
      },
    )
  const whole = useRecord(load, { refreshOn: ['goodPage'] })
  const { record: good, gone } = whole
  /** The item as lists show it, as far as this page knows. */
  let listed: Partial<ShownGood> | undefined = row
  useRefreshEvent('good', (change) => {
    if (change?.type !== 'update-good')
      listed = undefined // the lists load again
    else if (listed && change.detail.id === id) listed = { ...listed, ...change.detail.item }
  })
  // A colleague may have changed the item since then, also while its page was open, or moved it along with its arrival.
  watch(good, (loaded) => {
    const item = rowFrom(loaded!.details)
    if (listed && isOutdated(listed, item))
      dispatchRefreshEvent('good', { type: 'update-good', detail: { id, item, more: true } })
    listed = item
  })
  watch(gone, (isGone) => isGone && row && dispatchRefreshEvent('good', { type: 'remove', detail: { id } }))

  const preview = shallowRef<ProductDetails>()
  if (isWhole(row)) setTimeout(() => (preview.value = detailsFrom(row)), 250) // most answers come sooner
  const details = computed(() => good.value?.details ?? preview.value)
  const stateWithPreview: Partial<Record<LoadState, LoadState>> = { loading: 'renewing', failed: 'outdated' }
  const state = computed(() => (preview.value && stateWithPreview[whole.state.value]) || whole.state.value)

  /** Shows prices that were just saved, before the item has loaded again. */
  function takePrices(change: Parameters<typeof withPriceMarks>[1]) {
    if (!good.value) return
    const { details } = good.value
    const priceInfo = { ...details.priceInfo, ...withPriceMarks(details.priceInfo, change) }
    good.value = { ...good.value, details: { ...details, priceInfo } }
  }
  useRefreshEvent('goodPage', (change) => {
    if (change?.type === 'update-good' && change.detail.id === id) takePrices({ ...change.detail.item })
  })

  const settings = useRecord(goodService.getGoodConfigs)
  const cost = useRecord(() => goodService.getGoodOtherCostSummary(question), { refreshOn: ['goodPage'] })

  return {
    good,
    details,
    state,
    gone,
    retry: joinRecords(whole, settings, cost).reload,
    settings: reactive(settings),
    cost: reactive(cost),
  }
}
