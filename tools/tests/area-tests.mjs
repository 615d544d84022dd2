import { readFileSync } from 'node:fs'

const singular = (name) => name.replace(/s$/, '')
const namesIn = (cell) => [...cell.matchAll(/`(.+?)\*?`/g)].map(([, name]) => name)

/**
 * Turns the word for an area of the shop into the beginnings of its tests' names, by the table in `docs/areas.md`. The
 * sandbox's tests always belong to them, because the documents of all areas share goods and money. Singular and plural are
 * the same; a word that isn't in the table stays as it is.
 */
export function testsOf(word) {
  const found = readFileSync('docs/areas.md', 'utf8')
    .split('\n')
    .map((line) => line.split('|').slice(1, -1))
    .filter(([area = '']) => area.trim().replace(/^\S+ /, '').split(', ').map(singular).includes(singular(word)))
    .flatMap(([, pages, , models, , roads]) => [
      ...namesIn(pages).map((name) => `src/pages/${name}`),
      ...namesIn(models).map((name) => `src/models/${name}`),
      ...namesIn(roads).map((name) => `roads/${name}`),
    ])
  return found.length ? [...found, 'sandbox/'] : [word]
}
