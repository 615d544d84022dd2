import { readFileSync, readdirSync } from 'node:fs'

const services = readdirSync('src/services')
  .filter((name) => !name.endsWith('.test.ts'))
  .map((name) => readFileSync(`src/services/${name}`, 'utf8'))
const declaration = /(\w+): (changes|removes|edits|creates)\(\s*'(\w+)',[^]*?'(\/[^']+)'/g

/**
 * The operations that change something, each with its mark, the kind of record that it names, and its path.
 * @type {{ name: string; mark: string; kind: import('../../src/services/changes').RefreshKey; path: string }[]}
 */
export const declaredChanges = [...services.join('\n').matchAll(declaration)].map(([, name, mark, kind, path]) => ({
  name,
  mark,
  kind,
  path,
}))
