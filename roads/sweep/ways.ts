import { randomUUID } from 'node:crypto'
import type { Page, Request } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { learnGoodPage } from '../hands'
import { openPhone } from '../phone'
import { type Effect, changedFields } from './effects'
import { changing } from './changing'
import { pagesWith, queries } from './queries'
import { operationOf, servers, watch } from './watch'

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
  /不可删除$/,
  /\/DeleteProductInfo \d/, // what the item is needed for
  /\/SaveStatusInfo (暂无权限修改|.*已被预订$)/,
  /\/(AddProductInfo|CancelOrder|CancelBookedOrder|DelExpenseInfo) 暂无/,
  /\/(DelOtherCostInfo|SaveOtherCostInfo|SaveCustomersStatusInfo|DelCustomersinfoById) 暂无/,
]

/**
 * What the server would answer to a change, and which fields it would change. It is made in another world, so that each way
 * begins at the same record.
 */
async function tryOut(request: Request): Promise<{ code: number; msg: string; changed: string[] }> {
  const headers = { ...(await request.allHeaders()), cookie: `world=${randomUUID()}` }
  const stored = async () => (await fetch(new URL('/sandbox/documents', request.url()), { headers })).json()
  const before = await stored()
  const answer = await (await fetch(request.url(), { method: 'POST', headers, body: request.postData() })).json()
  return { ...answer, changed: changedFields(before, await stored()) }
}

/**
 * Makes none of the phone's changes. `refused` gets those that the server wouldn't accept, and what `check` finds; `done` what
 * the others would change.
 */
export async function tryChanges(
  phone: Page,
  refused: string[],
  done: Effect[],
  check?: (operation: string) => string | false,
) {
  await phone.route(servers, async (route) => {
    const operation = operationOf(route.request())
    if (!changes.includes(operation)) return route.continue()
    const fault = check?.(operation)
    if (fault) refused.push(fault)
    const { code, msg, changed } = await tryOut(route.request())
    if (code !== 200 && !known.some((answer) => answer.test(`${operation} ${msg}`)))
      refused.push(`${operation} answers ${code}: ${msg}`)
    if (code === 200) done.push({ operation, changed })
    await route.abort()
  })
}

/**
 * Taps the last control that a finger can reach and that looks like none of those tapped before: what a tab shows stands
 * below it, and comes before the next tab. Of the pictures of an item and of the rows of a list one is enough. Answers how
 * the control looks.
 */
function tapNext(controls: HTMLElement[], tapped: string[]) {
  const tabs = controls.filter(({ ariaChecked, ariaSelected }) => ariaChecked === 'true' || ariaSelected === 'true')
  for (const control of controls.toReversed()) {
    const name = (control.ariaLabel || control.innerText).replace(/\d+/g, '')
    const isRow = name.length > 5 && control.closest('.data-list .place, article')
    const look = `${isRow ? tabs.map(({ innerText }) => innerText) : name} ${control.className}`
    if (tapped.includes(look)) continue
    control.scrollIntoView({ block: 'center', behavior: 'instant' })
    const { x, y, width, height } = control.getBoundingClientRect()
    if (!control.contains(document.elementFromPoint(x + width / 2, y + height / 2))) continue
    tap(control)
    return look
  }
  return undefined
}

/**
 * Taps the controls in a part of each page that has the tag in its template, also those that appear after another tap,
 * such as on a tab, and agrees to what is asked then. Each leads on with an id, of which a record may have several, and the
 * server must accept each change that is offered. `least` is how many pages must have opened.
 */
export const leadOn = (name: string, tag: RegExp, part: string, least: number) =>
  test(name, { timeout: 20 * inject('patience') }, async () => {
    const phone = await openPhone('roads/sweep/', { user: 'boss' })
    const { rest, settle, takeFaults } = watch(phone)
    await phone.locator('.page.on-top').waitFor()
    await rest()
    const refused: string[] = []
    let isAsked = false
    await tryChanges(
      phone,
      refused,
      [],
      (operation) => !isAsked && !unasked.includes(operation) && `sends ${operation} without a question`,
    )
    async function open(path: string) {
      await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), {
        path,
        query: queries[path] ?? {},
      })
      await settle()
    }

    await open('pages/good/detail/detail')
    await learnGoodPage(phone) // it explains itself once, whatever page leads to it first

    const faults: string[] = []
    const question = phone.locator('[data-path="pages/modal/confirm"].on-top .main')
    let opened = 0
    for (const path of pagesWith(tag)) {
      await open(path)
      const controls = phone.locator(
        `[data-path="${path}"] ${part} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"]):visible`,
      )
      const tapped: string[] = []
      for (let isNew = true; ;) {
        isAsked = false
        const look = await controls.evaluateAll(tapNext, tapped)
        // What is left may lie under a drawer, or behind a tab.
        if (!look && isNew) break
        isNew = !look
        if (look) {
          tapped.push(look)
          await settle()
          isAsked = (await question.count()) > 0
          if (isAsked) {
            await question.tap()
            await settle()
          }
          faults.push(...[...takeFaults(), ...refused.splice(0)].map((fault) => `${path}, ${look}: ${fault}`))
          const isBack = await phone.evaluate(async (path) => {
            const [first, ...others] = shell.openPages()
            if (first?.route.path !== path) return false
            if (others.length) await shell.closePage(others.at(-1)!, others.length)
            return others.length > 0
          }, path)
          if (isBack) opened++
        } else await open(path)
      }
    }
    expect(opened).toBeGreaterThan(least)
    expect(faults).toEqual([])
  })
