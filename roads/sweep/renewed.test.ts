/*
 * Checks that an open record page, once renewed, shows no line that a freshly opened one lacks.
 * Answers pass through a callback that alters their texts while a flag is set. Each tab is opened
 * with the flag off, renewed with it on, and then compared with the same tab opened anew.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { goThrough, openSweep, patient } from './driver'
import { pagesWith, queries } from './queries'
import { changed } from './sweep'

declare global {
  const refreshPages: () => void
}

/** The pages of records. Nobody in the shop changes those of the market. */
const records = pagesWith(/<(detail-page|ledger-page)/).filter((path) => !path.includes('check-market'))

/** Changes all texts of an answer. */
function edited(value: unknown): unknown {
  // Only texts that begin with a Chinese character change: '已付' becomes '新已付', while 'A12' stays,
  // as do numbers and keys.
  if (typeof value === 'string') return /^\p{Script=Han}/u.test(value) ? `新${value}` : value
  if (Array.isArray(value)) return value.map(edited)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, edited(field)]))
}

/** What renews an open page. The user may come back from a page that has shown him the changes of colleagues. */
const events = {
  'a change': (phone: Page) => phone.evaluate(() => refreshPages()),
  'a return': (phone: Page) =>
    phone.evaluate(async () => {
      await shell.openPage('pages/error/index')
      await shell.goBack()
    }),
}

test('the open page of a record shows its changes, like one that is opened afterwards', patient, async () => {
  const stale = await goThrough(records, async () => {
    const { phone, rest, tapOn, ...sweep } = await openSweep()
    // The callback reads this flag whenever it runs, so one installation serves both old and
    // changed answers.
    let isEdited = false
    await changed((data) => (isEdited ? edited(data) : data))(phone)
    return async (path) => {
      const stale: string[] = []
      const tabs = `[data-path="${path}"] .detail [role=tab]`
      async function open(tab: number) {
        await sweep.open(path, queries[path])
        if (tab) await tapOn(tabs, tab)
      }
      /** What the page shows, line by line. */
      async function read() {
        await rest()
        return (await phone.locator(`[data-path="${path}"]`).innerText()).split('\n')
      }
      isEdited = false
      await open(0)
      // A page without tabs has length 0 but still gets one round, in which `open` taps nothing.
      for (let tab = 0, { length } = await phone.locator(tabs).all(); tab < Math.max(1, length); tab++) {
        const renewed: Record<string, string[]> = {}
        for (const [event, renew] of Object.entries(events)) {
          // The page must load the old texts first, or the renewal would have nothing to show.
          isEdited = false
          await open(tab)
          isEdited = true
          await renew(phone)
          renewed[event] = await read()
        }
        // The flag is still on, so this opening gives the changed texts to compare with.
        await open(tab)
        const now = await read()
        for (const [event, lines] of Object.entries(renewed))
          stale.push(...lines.filter((line) => !now.includes(line)).map((line) => `${path} after ${event}: ${line}`))
      }
      return stale
    }
  })
  // With no records found, the comparison below would pass without checking anything.
  expect(records.length).toBeGreaterThan(20)
  expect(stale).toEqual([])
})
