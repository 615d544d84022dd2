import './read-ahead'
import './styles/base.css'
import files, { closed } from 'virtual:page-files'
import { appConfig } from './configs'
import { followBackKey } from './device/app'
import { followReturn, launch } from './launch'
import { fetchScripts, readPageScripts } from './page-scripts'
import { mayOpenFromOutside, routes, tabs } from './pages'
import { setOutsideRules } from './shell/navigation'
import { startShell } from './shell/start'
import { connectSession } from './store/session'

const { app, pressBack, restore } = startShell({
  routes,
  tabs,
  home: appConfig.initialPage,
  async load(path) {
    fetchScripts(path)
    return (await files[routes.findIndex((route) => route.path === path)]!()).default
  },
})
setOutsideRules({
  mayOpen: (path) => mayOpenFromOutside(path, closed),
  openWeb: async (url) => (await import('./utils/open-web')).openWeb(url),
})
connectSession()
void launch(restore).then(readPageScripts).catch(console.info) // reads what the phone remembers while the shell is drawn
app.mount('#app')

void followBackKey(pressBack)
followReturn()
