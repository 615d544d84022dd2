import { computed, shallowRef } from 'vue'
import type { SourceItem } from '@/models/source-item'
import { commonService } from '@/services/common'
import { useAppStore } from '@/store/app'
import { transferDicToSoure } from '@/utils/dictionary'
import { afterPaint } from './after-paint'

/** The categories that the shop uses most, as a group; without any there is no group. */
export async function loadUsualCategories(): Promise<SourceItem[]> {
  const { code, data } = await commonService.getCategoryList()
  const children = code === 200 ? transferDicToSoure(data?.common ?? []) : []
  return children.length ? [{ id: 'usual', name: '常用品类', children }] : []
}

/** The categories of goods in their groups. The most used ones are the first group, once they have loaded. */
export function useCategories() {
  const app = useAppStore()
  const usual = shallowRef<SourceItem[]>([])
  afterPaint(() => loadUsualCategories().then((groups) => (usual.value = groups), console.error))
  return computed((): SourceItem[] => [...usual.value, ...app.getCategory])
}
