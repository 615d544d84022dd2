import { createHash } from 'node:crypto'
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { routes } from '../../src/pages.ts'

/** The addresses of all scripts that each page needs beside the start script, and each other script that is loaded later. */
function scriptsToFetch(bundle: Rolldown.OutputBundle) {
  const scripts = Object.values(bundle).filter((file) => file.type === 'chunk')
  function needsOf(script?: Rolldown.OutputChunk, found = new Set<string>()) {
    if (!script || found.has(script.fileName)) return found
    found.add(script.fileName)
    for (const name of script.imports)
      needsOf(
        scripts.find(({ fileName }) => fileName === name),
        found,
      )
    return found
  }
  const start = needsOf(scripts.find(({ isEntry }) => isEntry))
  const pages = new Map(routes.map(({ path }) => [`/src/${path}.vue`, path]))
  const later = scripts.filter(({ isDynamicEntry }) => isDynamicEntry)
  return Object.fromEntries(
    later.map((script) => {
      const page = pages.get(/\/src\/.+/.exec(script.facadeModuleId ?? '')?.[0] ?? '')
      return [
        page ?? `/${script.fileName}`,
        [...needsOf(script)].flatMap((name) => (start.has(name) ? [] : `/${name}`)),
      ]
    }),
  )
}

/**
 * Puts all that some files need into one bundle, instead of one for each small piece that pages share. A piece
 * that several bundles need is in the first of them.
 * - "early" runs by itself as soon as it is there, before the rest of the start script has come.
 * - "home" is always shown first: its scripts are asked for together with the start script. They run before they are
 *   needed, because links that only preload them are no choice (see `src/start/page-scripts.ts`).
 * - What any page needs is written to a list of its own, from which `src/start/page-scripts.ts` asks for all of it at once.
 *   That also loads what scripts import later, by its function `bring`.
 * - All are compiled beside the page's own work, not function by function when they are first called.
 */
export function pageBundles(bundles: Record<'early' | 'home' | (string & {}), string[]>) {
  const holder = new Map<string, string>()
  const bundleOf = (id: string) => holder.get(id) ?? null
  let list = { fileName: '', source: '' }
  const plugin: Plugin = {
    name: 'page-bundles',
    buildEnd() {
      const all = [...this.getModuleIds()]
      holder.clear()
      for (const [name, files] of Object.entries(bundles)) {
        const needed = new Set(
          all.filter((id) => files.some((file) => id.endsWith(`/src/${file}.vue`) || id.endsWith(`/src/${file}.ts`))),
        )
        for (const id of needed) for (const imported of this.getModuleInfo(id)?.importedIds ?? []) needed.add(imported)
        for (const id of needed) if (!holder.has(id)) holder.set(id, name)
      }
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        this.emitFile({ type: 'asset', ...list })
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk') continue
          // The early bundle runs before that function is there.
          if (chunk.name !== 'early')
            chunk.code = chunk.code.replace(/\bimport\(`(?:\.|\.\.\/a)\/(.+?)`\)/g, 'bring(`/a/$1`)')
          if (chunk.isEntry || chunk.moduleIds.some(bundleOf))
            chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const source = JSON.stringify(scriptsToFetch(bundle))
        list = { fileName: `a/${createHash('sha256').update(source).digest('hex').slice(0, 7)}.json`, source }
        const tags: HtmlTagDescriptor[] = [
          { tag: 'link', attrs: { rel: 'page-scripts', href: `/${list.fileName}` }, injectTo: 'head' },
        ]
        // Some browsers load only six files at a time, so the large ones come first.
        const files = Object.values(bundle).filter((file) => file.type === 'chunk')
        for (const file of files.toSorted((one, other) => other.code.length - one.code.length)) {
          const is = (name: string) => file.name === name && file.moduleIds.some(bundleOf) // pages may have the same name
          /** A module of the bundle that pages load on demand has a small file of its own, which imports the bundle. */
          const handsOn = !!file.facadeModuleId && bundleOf(file.facadeModuleId) === 'home'
          if (is('early') || is('start') || is('home') || handsOn)
            tags.push({
              tag: 'script',
              attrs: { type: 'module', async: is('early'), crossorigin: true, src: `/${file.fileName}` },
              injectTo: is('early') ? 'head-prepend' : 'head',
            })
        }
        return tags
      },
    },
  }
  /**
   * The code that all pages need. The file that starts the app isn't in it: it contains the names of all pages' files,
   * and so changes with each of them.
   */
  const start = (id: string) => (/(index\.html|\/src\/main\.ts|virtual:page-files)$/.test(id) ? null : 'start')
  return { plugin, start, name: bundleOf, early: (id: string) => (bundleOf(id) === 'early' ? 'early' : null) }
}
