import { type Component, createApp } from 'vue'
import ShellView from './ShellView.vue'
import { parseUrl } from './address'
import { guardHistory } from './back-key'
import { watchKeyboard } from './keyboard'
import { setShell } from './navigation'
import { type Route, createStack } from './stack'
import { dismissLayer, showSystemToast } from './system'
import { type Tab, tabBar } from './tab-bar'
import { followTextSize, keepScale } from './text-size'

interface ShellOptions {
  routes: Route[]
  tabs: Tab[]
  load: (path: string) => Promise<Component>
  home: string
}

const LEAVE_WITHIN = 3000

/** Starts the shell. The app then opens its first page, or restores those from before a reload. */
export function startShell({ tabs, ...options }: ShellOptions) {
  tabBar.tabs = tabs.map((tab) => ({ ...tab }))
  const stack = setShell(createStack({ ...options, changed: (urls) => history.write(urls) }))
  let lastPress = -Infinity

  /** Handles the back key; false if the app may be left. That takes two presses. */
  function pressBack(): boolean {
    if (dismissLayer() || stack.pressBack()) return true
    const now = performance.now()
    if (now - lastPress < LEAVE_WITHIN) return false
    lastPress = now
    showSystemToast('再按一次退出应用')
    return true
  }
  const history = guardHistory(
    pressBack,
    (address) => void stack.relaunch(parseUrl(address).path ? address : options.home).catch(console.error),
  )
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
    saved: history.saved,
    /** Restores the pages from before a reload, without those in `except`. */
    restore: (except: string[] = []) =>
      stack.restore(history.saved.filter((url) => !except.some((path) => parseUrl(path).path === parseUrl(url).path))),
  }
}
