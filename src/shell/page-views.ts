import type { Component } from 'vue'
import type { Page } from './page'
import { readTypedProps } from './props'

/** In ms. If a page's script takes longer, the page opens empty and is filled later. */
const SCRIPT_TIMEOUT = 80
/** In ms: how long a failed page waits to learn whether there is a new release. */
const RELEASE_CHECK_TIMEOUT = 2000

const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms))

/**
 * What the server says about the script that started the app. After a new release that is gone: its address answers 404,
 * or the app's first page. Without an answer nobody knows.
 */
async function askForRelease(): Promise<'same' | 'newer' | undefined> {
  const entry = document.querySelector<HTMLScriptElement>('script[type=module]:not([async])')
  const answer = entry && (await fetch(entry.src, { method: 'HEAD', cache: 'no-store' }).catch(() => undefined))
  if (!answer || answer.status >= 500) return
  return answer.headers.get('Content-Type')?.includes('javascript') ? 'same' : 'newer'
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
      const release = await Promise.race([askForRelease(), wait(RELEASE_CHECK_TIMEOUT)])
      // Older browsers remember that a script has failed, and never ask for it again.
      page.needsRefresh = release === 'newer' || (release === 'same' && failedBefore)
      page.failure =
        release === 'newer'
          ? '应用已更新，请刷新后继续使用。未保存的内容需要重新填写'
          : page.needsRefresh
            ? '加载失败，请刷新后重试。未保存的内容需要重新填写'
            : '加载失败，点击重试'
    }
  }

  return {
    bring,
    fill,
    /** Resolves also if the script is late: the page then opens empty. */
    fillSoon: (page: Page) => Promise.race([fill(page), wait(SCRIPT_TIMEOUT)]),
  }
}
