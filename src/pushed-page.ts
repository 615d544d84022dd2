import { goBack, openAddress, openPages } from '@/shell'
import { useUserStore } from '@/store/user'

/** Forms, ticked boxes and filled text fields. */
const entries =
  '[role=form], [role=group], [role=checkbox][aria-checked=true], :is(input, textarea):not(:placeholder-shown)'

/** Opens the page that a push message names, or goes back to it if it is open already. */
export async function openPushedPage(path: string) {
  if (!useUserStore().user.token) return
  const url = path.replace(/^\/+/, '')
  const pages = openPages()
  const at = pages.findLastIndex((page) => url === page.url || url === page.route.path)
  const above = pages.slice(at + 1)
  // Where something may be half entered, the page opens on top instead.
  if (at >= 0 && !above.some(({ el }) => el?.querySelector(entries))) {
    if (above.length) await goBack(above.length)
    if (openPages().length === at + 1) return
  }
  await openAddress(url === 'pages/chat/index' ? `${url}?from=chat_source_push_group` : url)
}
