import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { brandsOf, numberOf, styles } from '../../sandbox/constants/styles'
import { seededWorld } from '../../sandbox/seed/world'
import { fillFrom } from '../../src/models/good/sku'
import { addPhoto } from '../hands'
import { goThrough, patient } from './driver'
import { changedFields } from './effects'
import { filledForms } from './queries'
import { fillEmpty, openForms, typeAll } from './saving'
import { changes } from './watch'
import { nameOf } from './words'

/** Rows of forms whose former value doesn't bring back all that was sent with it, and why. */
const known: Record<string, Record<string, string>> = {
  'pages/customer/edit-follow-type': { 提醒跟进闹钟: 'a reminder that is switched on begins today' },
  'pages/find-goods/edit/edit': { 品牌: 'the list has its name in two languages' },
  'pages/good/edit/edit': { 商品数量: "only a single piece has the shop's own number" },
  'pages/orgnization/employee/edit': { 员工属性: 'who becomes a leader leads everybody below him' },
  'pages/settlement-account/edit': { 账号: 'an older number with blanks loses them once somebody types' },
  'pages/warehouse/list/edit': { 所属门店: 'another shop has other staff' },
}

/** The style that stands first wherever one is chosen. */
const style = styles.find(({ brandID, categoryID }) => categoryID === 1 && brandID === brandsOf(1)[0]!.brandId)!
interface Place {
  path: string
  query: object
  isNew: boolean
  /** Only this row is tried. */
  only?: string
}
const places: Place[] = [
  ...filledForms,
  // The official prices hand over a style with its texts.
  {
    path: 'pages/good/edit/edit',
    query: { type: 1, official: fillFrom(style, numberOf(style), 2) },
    isNew: true,
    only: '款式(SKU)',
  },
]

/** What was chosen in place of what, by their names. */
interface Choice {
  former?: string
  other?: string
  /** What stood on the page that the row opens. */
  texts?: string[]
  /** What was chosen there before is gone. */
  isLost?: boolean
}

/**
 * Taps another option than the chosen one or, after that choice, the former one again. `shown` is what the row shows: not all
 * lists mark what is chosen.
 */
function tapOther(found: HTMLElement[], { made, shown }: { made?: Choice; shown?: string }): Choice | undefined {
  const nameOf = (one: HTMLElement) => (one.ariaLabel || one.innerText).trim()
  const options = found.filter((one) => !/^(新增|拍一张|从手机相册选择)$/.test(nameOf(one)))
  const marks = ':is([aria-selected=true], [aria-checked=true], [aria-pressed=true])'
  const marked = options.filter((one) => one.matches(marks) || one.querySelector(marks))
  const chosen = marked.length ? marked : options.filter((one) => shown?.includes(nameOf(one).split('\n')[0]!))
  if (shown && !chosen.length) return
  const names = chosen.map(nameOf)
  // Where several can be chosen, the former one is still there, and the other one is taken away again.
  const wanted = made && (made.former === undefined || names.includes(made.former) ? made.other : made.former)
  const others = options.filter((one) => (made ? nameOf(one) === wanted : !chosen.includes(one)))
  const option = others.at(chosen.length ? -1 : 0) ?? options.at(-1)
  if (!option) return
  if (option.closest('.wheel')) option.scrollIntoView({ block: 'center', behavior: 'instant' })
  else tap(option)
  return { former: names.at(-1), other: nameOf(option) }
}
const readAll = (fields: HTMLInputElement[]) => fields.map(({ value }) => value)
async function enterAll(fields: HTMLInputElement[], texts: string[]) {
  for (const [at, field] of fields.entries()) if (at in texts) await enter(field, texts[at]!)
}

