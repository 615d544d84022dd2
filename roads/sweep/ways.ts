import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { goThrough, openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { pagesWith, queries } from './queries'
import { namesOfRecords, samplesFor } from './records'
import { tryChanges } from './try-changes'
import { said } from './words'

/** What a single tap may change: another tap takes it back. All other changes are asked about first. */
const unasked = [
  '/api/Gift/EnableGift',
  '/api/Gift/SaveGiftCountInfo', // its number was typed before
  '/api/StockCheck/SaveCheckInfo',
  '/api/StockCheck/SaveCheckInfoById',
]

/**
 * Taps the last control that a finger can reach and that looks like none of those tapped before: what a tab shows stands
 * below it, and comes before the next tab. Of the pictures of an item, of the rows of a list, and of the links to customers and
 * goods one is enough. Answers how the control looks, and its name. `again`: taps the one that looks like that.
 */
function tapNext(
  controls: HTMLElement[],
  { tapped, names, again }: { tapped: string[]; names: string[]; again?: string },
) {
  const tabs = controls.filter(({ ariaChecked, ariaSelected }) => ariaChecked === 'true' || ariaSelected === 'true')
  for (const control of controls.toReversed()) {
    const text = control.ariaLabel || control.innerText
    const name = names.reduce((left, one) => left.replaceAll(one, '…'), text).replace(/\d+/g, '')
    const isRow = text.length > 5 && control.closest('.data-list .place, article')
    const look = `${isRow ? tabs.map(({ innerText }) => innerText) : name} ${control.className}`
    if (again ? look !== again : tapped.includes(look)) continue
    control.scrollIntoView({ block: 'center', behavior: 'instant' })
    const { x, y, width, height } = control.getBoundingClientRect()
    if (!control.contains(document.elementFromPoint(x + width / 2, y + height / 2))) continue
    tap(control)
    const isLong = isRow || !name || name.length > 24
    return { look, name: (isLong ? control.className : name).replace(/\s+/g, ' ').trim() }
  }
  return undefined
}

const records = samplesFor('boss')
/** Tabs and chips of lists whose rows lead elsewhere than those that are shown first. */
const tabs: Record<string, string[]> = {
  'pages/after-sale/list/list': ['换货', '仅退款'],
  'pages/peer-allocation/list/list': ['我提取的'],
  'pages/settle/list': ['已结款'],
}

/** The entries of a menu. Where several can be chosen there are values to choose from. */
const actions = '[role=listbox]:not([aria-multiselectable=true]) [role=option]'

/** A phone that makes no changes. `faults` gets what goes wrong, and what is changed without a question. */
async function openWays(part: string, faults: string[]) {
  const { phone, settle, tapOn, takeFaults, openPages, closeOthers, ...sweep } = await openSweep()
  let isAsked = false
  const { takeRefused, takeStored } = await tryChanges(phone, {
    check: (operation) => !isAsked && !unasked.includes(operation) && `sends ${operation} without a question`,
  })
  async function open(path: string, query: object, tab?: string) {
    await sweep.open(path, query)
    if (!tab) return
    await tapOn(`[data-path="${path}"] :is([role=tab], .chip):has-text("${tab}")`)
    await phone.locator('.shell:not(.busy)').waitFor() // no tap arrives for a while after rows were replaced
  }

  const question = phone.locator('[data-path="pages/modal/confirm"].on-top .main')
  /** Where the tap on a control of this page has led. Closes what has opened. */
  async function leadOf(path: string, name: string) {
    if (await question.count()) {
      isAsked = true
      await question.tap()
      await settle()
    }
    faults.push(...[...takeFaults(), ...takeRefused()].map((fault) => `${path}, ${name}: ${fault}`))
    const [first, ...others] = await openPages()
    const pages = first![0] === path ? others.map(([path, query]) => `${path} ${said(query)}`) : []
    if (pages.length) await closeOthers()
    const changes = takeStored().map(({ operation, changed }) => `${operation} ${changed.join(' ')}`)
    return pages.length + changes.length ? [`  ${[name, ...pages, ...changes].join(' → ')}`] : []
  }

  /** Taps the controls of a page that none of `tapped` looks like, with each entry of their menus, and answers where they led. */
  return async function leadsFrom(path: string, query: object, tapped: string[], tab?: string) {
    await open(path, query, tab)
    const controls = phone.locator(
      `[data-path="${path}"] ${part} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"]):visible`,
    )
    const menu = `:is([data-path="${path}"], [data-path="pages/modal/simple-picker"]).on-top ${actions}:visible`
    const leads: string[] = []
    for (let isNew = true; ;) {
      isAsked = false
      const control = await controls.evaluateAll(tapNext, { tapped, names: namesOfRecords })
      // What is left may lie under a drawer, or behind a tab.
      if (!control && isNew) return leads
      isNew = !control
      if (control) {
        const { look, name } = control
        tapped.push(look)
        await settle()
        const entries = await phone.locator(menu).count()
        const dialog = await phone.locator('[data-path="pages/modal/simple-picker"].on-top').count()
        if (!entries) leads.push(...(await leadOf(path, name)))
        for (let entry = 0, isMore = entries > 0; isMore; entry++) {
          if (entry) {
            await open(path, query, tab)
            await controls.evaluateAll(tapNext, { tapped, names: namesOfRecords, again: look })
            await settle()
          }
          isAsked = true // two taps are as good as a question
          const chosen = await tapOn(menu, entry)
          const lead = await leadOf(path, `${name} ${chosen}`)
          leads.push(...lead)
          if (dialog && !lead.length) leads.push(`  ${name} → asks`)
          isMore = entry + 1 < entries && lead.length > 0 // else it is a choice of values
        }
      } else await open(path, query, tab)
    }
  }
}

/**
 * Taps the controls in a part of each page that has the tag in its template, also those that appear after another tap,
 * such as on a tab or on a record in another state, and agrees to what is asked then. Each leads on with an id, of which a
 * record may have several, and the server must accept each change that is offered. Where each control leads stands in the
 * file: a lost prop, a wrong id, and something that isn't offered any more change a line. At some hours a list is empty; then
 * its lines stay.
 */
export const leadOn = (name: string, tag: RegExp, part: string, file: string) =>
  test(name, patient, async () => {
    const known = readFileSync(`roads/sweep/effects/${file}.txt`, 'utf8').split(/\n(?=\S)/)
    const faults: string[] = []
    const ways = await goThrough(pagesWith(tag), async () => {
      const leadsFrom = await openWays(part, faults)
      return async (path) => {
        const leads: string[] = []
        const tapped: string[] = []
        const others = records.filter((record) => record.path === path).map(({ id }) => ({ ...queries[path], id }))
        for (const query of [queries[path] ?? {}, ...others]) leads.push(...(await leadsFrom(path, query, tapped)))
        for (const tab of tabs[path] ?? []) leads.push(...(await leadsFrom(path, queries[path] ?? {}, [], tab)))
        if (tapped.length) return [path, ...new Set(leads.toSorted())]
        return [known.find((part) => part.split('\n')[0] === path)?.trimEnd() ?? path]
      }
    })
    expect(faults).toEqual([])
    await matchesFile(file, ways)
  })
