import { type Page, type Query, replacePage, type PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

/** After a success: its page in place of the form. Who has left the form meanwhile reads that it is done, and won't do it again. */
export async function showSuccess(page: Page, path: PagePath, query?: Query, message = '操作成功') {
  const shown = await replacePage(page, path, query)
  if (shown?.route.path !== path) showToast({ type: 'success', message })
}
