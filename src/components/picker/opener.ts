import { ref } from 'vue'
import { askPage, type PagePath, type Query } from '@/shell'

/** Opens a picker's drawer in the page itself or, with `root`, on a dialog page above tab bars and headers. */
export function useOpener<Value>(options: {
  disabled: () => boolean | undefined
  root: () => boolean | undefined
  page: PagePath
  query: () => Query
  /** Takes the value that was chosen on the dialog page; null clears it. */
  picked: (value: Value | null) => void
}) {
  const visible = ref(false)
  async function open() {
    if (options.disabled()) return
    if (!options.root()) return void (visible.value = true)
    const value = await askPage<Value>(options.page, options.query())
    if (value !== undefined) options.picked(value)
  }
  return { visible, open }
}
