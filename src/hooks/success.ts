import { type Page, type Query, replacePage, type PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

/** Has a page go that is done with: now or, where another one lies over it, as soon as the user is back. */
export function leaveDone<Left>(page: Pick<Page, 'hooks'>, leave: () => Left): Left {
  page.hooks.show.add(leave as () => void)
  return leave()
}

/** After a success: its page in place of the form. Who is elsewhere by then reads that it is done, and won't do it again. */
export async function showSuccess(page: Page, path: PagePath, query?: Query, message = '操作成功') {
  const shown = await leaveDone(page, () => replacePage(page, path, query))
  if (shown?.route.path !== path) showToast({ type: 'success', message })
}
