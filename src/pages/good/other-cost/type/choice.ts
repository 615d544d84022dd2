import { ref, watch } from 'vue'
import { useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import { toEntry } from '@/layout-components/frames/dictionary-pages/dictionary'
import type { Entry } from '@/models/entry'
import { isInUse } from '@/models/in-use'
import { goodService } from '@/services/good'
import { costTypes } from './cost-types'

/** The type of a cost, chosen from the enabled ones. A type that the user has just added is chosen. */
export function useCostType() {
  const typeId = ref<string>()
  const types = ref<Entry[]>([])
  const { state, reload } = useRecord(
    () => goodService.getGoodOtherCostTypeList({ status: 1, keyWords: '', pageIndex: -1, pageSize: 100 }),
    {
      loaded: ({ list }) => void (types.value = list.map((row) => toEntry(costTypes, row))),
    },
  )

  useRefreshEvent('otherCostType', (saved) => {
    if (!saved) return reload()
    const others = types.value.filter(({ id }) => id !== saved.id)
    types.value = isInUse(saved) ? [saved, ...others] : others
    if (isInUse(saved)) typeId.value = saved.id
  })
  // A chosen type that is disabled meanwhile is dropped. An old cost keeps a type that was disabled before.
  watch(types, (now, before) => {
    const has = (list: Entry[]) => list.some(({ id }) => id === typeId.value)
    if (has(before) && !has(now)) typeId.value = undefined
  })
  return { typeId, types, state, reload }
}
