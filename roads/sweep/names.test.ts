import { expect, inject, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { pagesWith, queries } from './queries'
import { namesOfRecords } from './records'
import { openSweep } from './watch'

const { orders, deposits, afterSales } = seededWorld().merchants[0]!
/** The names of customers and goods, and the numbers of orders. */
const names = [...namesOfRecords, ...[...orders, ...deposits, ...afterSales].map(({ showCode }) => showCode)]
const namesIn = (text: string) => names.filter((name) => text.includes(name))

/** Taps so long after the tap before that it isn't the second one of a double tap. */
const tapAnew = (control: HTMLElement) =>
  control.dispatchEvent(
    Object.defineProperty(new MouseEvent('click', { bubbles: true, cancelable: true }), 'timeStamp', {
      value: -Infinity,
    }),
  )

test('who taps a name on a record gets to the record of this name', { timeout: 20 * inject('patience') }, async () => {
  const { phone, rest, settle } = await openSweep()
  async function open(path: string) {
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), {
      path,
      query: queries[path] ?? {},
    })
    await rest()
  }
  const strangers: string[] = []
  let opened = 0
  for (const path of pagesWith(/<detail-page/)) {
    await open(path)
    const controls = phone.locator(`[data-path="${path}"] :is(button, a, [role=button], [role=link], article):visible`)
    const texts = await controls.evaluateAll((all: HTMLElement[]) => all.map((one) => one.ariaLabel + one.innerText))
    for (const [at, text] of texts.entries()) {
      const named = namesIn(text)
      if (!named.length) continue
      await controls.nth(at).evaluate(tapAnew)
      await settle()
      const next = await phone.evaluate(() => shell.openPages()[1]?.route.path)
      if (!next) continue
      opened++
      const shown = namesIn(await phone.locator(`[data-path="${next}"]`).innerText())
      if (!named.some((name) => shown.includes(name))) strangers.push(`${path}: ${named} opens ${next} of ${shown}`)
      await phone.evaluate(async () => {
        const [, ...others] = shell.openPages()
        await shell.closePage(others.at(-1)!, others.length)
      })
    }
  }
  expect(opened).toBeGreaterThan(20)
  expect(strangers).toEqual([])
})
