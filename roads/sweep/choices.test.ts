import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addPhoto } from '../hands'
import { goThrough, patient } from './driver'
import { Effects, matchesFile } from './effects'
import { filledForms, furtherRecords, pagesWith, queries } from './queries'
import { fillEmpty, openForms, typeAll } from './saving'

/** What the rows of a form show as chosen, by their labels. */
const choicesIn = (phone: Page, form: string) =>
  phone.locator(`${form} .vnx-form-item:visible`).evaluateAll((rows: HTMLElement[]) =>
    Object.fromEntries(
      rows.map((row) => {
        const choices = row.querySelectorAll<HTMLElement>(
          '.picker-layout, :is([aria-checked], [aria-pressed=true]):not(.vnx-drawer *)',
        )
        return [row.ariaLabel, [...choices].map(({ innerText, ariaChecked }) => ariaChecked ?? innerText).join()]
      }),
    ),
  )

/** Chooses the last of these options. The rows of a wheel would turn slowly after a tap, so it jumps there. */
function chooseLast(options: HTMLElement[]) {
  const option = options.at(-1)
  if (option?.closest('.wheel')) option.scrollIntoView({ block: 'center', behavior: 'instant' })
  else if (option) tap(option)
  return !!option
}

// Each row of each form gets another value. What is stored then stands in the file: a value that isn't sent is missing there.
// Before a form is saved its record is loaded again, for the changes of colleagues. What the user has chosen must not get lost
// then, also where the record has no such value. Nothing is stored, so that the form stays open.
test('what was entered in a form is stored', patient, async () => {
  const effects = new Effects()
  const lost = await goThrough(filledForms, async () => {
    const { phone, settle, tapOn, open, save, complete, confirmChoice } = await openForms()
    return async ({ path, query, isNew }) => {
      if (!(await open(path, query))) return []
      const lost: string[] = []
      const form = `[data-path="${path}"]`
      // Some rows appear only after a switch or lie folded, and some switches don't stay on.
      const off = `${form} :is(.vnx-form-item [aria-checked=false], .vnx-collapse > [aria-expanded=false]):not(:disabled):visible`
      for (let left = await phone.locator(off).count(); left; left--) await tapOn(off)

      const pickers = phone.locator(`${form} .vnx-form-item .picker-layout:enabled:visible`)
      for (let at = 0; at < (await pickers.count()); at++) {
        await pickers.nth(at).evaluate((row: HTMLElement) => tap(row))
        await settle()
        const page = `.page.on-top:not(${form})`
        const others = ':not([aria-selected=true], [aria-checked=true], [aria-pressed=true]):visible'
        const isOption = await phone.locator(`.page.on-top [role=option]${others}`).evaluateAll(chooseLast)
        await settle()
        if (!isOption)
          await tapOn(`${page} :is(.pane, .data-list) :is(button, [role=button], [role=checkbox])${others}`)
        await confirmChoice(path)
      }
      const texts = phone.locator(`${form} .vnx-form-item :is(input, textarea):enabled:visible`)
      await texts.evaluateAll(typeAll)
      await texts.evaluateAll(fillEmpty)
      if (isNew && (await phone.locator(`${form} .add[aria-label^="添加图片"]:visible`).count()))
        await addPhoto(phone, path)

      const chosen = await choicesIn(phone, form)
      let { changes } = await save(path)
      const now = await choicesIn(phone, form)
      for (const [row, choice] of Object.entries(chosen))
        if (row in now && now[row] !== choice) lost.push(`${path}, ${row}: ${choice} → ${now[row]}`)
      for (let tries = 0; tries < 3 && !changes.length && (await complete(path)); tries++)
        ({ changes } = await save(path))
      for (const { operation, changed } of changes)
        effects.add(`${path}${isNew ? ' alone' : ''}, ${operation}`, changed)
      return lost
    }
  })
  expect(lost).toEqual([])
  await matchesFile('entered', [effects])
})

const records = [
  ...pagesWith(/<editor-page\b/).flatMap((path) => (path in queries ? [[path, queries[path]!] as const] : [])),
  ...furtherRecords,
]
/** The buttons that take over what was chosen, and not those that do more. */
const confirming = ':has(:text-matches("^(确认|确认选择|完成|保存|确定)$"))'

// Confirms the choices of each form as they stand, and then with one more where there can be several. The first changes nothing,
// and the other leaves those before it with all that they have.
test('a choice that is confirmed again loses nothing', patient, async () => {
  let several = 0
  const faults = await goThrough(records, async () => {
    const { phone, settle, tapOn, open, save, closeOthers } = await openForms()
    return async ([path, query]) => {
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
      return [...changed].filter((field) => !usual.includes(field)).map((field) => `${path} changes ${field}`)
    }
  })
  expect(faults).toEqual([])
  expect(several).toBeGreaterThan(20)
})
