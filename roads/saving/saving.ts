import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { open, press, row, saved, tapAt } from '../hands'
import { loseAnswer, openSignedIn, pageOnTop } from '../phone'

/** Where a form is, and how it is saved. */
interface Form {
  /** The operation that saves it, by which each form is known to have a row here. */
  operation: string
  page: string
  query?: Query
  button?: string
}

/** Some forms ask before they save. */
async function pressSave(phone: Page, { operation, page, button = '保存' }: Form) {
  const question = pageOnTop(phone, 'modal/confirm').getByText('确认', { exact: true }).last()
  const isAsked = Promise.race([
    phone.waitForRequest(`**/${operation}`).then(() => false),
    question.waitFor().then(() => true),
  ])
  await Promise.all([isAsked, press(phone, button, page)])
  if (await isAsked) await question.tap()
}

/** A field by its row's label, or by its hint where it has no row. */
const field = (phone: Page, page: string, label: string) =>
  row(phone, label, page).getByRole('textbox').or(pageOnTop(phone, page).getByPlaceholder(label)).first()

/** A text by the label of its field, or whatever else can be done there, and what the form shows after it. */
export type Change =
  [label: string, text: string] | { make: (phone: Page) => Promise<unknown>; shown: (phone: Page) => Locator }
const make = (phone: Page, page: string, change: Change) =>
  'make' in change ? change.make(phone) : field(phone, page, change[0]).fill(change[1])
const isThere = (phone: Page, page: string, change: Change) =>
  'make' in change
    ? change.shown(phone).waitFor()
    : expect.poll(() => field(phone, page, change[0]).inputValue()).toBe(change[1])

interface EditedForm extends Form {
  /** What each of the two changes. */
  one: Change
  other: Change
  /** Where every change is saved at once, without a button: what can be read as soon as the record has come. */
  loaded?: string
}
/** Two phones have the same record open, and each changes something else. */
export const keepsBoth = (forms: EditedForm[]) =>
  test.each(forms)(
    '$operation keeps what two phones have changed',
    async ({ operation, page, query, button = '保存', one, other, loaded }) => {
      const address = toUrl(`pages/${page}`, query)
      const phone = await openSignedIn('boss', address)
      const all = [phone, await openSignedIn('boss', address, { sharing: phone })]
      for (const each of all)
        await pageOnTop(each, page)
          .getByText(loaded ?? button, { exact: true })
          .waitFor()
      for (const [at, change] of [one, other].entries()) {
        const editor = all[at]!
        if (!loaded) await make(editor, page, change)
        await saved(editor, operation, async () => {
          if (loaded) return make(editor, page, change)
          await pressSave(editor, { operation, page, button })
        })
      }
      await open(phone, page, query)
      for (const change of [one, other]) await isThere(phone, page, change)
    },
  )

interface NewForm extends Form {
  fill: (phone: Page) => Promise<unknown>
  /** How it is entered again, where the form has kept it. */
  again?: (phone: Page) => Promise<unknown>
  /** The answer that says it is the same. */
  same: string
}
/** What was saved, but whose answer got lost, is entered again after a restart of the app. */
export const makesOnce = (forms: NewForm[]) =>
  test.each(forms)(
    '$operation makes what is entered twice once',
    async ({ operation, page, query, button = '保存', fill, again = fill, same }) => {
      const phone = await openSignedIn('boss', toUrl(`pages/${page}`, query))
      let sent = 0
      phone.on('request', (request) => void (request.url().endsWith(`/${operation}`) && sent++))
      await fill(phone)
      await loseAnswer(phone, operation, () => pressSave(phone, { operation, page, button }))
      await open(phone, page, query)
      await again(phone)
      await press(phone, button, page)
      await tapAt(phone, 'modal/confirm', same)
      await pageOnTop(phone, page).waitFor({ state: 'detached' })
      expect(sent).toBe(1)
    },
  )
