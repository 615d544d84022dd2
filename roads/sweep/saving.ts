import { addPhoto } from '../hands'
import { openSweep } from './driver'
import type { Effect } from './effects'
import { UNSENT, tryChanges } from './try-changes'

/** What is said after a success: the form closes soon. */
const SAVED = '操作成功'

/** The names of changed fields without their parts. */
const short = (changed: string[]) => [...new Set(changed.map((name) => name.split('.', 2).join('.')))].join(' ')
/** A message without the numbers of records, and without the two values that a question lets the user choose from. */
const plain = (text: string) => text.replace(/ ?对方：.*?(?= \S+ 对方：|$)/g, '').replace(/\d{4,}/g, '#')
/** What is said, asked and stored, as it is written down. */
export const linesOf = ({ said, changes }: { said: string[]; changes: Effect[] }) => [
  ...said.map(plain),
  ...changes.map(({ operation, changed }) => `${operation} ${short(changed)}`.trim()),
]

/** What a row of a form is chosen with. */
export const choices = '.picker-layout, .tab-item, [role=radio], [role=switch]'
/** The part of a form whose heading offers to look for goods. */
export const goodsChoice = ':has(> header button:text-matches("^\\\\s*搜索"))'

/** Changes the last character of each text. */
export async function typeAll(fields: HTMLInputElement[]) {
  for (const field of fields)
    if (field.value) await enter(field, field.value.slice(0, -1) + (field.value.endsWith('1') ? '2' : '1'))
}

/** Fills the empty texts. */
export async function fillEmpty(fields: HTMLInputElement[]) {
  const wellFormed = [
    ['大小写', 'Aa123456'],
    ['后四位', '2222'],
  ] as const
  for (const field of fields) {
    const [, text = field.inputMode === 'tel' ? '13900000000' : '2'] =
      wellFormed.find(([hint]) => field.placeholder.includes(hint)) ?? []
    if (!field.value) await enter(field, text)
  }
}

/** Forms close once their message can have been read. Here that is at once. */
export function closeAtOnce() {
  const { setTimeout } = window
  const LEAVE_AFTER = 1200
  const atOnce = (run: () => void, ms?: number) => setTimeout(run, ms === LEAVE_AFTER ? 0 : ms)
  window.setTimeout = atOnce as typeof setTimeout
}

/**
 * A phone whose forms are saved without changing anything, unless it `stores`. `succeeds`: the app takes each change for
 * saved. `settings` are those of the sandbox.
 */
