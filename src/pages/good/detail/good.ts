import { computed, reactive, ref, shallowRef } from 'vue'
import { type LoadState, joinRecords, useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { GoodListItem } from '@/models/good/list'
import { withPriceMarks } from '@/models/good/price'
import type { WholeGood } from '@/models/good/product-param'
import { type GoodRefreshPayload, type ProductDetails, withLists } from '@/models/good/record'
import { goodService } from '@/services/good'
import type { ApiResponse } from '@/utils/request/types'

/** What the server is asked with; `richScan` 1: the code on the label was scanned. */
export interface GoodQuestion {
  id: string
  richScan?: 1
}

/** What a list's row tells of its item. */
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

/**
 * The item that the page shows, with its cost and the settings of its prices. Each loads by itself, and again when the
 * item has changed. The row that was tapped is shown until the item has come.
 */
export function useGood(question: GoodQuestion, row?: GoodListItem) {
  const { id } = question
  /** What the server says of an item that somebody has deleted. */
  const gone = ref('')

  /** Both views or none: an action needs both, and a form must not get a state of now with a source of before. */
  async function load(): Promise<ApiResponse<WholeGood>> {
    const [details, base] = await Promise.all([
      goodService.getGoodBaseDetail(question),
      goodService.getGoodDetail(question),
    ])
    const failed = [details, base].find(({ code, data }) => code !== 200 || !data)
    gone.value = /删除|不存在/.test(failed?.msg ?? '') ? failed!.msg : ''
    if (failed || !details.data || !base.data) return { ...(failed ?? details), data: null }
    const complete = withLists(base.data)
    const shown = { ...complete, tagList: complete.tagList.toReversed() }
    const { priceInfo } = details.data
    // What was never sold has no price of a sale; only what is still on its way is unknown.
    const known = { ...details.data, priceInfo: { ...priceInfo, dealPrice: priceInfo.dealPrice ?? 0 } }
    return { ...details, data: { id, details: known, base: shown } }
  }
  const whole = useRecord(load, { refreshOn: ['good-detail'] })
  const { record: good } = whole

  const preview = shallowRef<ProductDetails>()
  if (row) setTimeout(() => (preview.value = detailsFrom(row)), 250) // most answers are faster
  const details = computed(() => good.value?.details ?? preview.value)
  const stateWithPreview: Partial<Record<LoadState, LoadState>> = { loading: 'renewing', failed: 'outdated' }
  const state = computed(() => (preview.value && stateWithPreview[whole.state.value]) || whole.state.value)

  /** Prices that were just saved count at once, also where the item then comes late or never. */
  function takePrices(change: Parameters<typeof withPriceMarks>[1]) {
    if (!good.value) return
    const { details } = good.value
    const priceInfo = { ...details.priceInfo, ...withPriceMarks(details.priceInfo, change) }
    good.value = { ...good.value, details: { ...details, priceInfo } }
  }
  useRefreshEvent('good-detail', ({ type, detail }: Partial<GoodRefreshPayload> = {}) => {
    if (type === 'update-good' && detail?.id === id) takePrices({ ...detail.item })
  })

  const settings = useRecord(goodService.getGoodConfigs)
  const cost = useRecord(() => goodService.getGoodOtherCostSummary(question), { refreshOn: ['good-detail'] })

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
