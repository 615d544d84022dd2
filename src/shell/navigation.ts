import { idsOf, parseUrl, toUrl } from './address'
import { bus } from './bus'
import type { Motion, Page } from './page'
import type { AnswerOf, Given, PagePath } from './page-types'
import { ShellError, type Stack } from './stack'
import { showSystemToast } from './system'

let current: Stack | undefined

export function shell(): Stack {
  if (!current) throw new Error('the shell has not been started')
  return current
}
export const setShell = (stack: Stack) => (current = stack)

/** Tells the user if a page can't be opened; the caller then gets `undefined`. */
async function reportFailure<T>(change: Promise<T>): Promise<T | undefined> {
  try {
    return await change
  } catch (error) {
    console.error(error)
    showSystemToast(error instanceof ShellError ? '页面不存在或已下线' : '页面打开失败，请重试')
  }
}

/** Opens a page above the others. A page of the tab bar is switched to. */
export const openPage = <Path extends PagePath>(path: Path, ...[query, motion]: Given<Path, [motion?: Motion]>) =>
  reportFailure(shell().open(toUrl(path, query), motion))
/** Replaces a page by another, unless the user has left it. */
export const replacePage = <Path extends PagePath>(page: Page, path: Path, ...[query]: Given<Path, []>) =>
  reportFailure(shell().replace(toUrl(path, query), page))
/** Closes all pages and opens this one. */
export const relaunch = <Path extends PagePath>(path: Path, ...[query, motion]: Given<Path, [motion?: Motion]>) =>
  reportFailure(shell().relaunch(toUrl(path, query), motion))
export const switchTab = (path: string) => reportFailure(shell().switchTab(path))
export const goBack = (count = 1) => shell().back(count)
/** Closes this page; nothing happens if another page lies above it. */
export const closePage = (page: Page, count?: number) => shell().close(page, count)
/** Loads again what an open page shows. */
export const renewPage = (page: Page) => shell().renew(page)
/** Closes a page as the back key does: the page may ask first. */
export const leavePage = (page: Page) => shell().leave(page)
/** Loads the scripts of pages that will soon be opened, one after the other. */
export async function preparePages(paths: string[]) {
  try {
    for (const path of paths) await shell().prepare(path)
  } catch (error) {
    console.info('not prepared:', error) // the page loads them when it is opened
  }
}
export const topPage = () => current?.top()

/** What is on pages that would lose entries if they closed: forms, and pages that ask before they are left. */
export const unsavedParts = '[role=form], .guarded'
/** Whether the page has entries or chosen goods that aren't saved yet. */
const hasEntries = ({ el, done }: Page) => !done && !!el?.querySelector(unsavedParts)
/** The same of a page that chooses some for such a page. */
const isBegun = (page: Page) => hasEntries(page) || (!page.done && page.answers)
export const isAnyBegun = () => openPages().some(hasEntries)
/**
 * Closes the pages of a finished task: all but the first. If another customer was served in the middle of a form, or
 * while goods were being chosen, that page stays open, too. Answers false if a page can't be closed.
 */
export async function leaveTask() {
  const start = Math.max(0, openPages().slice(0, -1).findLastIndex(isBegun))
  const over = openPages().slice(start + 1)
  if (over[0]) await closePage(over.at(-1)!, over.length)
  return openPages().length === start + 1
}
/** Opens a page in place of those of a finished task; nothing opens if one of these stays open. */
export async function openFromHome<Path extends PagePath>(path: Path, ...query: Given<Path, []>) {
  if (await leaveTask()) return openPage(path, ...query)
}
export const openPages = (): readonly Page[] => current?.state.stack ?? []
/** Whether the user has closed a page, or has gone on to another one. A dialog covers none. */
export function hasLeft(page: Page) {
  const open = openPages()
  return !open.slice(open.findLastIndex(({ route }) => !route.transparent)).includes(page)
}

let events = 0
/** A new name for the event that brings a page's answer. */
export const getUniquePickEvent = () => `answer-${Date.now().toString(36)}-${++events}`

/**
 * Opens a page and resolves with its answer. `undefined` means that the user has left it without one, or that it
 * couldn't be opened.
 */
export function openForAnswer<Path extends PagePath>(
  path: Path,
  ...[query, motion]: Given<Path, [motion?: Motion]>
): Promise<AnswerOf<Path> | undefined> {
  const eventName = getUniquePickEvent()
  return new Promise((resolve) => {
    bus.once(eventName, resolve)
    void reportFailure(shell().open(toUrl(path, { ...query, eventName }), motion)).then((page) => {
      // After a double tap the first call has opened the page, and gets its answer.
      if (page?.query.eventName !== eventName) bus.emit(eventName)
      else page.hooks.unload.add(() => bus.emit(eventName))
    })
  })
}

/** Like `openForAnswer`, for components that get the page's path as a prop and know the type of its answer. */
export const askPage = <Answer>(path: PagePath, query: object, motion?: Motion) =>
  openForAnswer(path, query as never, motion) as Promise<Answer | undefined>

let outside: () => Promise<{ mayOpen: (path: string) => boolean; openWeb: (address: string) => unknown }>
export const setOutsideRules = (load: typeof outside) => (outside = load)

/**
 * The gate for the addresses of pages that others have written: what was typed or followed, push messages, banners and
 * web pages. Answers the address with nothing but ids, or tells the user that the page doesn't open. `texts` is
 * explained at `idsOf`.
 */
export async function admit(address: string, texts?: string[]): Promise<string | undefined> {
  const rules = await reportFailure(outside())
  if (!rules) return
  const { path, query } = parseUrl(address)
  if (shell().has(path) && rules.mayOpen(path)) return toUrl(path, idsOf(query, texts))
  console.warn('address not opened:', path)
  showSystemToast('暂不支持打开该页面')
}

/** Opens an address from outside the app, a web address or that of a page, and answers whether it did. */
export async function openAddress(address: string, texts?: string[]): Promise<boolean> {
  const text = address.trim()
  if (/^https?:\/\//i.test(text) && URL.canParse(text)) {
    const rules = await reportFailure(outside())
    await rules?.openWeb(new URL(text).href)
    return !!rules
  }
  const { path, query } = parseUrl(text)
  // The page for web addresses would present a foreign one as ours.
  if (/^pages\/webview/.test(path)) return openAddress(String(query.url))
  const url = await admit(text, texts)
  return !!url && !!(await reportFailure(shell().open(url)))
}
