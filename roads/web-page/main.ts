// The real pages for web pages, and a few small ones that web pages may open.
import { type Component, defineComponent, h } from 'vue'
import '@/styles/base.css'
import { useRefreshEvent } from '@/hooks/refresh-event'
import locked from '@/pages/webview/webview-gesture-disabled.vue'
import webview from '@/pages/webview/webview.vue'
import reduced from '@/pages/webview-nv/webview-nv.vue'
import * as appShell from '@/shell'
import { setOutsideRules } from '@/shell/navigation'
import { startShell } from '@/shell/start'
import { type OwnShell, useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'

/**
 * Views the shell through the type meant for pages and tests of its own, which has the calls used
 * below.
 */
const shell = appShell as unknown as OwnShell

/**
 * Shared with the test through window: the pages, the replaced store call and the test's own stubs
 * push to it, and the test empties it as it reads.
 */
const log: string[] = []
const web = 'pages/webview/webview'
const pages: Record<string, Component> = {
  home: defineComponent(() => {
    useRefreshEvent('gift', () => log.push('refresh'))
    return () => h('h1', 'home')
  }),
  'pages/good/detail/detail': defineComponent(() => () => h('h1', `good ${shell.usePage().query.id}`)),
  'pages/scan/scan': defineComponent(() => {
    const { answer } = useAnswerPage()
    // The quote, bracket and comment signs would end a string in a script, so a code pasted into
    // one instead of being passed as text would show itself.
    return () => h('button', { onClick: () => answer({ detail: { result: `NO.7'"); alert(1)//` } }) }, 'scan')
  }),
  [web]: webview,
  'pages/webview/webview-gesture-disabled': locked,
  'pages/webview-nv/webview-nv': reduced,
}

/**
 * Only the path ending in disabled can't be swiped away, and only home is a root.
 */
const { app, restore } = startShell({
  routes: Object.keys(pages).map((path) => ({ path, root: path === 'home', swipeBack: !path.endsWith('disabled') })),
  tabs: [],
  home: 'home',
  load: async (path) => pages[path]!,
})
setOutsideRules(async () => ({
  mayOpen: (path) => path === 'pages/good/detail/detail',
  openWeb: (url) => shell.openPage(web, { url }),
}))
const user = useUserStore()
// A recognisable token, so the test can search addresses for it.
user.user.accessToken = 'secret'
// Replaces the store's call, so a refresh asked for by a web page leaves a mark in the log and
// sends nothing.
Object.assign(user, { getUserDistribution: () => log.push('distribution') })
app.mount('#app')
;(await restore()) || (await shell.relaunch('home'))
// Comes last, after restoring or opening home has finished, because the test takes ready as the
// sign to begin.
Object.assign(window, { shell, log, ready: true })
