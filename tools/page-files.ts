import { readFileSync, writeFileSync } from 'node:fs'
import ts from 'typescript'
import type { Plugin } from 'vite'
import { compileScript, parse, registerTS } from 'vue/compiler-sfc'
import { routes } from '../src/pages.ts'

registerTS(() => ts)
const page = /\/src\/pages\/[^?]+\.vue$/

/** The types of all pages by their path, which `openPage` checks: their props and their answers. */
const types = () => `// Written by tools/page-files.ts
export {}
declare module '@/shell/page-types' {
  interface Pages {
${routes.map(({ path }) => `    '${path}': typeof import('./${path}.vue').default`).join('\n')}
  }
}
`

/**
 * The types of a page's props that aren't texts. Links from outside contain only texts, which the shell has to convert,
 * but Vue's compiler removes these types in production.
 */
function propTypesOf(file: string) {
  const source = readFileSync(file, 'utf8')
  if (!source.includes('defineProps')) return []
  const { descriptor } = parse(source, { filename: file })
  const { content } = compileScript(descriptor, { id: file, isProd: false })
  const props = [
    ...content.matchAll(/^\s+"?(\w+)"?: \{ type: (Number|Boolean|Object|Array|\[(?:Object|Array)[^\]]*\])[, ]/gm),
  ]
  return props.map(([, name, type]) => [name, type === 'Number' || type === 'Boolean' ? type.toLowerCase() : 'object'])
}

/** Gives the shell the pages' files and the types of their props. */
export const pageFiles = (): Plugin => ({
  name: 'page-files',
  configResolved: () => writeFileSync('src/page-types.d.ts', types()),
  resolveId: { filter: { id: /^virtual:page-files$/ }, handler: (source) => `\0${source}` },
  // A function that loads each page, in the order of the route table. A route without a file lets the build fail.
  load: {
    filter: { id: /^\0virtual:page-files$/ },
    handler: () => `export default [${routes.map(({ path }) => `() => import('/src/${path}.vue')`).join(',\n')}]`,
  },
  transform: {
    order: 'post',
    filter: { id: page }, // in a build the script with the props is a separate module
    handler(code, id) {
      const propTypes = propTypesOf(id)
      if (!propTypes.length) return
      return {
        code: `${code.replace(/^export default (.+)$/m, 'const page = $1')}
page.propTypes = ${JSON.stringify(Object.fromEntries(propTypes))}
export default page`,
        map: null,
      }
    },
  },
})
