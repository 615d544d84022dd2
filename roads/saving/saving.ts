import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { open, press, row, saved, tapAt } from '../hands'
import { loseAnswer, openSignedIn, pageOnTop } from '../phone'

/** A form and how it is saved. */
export interface Form {
  /** The operation that saves the form. `tools/saving.test.ts` checks that each one is tested here. */
  operation: string
  page: string
  query?: Query
  button?: string
}

/** Taps a button twice before anything else happens, quicker than any finger. */
export async function pressTwice(phone: Page, name: string, path: string) {
  const button = pageOnTop(phone, path).getByRole('button', { name, exact: true })
  await button.tap({ trial: true })
  await button.evaluate((one: HTMLElement) => {
    one.click()
    one.click()
  })
}
/** Saves with a double tap, and confirms the question that some forms ask first. */
export async function pressSave(phone: Page, { operation, page, button = '保存' }: Form) {
  const question = pageOnTop(phone, 'modal/confirm').getByText('确认', { exact: true }).last()
  const isAsked = Promise.race([
    phone.waitForRequest(`**/${operation}`).then(() => false),
    question.waitFor().then(() => true),
  ])
  await Promise.all([isAsked, pressTwice(phone, button, page)])
  if (await isAsked) await question.tap()
}

/** A field, by the label of its row or, without a row, by its placeholder. */
const field = (phone: Page, page: string, label: string) =>
  row(phone, label, page).getByRole('textbox').or(pageOnTop(phone, page).getByPlaceholder(label)).first()

/** A change in the form: a text for a field, or any other action with what the form shows afterwards. */
export type Change =
  [label: string, text: string] | { make: (phone: Page) => Promise<unknown>; shown: (phone: Page) => Locator }
const make = (phone: Page, page: string, change: Change) =>
  'make' in change ? change.make(phone) : field(phone, page, change[0]).fill(change[1])
const isThere = (phone: Page, page: string, change: Change) =>
  'make' in change
    ? change.shown(phone).waitFor()
    : expect.poll(() => field(phone, page, change[0]).inputValue()).toBe(change[1])

/** What is noted at each save: who has changed what, and when. */
const notes = /^(\w*log|records|events|operations|tagChanges|tagged|changed|operator|operatorDate)$/i
const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value
const isEmpty = (value: unknown) => !value || value === '0'
const isPlainList = (value: unknown): value is unknown[] => Array.isArray(value) && !value.some(isObject)

/** The values that differ between two states of the stored records, such as "amount: 18" or "imgList without bag.jpg". */
function differences(before: unknown, after: unknown, key = ''): string[] {
  if (isPlainList(before) && isPlainList(after))
    return [
      ...before.filter((value) => !after.includes(value)).map((value) => `${key} without ${value}`),
      ...after.filter((value) => !before.includes(value)).map((value) => `${key} with ${value}`),
    ]
  if (!isObject(before) || !isObject(after))
    return before === after || (isEmpty(before) && isEmpty(after))
      ? []
      : [`${key}: ${isObject(after) ? JSON.stringify(after) : after}`]
  const keys = Object.keys({ ...before, ...after }).filter((key) => !notes.test(key))
  return keys.flatMap((name) => differences(before[name], after[name], Number(name) >= 0 ? `${key}.${name}` : name))
}
const storedBy = async (phone: Page) => (await phone.request.get('sandbox/documents')).json()

/** An amount to pay out gets a new payment when it changes. */
export const newPayment = expect.stringMatching(/^id: \d+$/)

interface EditedForm extends Form {
  /** The changes that the two phones make. */
  one: Change
  other: Change
  /** What else is stored differently afterwards than before: what an action changes, or what follows from a text. */
  changes?: unknown[]
  /** For forms that save each change at once, without a button: a text that appears when the record has loaded. */
  loaded?: string
}
/**
 * Opens the same record on two phones, changes something else on each, and checks that both changes are kept, each tap has
 * sent them once, and nothing else has changed in any record: a form may not lose what it doesn't show. The first phone gets
 * no answer, and saves again after the other one: nobody has to decide about what is his own.
 */
export const keepsBoth = (forms: EditedForm[]) =>
  test.each(forms)(
    '$operation keeps what two phones have changed',
    async ({ operation, page, query, button = '保存', one, other, loaded, changes = [] }) => {
      const address = toUrl(`pages/${page}`, query)
      const phone = await openSignedIn('boss', address)
      const before = await storedBy(phone)
      const all = [phone, await openSignedIn('boss', address, { sharing: phone })]
      const sent = all.map((each) => countSent(each, operation))
      for (const each of all)
        await pageOnTop(each, page)
          .getByText(loaded ?? button, { exact: true })
          .waitFor()
      for (const [at, change] of [one, other].entries()) {
        const editor = all[at]!
        const save = () => (loaded ? make(editor, page, change) : pressSave(editor, { operation, page, button }))
        if (!loaded) await make(editor, page, change)
        await (at || loaded ? saved(editor, operation, save) : loseAnswer(editor, operation, save))
      }
      if (!loaded) await saved(phone, operation, () => pressSave(phone, { operation, page, button }))
      await open(phone, page, query)
      for (const change of [one, other]) await isThere(phone, page, change)
      const texts = [one, other].flatMap((change) => ('make' in change ? [] : `: ${change[1]}`))
      const others = differences(before, await storedBy(phone)).filter(
        (one) => !texts.some((text) => one.endsWith(text)),
      )
      expect(others).toEqual(changes)
      expect(sent.map((count) => count())).toEqual([loaded ? 1 : 2, 1])
    },
  )

/** Counts from now on how often an operation is asked for. */
export function countSent(phone: Page, operation: string) {
  let sent = 0
  phone.on('request', (request) => void (request.url().endsWith(`/${operation}`) && sent++))
  return () => sent
}

interface NewForm extends Form {
  fill: (phone: Page) => Promise<unknown>
  /** How the record is entered again, if the form has kept the values. */
  again?: (phone: Page) => Promise<unknown>
  /** The answer that says it is the same record. */
  same: string
}
/** Loses the answer to a new record, restarts the app and enters the record again: there must be only one. */
export const makesOnce = (forms: NewForm[]) =>
  test.each(forms)(
    '$operation makes what is entered twice once',
    async ({ operation, page, query, button = '保存', fill, again = fill, same }) => {
      const phone = await openSignedIn('boss', toUrl(`pages/${page}`, query))
      const sent = countSent(phone, operation)
      await fill(phone)
      await loseAnswer(phone, operation, () => pressSave(phone, { operation, page, button }))
      await open(phone, page, query)
      await again(phone)
      await press(phone, button, page)
      await tapAt(phone, 'modal/confirm', same)
      await pageOnTop(phone, page).waitFor({ state: 'detached' })
      expect(sent()).toBe(1)
    },
  )
