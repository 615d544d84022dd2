import { addPhoto } from '../hands'
import { agreeToAll } from './agree'
import type { Effect } from './effects'
import { openSweep } from './watch'
import { tryChanges } from './ways'

declare global {
  const enter: (field: HTMLInputElement | HTMLTextAreaElement, text: string) => Promise<void>
  const takeMessages: () => string[]
}

/** What is said after a success: the form closes soon. */
export const SAVED = '操作成功'
/** What is said because none of the changes arrives at the server. */
const UNSENT = '网络不佳，请稍后重试'

/** A phone whose forms are saved without changing anything. */
export async function openForms() {
  const { phone, settle, takeFaults } = await openSweep()
  const [refused, stored]: [string[], Effect[]] = [[], []]
  await tryChanges(phone, refused, stored)

  const button = (path: string) =>
    phone.locator(`[data-path="${path}"] .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`)
  /** Opens a form. Answers whether it can be saved: it may lack a record. */
  async function open(path: string, query: object = {}) {
    takeFaults()
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), { path, query })
    await settle()
    return !takeFaults().length && (await button(path).count()) > 0
  }
  /** Taps the main button and agrees to what is asked. Answers what is said and asked, and what would be stored. */
  async function save(path: string) {
    await phone.evaluate(() => takeMessages())
    await button(path).evaluateAll((found: HTMLElement[]) => found.length && tap(found.at(-1)!))
    await settle()
    const asked = await agreeToAll(phone, settle)
    const mistakes = await phone.locator(`[data-path="${path}"] [role=group] [role=alert]`).allInnerTexts()
    const told = (await phone.evaluate(() => takeMessages())).filter((message) => message !== UNSENT)
    const said = [...mistakes, ...asked, ...told, ...refused.splice(0)]
    return { said: said.filter(Boolean), changes: stored.splice(0) }
  }
  /** Gives each row that reports a mistake the first value that it offers. Answers whether there was any. */
  async function complete(path: string) {
    const rows = phone.locator(`[data-path="${path}"] [role=group][aria-label]:has([role=alert])`)
    const labels = await rows.evaluateAll((found) => found.map(({ ariaLabel }) => ariaLabel))
    for (const label of labels) {
      const row = phone.locator(`[data-path="${path}"] [role=group][aria-label="${label}"]`)
      const isOpened = await row.last().evaluate(async (row) => {
        const field = row.querySelector<HTMLInputElement>(':is(input, textarea):not(:disabled)')
        const picker = row.querySelector<HTMLElement>('.picker-layout, .tab-item, [role=radio]')
        if (field) await enter(field, field.inputMode === 'tel' ? '13900000000' : '2')
        else if (picker) tap(picker)
        return !field
      })
      if (isOpened) await chooseFirst(path)
    }
    const photos = phone.locator(`[data-path="${path}"] [role=group][aria-invalid=true] .add:visible`)
    if (await photos.count()) await addPhoto(phone, path)
    return labels.length > 0
  }
  /** Takes the first option of the drawer or page that has opened over the form, and confirms it if that is needed. */
  async function chooseFirst(form: string) {
    const options =
      ':scope :is(.pane, .rows, .data-list, .levels) :is(button, [role=button], [role=checkbox]), [role=option]'
    for (const controls of [options, ':is(.main, .vnx-bottom-inset .base-button):not(:disabled)']) {
      await settle()
      await phone.evaluate(
        ({ form, controls }) => {
          const seen = (one: Element) => one.checkVisibility({ visibilityProperty: true })
          const page = document.querySelector<HTMLElement>('.page.on-top')!
          const isForm = page.dataset.path === form
          const place = isForm ? [...page.querySelectorAll('[role=dialog]')].find(seen) : page
          const control = [...(place?.querySelectorAll<HTMLElement>(controls) ?? [])].find(seen)
          if (control) tap(control)
        },
        { form, controls },
      )
    }
    await settle()
  }
  return { phone, open, save, complete }
}
