import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { inject, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { goThrough, patient } from './driver'
import { matchesFile } from './effects'
import { formPages, furtherRecords, queries } from './queries'
import { openForms } from './saving'
import { servers } from './watch'
import { said } from './words'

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

/** Each answer takes 12 seconds, in short: what the app does sooner than that has happened when it comes. */
async function slowDown(phone: Page) {
  await phone.evaluate(() => {
    const { setTimeout } = window
    const sooner = (run: () => void, ms = 0) => setTimeout(run, ms >= 5000 && ms <= 12_000 ? 20 : ms)
    window.setTimeout = sooner as typeof setTimeout
  })
  await phone.route(servers, async (route) => {
    await setTimeout(100)
    await route.continue()
  })
}

// Saves all forms on a slow line, each in a world of its own. What is said then, which page comes in place of the form, and how many pages close,
// stands in the file.
test('a saved form leads on to where it should', patient, async () => {
  const lines = await goThrough(places, async () => {
    const { phone, open, openPages, finish } = await openForms({ stores: true })
    await slowDown(phone)
    return async ([path, query]) => {
      await phone.context().addCookies([{ name: 'world', value: randomUUID(), url: inject('url') }])
      await open(path, query, ...below)
      const told = (await finish(path)).said.at(-1) ?? ''
      const pages = await openPages()
      if (pages.some(([open]) => open === path)) return [] // it lacks something
      const closed = below.length - pages.filter(([open]) => below.includes(open)).length
      const opened = pages.filter(([open]) => !below.includes(open)).map(([open, query]) => `→ ${open} ${said(query)}`)
      const outcome = [...(opened.length ? opened : [told]), ...(closed ? [`and closes ${closed + 1} pages`] : [])]
      return [`${path} ${query ? 'with a record' : 'alone'}: ${outcome.join(' ')}`.trimEnd()]
    }
  })
  await matchesFile('after-saves', [...new Set(lines)].toSorted())
})
