/*
 * Starts the app: it creates the shell with its routes and session, connects the stores, launches,
 * mounts, and then follows the back key, returns and tabs.
 */
import './start/read-ahead'
import './styles/base.css'
import files from 'virtual:page-files'
import { LayoutObserver } from './components/resize-observer'
import { appConfig } from './configs'
import { followBackKey } from './device/app'
import { ownSession } from './device/own-session'
import { routes, tabs } from './pages'
import { followTabs } from './services/changes'
import { setOutsideRules } from './shell/navigation'
import { startShell } from './shell/start'
import { followReturn, launch } from './start/launch'
import { fetchScripts, readScriptList } from './start/page-scripts'
import { connectSession } from './store/session'

window.ResizeObserver = LayoutObserver
const { app, pressBack, restore } = startShell({
  routes,
  tabs,
  home: appConfig.initialPage,
  session: ownSession,
  // `files` is read by the position of the route, so both lists must have the same order. The
  // scripts of a page are awaited before its module is imported.
  async load(path) {
    await fetchScripts(path)
    return (await files[routes.findIndex((route) => route.path === path)]!()).default
  },
})
setOutsideRules(() => import('./start/outside'))
connectSession()
void launch(restore).then(readScriptList) // reads what the phone remembers while the shell is drawn
app.mount('#app')

void followBackKey(pressBack)
followReturn()
followTabs()
