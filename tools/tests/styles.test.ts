import { readFileSync, readdirSync } from 'node:fs'
import { expect, test } from 'vitest'

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((path) => path.endsWith('.vue'))
  .map((path) => ({ path, text: readFileSync(`src/${path}`, 'utf8') }))
/** The classes that a file's styles name alone, such as `.portrait { … }`. */
const classesIn = (text: string, style: RegExp) =>
  [...text.matchAll(style)].flatMap(([, css]) => [...css!.matchAll(/^\.([\w-]+) \{/gm)].map(([, name]) => name!))

test('no page has a class of its own that a shared component styles everywhere', () => {
  const shared = new Set(files.flatMap(({ text }) => classesIn(text, /<style>([^]*?)<\/style>/g)))
  expect(shared).toContain('portrait')
  const clashes = files.flatMap(({ path, text }) =>
    classesIn(text, /<style scoped>([^]*?)<\/style>/g)
      .filter((name) => shared.has(name) && new RegExp(`\\bclass="([^"]* )?${name}[ "]`).test(text))
      .map((name) => `${path}: ${name}`),
  )
  expect(clashes).toEqual([])
})
