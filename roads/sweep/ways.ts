import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Page, Request } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { kindOf } from '../../sandbox/store/world'
import { type Effect, changedFields } from './effects'
import { changing } from './changing'
import { pagesWith, queries } from './queries'
import { namesOfRecords, samplesFor } from './records'
import { openSweep, operationOf, servers } from './watch'

declare global {
  const tap: (control: HTMLElement) => void
}

const changes = changing.map(({ operation }) => operation)
/** What a single tap may change: another tap takes it back. All other changes are asked about first. */
const unasked = [
  '/api/Gift/EnableGift',
  '/api/Gift/SaveGiftCountInfo', // its number was typed before
  '/api/StockCheck/SaveCheckInfo',
  '/api/StockCheck/SaveCheckInfoById',
]
/** Refusals that are no fault: the app can't know the reason, or offers the action to everybody. */
const known = [
  /不(可|支持)删除$/,
  /\/DeleteProductInfo \d/, // what the item is needed for
  /\/SaveStatusInfo (暂无权限修改|.*已被预订$)/,
  /\/(AddProductInfo|CancelOrder|CancelBookedOrder|DelExpenseInfo) 暂无/,
  /\/(DelOtherCostInfo|SaveOtherCostInfo|SaveCustomersStatusInfo|DelCustomersinfoById) 暂无/,
]

/**
 * What the server would answer to a change, and which fields it would change. It is made in another world, so that each way
 * begins at the same record; `settings` are those of its sandbox.
 */
async function tryOut(request: Request, settings?: object): Promise<{ code: number; msg: string; changed: string[] }> {
  const headers = { ...(await request.allHeaders()), cookie: `world=${randomUUID()}` }
  const post = (path: string, body: string | null) =>
    fetch(new URL(path, request.url()), { method: 'POST', headers, body })
  const stored = async () => (await fetch(new URL('/sandbox/documents', request.url()), { headers })).json()
  if (settings) await post('/sandbox/settings', JSON.stringify(settings))
  const before = await stored()
  const answer = await (await post(request.url(), request.postData())).json()
  return { ...answer, changed: changedFields(before, await stored()) }
}

/**
 * Makes none of the phone's changes. `refused` gets those that the server wouldn't accept, and what `check` finds; `done` what
 * the others would change. `succeeds`: the app hears of a success all the same, otherwise of none.
 */
export async function tryChanges(
  phone: Page,
  refused: string[],
  done: Effect[],
  {
    check,
    succeeds,
    settings,
  }: { check?: (operation: string) => string | false; succeeds?: boolean; settings?: object } = {},
) {
  await phone.route(servers, async (route) => {
    const operation = operationOf(route.request())
    if (!changes.includes(operation)) return route.continue()
    const fault = check?.(operation)
    if (fault) refused.push(fault)
    const { changed, ...answer } = await tryOut(route.request(), settings)
    const { code, msg } = answer
    if (code !== 200 && !known.some((answer) => answer.test(`${operation} ${msg}`)))
      refused.push(`${operation} answers ${code}: ${msg}`)
    if (code === 200) done.push({ operation, changed })
    await (succeeds ? route.fulfill({ json: answer }) : route.abort())
  })
}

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

const isObject = (value: unknown): value is object => typeof value === 'object' && !!value
const firstOf = (value: unknown): unknown => (Array.isArray(value) ? value[0] : value)
const textOf = (value: unknown) => (typeof value === 'string' && kindOf(value)) || `${value}`
/**
 * What a page is opened with: "id=sale" is the id of a sale. Of whole records the names of their fields and their ids are
 * enough. Times and addresses differ each time.
 */
export const said = (query: object) =>
  Object.entries(query)
    .filter(([key]) => key !== 'eventName')
    .map(([key, value]) => {
      const first = firstOf(value)
      if (!isObject(first)) return /\d{4}-\d\d|:\/\//.test(`${first}`) ? key : `${key}=${textOf(first)}`
      const fields = Object.entries(first).map(([name, field]) =>
        /id$/i.test(name) && !isObject(firstOf(field)) ? `${name}=${textOf(firstOf(field))}` : name,
      )
      return `${key}(${fields.join(' ')})`
    })
    .join(' ')

