import { type Ref, onBeforeUnmount, onMounted, shallowRef } from 'vue'
import { isMadeHere } from '@/services/made-here'
import { usePage } from '@/shell'
import { serverNow } from '@/utils/clock'
import type { Block } from './blocks'

const nextFrame = () => new Promise(requestAnimationFrame)

interface ShownList<Row> {
  idOf: (row: Row) => unknown
  blocks: Ref<Block<Row>[]>
  /** The element that scrolls. Each line in it has the name of its first row in `data-row`. */
  view: Ref<HTMLElement | undefined>
  /** Draws a block that is out of sight. */
  showBlock: (index: number) => void
}

/**
 * The user's place in a list that loads again. He keeps it if his last tap on the page, or on a drawer over it, was on a
 * row: what he changes there is the reason for the loading. After a tap on another button, such as for a new record, he
 * sees the top.
 */
export function useKeptPlace<Row>({ idOf, blocks, view, showBlock }: ShownList<Row>) {
  const page = usePage()
  let isInRow = false
  /** When the user last tapped a row, or the list showed its top. */
  let lastSeen = 0
  const tapped = shallowRef<unknown>()

  function leaveRow({ target }: MouseEvent) {
    const button = (target as Element).closest('button, input') // an impatient second tap may fall on what lies over the page
    if (page.shown && button && !button.closest('[role=dialog]')) isInRow = false
  }
  onMounted(() => document.addEventListener('click', leaveRow, true))
  onBeforeUnmount(() => document.removeEventListener('click', leaveRow, true))

  /** A row of several lines has a name for each of them. */
  const nameOf = (row: Row, part: number) => (part ? [idOf(row), part].join(' ') : idOf(row))
  const elements = () => [...(view.value?.querySelectorAll<HTMLElement>('[data-row]') ?? [])]
  const distance = (element: HTMLElement) =>
    element.getBoundingClientRect().top - view.value!.getBoundingClientRect().top
  /** The lines from the upper edge of the window on, with their distance from it. */
  const linesInSight = () =>
    elements()
      .map((element) => ({ name: element.dataset.row, from: distance(element) }))
      .filter((_, at, all) => (all[at + 1]?.from ?? Infinity) > 0)
  /**
   * Lets the first row that is still there stand where it stood. Those above it may have left the list: at the same
   * height the user would overlook as many that move up.
   */
  async function hold(seen: ReturnType<typeof linesInSight>) {
    await nextFrame()
    const lines = blocks.value.flatMap(({ lines }) => lines)
    const lineWith = (name?: string) =>
      lines.find(({ rows, part }) => rows.some((row) => String(nameOf(row, part)) === name))
    const first = seen.find(({ name }) => lineWith(name))
    if (!first) return
    const line = lineWith(first.name)!
    const find = () => elements().find(({ dataset }) => dataset.row === String(nameOf(line.rows[0]!, line.part)))
    if (!find()) showBlock(blocks.value.findIndex(({ lines }) => lines.includes(line)))
    await nextFrame()
    await nextFrame() // the rows there are drawn and measured
    const element = find()
    const shift = element && view.value ? Math.round(distance(element) - first.from) : 0
    if (shift) view.value!.scrollTop += shift
  }

  const see = () => (lastSeen = serverNow())
  return {
    isKept: () => isInRow,
    nameOf,
    /** The id of the row that the user has tapped last, if it stands alone in its line. */
    tapped,
    tapLine(rows: Row[]) {
      isInRow = true
      tapped.value = rows.length > 1 ? undefined : idOf(rows[0]!)
      see()
    },
    /** Takes the user to his place among the first rows of a list that has loaded, before they are drawn. */
    restore(rows: Row[], isKept: boolean) {
      // He may have made a record meanwhile, such as a copy on the row's page: it is at the top.
      if (isKept && !rows.some((row) => isMadeHere(String(idOf(row)), lastSeen))) {
        if (view.value?.scrollTop) void hold(linesInSight()) // at the top he also sees what is new
        return
      }
      if (view.value) view.value.scrollTop = 0
      see()
    },
  }
}
