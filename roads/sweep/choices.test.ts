import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { agreeToAll } from './agree'
import type { Effect } from './effects'
import { furtherRecords, pagesWith, queries } from './queries'
import { openForms } from './saving'
import { openSweep } from './watch'
import { tryChanges } from './ways'

const forms = pagesWith(/<editor-page\b/).filter((path) => path in queries)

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
  for (const path of forms) {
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

const records = [...forms.map((path) => [path, queries[path]!] as const), ...furtherRecords]
/** The buttons that take over what was chosen, and not those that do more. */
const confirming = ':has(:text-matches("^(确认|确认选择|完成|保存|确定)$"))'

/** Confirms the choices of these forms as they stand, and then with one more where there can be several. */
async function confirmAll(places: typeof records) {
  const { phone, settle, tapOn, open, save, closeOthers } = await openForms()
  const faults: string[] = []
  let several = 0
  for (const [path, query] of places) {
    const form = `[data-path="${path}"]`
    const chosen = `${form} .picker-layout:enabled:visible:is(:has(> .chosen), :not(:has(> span)))`
    const over = `:is(.page.on-top:not(${form}), ${form} .vnx-drawer.open)`
    const others = `${over} :is(.pane, .data-list, [aria-multiselectable], .rows) :is(button, [role=button], [role=checkbox], [role=option]):not([aria-selected=true], [aria-checked=true], [aria-pressed=true]):visible`
    const confirm = `${over} .primary:enabled:visible${confirming}`

    /** Saves the form after its choices were confirmed. Answers what is stored then. */
    async function store(way?: 'unchanged' | 'with one more') {
      await open(path, query)
      let choices = 0
      for (let at = 0; way && at < (await phone.locator(chosen).count()); at++) {
        await tapOn(chosen, at)
        const canAdd = (await phone.locator(confirm).count()) && (await phone.locator(others).count())
        if (canAdd) choices++
        if (canAdd && way === 'with one more') await tapOn(others, 0)
        await tapOn(confirm)
        await closeOthers()
        if (await phone.locator(`${form} .vnx-drawer.open`).count()) {
          await phone.evaluate(() => history.back())
          await settle()
        }
      }
      const { changes } = await save(path)
      return { choices, fields: changes.flatMap(({ changed }) => changed) }
    }
    const { choices, fields } = await store('unchanged')
    const lost = choices ? (await store('with one more')).fields.filter((field) => field.startsWith('-')) : []
    several += choices
    const changed = new Set([...fields, ...lost])
    const usual = changed.size ? (await store()).fields : []
    faults.push(...[...changed].filter((field) => !usual.includes(field)).map((field) => `${path} changes ${field}`))
  }
  return { faults, several }
}

// Whoever opens a choice and confirms it has changed nothing, and one more leaves the others with all that they have.
test('a choice that is confirmed again loses nothing', { timeout: 20 * inject('patience') }, async () => {
  const found = await Promise.all([0, 1].map((half) => confirmAll(records.filter((_, at) => at % 2 === half))))
  expect(found.flatMap(({ faults }) => faults)).toEqual([])
  expect(found.reduce((sum, { several }) => sum + several, 0)).toBeGreaterThan(20)
})
