import { readFileSync } from 'node:fs'
import { hideSecrets, readValues, tellPages } from './rights'

const parts = readFileSync('roads/sweep/effects/secrets.txt', 'utf8').split(/\n(?=\S)/)
/** The values that a page may show. At some hours a list is empty: then its values stay in the file. */
function knownValues(path: string) {
  const [, values] = parts.map((part) => part.split('\n  ')).find(([name]) => name === path) ?? []
  return values?.trim().split(' | ') ?? []
}

tellPages(
  'pages show no secrets',
  'secrets',
  { user: 'sales', prepare: hideSecrets },
  async ({ phone, open }, path) => {
    await open(path)
    const values = new Set([...knownValues(path), ...(await phone.evaluate(readValues, path))])
    return values.size ? [[...values].toSorted().join(' | ')] : []
  },
)
