import { type Ref, computed, reactive, ref } from 'vue'
import { usePermission } from '@/hooks/permission'
import { useRecord } from '@/hooks/record'
import { useRefreshWhenShown } from '@/hooks/refresh-when-shown'
import type { WholeGood } from '@/models/good/product-param'
import { isConsigned } from '@/models/good/record'
import { goodService } from '@/services/good'
import type { GoodQuestion } from './good'

/** The tabs below the item's prices. Each loads its data when it is first opened. */
export function useSections(question: GoodQuestion, good: Ref<WholeGood | undefined>) {
  const { hasPermission } = usePermission()

  const business = reactive(useRecord(() => goodService.getGoodBusinessStatus(question), { lazy: true }))
  const payment = reactive(
    useRecord(
      () => {
        const consignment = isConsigned(good.value?.base.source?.id) ? 1 : 2
        return goodService.getGoodReceiptDetail({ id: question.id, consignment })
      },
      { lazy: true },
    ),
  )
  const operations = reactive(useRecord(() => goodService.getGoodOperateRecord(question), { lazy: true }))

  const sections = computed(() =>
    [
      { id: 1, name: '商品信息', parts: [] },
      { id: 2, name: '业务状态', right: 'products_manage_businessstatus' as const, parts: [business, payment] },
      { id: 3, name: '操作记录', right: 'products_manage_operating_record' as const, parts: [operations] },
    ].filter(({ right }) => !right || hasPermission(right)),
  )

  const section = ref(1)
  /** Asked for since the item last changed. */
  const current = new Set<object>()
  function openSection(id: number) {
    section.value = id
    for (const part of sections.value.find((opened) => opened.id === id)!.parts) {
      if (part.state === 'ready' && current.has(part)) continue
      current.add(part)
      void part.reload()
    }
  }
  function renew() {
    current.clear()
    openSection(section.value)
  }
  useRefreshWhenShown('goodPage', renew, { below: true, back: renew })

  return { sections, section, openSection, business, payment, operations }
}
