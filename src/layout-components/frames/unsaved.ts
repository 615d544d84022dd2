import { inject, watch } from 'vue'
import { formEntries, useEntries } from '@/hooks/entries'
import { usePage } from '@/shell'

/** What a part of a form says of an entry: its text, its picture or whether it is chosen. */
function entryIn(part: Node) {
  if (part instanceof Text) return part.data
  if (part instanceof HTMLInputElement || part instanceof HTMLTextAreaElement) return `${part.value}|`
  if (part instanceof HTMLImageElement) return part.closest('.media-tile') ? part.src : ''
  const { ariaChecked, ariaPressed } = part as Element
  return ariaChecked ?? ariaPressed ?? ''
}

/** What a form shows, without the messages of its rows and what they offer; undefined while it loads something. */
function shownIn(form?: Element | null) {
  if (!form) return
  const walker = document.createTreeWalker(form, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, (node) =>
    node instanceof Element && node.matches('[role=alert], [role=dialog]')
      ? NodeFilter.FILTER_REJECT
      : NodeFilter.FILTER_ACCEPT,
  )
  let shown = ''
  while (walker.nextNode()) shown += entryIn(walker.currentNode)
  return shown
}

const entering = ['click', 'focusin', 'input']

/**
 * Answers a function that says whether the user has entered anything in a form that isn't saved. `useEdited` knows that from
 * the values; any other form is compared with what it showed before he touched it, or with what `read` answered.
 */
export function useUnsaved(form: () => HTMLElement | null | undefined, read: () => unknown = () => shownIn(form())) {
  const page = usePage()
  const entries = inject(formEntries, undefined) ?? useEntries(read)
  watch(form, (now, before) => {
    for (const event of entering) {
      before?.removeEventListener(event, entries.begin, true)
      now?.addEventListener(event, entries.begin, true)
    }
  })

  return () => {
    if (page.done) return false
    // The focused field takes over its text when it loses the focus.
    ;(document.activeElement as HTMLElement | null)?.blur()
    return entries.areThere() || !!form()?.querySelector('.media-tile:not(.success)')
  }
}
