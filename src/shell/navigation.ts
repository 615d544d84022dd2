import { parseUrl, showsWeb, toUrl } from './address'
import { bus } from './bus'
import type { AnswerOf, Given, PagePath } from './page-types'
import { type Motion, type Page, ShellError, type Stack } from './stack'
import { showSystemToast } from './system'

let current: Stack | undefined

export function shell(): Stack {
  if (!current) throw new Error('the shell has not been started')
  return current
}
export const setShell = (stack: Stack) => (current = stack)

/** Tells the user and the log when a page can't be opened; the caller then gets `undefined`. */
async function reportFailure<T>(change: Promise<T>): Promise<T | undefined> {
  try {
    return await change
  } catch (error) {
    console.error(error)
    showSystemToast(error instanceof ShellError ? '页面不存在或已下线' : '页面打开失败，请重试')
  }
}

/** Opens a page on top, or switches to it where it is a tab. */
export const openPage = <Path extends PagePath>(path: Path, ...[query, motion]: Given<Path, [motion?: Motion]>) =>
  reportFailure(shell().open(toUrl(path, query), motion))
/** Replaces this page by another. Does nothing if the user has left it. */
export const replacePage = <Path extends PagePath>(page: Page, path: Path, ...[query]: Given<Path, []>) =>
  reportFailure(shell().replace(toUrl(path, query), page))
/** Closes every page and opens this one. */
export const relaunch = <Path extends PagePath>(path: Path, ...[query, motion]: Given<Path, [motion?: Motion]>) =>
  reportFailure(shell().relaunch(toUrl(path, query), motion))
export const switchTab = (path: string) => reportFailure(shell().switchTab(path))
export const goBack = (count = 1) => shell().back(count)
/** Closes this page and no other: nothing happens once another one is on top. */
export const closePage = (page: Page, count?: number) => shell().close(page, count)
/** Closes this page like the user's back key: the page may ask first. */
export const leavePage = (page: Page) => shell().leave(page)
/** Loads the scripts of pages that will soon be opened, one after the other. */
export async function preparePages(paths: string[]) {
  try {
    for (const path of paths) await shell().prepare(path)
  } catch (error) {
    console.info('not prepared:', error) // the page asks again when it is opened
  }
}
export const topPage = () => current?.top()
/** Closes all pages but the first and opens another over it, unless one of them has to stay. */
export async function openFromHome<Path extends PagePath>(path: Path, ...query: Given<Path, []>) {
  const over = openPages().slice(1)
  if (over[0]) await closePage(over.at(-1)!, over.length)
  if (openPages().length === 1) return openPage(path, ...query)
}
export const openPages = (): readonly Page[] => shell().state.stack

let events = 0
/** A name for the answer of one opening; safe in an address. */
export const getUniquePickEvent = () => `answer-${Date.now().toString(36)}-${++events}`

/**
 * Opens a page that picks, asks or edits, and promises its answer: exactly one, however the page is
 * left. `undefined` means that none was given or that the page could not be opened.
 */
export function openForAnswer<Path extends PagePath>(
  path: Path,
  ...[query, motion]: Given<Path, [motion?: Motion]>
): Promise<AnswerOf<Path> | undefined> {
  const eventName = getUniquePickEvent()
  return new Promise((resolve) => {
    bus.once(eventName, resolve)
    void reportFailure(shell().open(toUrl(path, { ...query, eventName }), motion)).then((page) => {
      // After a double tap the first opening has the page, and gets the answer.
      if (page?.query.eventName !== eventName) bus.emit(eventName)
      else page.hooks.unload.add(() => bus.emit(eventName))
    })
  })
}

/** Like `openForAnswer`, for components that get the page as a prop and know the type of its answer. */
export const askPage = <Answer>(path: PagePath, query: object, motion?: Motion) =>
  openForAnswer(path, query as never, motion) as Promise<Answer | undefined>

let outside: { mayOpen: (path: string) => boolean; openWeb: (address: string) => unknown } | undefined
export const setOutsideRules = (rules: typeof outside) => (outside = rules)

/**
 * Opens an address that comes from outside the app: a push message, a banner, an embedded web page, a
 * menu of the server. Only web addresses and the pages that outsiders may open; says whether it did.
 */
export async function openAddress(address: string): Promise<boolean> {
  const text = address.trim()
  if (/^https?:\/\//i.test(text) && URL.canParse(text)) {
    await outside?.openWeb(new URL(text).href)
    return !!outside
  }
  const { path, query, url } = parseUrl(text)
  if (showsWeb(url)) return openAddress(String(query.url))
  if (!shell().has(path) || !outside?.mayOpen(path)) {
    console.warn('address not opened:', path)
    showSystemToast('暂不支持打开该页面')
    return false
  }
  return !!(await reportFailure(shell().open(url)))
}
