import { type Page, type Query, closePage, hasLeft, replacePage, type PagePath, preparePages } from '@/shell'
import { showToast } from '@/utils/toast'
import { afterPaint } from './after-paint'

/** Closes a page that has done its work: at once, or when the user is back if another page covers it. */
export function leaveDone<Left>(page: Pick<Page, 'hooks' | 'done'>, leave: () => Left): Left {
  page.done = true
  page.hooks.show.add(leave as () => void)
  return leave()
}

/** The message after a success. Who has gone on to another form must not take it for that one's. */
export const successOf = (page: Page, message = '操作成功') => (hasLeft(page) ? `上个页面${message}` : message)

/** Loads a form's success pages once the form is there: the line may be gone when it is saved. */
export const prepareSuccess = (...paths: PagePath[]) => afterPaint(() => void preparePages(paths))

/**
 * Replaces a form by its success page. If the user has gone to another page meanwhile, or the page can't be loaded, he gets
 * a message instead: he would enter the same again. There is no `path` for a record that he has looked up himself, of which
 * nothing more is known.
 */
export async function showSuccess(page: Page, path: PagePath | undefined, query?: Query, text?: string) {
  const message = successOf(page, text)
  const shown = await leaveDone(page, () => (path ? replacePage(page, path, query) : closePage(page)))
  const isSeen = shown && shown.route.path === path && shown.view
  if (!isSeen) showToast({ type: 'success', message })
}
