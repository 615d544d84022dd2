import './styles/base.css'
import { createPinia } from 'pinia'
import files from 'virtual:page-files'
import { mayOpenFromOutside, routes, tabs } from './pages'
import { closeLaunchScreen, openPage, relaunch } from './shell'
import { setOutsideRules } from './shell/navigation'
import { startShell } from './shell/start'

const home = 'pages/tab-pages/home/index'

const { app, restore } = startShell({
  routes,
  tabs,
  home,
  load: async (path) => (await (files[routes.findIndex((route) => route.path === path)]?.() ?? import('./not-built.vue'))).default,
})
setOutsideRules({ mayOpen: mayOpenFromOutside, openWeb: (url) => openPage('pages/webview/webview', { url }) })
app.use(createPinia()).mount('#app')

await restore() || (await relaunch(home))
closeLaunchScreen()
