import { type Page, type Query, replacePage, type PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

/** Closes a page that has done its work: at once, or when the user is back if another page covers it. */
export function leaveDone<Left>(page: Pick<Page, 'hooks' | 'done'>, leave: () => Left): Left {
  page.done = true
  page.hooks.show.add(leave as () => void)
  return leave()
}

/**
 * Replaces a form by its success page. If the user has gone to another page meanwhile, or the page can't be loaded, he gets
 * a message instead: he would enter the same again.
 */
export async function showSuccess(page: Page, path: PagePath, query?: Query, message = '操作成功') {
  const shown = await leaveDone(page, () => replacePage(page, path, query))
  if (shown?.route.path !== path || !shown.view) showToast({ type: 'success', message })
}
