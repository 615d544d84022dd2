import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { expect, inject, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { pass } from '../phone'
import { formPages, furtherRecords, queries } from './queries'
import { closeAtOnce, openForms } from './saving'
import { servers } from './watch'
import { said } from './ways'

type Place = readonly [path: string, query?: object]
/** Forms that are also opened for a new record: those with a prop that must be given are not, nor those of an order's parts. */
const creating = formPages.filter(
  (path) =>
    !/after-sale|collection-detail|logistics|out-product|other-cost\/edit|purchase-return|settle\/|createPrint/.test(
      path,
    ) && !/defineProps<\{([^}]*[\n;])?\s*\w+: /.test(readFileSync(`src/${path}.vue`, 'utf8')),
)
/** It has none of the goods that stand first. */
const warehouse = seededWorld().merchants[0]!.warehouses.findLast(({ stopTime }) => !stopTime)!
const places: Place[] = [
  ...formPages.flatMap((path) => (queries[path] ? [[path, queries[path]] as const] : [])),
  ...formPages.flatMap((path) => furtherRecords.filter(([form]) => form === path).slice(0, 1)),
  ...creating.map((path) => [path] as const),
  ['pages/shifting-parking/edit/edit', { warehouseId: warehouse.warehouseId, warehouseName: warehouse.name }],
]
/** The form is opened over these. */
const below = ['pages/error/index', 'pages/versions/versions']

/** Saves these forms, each in a world of its own. Answers what the user is told last, and the pages that are there then. */
async function saveAll(forms: Place[]) {
  const { phone, settle, finish } = await openForms()
  await phone.unroute(servers) // the changes arrive
  await phone.evaluate(closeAtOnce)
  const lines: string[] = []
  for (const [path, query] of forms) {
    await phone.context().addCookies([{ name: 'world', value: randomUUID(), url: inject('url') }])
    await phone.evaluate(
      async ({ path, query, below }) => {
        await shell.relaunch(below[0]!)
        await shell.openPage(below[1]!, {})
        await shell.openPage(path, query)
      },
      { path, query, below },
    )
    await settle()
    await phone.evaluate(async () => void (/guidance/.test(shell.topPage()!.route.path) && (await shell.goBack())))
    await settle()
    const told = (await finish(path)).said.at(-1) ?? ''
    await pass(phone, 0) // what closes at once has closed
    await settle()
    const pages: [string, object][] = JSON.parse(
      await phone.evaluate(() => JSON.stringify(shell.openPages().map(({ route, query }) => [route.path, query]))),
    )
    if (pages.some(([open]) => open === path)) continue // it lacks something
    const closed = below.length - pages.filter(([open]) => below.includes(open)).length
    const opened = pages.filter(([open]) => !below.includes(open)).map(([open, query]) => `→ ${open} ${said(query)}`)
    const outcome = [...(opened.length ? opened : [told]), ...(closed ? [`and closes ${closed + 1} pages`] : [])]
    lines.push(`${path} ${query ? 'with a record' : 'alone'}: ${outcome.join(' ')}`.replace(/\s+$/, ''))
  }
  return lines
}

// Saves all forms. What is said then, which page comes in place of the form, and how many pages close, stands in the file.
test('a saved form leads on to where it should', { timeout: 20 * inject('patience') }, async () => {
  const lines = await Promise.all([0, 1].map((half) => saveAll(places.filter((_, at) => at % 2 === half))))
  const sorted = [...new Set(lines.flat())].toSorted()
  await expect(`${sorted.join('\n')}\n`).toMatchFileSnapshot('effects/after-saves.txt')
})
