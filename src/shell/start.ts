import { type Component, createApp } from 'vue'
import ShellView from './ShellView.vue'
import { parseUrl } from './address'
import { guardHistory } from './back-key'
import { ignoreForeignTaps } from './foreign-taps'
import { watchKeyboard } from './keyboard'
import { admit, isAnyBegun, setShell } from './navigation'
import type { Route } from './page'
import { createStack } from './stack'
import { dismissLayer, showSystemToast } from './system'
import { type Tab, tabBar } from './tab-bar'
import { followTextSize, keepScale } from './text-size'

interface ShellOptions {
  routes: Route[]
  tabs: Tab[]
  load: (path: string) => Promise<Component>
  home: string
  /** Names the present session. */
  session?: () => string | undefined
}

const LEAVE_WITHIN = 3000

/** Whether the browser has come back to the app from another page, which can do that itself. */
const hasSteppedBack = () =>
  performance
    .getEntriesByType('navigation')
    .some((entry) => (entry as PerformanceNavigationTiming).type === 'back_forward')

/** Starts the shell. The app then opens its first page, or restores those from before a reload. */
export function startShell({ tabs, ...options }: ShellOptions) {
  tabBar.tabs = tabs.map((tab) => ({ ...tab }))
  const stack = setShell(createStack({ ...options, changed: (urls) => history.write(urls) }))
  let lastPress = -Infinity

  /** Handles the back key; false if the app may be left. That takes two presses. */
  function pressBack(seen = false): boolean {
    if (dismissLayer() || stack.pressBack(!seen)) return true
    const now = performance.now()
    if (now - lastPress < LEAVE_WITHIN) return false
    lastPress = now
    showSystemToast('再按一次退出应用')
    return true
  }
  /**
   * A typed address takes the place of all pages, but not of what the user has begun: a foreign page that has opened this
   * window can change its address at any time, also just before he taps.
   */
  async function openTyped(typed: string) {
    if (window.opener) ignoreForeignTaps(true)
    const address = await admit(parseUrl(typed).path ? typed : options.home)
    if (!address) return
    if (!isAnyBegun()) stack.relaunch(address).catch(console.error)
    else if (tabs.some(({ path }) => path === parseUrl(address).path)) showSystemToast('请先保存或关闭当前页面')
    else stack.open(address).catch(console.error)
  }
  const history = guardHistory(pressBack, openTyped, () => stack.renew(), options.session)
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && ignoreForeignTaps())
  watchKeyboard()
  followTextSize()
  keepScale()

  const app = createApp(ShellView)
  /** Failures to load a script that is no page's, such as that of the chat: who has tapped for it would see nothing. */
  const lost = new WeakSet<object>()
  addEventListener('vite:preloadError', ({ payload }) => lost.add(payload))
  app.config.errorHandler = (error) => {
    console.error(error)
    if (lost.has(error as object)) showSystemToast('加载失败，请检查网络后重试')
  }
  return {
    app,
    pressBack,
    /** Opens the pages from before a reload, or the one that the address names, without those in `except`. */
    async restore(except: string[] = []) {
      if (history.saved ? hasSteppedBack() : parseUrl(history.typed).path) ignoreForeignTaps(true)
      const pages = history.saved ?? [(parseUrl(history.typed).path && (await admit(history.typed))) || options.home]
      return stack.restore(pages.filter((url) => !except.some((path) => parseUrl(path).path === parseUrl(url).path)))
    },
  }
}
