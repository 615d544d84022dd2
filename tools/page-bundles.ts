import type { Plugin } from 'vite'

/**
 * Puts all that some files need into one bundle, instead of one for each small piece that pages share. A piece
 * that several bundles need is in the first of them. What the first bundle holds is always shown first: the
 * browser fetches it together with the start script. It compiles all bundles beside the page's own work, not
 * function by function when they are first called.
 */
export function pageBundles(bundles: Record<string, string[]>) {
  const holder = new Map<string, string>()
  const [first] = Object.keys(bundles)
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
          if (chunk.type === 'chunk' && (chunk.isEntry || chunk.moduleIds.some((id) => holder.has(id)))) chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler: (_, { bundle = {} }) => Object.values(bundle).flatMap((file) => {
        if (file.type !== 'chunk' || file.isEntry || !file.moduleIds.some((id) => holder.get(id) === first || id.startsWith('\0rolldown'))) return []
        const link = (name: string, attrs: Record<string, string>) => ({ tag: 'link', attrs: { ...attrs, crossorigin: true, href: `/${name}` }, injectTo: 'head' as const })
        return [link(file.fileName, { rel: 'modulepreload' }), ...[...(file.viteMetadata?.importedCss ?? [])].map((name) => link(name, { rel: 'preload', as: 'style' }))]
      }),
    },
  }
  return { plugin, name: (id: string) => holder.get(id) ?? null }
}
