import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agreeToAll } from './agree'
import type { Effect } from './effects'
import { pagesWith, queries } from './queries'
import { openSweep } from './watch'
import { tryChanges } from './ways'

/** What the rows of a form show as chosen, by their labels. */
const choicesIn = (phone: Page, form: string) =>
  phone.locator(`${form} .vnx-form-item:visible`).evaluateAll((rows: HTMLElement[]) =>
    Object.fromEntries(
      rows.map((row) => {
        const choices = row.querySelectorAll<HTMLElement>('.picker-layout, [aria-checked], [aria-pressed=true]')
        return [row.ariaLabel, [...choices].map(({ innerText, ariaChecked }) => ariaChecked ?? innerText).join()]
      }),
    ),
  )

// Before a form is saved its record is loaded again, for the changes of colleagues. What the user has chosen must not get lost
// then, also where the record has no such value. Nothing is stored, so that the form stays open.
test('what was chosen in a form is still chosen when it is saved', { timeout: 20 * inject('patience') }, async () => {
  const { phone, settle } = await openSweep()
  const sent: Effect[] = []
  await tryChanges(phone, [], sent)
  /** Taps the last of these, if there are any. */
  async function tapLast(controls: string) {
    const count = await phone.locator(controls).evaluateAll((found: HTMLElement[]) => {
      if (found.length) tap(found.at(-1)!)
      return found.length
    })
    await settle()
    return count
  }

  const lost: string[] = []
  let saved = 0
  for (const path of pagesWith(/<editor-page\b/).filter((path) => path in queries)) {
    const form = `[data-path="${path}"]`
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), {
      path,
      query: queries[path],
    })
    await settle()
    // Some rows appear only after a switch, and some switches don't stay on.
    const off = `${form} .vnx-form-item [aria-checked=false]:not(:disabled):visible`
    for (let left = await phone.locator(off).count(); left; left--) await tapLast(off)

    const pickers = phone.locator(`${form} .vnx-form-item .picker-layout:enabled:visible`)
    for (let at = 0; at < (await pickers.count()); at++) {
      await pickers.nth(at).evaluate((row: HTMLElement) => tap(row))
      await settle()
      const page = `.page.on-top:not(${form})`
      const others = ':not([aria-selected=true], [aria-checked=true], [aria-pressed=true]):visible'
      if (!(await tapLast(`.page.on-top [role=option]${others}`)))
        await tapLast(`${page} :is(.pane, .data-list) :is(button, [role=button], [role=checkbox])${others}`)
      await tapLast(`.page.on-top .vnx-drawer .primary:visible, ${page} .vnx-bottom-inset .primary:visible`)
      await phone.evaluate(async (path) => {
        const pages = shell.openPages()
        const above = pages.length - 1 - pages.findIndex(({ route }) => route.path === path)
        if (above) await shell.closePage(pages.at(-1)!, above)
      }, path)
      await settle()
    }

    const chosen = await choicesIn(phone, form)
    await tapLast(`${form} .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`)
    await agreeToAll(phone, settle)
    if (sent.splice(0).length) saved++
    const now = await choicesIn(phone, form)
    for (const [row, choice] of Object.entries(chosen))
      if (row in now && now[row] !== choice) lost.push(`${path}, ${row}: ${choice} → ${now[row]}`)
  }
  expect(saved).toBeGreaterThan(20)
  expect(lost).toEqual([])
})
