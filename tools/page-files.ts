import type { Plugin } from 'vite'
import { routes } from '../src/pages.ts'

/** Where the pages' scripts are: a loader for each route, in the order of the table. A route without its file fails the build. */
export const pageFiles = (): Plugin => ({
  name: 'page-files',
  resolveId: { filter: { id: /^virtual:page-files$/ }, handler: (source) => `\0${source}` },
  load: {
    filter: { id: /^\0virtual:page-files$/ },
    handler: () => `export default [${routes.map(({ path }) => `() => import('/src/${path}.vue')`).join(',\n')}]`,
  },
})
