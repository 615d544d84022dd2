import { computed, reactive, ref, shallowRef } from 'vue'
import { usePermission } from '@/hooks/permission'
import { useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import { marked } from '@/models/good/price'
import { type GoodRefreshPayload, type ProductDetails, isConsigned } from '@/models/good/record'
import type { WholeGood } from '@/models/good/product-param'
import { goodService } from '@/services/good'
import { usePage } from '@/shell'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'
import { knownFrom } from './known'

/** All that the page shows of its item. Every part loads by itself, and again when the item has changed. */
export function useGood() {
  const { id = '', type, row } = usePage().query
  const asked = { id, ...(type === '1' && { richScan: 1 as const }) }
  const { hasPermission } = usePermission()

  /** Both views or none: an action needs both, and a form must not get a state of now with a source of before. */
  async function load(): Promise<ApiResponse<WholeGood>> {
    const [details, base] = await Promise.all([goodService.getGoodBaseDetail(asked), goodService.getGoodDetail(asked)])
    const failed = [details, base].find(({ code }) => code !== 200)
    return { ...(failed ?? details), data: { id, details: details.data, base: { ...base.data, tagList: base.data?.tagList.toReversed() } } }
  }
  const good = reactive(useRecord(load, { later: true }))

  /** What the row that opened the page told, or the page itself before a change whose result did not come. */
  const known = shallowRef<ProductDetails>()
  if (row) setTimeout(() => (known.value ??= knownFrom(row)), 250) // most answers are faster
  /** Prices that were just saved count at once, also where the item then comes late or never. */
  function takePrices(change: Parameters<typeof marked>[1]) {
    if (!good.record) return
    const { details } = good.record
    good.record = { ...good.record, details: { ...details, priceInfo: { ...details.priceInfo, ...marked(details.priceInfo, change) } } }
  }

  const renewing = ref(false)
  const newest = newestOnly()
  /** The item has changed: what is shown does not count until the answer is there, and nothing can be done with it if none comes. */
  async function renew({ type, detail }: Partial<GoodRefreshPayload> = {}) {
    const counts = newest.ask()
    if (type === 'update-good' && detail && detail.id === id) takePrices({ ...detail.item })
    const before = good.record
    renewing.value = true
    await good.reload()
    if (!counts()) return
    if (good.record !== before) return void (renewing.value = false)
    known.value = before?.details ?? known.value
    Object.assign(good, { record: undefined, state: 'failed' })
  }
  useRefreshEvent('good-detail', renew)
  void renew() // before the page is drawn

  const settings = reactive(useRecord(goodService.getGoodConfigs))
  /** An old sum would hide a cost that was just entered: rather none. */
  const loadCost = () => goodService.getGoodOtherCostSummary(asked).catch((error) => {
    cost.record = undefined
    throw error
  })
  const cost = reactive(useRecord(loadCost, { refreshOn: ['good-detail'] }))
  function retry() {
    if (good.state === 'failed') void renew()
    for (const part of [settings, cost]) if (part.state === 'failed') void part.reload()
  }

  // What happened to it is loaded when the user first looks.
  const business = reactive(useRecord(() => goodService.getGoodBusinessStatus(asked), { later: true }))
  const payment = reactive(useRecord(() => goodService.getGoodReceiptDetail({ id, consignment: isConsigned(good.record?.base.source?.id) ? 1 : 2 }), { later: true }))
  const operations = reactive(useRecord(() => goodService.getGoodOperateRecord(asked), { later: true }))
  const sections = computed(() => [
    { id: 1, name: '商品信息', parts: [] },
    { id: 2, name: '业务状态', right: 'products_manage_businessstatus' as const, parts: [business, payment] },
    { id: 3, name: '操作记录', right: 'products_manage_operating_record' as const, parts: [operations] },
  ].filter(({ right }) => !right || hasPermission(right)))

  const section = ref(1)
  function look(id: number) {
    section.value = id
    for (const part of sections.value.find((one) => one.id === id)!.parts) if (part.state !== 'ready') void part.reload()
  }
  useRefreshEvent('good-detail', () => sections.value.forEach(({ parts }) => parts.forEach((part) => part.reload())))

  return { id, known, renewing, good, settings, cost, retry, business, payment, operations, sections, section, look }
}
