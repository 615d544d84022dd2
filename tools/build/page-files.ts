import { readFileSync, writeFileSync } from 'node:fs'
import ts from 'typescript'
import type { Plugin } from 'vite'
import { compileScript, parse, registerTS } from 'vue/compiler-sfc'
import { routes } from '../../src/pages.ts'
import { isOutsideField } from '../../src/shell/address.ts'

registerTS(() => ts)
const page = /\/src\/pages\/[^?]+\.vue$/

/** The types of all pages by their path, which `openPage` checks: their props and their answers. */
const types = () => `// Written by tools/build/page-files.ts
export {}
declare module '@/shell/page-types' {
  interface Pages {
${routes.map(({ path }) => `    '${path}': typeof import('./${path}.vue').default`).join('\n')}
  }
}
`

/** A page's props as they are declared. In production Vue's compiler removes their types. */
function propsOf(file: string) {
  const source = readFileSync(file, 'utf8')
  if (!source.includes('defineProps')) return []
  const { descriptor } = parse(source, { filename: file })
  const { content } = compileScript(descriptor, { id: file, isProd: false })
  const declared = content.matchAll(/^\s+"?(\w+)"?: \{ type: (\w+|\[.+?\]), required: (true|false)/gm)
  return [...declared].map(([, name, type, required]) => ({ name: name!, type: type!, required: required === 'true' }))
}

/** Addresses from outside hold only texts, of which the shell turns some into numbers and yes or no. */
const propTypesOf = (file: string) =>
  propsOf(file)
    .filter(({ type }) => type === 'Number' || type === 'Boolean')
    .map(({ name, type }) => [name, type.toLowerCase()])

/** The pages that have to be given more than the ids of an address from outside. */
const needyPages = () =>
  routes
    .map(({ path }) => path)
    .filter((path) => propsOf(`src/${path}.vue`).some(({ name, required }) => required && !isOutsideField(name)))

/** Gives the shell the pages' files and the types of their props. */
export const pageFiles = (): Plugin => ({
  name: 'page-files',
  configResolved: () => writeFileSync('src/page-types.d.ts', types()),
  resolveId: { filter: { id: /^virtual:(page-files|needy-pages)$/ }, handler: (source) => `\0${source}` },
  // A function that loads each page, in the order of the route table. A route without a file lets the build fail.
  load: {
    filter: { id: /^\0virtual:(page-files|needy-pages)$/ },
    handler: (id) =>
      id.endsWith('needy-pages')
        ? `export default ${JSON.stringify(needyPages())}`
        : `export default [${routes.map(({ path }) => `() => import('/src/${path}.vue')`).join(',\n')}]`,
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
