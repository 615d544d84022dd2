import { readFileSync } from 'node:fs'

const singular = (name) => name.replace(/s$/, '')
const namesIn = (cell) => [...cell.matchAll(/`(.+?)\*?`/g)].map(([, name]) => name)

/** How the names of an area's tests begin. `docs/areas.md` knows the area ("sale" is "sales", too); any other word stays as it is. */
export function testsOf(word) {
  const found = readFileSync('docs/areas.md', 'utf8')
    .split('\n')
    .map((line) => line.split('|').slice(1, -1))
    .filter(([area = '']) => area.trim().replace(/^\S+ /, '').split(', ').map(singular).includes(singular(word)))
    .flatMap(([, pages, , models, servers, roads]) => [
      ...namesIn(pages).map((name) => `src/pages/${name}`),
      ...namesIn(models).map((name) => `src/models/${name}`),
      ...namesIn(servers).map((name) => `sandbox/${name.replace('/', '')}`),
      ...namesIn(roads).map((name) => `roads/${name}`),
    ])
  return found.length ? found : [word]
}
