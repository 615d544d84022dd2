import type { HtmlTagDescriptor, Plugin } from 'vite'

/**
 * Puts all that some files need into one bundle, instead of one for each small piece that pages share. A piece
 * that several bundles need is in the first of them.
 * - "early" runs by itself as soon as it is there, before the rest of the start script has come.
 * - "home" is always shown first: its styles come together with the start script, its script right after.
 * - All are compiled beside the page's own work, not function by function when they are first called.
 */
export function pageBundles(bundles: Record<'early' | 'home' | (string & {}), string[]>) {
  const holder = new Map<string, string>()
  const bundleOf = (id: string) => holder.get(id) ?? null
  const plugin: Plugin = {
    name: 'page-bundles',
    buildEnd() {
      const all = [...this.getModuleIds()]
      holder.clear()
      for (const [name, files] of Object.entries(bundles)) {
        const needed = new Set(all.filter((id) => files.some((file) => id.endsWith(`/src/${file}.vue`) || id.endsWith(`/src/${file}.ts`))))
        for (const id of needed) for (const imported of this.getModuleInfo(id)?.importedIds ?? []) needed.add(imported)
        for (const id of needed) if (!holder.has(id)) holder.set(id, name)
      }
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const chunk of Object.values(bundle)) {
          if (chunk.type === 'chunk' && (chunk.isEntry || chunk.moduleIds.some(bundleOf))) chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const tags: HtmlTagDescriptor[] = []
        for (const file of Object.values(bundle)) {
          if (file.type !== 'chunk' || file.isEntry) continue
          const holds = (name: string) => file.moduleIds.some((id) => bundleOf(id) === name)
          if (holds('early')) tags.push({ tag: 'script', attrs: { type: 'module', async: true, crossorigin: true, src: `/${file.fileName}` }, injectTo: 'head-prepend' })
          if (!holds('home') && !file.moduleIds.some((id) => id.startsWith('\0rolldown'))) continue
          const link = (name: string, attrs: Record<string, string>) => tags.push({ tag: 'link', attrs: { ...attrs, crossorigin: true, href: `/${name}` }, injectTo: 'head' })
          if (!holds('home')) link(file.fileName, { rel: 'modulepreload' })
          for (const style of file.viteMetadata?.importedCss ?? []) link(style, { rel: 'preload', as: 'style' })
        }
        return tags
      },
    },
  }
  return { plugin, name: bundleOf, early: (id: string) => (bundleOf(id) === 'early' ? 'early' : null) }
}
