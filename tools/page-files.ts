import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'
import { routes } from '../src/pages.ts'

const id = 'virtual:page-files'
const stub = 'virtual:stub-page/'

/** Where the pages' scripts are: a loader for each route that has a file, in
 *  the order of the table. With `stubs` the others get an empty page: what the finished table will weigh. */
export const pageFiles = ({ stubs = false } = {}): Plugin => {
  let root = ''
  const file = (path: string) => join(root, 'src', `${path}.vue`)
  return {
    name: 'page-files',
    configResolved: (config) => void (root = config.root),
    resolveId: { filter: { id: /^virtual:(page-files|stub-page\/.*)$/ }, handler: (source) => `\0${source}` },
    load: {
      filter: { id: /^\0virtual:(page-files|stub-page\/)/ },
      handler(source) {
        if (source.startsWith(`\0${stub}`)) {
          if (source.endsWith('.css')) return `.x${source.length} { top: ${source.length}px; content: '${source.slice(1)}' }`
          return `import '${source.slice(1)}.css'; export default { render: () => '${source.slice(1)}' }`
        }
        const pages = routes.map(({ path }) =>
          existsSync(file(path)) ? `() => import('/src/${path}.vue')` : stubs ? `() => import('${stub}${path}')` : '',
        )
        return `export default [${pages.join(',\n')}]`
      },
    },
    configureServer(server) {
      const refresh = (changed: string) => {
        if (!routes.some(({ path }) => file(path) === changed)) return
        const module = server.moduleGraph.getModuleById(`\0${id}`)
        if (module) server.moduleGraph.invalidateModule(module)
        server.ws.send({ type: 'full-reload' })
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