let changed = 0
/** A phone whose user fills in forms, and changes his mind. */
async function openUndecided() {
  const { phone, settle, tapOn, topPath, closeOthers, open, finish, takeAsked, confirmChoice } = await openForms()
  // Whoever has sold something on the first day belongs to one shop. The owner belongs to all.
  const owner = seededWorld().merchants[0]!.employees[0]!
  const mainSeller = { id: owner.userId, name: owner.userName }
  await phone.route('**/GetOrderDetail', async (route) => {
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    await route.fulfill({ json: { ...answer, data: data && { ...data, mainSeller } } })
  })

  const options = ':is([aria-checked], [aria-pressed]):enabled'
  /** The rows of a form in which something is chosen: on another page, in a drawer or in the row itself. */
  const choicesIn = (form: string, row = '') =>
    phone.locator(
      `[data-path="${form}"] .editor :is(.vnx-form-item${row} :is(.picker-layout:enabled, :has(> ${options})), .vnx-tab-list:not(.vnx-form-item *)):not(.vnx-drawer *):visible`,
    )
  const about = (choice: Locator) =>
    choice.evaluate((one) => ({
      row: one.closest('.vnx-form-item')?.ariaLabel ?? '',
      opens: one.matches('.picker-layout'),
      shown: one.querySelector<HTMLElement>('.chosen, [aria-checked=true], [aria-pressed=true]')?.innerText,
    }))
  const textsIn = (form: string, row = '') =>
    phone.locator(`[data-path="${form}"] .vnx-form-item${row} :is(input, textarea):enabled:visible`)
  const rowsIn = (form: string) =>
    phone
      .locator(`[data-path="${form}"] .vnx-form-item:visible`)
      .evaluateAll((rows) => rows.map((row) => row.ariaLabel))

  /** Fills in a page that a row has opened or, if it is filled in, enters something else, and then what stood there before. */
  async function enterInside(page: string, isFilled: boolean, made?: Choice): Promise<Choice> {
    const texts = textsIn(page)
    const former = await texts.evaluateAll(readAll)
    const ways = phone.locator(`[data-path="${page}"] [role=radiogroup]:not([aria-disabled=true])`).first()
    const way = isFilled ? await ways.locator('[role=radio]').evaluateAll(tapOther, { made }) : undefined
    if (made) await texts.evaluateAll(enterAll, made.texts!)
    else {
      await texts.evaluateAll(typeAll)
      await texts.evaluateAll(fillEmpty)
    }
    // Money comes to the same account, whichever way it is collected.
    if (await tapOn(`[data-path="${page}"] .picker-layout:not(:has(.chosen)):visible`))
      await tapOn('.vnx-drawer.open :text("静安旗舰店")', 0)
    await finish(page)
    return { ...way, texts: former, isLost: !!made?.other && way?.former !== made.other }
  }
  /** Links the first style, or the last one: by its brand, its family and its name. */
  async function chooseStyle(choice: Locator, at: number) {
    if (await tapOn('.page.on-top :text-is("取消关联")')) {
      await choice.evaluate((row: HTMLElement) => tap(row))
      await settle()
    }
    for (const step of ['.vnx-drawer.open .tab-item', '.data-list .item', '.data-list .item', '.primary'])
      await tapOn(`.page.on-top ${step}:visible`, at)
    return {}
  }
  /** Chooses something else in a row or, after that, the former again. Undefined if that couldn't be found again. */
  async function choose(form: string, choice: Locator, made?: Choice): Promise<Choice | undefined> {
    const { opens, shown } = await about(choice)
    if (!opens) {
      const other = await choice.locator(`:scope > ${options}`).evaluateAll(tapOther, { made })
      await settle()
      return other
    }
    await choice.evaluate((row: HTMLElement) => tap(row))
    await settle()
    const page = await topPath()
    let other: Choice | undefined
    if (page.startsWith('pages/sku/')) {
      if (made || !shown || shown === style.productName) other = await chooseStyle(choice, shown && !made ? -1 : 0)
      else await closeOthers(form)
    } else if (page !== form && (await textsIn(page).count())) other = await enterInside(page, !!shown, made)
    else {
      const layer = `:is(.page.on-top:not([data-path="${form}"]), [data-path="${form}"] .vnx-drawer.open)`
      const single =
        ':is([aria-pressed], [aria-selected], .data-list [role=checkbox]):not(.multiple-check *, [role=tab])'
      const offered = phone.locator(`${layer} :is(.multiple-check, ${single}):not(:disabled):visible`)
      other = await offered.evaluateAll(tapOther, { made, shown })
      await settle()
    }
    await confirmChoice(form)
    return other
  }
  /** Fills in what is empty, except one row. */
  async function fill(form: string, except?: string) {
    const folded = `[data-path="${form}"] .vnx-collapse > [aria-expanded=false]:visible`
    for (let left = await phone.locator(folded).count(); left; left--) await tapOn(folded, 0)
    const choices = choicesIn(form)
    for (let at = 0; at < (await choices.count()); at++) {
      const { row, shown } = await about(choices.nth(at))
      if (shown === undefined && row !== except) await choose(form, choices.nth(at))
    }
    await textsIn(form).evaluateAll(fillEmpty)
  }

  /** Saves a form. Answers what is sent. Typed numbers are texts, and a chosen style brings pictures of its own. */
  async function send(form: string) {
    takeAsked()
    await finish(form)
    const sent = takeAsked().filter(({ operation }) => changes.includes(operation))
    const plain = (key: string, value: unknown) =>
      typeof value === 'number' ? `${value}` : key.startsWith('imgUrl') ? undefined : value
    return Object.fromEntries(sent.map((one) => [nameOf(one), JSON.parse(one.body ?? '{}', plain)]))
  }
  /**
   * Saves a form. Answers a function that saves it again, and names the fields that are sent otherwise than the last time;
   * undefined if nothing is sent, because the form lacks something or only answers another page.
   */
  async function compareSaves(form: string) {
    let before = await send(form)
    if (!Object.keys(before).length) return
    return async () => {
      const now = await send(form)
      const fields = new Set(changedFields(before, now))
      before = now
      return [...fields].join(' ')
    }
  }

  return async ({ path, query, isNew, only }: Place) => {
    const faults: string[] = []
    const note = (row: string, fault: string) =>
      fault && faults.push(`${path}${isNew ? ' alone' : ''}, ${row}: ${fault}`)
    const labelled = (rows: string[]) => rows.map((row) => `[aria-label="${row}"]`).join()
    const tried = only ? labelled([only]) : `:not(${labelled(['', ...Object.keys(known[path] ?? {})])})`
    const choices = choicesIn(path, tried)
    const photos = phone.locator(`[data-path="${path}"] .add[aria-label^="添加图片"]:visible`)
    /** Opens the form and fills it in, if there is anything to choose. */
    async function begin() {
      if (!(await open(path, query)) || !(await choices.count())) return
      if (!only) await fill(path)
      return compareSaves(path)
    }
    /** Chooses something else in each row, and then the former again. Answers the choices that hide other rows. */
    async function changeAll(after?: (row: string) => Promise<unknown>) {
      const hiding: [row: string, made: Choice][] = []
      for (let at = 0; at < (await choices.count()); at++) {
        const choice = choices.nth(at)
        const { row, opens } = await about(choice)
        const rows = opens ? [] : await rowsIn(path)
        const made = await choose(path, choice)
        if (!made) continue
        const left = opens ? [] : await rowsIn(path)
        if (row && rows.some((one) => !left.includes(one))) hiding.push([row, made])
        changed++
        if ((await choose(path, choice, made))?.isLost && !after) note(row, `${made.other} isn't taken`)
        await after?.(row)
      }
      const texts = textsIn(path, tried)
      const former = await texts.evaluateAll(readAll)
      const fields = await texts.elementHandles() // others may come and go meanwhile
      await texts.evaluateAll(typeAll)
      await settle()
      for (const [at, field] of fields.entries())
        await field.evaluate((one, text) => enter(one as HTMLInputElement, text), former[at]!)
      await after?.('texts')
      return hiding
    }

    const differing = await begin()
    if (!differing) return []
    const hiding = await changeAll()
    const fields = await differing()
    if (fields) {
      // Which row was it?
      const count = faults.length
      const differingNow = await begin()
      await changeAll(async (row) => note(row, (await differingNow?.()) ?? ''))
      if (faults.length === count) note('all rows', fields)
    }
    // What is hidden now isn't sent: it is the same as if those rows had never been there.
    for (const [row, { former, other }] of hiding) {
      await open(path, query)
      const choice = choicesIn(path, labelled([row])).first()
      if (!(await choice.count())) continue
      const isSwitch = former === other
      if (!isSwitch || (await about(choice)).shown !== undefined) await choose(path, choice, { other })
      await fill(path, row)
      const hasPhotos = (await photos.count()) > 0
      const differing = await compareSaves(path)
      await choose(path, choice, { other: former ?? other })
      await fill(path, row)
      if (!hasPhotos && (await photos.count())) await addPhoto(phone, path)
      await choose(path, choice, { other })
      note(`${row} ${other}`, (await differing?.()) ?? '')
    }
    return faults
  }
}

// Fills in all rows of each form, chooses another value in each, and then the former one again: the same must be sent as before.
// A choice that hides rows is made last, when they are filled in, and sends the same as when it is made first.
test('who changes his mind sends the same as who did not', patient, async () => {
  expect(await goThrough(places, openUndecided)).toEqual([])
  expect(changed).toBeGreaterThan(200)
})
