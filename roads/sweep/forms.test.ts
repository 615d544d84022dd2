import { expect, test } from 'vitest'
import { day } from '../../sandbox/utils/time'
import { isSame } from '../../src/utils/merge'
import { openSweep, patient } from './driver'
import { Effects, changedFields, matchesFile } from './effects'
import { firstChoices, formPages, furtherRecords, pages, pagesWith, queries } from './queries'
import { tryChanges } from './try-changes'

declare global {
  const takeRead: () => string
}

/** The values of forms: those that were read from records, by name, and what new ones hold. */
interface Values {
  read: Record<string, unknown[]>
  held: Record<string, unknown>[]
}
const idOf = (value: unknown): unknown => {
  const [choice, ...others] = [value].flat()
  return others.length ? value : ((choice as { id?: string } | undefined)?.id ?? choice)
}
/** The values that no record has otherwise than a new one: as a form begins, today, or the first that can be chosen. */
const usualOf = ({ read, held }: Values) =>
  Object.keys(read).filter((name) =>
    read[name]!.every(
      (value) =>
        held.some((values) => isSame(values[name], value)) ||
        [undefined, day(), ...firstChoices].some((usual) => isSame(usual, idOf(value))),
    ),
  )

// Saves each form as it opens, with a record and without. One that edits a record must leave it as it was, and a new record
// gets what the form proposes, or what it lacks is named. A double tap sends it once, and what was asked before is there, too.
test('forms store what they have loaded, or say what they lack', patient, async () => {
  const { phone, settle, open, agreeToAll } = await openSweep()
  const { takeStored } = await tryChanges(phone)
  const effects = new Effects()
  const forms = formPages.flatMap((path) => {
    const further = furtherRecords.filter(([form]) => form === path).map(([, query]) => query)
    return [...(path in queries ? [queries[path]] : []), ...further, undefined].map((query) => ({ path, query }))
  })
  const twice: string[] = []
  const loaded: Record<string, Values> = {}
  for (const { path, query } of forms) {
    const form = `${path} ${query ? 'with a record' : 'alone'}`
    const messages = new Set<string>()
    const buttons = phone.locator(
      `[data-path="${path}"] .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`,
    )
    /** Opens the form and taps the button at this place from the end, twice at once. Answers how many there are. */
    async function press(at: number) {
      await open(path, query)
      const taken = JSON.parse(await phone.evaluate(() => takeRead()))
      const values = (loaded[path] ??= { read: {}, held: [] })
      for (const [name, value] of taken.read) (values.read[name] ??= []).push(value)
      if (!query) values.held.push(...taken.held)
      const names = await buttons.evaluateAll((found: HTMLElement[], at) => {
        const button = found.at(-1 - at)
        if (button) for (let taps = 0; taps < 2; taps++) tap(button)
        return found.map(({ innerText }) => innerText)
      }, at)
      await settle()
      const read = async () => {
        for (const message of await phone.locator('[role=alert], [role=status]').allInnerTexts()) messages.add(message)
      }
      await read()
      const questions = await agreeToAll()
      await read()
      const action = names.length > 1 ? `${form} ${names.at(-1 - at)}` : form
      effects.ask(action, questions)
      const sent = takeStored()
      for (const { operation, changed } of sent) effects.add(`${action}, ${operation}`, changed)
      if (new Set(sent.map(({ operation }) => operation)).size < sent.length) twice.push(action)
      return names.length
    }
    for (let at = 0, count = 1; at < count; at++) count = await press(at)
    const lacks = [...messages].filter((message) => /^[请需收]/.test(message))
    if (lacks.length) effects.add(`${form}: ${lacks.join(' ')}`)
  }
  // If such a value was no longer read, nobody would notice here. The first day should have a record with another one.
  for (const [path, values] of Object.entries(loaded)) {
    const usual = usualOf(values)
    if (usual.length) effects.add(`${path} reads what a new one has: ${usual.join(' ')}`)
  }
  expect(twice).toEqual([])
  await matchesFile('forms', [effects])
})

// A page that another one opens to change a value may lose none of its parts: what isn't touched is answered as it came.
// Of a list the first row is answered. If it was found by its name, the answer must be the same.
test('pages answer all that they were opened with', patient, async () => {
  const { phone, settle, openForAnswer, tapOn, agreeToAll } = await openSweep()
  await tryChanges(phone)
  const pickers = pages.filter((path) => /^pages\/(picker-pages|orgnization\/select)\//.test(path))
  const others = pagesWith(/\banswer: \[/).filter((path) => path in queries && !pickers.includes(path))

  /** Picks the first row and confirms the page, after a search if there are `words`. Undefined: it can't be searched. */
  async function pickIn(path: string, words?: string) {
    const answer = await openForAnswer(path, queries[path])
    const page = `[data-path="${path}"]`
    const row = `${page} :is(.pane, .rows, .data-list, .levels) :is(button, [role=button], [role=checkbox], [role=option], .multiple-check):visible`
    const save = `${page} :is(.main, .vnx-bottom-inset .base-button):not(:disabled):visible`
    if (words) {
      const search = phone.locator(`${page} [role=search] input:enabled:visible`)
      if (!(await search.count())) return undefined
      await search.evaluate((field: HTMLInputElement, words) => enter(field, words), words)
      await settle()
    }
    let name = pickers.includes(path) ? await tapOn(row, 0) : undefined
    await agreeToAll()
    // What can be picked may lie in a department.
    while (name && !(await phone.locator(save).count()) && (await tapOn(`${page} [aria-label$="的下一级"]:visible`, 0)))
      name = await tapOn(row, 0)
    await tapOn(save)
    return { value: await answer(), name }
  }

  const effects = new Effects()
  const foundOtherwise: Record<string, string[]> = {}
  for (const path of [...pickers, ...others]) {
    const { value, name } = (await pickIn(path))!
    if (!value) continue
    effects.add(path, changedFields({}, { answers: value }))
    const words = name?.split(/[/（|]/)[0]!.trim() // some rows say more than the name
    const found = words && words !== '不看' && (await pickIn(path, words))
    const differing = found ? changedFields(value, found.value, 'answer') : []
    if (differing.length) foundOtherwise[path] = differing
  }
  expect.soft(foundOtherwise).toEqual({})
  await matchesFile('answers', [effects])
})
