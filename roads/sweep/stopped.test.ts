import { test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { patient } from './driver'
import { matchesFile } from './effects'
import { formPages, furtherRecords, queries } from './queries'
import { openForms } from './saving'
import { said } from './words'

const { dailyEntries, goods, warehouses } = seededWorld().merchants[0]!
const income = dailyEntries.find(({ collection }) => collection?.accounts.length)!
const cost = goods
  .flatMap(({ otherCosts }) => otherCosts)
  .find(({ type, payment }) => type === 1 && payment.accounts.length)!
const watched = warehouses.find(({ userIds }) => userIds.size)!
const records: (readonly [path: string, query: object])[] = [
  ...formPages.map((path) => [path, queries[path] ?? {}] as const),
  ...furtherRecords,
  ['pages/daily-ie/edit/edit', { id: income.id }],
  ['pages/good/other-cost/edit', { id: cost.id }],
  ['pages/warehouse/list/edit', { id: watched.warehouseId }],
]

/** The choices in a form by their rows. */
const choicesIn = (rows: HTMLElement[]) =>
  rows.map((row): [string, string] => {
    const chosen = row.querySelectorAll<HTMLElement>('.picker-layout, [aria-pressed=true], [aria-checked=true]')
    return [row.ariaLabel!, [...chosen].map(({ innerText }) => innerText).join()]
  })

/** Saves each form as it opens. Answers what each shows as chosen, what it says and what would be stored. */
async function saveAll(settings?: object) {
  const { phone, open, save } = await openForms({ settings })
  const outcomes: { choices: Map<string, string>; effects: string[]; isStored: boolean }[] = []
  for (const [path, query] of records) {
    const isOpen = await open(path, query)
    const rows = await phone.locator(`[data-path="${path}"] .vnx-form-item:visible`).evaluateAll(choicesIn)
    const { said: told, changes } = isOpen ? await save(path) : { said: ["can't be saved"], changes: [] }
    const stored = changes.flatMap(({ operation, changed }) => ['', ...changed].map((field) => `${operation} ${field}`))
    outcomes.push({ choices: new Map(rows), effects: [...told, ...stored], isStored: stored.length > 0 })
  }
  return outcomes
}

// What a record refers to may have been stopped since: its sales channel, its account, or who has sold it. Its form still shows
// that and keeps it. Whatever is otherwise than on the first day is written down.
test('records keep what has been stopped since', patient, async () => {
  const [usual, stopped] = await Promise.all([saveAll(), saveAll({ stopped: true })])
  const lines = new Set<string>()
  for (const [at, [path, query]] of records.entries()) {
    const [before, now] = [usual[at]!, stopped[at]!]
    const rows = [...now.choices].flatMap(([row, choice]) => {
      const known = before.choices.get(row) ?? choice // a row may have been left out of the form
      return choice === known ? [] : `${row}: ${known} → ${choice}`
    })
    const effects = now.effects.filter((effect) => !before.effects.includes(effect))
    if (before.isStored && !now.isStored) effects.push('stores nothing')
    for (const change of [...rows, ...effects]) lines.add(`${`${path} ${said(query)}`.trim()}, ${change}`)
  }
  await matchesFile('stopped', [...lines])
})
