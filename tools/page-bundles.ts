import { createHash } from 'node:crypto'
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { routes } from '../src/pages.ts'

/** The addresses of all scripts that each page needs beside the start script. */
function scriptsOfPages(bundle: Rolldown.OutputBundle) {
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
  return Object.fromEntries(
    routes.map(({ path }) => {
      const script = scripts.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(`/src/${path}.vue`)))
      return [path, [...needsOf(script)].flatMap((name) => (start.has(name) ? [] : `/${name}`))]
    }),
  )
}

/**
 * Puts all that some files need into one bundle, instead of one for each small piece that pages share. A piece
 * that several bundles need is in the first of them.
 * - "early" runs by itself as soon as it is there, before the rest of the start script has come.
 * - "home" is always shown first: its styles come together with the start script, its script right after.
 * - What any page needs is written to a list of its own, from which `src/page-scripts.ts` asks for all of it at once.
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
          if (chunk.type === 'chunk' && (chunk.isEntry || chunk.moduleIds.some(bundleOf)))
            chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const source = JSON.stringify(scriptsOfPages(bundle))
        list = { fileName: `a/${createHash('sha256').update(source).digest('hex').slice(0, 7)}.json`, source }
        const tags: HtmlTagDescriptor[] = [
          { tag: 'link', attrs: { rel: 'page-scripts', href: `/${list.fileName}` }, injectTo: 'head' },
        ]
        for (const file of Object.values(bundle)) {
          if (file.type !== 'chunk') continue
          const address = `/${file.fileName}`
          const is = (name: string) => file.name === name && file.moduleIds.some(bundleOf) // pages have such names, too
          if (is('early'))
            tags.push({
              tag: 'script',
              attrs: { type: 'module', async: true, crossorigin: true, src: address },
              injectTo: 'head-prepend',
            })
          if (is('start'))
            tags.push({
              tag: 'link',
              attrs: { rel: 'modulepreload', crossorigin: true, href: address },
              injectTo: 'head',
            })
          if (is('home'))
            for (const style of file.viteMetadata?.importedCss ?? [])
              tags.push({
                tag: 'link',
                attrs: { rel: 'preload', as: 'style', crossorigin: true, href: `/${style}` },
                injectTo: 'head',
              })
        }
        return tags
      },
    },
  }
  /** What all pages stand on. The file of the app's own start stays apart: it names the pages' files, so it is another one after each change. */
  const start = (id: string) => (/(index\.html|\/src\/main\.ts|virtual:page-files)$/.test(id) ? null : 'start')
  return { plugin, start, name: bundleOf, early: (id: string) => (bundleOf(id) === 'early' ? 'early' : null) }
}
