import { expect, test } from 'vitest'
import { openSweep, patient } from './driver'
import { pagesWith, queries } from './queries'

const frames = /<(selection-page|common-picker-page|letter-picker|tag-picker)\b/
/** The last two don't answer a list of what was chosen. */
const pickers = pagesWith(frames).filter((path) => !/detail|good-label-filter|tag-group-move/.test(path))

// Chooses two records on each page where several can be chosen, and gives up the first one under "已选".
test('only what is still chosen is answered', patient, async () => {
  const { phone, tapOn, openForAnswer, takeFaults } = await openSweep()
  const faults: string[] = []
  for (const path of pickers) {
    const answer = await openForAnswer(path, { ...queries[path], multiple: 1 })
    const page = `[data-path="${path}"]`
    const rows = `${page} .pane:not([inert]) :is([role=checkbox], [aria-pressed]):visible`
    await tapOn(rows, 0)
    if ((await tapOn(rows, 3)) === undefined) await tapOn(rows, 1) // the next one may be the same, chosen lately
    await tapOn(`${page} :text-is("已选")`)
    const chosen = await phone
      .locator(rows)
      .evaluateAll((found) => found.map((row) => row.ariaLabel || row.textContent || row.parentElement!.textContent!))
    await tapOn(rows, 0)
    await tapOn(`${page} .vnx-bottom-inset .primary:visible`)
    const names = ((await answer()) as { name: string }[] | undefined)?.map(({ name }) => name)
    const isRight = chosen.length > 0 && names?.length === chosen.length - 1
    if (!isRight || !names.every((name, at) => chosen[at + 1]!.includes(name)))
      faults.push(`${path}: of ${chosen.join(', ')} ${names?.join(', ')} are answered`)
    faults.push(...takeFaults())
  }
  expect(faults).toEqual([])
})
