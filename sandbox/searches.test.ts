import { readFileSync, readdirSync } from 'node:fs'
import contract from 'virtual:contract'
import { expect, test } from 'vitest'
import type { Shape } from '../tools/build/contract'

const codeIn = (folder: string, end: string) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .filter((name) => name.endsWith(end))
    .map((name) => [name, readFileSync(`${folder}/${name}`, 'utf8')] as const)
const services = codeIn('src/services', '.ts').map(([, code]) => code)
const pathOf = (operation: string) =>
  new RegExp(`\\b${operation}: [^]*?'(/[^']+)'`).exec(
    services.find((code) => code.includes(` ${operation}: `)) ?? '',
  )?.[1]

/** The names of what can be sent. */
function namesIn(shape?: Shape): string[] {
  if (typeof shape === 'number') return namesIn(contract.types[shape])
  if (typeof shape !== 'object') return []
  if ('either' in shape) return shape.either.flatMap(namesIn)
  return 'fields' in shape ? Object.keys(shape.fields) : []
}

/** The lists that hand their questions to the server as they are, with the name under which they send the words. */
const searches = codeIn('src/pages', '.vue').flatMap(([page, code]) => {
  const [, tag, props = ''] = /\n  <([\w-]+)\n([^]*?)\n  >/.exec(code) ?? []
  const operation = /:request="\w+Service\.(\w+)"/.exec(props)?.[1]
  const key = /\bsearch-key="(\w+)"/.exec(props)?.[1] ?? (tag === 'summary-list' ? 'keyWords' : undefined)
  const isSearched = /\bplaceholder=/.test(props) && !props.includes(':search-key=')
  return operation && key && isSearched ? [{ page, operation, key }] : []
})

test('each list sends the searched words under the name that its operation has for them', () => {
  expect(searches.length).toBeGreaterThan(10)
  const known = ({ operation, key }: (typeof searches)[0]) =>
    namesIn(contract.operations[pathOf(operation)!]?.sent).includes(key)
  expect(searches.filter((search) => !known(search))).toEqual([])
})
