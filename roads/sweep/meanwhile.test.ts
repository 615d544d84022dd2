import { test } from 'vitest'
import { kindOf } from '../../sandbox/store/world'
import { patient } from './driver'
import { matchesFile } from './effects'
import { exchangeRecords, pastOf } from './exchange'
import { formPages, queries } from './queries'
import { samplesFor } from './records'
import { openForms, typeAll } from './saving'

const samples = samplesFor('boss')

/** Forms that are opened with another record than `queries` has. */
const edited: typeof queries = {
  'pages/sell/edit/edit': { id: samples.find(({ path }) => path === 'pages/sell/detail/detail')!.id },
}

/** The records of the first day that are of the same kind, and whose page lies nearest to the form: one for each state. */
function statesOf(form: string, id: string) {
  const folders = form.split('/')
  const shared = ({ path }: { path: string }) => path.split('/').findIndex((folder, at) => folder !== folders[at])
  const alike = samples.filter((sample) => kindOf(sample.id) === kindOf(id))
  const nearest = Math.max(...alike.map(shared))
  return alike.filter((sample) => shared(sample) === nearest)
}

const fixedRows = (rows: Element[]) =>
  rows
    .filter((row) =>
      row.querySelector(
        ':is(.picker-layout, .tab-item, textarea):disabled, .vnx-input > span.text, [aria-disabled=true]',
      ),
    )
    .map(({ ariaLabel }) => ariaLabel)

// While a form is open, a colleague changes its record into one in another state: he cancels it, or the customer pays. The
// server answers that other record from then on. What the user is told and asked is written down, what is stored in the
// end, and which rows have become fixed.
test('forms notice what has become of their record', patient, async () => {
  const { phone, open, finish } = await openForms()
  const exchange = await exchangeRecords(phone)
  /** What becomes of the form in each state that its record may be in by then; states with the same outcome stand together. */
  async function outcomesOf(path: string) {
    const query = JSON.stringify(edited[path] ?? queries[path] ?? {})
    const from = /"(\d{6})"/.exec(query)?.[1]
    const states = from && kindOf(from) ? statesOf(path, from) : []
    const page = `[data-path="${path}"]`
    const fields = phone.locator(`${page} :is(input, textarea):not(:disabled):visible`)
    const openWith = async (id: string) => {
      exchange()
      return open(path, JSON.parse(query.replaceAll(from!, id)))
    }
    const [first] = states.toSorted((one, other) => pastOf(one) - pastOf(other))
    if (!first || states.length < 2 || !(await openWith(first.id))) return []
    const outcomes = new Map<string, string[]>()
    for (const { id, state } of states) {
      if (id === first.id) continue
      await openWith(first.id)
      await fields.evaluateAll(typeAll)
      exchange(first.id, id)
      const { said, isSaved } = await finish(path)
      const fixed = isSaved ? [] : await phone.locator(`${page} [role=group]`).evaluateAll(fixedRows)
      const outcome = [...new Set(said), ...(fixed.length ? [`fixed: ${[...new Set(fixed)].join(' ')}`] : [])]
      const text = outcome.map((line) => `    ${line}`).join('\n')
      outcomes.set(text, [...(outcomes.get(text) ?? []), state])
    }
    const lines = [...outcomes].flatMap(([text, states]) => [`  ${states.join(' | ')}`, text])
    return lines.length ? [`${path} (${first.state || 'open'})`, ...lines] : []
  }

  const lines: string[] = []
  for (const path of formPages) lines.push(...(await outcomesOf(path)))
  await matchesFile('meanwhile', lines)
})