/** Every list is asked for page by page. */
const paging = /^(page_?(index|size)|listTotal)$/i
const isLeftOut = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)
const conditionsOf = (query: object) =>
  Object.fromEntries(Object.entries(query).filter(([key, value]) => !paging.test(key) && !isLeftOut(value)))

/** What a request asks by, such as "GetGiftInfo id=gift"; undefined if it asks for all. The chat asks when it likes. */
export function wordsOf(request: Request) {
  if (!servers.test(request.url()) || request.url().includes('/IM/') || request.resourceType() === 'image') return
  const url = new URL(request.url())
  const sent = conditionsOf({ ...Object.fromEntries(url.searchParams), ...request.postDataJSON() })
  for (const [key, value] of Object.entries(sent))
    if (isObject(value) && !Array.isArray(value)) sent[key] = conditionsOf(value)
  const words = said(sent)
    .replaceAll(/ ?\w+\(\)/g, '')
    .trim()
  return words && `${url.pathname.split('/').at(-1)} ${words}`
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
  const { phone, settle, tapOn, takeFaults } = await openSweep()
  const refused: string[] = []
  const done: Effect[] = []
  let isAsked = false
  await tryChanges(phone, refused, done, {
    check: (operation) => !isAsked && !unasked.includes(operation) && `sends ${operation} without a question`,
  })
  async function open(path: string, query: object, tab?: string) {
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), { path, query })
    await settle()
    // Some pages explain themselves the first time, and what lies below can't be tapped.
    await phone.evaluate(async () => void (/guidance/.test(shell.topPage()!.route.path) && (await shell.goBack())))
    await settle()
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
    faults.push(...[...takeFaults(), ...refused.splice(0)].map((fault) => `${path}, ${name}: ${fault}`))
    const opened = await phone.evaluate(async (path) => {
      const [first, ...others] = shell.openPages()
      if (first?.route.path !== path) return '[]'
      if (others.length) await shell.closePage(others.at(-1)!, others.length)
      return JSON.stringify(others.map(({ route, query }) => [route.path, query]))
    }, path)
    await settle() // the page may ask for its record again
    const pages = (JSON.parse(opened) as [string, object][])
      .filter(([path]) => !path.includes('guidance'))
      .map(([path, query]) => `${path} ${said(query)}`)
    const changes = done.splice(0).map(({ operation, changed }) => `${operation} ${changed.join(' ')}`)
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
  test(name, { timeout: 20 * inject('patience') }, async () => {
    const known = readFileSync(`roads/sweep/effects/${file}.txt`, 'utf8')
      .trim()
      .split(/\n(?=\S)/)
    const paths = pagesWith(tag)
    const faults: string[] = []
    const ways: string[] = []
    async function follow(first: number) {
      const leadsFrom = await openWays(part, faults)
      for (let at = first; at < paths.length; at += 2) {
        const path = paths[at]!
        const leads: string[] = []
        const tapped: string[] = []
        const others = records.filter((record) => record.path === path).map(({ id }) => ({ ...queries[path], id }))
        for (const query of [queries[path] ?? {}, ...others]) leads.push(...(await leadsFrom(path, query, tapped)))
        for (const tab of tabs[path] ?? []) leads.push(...(await leadsFrom(path, queries[path] ?? {}, [], tab)))
        const before = known.find((part) => part.split('\n')[0] === path) ?? path
        ways[at] = tapped.length ? [path, ...new Set(leads.toSorted())].join('\n') : before
      }
    }
    await Promise.all([follow(0), follow(1)])
    expect(faults).toEqual([])
    await expect(`${ways.join('\n')}\n`).toMatchFileSnapshot(`effects/${file}.txt`)
  })
