import { ref } from 'vue'
import { askPage, type PagePath, type Query } from '@/shell'

/** A picker shows its sheet in its own page, or, with `root`, a dialog page that lies above tab bars and headers too. */
export function useOpener<Value>(options: {
  disabled: () => boolean | undefined
  root: () => boolean | undefined
  page: PagePath
  query: () => Query
  /** The value picked on the dialog page; null clears. */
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
