// The real pages for codes and pictures, opened from a small one.
import { defineComponent, h } from 'vue'
import '@/styles/base.css'
import { routes } from '@/pages'
import * as appShell from '@/shell'
import { startShell } from '@/shell/start'
import type { OwnShell } from '@/shell/testing'
import { previewImages } from '@/utils/preview'
import { mpaasScan } from '@/utils/scan'

const shell = appShell as unknown as OwnShell

const pages = import.meta.glob<{ default: object }>(
  '/src/pages/{scan,image-preview,image-preview-nv,cropper,image-download,modal}/*.vue',
)
const home = defineComponent(() => () => h('h1', 'home'))

/**
 * Only routes whose page file is in the glob are registered, so the `!` in `load` holds for each
 * of them; `home` has no file and is answered separately.
 */
const { app } = startShell({
  routes: [{ path: 'home', root: true }, ...routes.filter(({ path }) => `/src/${path}.vue` in pages)],
  tabs: [],
  home: 'home',
  load: async (path) => (path === 'home' ? home : (await pages[`/src/${path}.vue`]!()).default),
})
app.mount('#app')
// The `ready` flag is set only once home is open, because the tests wait for it before they touch
// `shell`.
await shell.relaunch('home')
Object.assign(window, { shell, mpaasScan, previewImages, ready: true })
