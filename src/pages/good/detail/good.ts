import { computed, reactive, ref, shallowRef } from 'vue'
import { usePermission } from '@/hooks/permission'
import { type LoadState, joinRecords, useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { GoodListItem } from '@/models/good/list'
import { marked } from '@/models/good/price'
import { type GoodRefreshPayload, type ProductDetails, isConsigned, withLists } from '@/models/good/record'
import type { WholeGood } from '@/models/good/product-param'
import { goodService } from '@/services/good'
import type { ApiResponse } from '@/utils/request/types'
import { knownFrom } from './known'

interface OpenedGood {
  id: string
  /** Found by the code on its label. */
  scanned: boolean
  /** The row of the list that it was opened from. */
  row?: GoodListItem
}

/** All that the page shows of its item. Every part loads by itself, and again when the item has changed. */
export function useGood({ id, scanned, row }: OpenedGood) {
  const asked = { id, ...(scanned && { richScan: 1 as const }) }
  const { hasPermission } = usePermission()

  /** Both views or none: an action needs both, and a form must not get a state of now with a source of before. */
  async function load(): Promise<ApiResponse<WholeGood>> {
    const [details, base] = await Promise.all([goodService.getGoodBaseDetail(asked), goodService.getGoodDetail(asked)])
    const missing = [details, base].find(({ code, data }) => code !== 200 || !data)
    if (missing || !details.data || !base.data) return { ...(missing ?? details), data: null }
    const known = withLists(base.data)
    return { ...details, data: { id, details: details.data, base: { ...known, tagList: known.tagList.toReversed() } } }
  }
  const whole = useRecord(load)
  const { record: good } = whole

  /** What the row that opened the page told. */
  const known = shallowRef<ProductDetails>()
  if (row) setTimeout(() => (known.value = knownFrom(row)), 250) // most answers are faster
  const details = computed(() => good.value?.details ?? known.value)
  const withKnown: Partial<Record<LoadState, LoadState>> = { loading: 'renewing', failed: 'outdated' }
  const state = computed(() => (known.value && withKnown[whole.state.value]) || whole.state.value)

  /** Prices that were just saved count at once, also where the item then comes late or never. */
  function takePrices(change: Parameters<typeof marked>[1]) {
    if (!good.value) return
    const { details } = good.value
    good.value = {
      ...good.value,
      details: { ...details, priceInfo: { ...details.priceInfo, ...marked(details.priceInfo, change) } },
    }
  }
  useRefreshEvent('good-detail', ({ type, detail }: Partial<GoodRefreshPayload> = {}) => {
    if (type === 'update-good' && detail && detail.id === id) takePrices({ ...detail.item })
    void whole.reload()
  })

  const settings = useRecord(goodService.getGoodConfigs)
  const cost = useRecord(() => goodService.getGoodOtherCostSummary(asked), { refreshOn: ['good-detail'] })

  // What happened to it is loaded when the user first looks.
  const business = reactive(useRecord(() => goodService.getGoodBusinessStatus(asked), { later: true }))
  const payment = reactive(
    useRecord(
      () => goodService.getGoodReceiptDetail({ id, consignment: isConsigned(good.value?.base.source?.id) ? 1 : 2 }),
      { later: true },
    ),
  )
  const operations = reactive(useRecord(() => goodService.getGoodOperateRecord(asked), { later: true }))
  const sections = computed(() =>
    [
      { id: 1, name: '商品信息', parts: [] },
      { id: 2, name: '业务状态', right: 'products_manage_businessstatus' as const, parts: [business, payment] },
      { id: 3, name: '操作记录', right: 'products_manage_operating_record' as const, parts: [operations] },
    ].filter(({ right }) => !right || hasPermission(right)),
  )

  const section = ref(1)
  function look(id: number) {
    section.value = id
    for (const part of sections.value.find((one) => one.id === id)!.parts)
      if (part.state !== 'ready') void part.reload()
  }
  useRefreshEvent('good-detail', () => sections.value.forEach(({ parts }) => parts.forEach((part) => part.reload())))

  return {
    good,
    details,
    state,
    retry: joinRecords(whole, settings, cost).reload,
    settings: reactive(settings),
    cost: reactive(cost),
    business,
    payment,
    operations,
    sections,
    section,
    look,
  }
}
