import { refreshPages } from '@/services/changes'
import { closePage, topPage, usePage } from '@/shell'
import { showTipConfirm } from '@/utils/dialogs'

/**
 * For a form whose record, as it has just been loaded, allows nothing of it any more: says why before the user fills it
 * in, and closes it.
 */
export function useClosing() {
  const page = usePage()
  return async (reason: string) => {
    refreshPages() // the page below may not know yet
    if (topPage() !== page) return // the user has gone on to something else
    await showTipConfirm(reason)
    void closePage(page)
  }
}
