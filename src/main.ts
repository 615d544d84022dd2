import './styles/base.css'
import { createPinia } from 'pinia'
import files from 'virtual:page-files'
import { appConfig } from './configs'
import { followBackKey } from './device/app'
import { launch, restartAfterLongAbsence } from './launch'
import { mayOpenFromOutside, routes, tabs } from './pages'
import { openPage } from './shell'
import { setOutsideRules } from './shell/navigation'
import { startShell } from './shell/start'
import { connectSession } from './store/session'

const load = async (path: string) => (await (files[routes.findIndex((route) => route.path === path)]?.() ?? import('./not-built.vue'))).default

/** What is opened all day long is there before the first tap on it, but never in the way of the first page. */
const FREQUENT = ['pages/good/list/list', 'pages/good/detail/detail', 'pages/good/edit/edit']
const AFTER_START = 1000
async function loadFrequent() {
  await new Promise((done) => setTimeout(done, AFTER_START))
  for (const path of FREQUENT) await load(path)
}

const { app, pressBack, restore } = startShell({ routes, tabs, home: appConfig.initialPage, load })
setOutsideRules({ mayOpen: mayOpenFromOutside, openWeb: (url) => openPage('pages/webview/webview', { url }) })
app.use(createPinia())
connectSession()
app.mount('#app')

void followBackKey(pressBack)
restartAfterLongAbsence()
void launch(restore).then(loadFrequent).catch(console.info)
