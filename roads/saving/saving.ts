import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { open, press, row, saved, tapAt } from '../hands'
import { loseAnswer, openSignedIn, pageOnTop } from '../phone'

/** A form and how it is saved. */
interface Form {
  /** The operation that saves the form. `tools/saving.test.ts` checks that each one is tested here. */
  operation: string
  page: string
  query?: Query
  button?: string
}

/** Taps the button, and confirms the question that some forms ask first. */
async function pressSave(phone: Page, { operation, page, button = '保存' }: Form) {
  const question = pageOnTop(phone, 'modal/confirm').getByText('确认', { exact: true }).last()
  const isAsked = Promise.race([
    phone.waitForRequest(`**/${operation}`).then(() => false),
    question.waitFor().then(() => true),
  ])
  await Promise.all([isAsked, press(phone, button, page)])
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

interface EditedForm extends Form {
  /** The changes that the two phones make. */
  one: Change
  other: Change
  /** For forms that save each change at once, without a button: a text that appears when the record has loaded. */
  loaded?: string
}
/** Opens the same record on two phones, changes something else on each, and checks that both changes are kept. */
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
