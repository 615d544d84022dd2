import { onBeforeUnmount, onMounted } from 'vue'
import { isLearnedSince } from '@/saving/known-records'
import { usePage } from '@/shell'
import { serverNow } from '@/utils/clock'

/**
 * Whether the user keeps his place when a list loads again. He does if his last tap on the page, or on a drawer over it, was
 * on a row: what he changes there is the reason for the loading. After a tap on another button, such as for a new record,
 * he sees the top.
 */
export function useKeptPlace() {
  const page = usePage()
  let isInRow = false
  /** When the user last tapped a row, or the list showed its top. */
  let lastSeen = 0

  function leaveRow({ target }: MouseEvent) {
    const button = (target as Element).closest('button, input') // an impatient second tap may fall on what lies over the page
    if (page.shown && button && !button.closest('[role=dialog]')) isInRow = false
  }
  onMounted(() => document.addEventListener('click', leaveRow, true))
  onBeforeUnmount(() => document.removeEventListener('click', leaveRow, true))

  const see = () => (lastSeen = serverNow())
  return {
    isKept: () => isInRow,
    /** Whether the user has made a record meanwhile, such as a copy on the row's page: it is at the top. */
    isMade: (id: unknown) => isLearnedSince(String(id), lastSeen),
    seeTop: see,
    tapRow() {
      isInRow = true
      see()
    },
  }
}
