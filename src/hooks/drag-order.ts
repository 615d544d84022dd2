import { type Ref, onMounted, watch } from 'vue'
import { isSame } from '@/utils/merge'

interface DragList {
  reset: (all: never[]) => unknown
  getList: () => unknown[]
}

/** Keeps a drag list and the items of a form in the same order, whichever of the two changes. */
export function useDragOrder<Item extends { id: string }>(list: Readonly<Ref<DragList | null>>, items: Ref<Item[]>) {
  const dragged = () => list.value?.getList() as Item[] | undefined
  const idsOf = (all?: Item[]) => all?.map(({ id }) => id)
  const differ = () => !isSame(idsOf(dragged()), idsOf(items.value))

  const show = () => void (differ() && list.value!.reset(items.value as never[]))
  onMounted(show)
  watch(items, show)
  watch(dragged, (all) => {
    if (all && differ()) items.value = all
  })
}
