import { tabs } from '@/pages'
import { type Page, goBack, openAddress, openPages, renewPage, unsavedParts } from '@/shell'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'

/** Where something may be half entered or chosen, such as the words of a search. */
export const entries = `${unsavedParts}, [role=group], [role=checkbox][aria-checked=true], :is(input, textarea):not(:placeholder-shown)`
const has = (parts: string, { el }: Page) => !!el?.querySelector(parts)

/** A tab closes all pages above it, also a half-filled sale. */
async function mayOpen(url: string) {
  const isTab = tabs.some(({ path }) => path === url.split('?')[0])
  if (!isTab || !openPages().some((page) => page.route.tab === undefined && has(unsavedParts, page))) return true
  const message = '打开消息会关闭当前页面，未保存的内容将丢失'
  return (await confirm({ title: '提示', message, confirmText: '仍要打开' })) === 'confirm'
}

/** Opens the page that a push message names, or goes back to it if it is open already. */
export async function openPushedPage(path: string) {
  const url = path.trim().replace(/^\/+/, '')
  if (!useUserStore().user.token || !(await mayOpen(url))) return
  const pages = openPages()
  const at = pages.findLastIndex((page) => url === page.url || url === page.route.path)
  const above = pages.slice(at + 1)
  // Goes back only where nothing may be half entered; otherwise the page opens on top.
  if (at >= 0 && !above.some((page) => has(entries, page))) {
    if (above.length) await goBack(above.length)
    if (openPages().length === at + 1) return renewPage(pages[at]!)
  }
  await openAddress(url === 'pages/chat/index' ? `${url}?from=chat_source_push_group` : url)
}
