import { computed, reactive, ref } from 'vue'
import { usePermission } from '@/hooks/permission'
import { useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import { isConsigned } from '@/models/good-record'
import type { WholeGood } from '@/models/product-param'
import { goodService } from '@/services/good'
import { usePage } from '@/shell'
import type { ApiResponse } from '@/utils/request/types'

/** All that the page shows of its item. Every part loads by itself, and again when the item has changed. */
export function useGood() {
  const { id = '', type } = usePage().query
  const asked = { id, ...(type === '1' && { richScan: 1 as const }) }
  const refreshOn = ['good-detail']
  const { hasPermission } = usePermission()

  /** Both views or none: an action needs both, and a form must not get a state of now with a source of before. */
  async function load(): Promise<ApiResponse<WholeGood>> {
    const [details, base] = await Promise.all([goodService.getGoodBaseDetail(asked), goodService.getGoodDetail(asked)])
    const failed = [details, base].find(({ code }) => code !== 200)
    return { ...(failed ?? details), data: { id, details: details.data, base: { ...base.data, tagList: base.data?.tagList.toReversed() } } }
  }
  const good = reactive(useRecord(load, { refreshOn }))
  const settings = reactive(useRecord(goodService.getGoodConfigs))
  const cost = reactive(useRecord(() => goodService.getGoodOtherCostSummary(asked), { refreshOn }))
  const retry = () => [good, settings, cost].forEach((part) => part.state === 'failed' && part.reload())

  // What happened to it is loaded when the user first looks.
  const business = reactive(useRecord(() => goodService.getGoodBusinessStatus(asked), { later: true }))
  const payment = reactive(useRecord(() => goodService.getGoodReceiptDetail({ id, consignment: isConsigned(good.record?.base.source?.id) ? 1 : 2 }), { later: true }))
  const operations = reactive(useRecord(() => goodService.getGoodOperateRecord(asked), { later: true }))
  const sections = computed(() => [
    { id: 1, name: '商品信息', parts: [] },
    { id: 2, name: '业务状态', right: 'products_manage_businessstatus', parts: [business, payment] },
    { id: 3, name: '操作记录', right: 'products_manage_operating_record', parts: [operations] },
  ].filter(({ right }) => !right || hasPermission(right)))

  const section = ref(1)
  function look(id: number) {
    section.value = id
    for (const part of sections.value.find((one) => one.id === id)!.parts) if (part.state !== 'ready') void part.reload()
  }
  useRefreshEvent('good-detail', () => sections.value.forEach(({ parts }) => parts.forEach((part) => part.reload())))

  return { good, settings, cost, retry, business, payment, operations, sections, section, look }
}
