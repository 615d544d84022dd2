import type { Plugin } from 'vite'

/** Lets the browser fetch the first page, and what fills it, together with the start script instead of after it. */
export const firstPage = (...files: string[]): Plugin => ({
  name: 'first-page',
  transformIndexHtml: {
    order: 'post',
    handler(_, { bundle = {} }) {
      const chunks = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? [file] : []))
      const needed = new Set(chunks.filter(({ moduleIds }) => moduleIds.some((id) => files.some((file) => id.endsWith(`/src/${file}`)))))
      for (const { imports } of needed) for (const name of imports) needed.add(chunks.find(({ fileName }) => fileName === name)!)
      const later = [...needed].filter(({ isEntry }) => !isEntry)
      return [
        ...later.map(({ fileName }) => ({ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `/${fileName}` }, injectTo: 'head' as const })),
        ...later.flatMap(({ viteMetadata }) => [...(viteMetadata?.importedCss ?? [])]).map((name) => ({ tag: 'link', attrs: { rel: 'preload', as: 'style', crossorigin: true, href: `/${name}` }, injectTo: 'head' as const })),
      ]
    },
  },
})
