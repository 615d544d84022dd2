import { computed, shallowRef } from 'vue'
import type { SourceItem } from '@/models/source-item'
import { commonService } from '@/services/common'
import { useAppStore } from '@/store/app'
import { transferDicToSoure } from '@/utils/dictionary'

/** The categories of goods in their groups; those that the shop uses most are the first group, as soon as they are known. */
export function useCategories() {
  const app = useAppStore()
  const usual = shallowRef<SourceItem[]>([])
  commonService.getCategoryList().then(({ code, data }) => code === 200 && (usual.value = transferDicToSoure(data.common ?? [])), console.error)
  return computed((): SourceItem[] => (usual.value.length ? [{ id: 'usual', name: '常用品类', children: usual.value }, ...app.getCategory] : app.getCategory))
}
