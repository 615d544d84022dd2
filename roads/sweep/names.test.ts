/*
 * Taps what carries a known name on each detail page and checks that the page opened by it shows
 * one of the tapped names. The names come from the seeded records, and a control counts if its
 * label or text contains one. Mismatches are gathered, so that one run reports them all.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { openSweep, patient } from './driver'
import { pagesWith, queries } from './queries'
import { namesOfRecords } from './records'

const { orders, deposits, afterSales } = seededWorld().merchants[0]!
/** The names of customers and goods, and the numbers of orders. */
const names = [...namesOfRecords, ...[...orders, ...deposits, ...afterSales].map(({ showCode }) => showCode)]
const namesIn = (text: string) => names.filter((name) => text.includes(name))

test('who taps a name on a record gets to the record of this name', patient, async () => {
  const { phone, open, openPages, tapOn, closeOthers } = await openSweep()
  const strangers: string[] = []
  let opened = 0
  for (const path of pagesWith(/<detail-page/)) {
    await open(path, queries[path])
    const controls = `[data-path="${path}"] :is(button, a, [role=button], [role=link], article):visible`
    const texts = await phone
      .locator(controls)
      .evaluateAll((all: HTMLElement[]) => all.map((one) => one.ariaLabel + one.innerText))
    for (const [at, text] of texts.entries()) {
      const named = namesIn(text)
      if (!named.length) continue
      await tapOn(controls, at)
      // The second open page is the one that the tap has opened; without it there is nothing to
      // compare.
      const [, [next] = []] = await openPages()
      if (!next) continue
      opened++
      const shown = namesIn(await phone.locator(`[data-path="${next}"]`).innerText())
      if (!named.some((name) => shown.includes(name))) strangers.push(`${path}: ${named} opens ${next} of ${shown}`)
      await closeOthers()
    }
  }
  // Without this minimum the test would also pass if no tap opened a page.
  expect(opened).toBeGreaterThan(20)
  expect(strangers).toEqual([])
})