export async function openForms({ stores = false, succeeds = false, settings = undefined as object | undefined } = {}) {
  const sweep = await openSweep({
    prepare: async (phone) => settings && phone.request.post('sandbox/settings', { data: settings }),
  })
  const { phone, settle, tapOn, topPath, closeOthers, agreeToAll, takeFaults } = sweep
  const tried = stores ? undefined : await tryChanges(phone, { succeeds, settings })
  if (stores || succeeds) await phone.evaluate(closeAtOnce)

  const button = (path: string) =>
    phone.locator(`[data-path="${path}"] .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`)
  /** Opens a form, as the sweep opens a page. Answers whether it can be saved: it may lack a record. */
  async function open(...place: Parameters<typeof sweep.open>) {
    takeFaults()
    await sweep.open(...place)
    return !takeFaults().length && (await button(place[0]).count()) > 0
  }
  /** Taps the main button. Answers what comes of it. */
  async function save(path: string) {
    await phone.evaluate(() => takeMessages())
    await button(path).evaluateAll((found: HTMLElement[]) => found.length && tap(found.at(-1)!))
    return agree(path)
  }
  /** Agrees to what is asked after a tap. Answers what is said and asked, and what would be stored. */
  async function agree(path: string) {
    await settle()
    const asked = await agreeToAll()
    const mistakes = await phone.locator(`[data-path="${path}"] [role=group] [role=alert]`).allInnerTexts()
    const told = (await phone.evaluate(() => takeMessages())).filter((message) => message !== UNSENT)
    const said = [...mistakes, ...asked, ...told, ...(tried?.takeRefused() ?? [])]
    return { said: said.filter(Boolean), changes: tried?.takeStored() ?? [] }
  }
  /** Enters something in a row of a form, or chooses the first value that it offers. */
  async function fill(path: string, row: string) {
    const isOpened = await phone
      .locator(`[data-path="${path}"] [role=group]${row}`)
      .last()
      .evaluate(async (row, choices) => {
        const field = row.querySelector<HTMLInputElement>(':is(input, textarea):not(:disabled)')
        const picker = row.querySelector<HTMLElement>(choices)
        if (field) await enter(field, field.inputMode === 'tel' ? '13900000000' : '2')
        else if (picker) tap(picker)
        return !field
      }, choices)
    if (isOpened) await chooseFirst(path)
  }
  /** Gives each row that reports a mistake the first value that it offers. Answers whether there was any. */
  async function complete(path: string) {
    const rows = phone.locator(`[data-path="${path}"] [role=group][aria-label]:has([role=alert])`)
    const labels = await rows.evaluateAll((found) => found.map(({ ariaLabel }) => ariaLabel))
    for (const label of labels) await fill(path, `[aria-label="${label}"]`)
    const photos = phone.locator(`[data-path="${path}"] [role=group][aria-invalid=true] .add:visible`)
    if (await photos.count()) await addPhoto(phone, path)
    if (labels.length) return true
    return completeGoods(path)
  }
  /** Only a message says that a form lacks goods, or their prices. */
  async function completeGoods(path: string) {
    const goods = `[data-path="${path}"] ${goodsChoice}`
    const fields = phone.locator(`${goods} input:enabled:visible`)
    const isFilled = await fields.evaluateAll(async (fields: HTMLInputElement[]) => {
      const empty = fields.filter(({ value }) => !value)
      for (const field of empty) await enter(field, '2')
      return empty.length > 0
    })
    if (isFilled) return true
    return chooseGoods(path)
  }
  /** Chooses an item if a form lacks goods. */
  async function chooseGoods(path: string) {
    const goods = `[data-path="${path}"] ${goodsChoice}`
    const isOpened = (await tapOn(`${goods}:not(:has(> header ~ :not(.hint))) > header button`, 0)) !== undefined
    if (isOpened) {
      const row = '.on-top .data-list .place'
      if ((await tapOn(`${row} [role=checkbox]:visible`)) === undefined) await tapOn(`${row} [role=link]:visible`)
      await tapOn('.on-top .vnx-bottom-inset .base-button:enabled:visible')
    }
    return isOpened
  }
  /** Takes the first option of the drawer or page that has opened over the form, and confirms it if that is needed. */
  async function chooseFirst(form: string) {
    const options =
      ':scope :is(.pane, .rows, .data-list, .levels) :is(button, [role=button], [role=checkbox]), [role=option]'
    for (const controls of [options, ':is(.main, .vnx-bottom-inset .base-button):not(:disabled)']) {
      await settle()
      await phone.evaluate(
        ({ form, controls, at }) => {
          const seen = (one: Element) => one.checkVisibility({ visibilityProperty: true })
          const page = document.querySelector<HTMLElement>('.page.on-top')!
          const isForm = page.dataset.path === form
          const isClosing = (one: Element) => !!one.closest('.vnx-drawer:not(.open)') // the drawer of the row before
          const drawers = [...page.querySelectorAll('[role=dialog]')].filter((one) => seen(one) && !isClosing(one))
          const place = isForm ? drawers[0] : page
          const found = [...(place?.querySelectorAll<HTMLElement>(controls) ?? [])].filter(seen)
          const control = found.at(at)
          if (control) tap(control)
        },
        { form, controls, at: controls === options ? 0 : -1 }, // the button that confirms comes last
      )
    }
    await settle()
  }
  /** Confirms what was chosen in a drawer of the form or on a page over it, and comes back to the form. */
  async function confirmChoice(form: string) {
    const page = `[data-path="${form}"]`
    const drawer = `${page} .vnx-drawer.open`
    await tapOn(
      `${drawer} :is(.primary, .action.main):visible, .page.on-top:not(${page}) .vnx-bottom-inset .primary:visible`,
    )
    if (await phone.locator(drawer).count()) await phone.evaluate(() => history.back())
    if ((await topPath()) !== form) await closeOthers(form)
    await phone.locator(`${page} .vnx-drawer:not(.open)`).first().waitFor({ state: 'detached' }) // it closes
  }
  /** Saves a form that may lack something. Answers what comes of it, line by line, and whether the form is done. */
  async function finish(path: string) {
    const said: string[] = []
    let isSaved = false
    for (let tries = 0, isDone = false; tries < 6 && !isDone; tries++) {
      const answer = await save(path)
      said.push(...linesOf(answer))
      isSaved = answer.said.includes(SAVED)
      isDone = isSaved || answer.changes.length > 0 || !answer.said.length || / answers \d/.test(said.join())
      if (!isDone) await complete(path)
    }
    return { said, isSaved }
  }
  return { ...sweep, open, save, agree, fill, chooseGoods, complete, chooseFirst, confirmChoice, finish }
}
