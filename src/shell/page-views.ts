import type { Component } from 'vue'
import type { Page } from './page'
import { readTypedProps } from './props'

/** In ms. If a page's script takes longer, the page opens empty and is filled later. */
const SCRIPT_TIMEOUT = 80
/** In ms: how long a failed page waits to learn why. */
const REASON_TIMEOUT = 2000

const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms))

/** What the user reads in place of a page whose script hasn't come. */
const reasons = {
  unknown: '加载失败，点击重试',
  barred: '当前网络需要登录认证，完成后点击重试',
  newer: '应用已更新，请刷新后继续使用。未保存的内容需要重新填写',
  /** Older browsers remember that a script has failed, and never ask for it again. */
  remembered: '加载失败，请刷新后重试。未保存的内容需要重新填写',
}

/**
 * Asks the server why a script hasn't come. After a new release the one that has started the app is gone, too: its address
 * answers 404, or the app's first page. A network that wants a sign-in answers a page of its own, whatever is asked.
 */
async function findReason(failedBefore: boolean): Promise<keyof typeof reasons> {
  const entry = document.querySelector<HTMLScriptElement>('script[type=module]:not([async])')!
  const ask = (url: string, method: string) => fetch(url, { method, cache: 'no-store', redirect: 'manual' })
  try {
    const first = await ask(location.href, 'GET')
    if (first.status < 500 && !(await first.text()).includes('id="launch"')) return 'barred'
    const script = await ask(entry.src, 'HEAD')
    if (script.status < 500 && !script.headers.get('Content-Type')?.includes('javascript')) return 'newer'
    if (script.ok && failedBefore) return 'remembered'
  } catch {
    // There is no connection.
  }
  return 'unknown'
}

/** Brings the views of pages. Each is a script of its own, which is loaded once. */
export function pageViews(load: (path: string) => Promise<Component>) {
  const views = new Map<string, Component>()
  async function bring(path: string) {
    const view = views.get(path) ?? (await load(path))
    views.set(path, view)
    return view
  }

  /** Fills a page, or says in its place why its script didn't come. */
  async function fill(page: Page) {
    const failedBefore = !!page.failure
    page.failure = undefined
    try {
      const view = await bring(page.route.path)
      page.query = readTypedProps(view, page.query)
      page.view = view
    } catch (error) {
      console.error(`page ${page.route.path} could not be loaded`, error)
      const reason = (await Promise.race([findReason(failedBefore), wait(REASON_TIMEOUT)])) ?? 'unknown'
      page.needsRefresh = reason === 'newer' || reason === 'remembered'
      page.failure = reasons[reason]
    }
  }

  return {
    bring,
    fill,
    /** Resolves also if the script is late: the page then opens empty. */
    fillSoon: (page: Page) => Promise.race([fill(page), wait(SCRIPT_TIMEOUT)]),
  }
}
