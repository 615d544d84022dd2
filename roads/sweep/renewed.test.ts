import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { pagesWith, queries } from './queries'
import { changed } from './sweep'
import { openSweep } from './watch'

declare global {
  const refreshPages: () => void
}

/** The pages of records. Nobody in the shop changes those of the market. */
const records = pagesWith(/<(detail-page|ledger-page)/).filter((path) => !path.includes('check-market'))

/** Changes all texts of an answer. */
function edited(value: unknown): unknown {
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

test(
  'the open page of a record shows its changes, like one that is opened afterwards',
  { timeout: 20 * inject('patience') },
  async () => {
    const { phone, rest, tapOn } = await openSweep()
    let isEdited = false
    await changed((data) => (isEdited ? edited(data) : data))(phone)
    const tabsOf = (path: string) => `[data-path="${path}"] .detail [role=tab]`
    async function open(path: string, tab: number) {
      await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
        path,
        query: queries[path] ?? {},
      })
      await rest()
      if (tab) await tapOn(tabsOf(path), tab)
    }
    /** What the page shows, line by line, before it closes. */
    async function read(path: string) {
      await rest()
      const text = await phone.locator(`[data-path="${path}"]`).innerText()
      await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
      return text.split('\n')
    }

    const stale: string[] = []
    for (const path of records) {
      isEdited = false
      await open(path, 0)
      const tabs = await phone.locator(tabsOf(path)).count()
      await read(path)
      for (let tab = 0; tab < Math.max(1, tabs); tab++) {
        const renewed: Record<string, string[]> = {}
        for (const [event, renew] of Object.entries(events)) {
          isEdited = false
          await open(path, tab)
          isEdited = true
          await renew(phone)
          renewed[event] = await read(path)
        }
        await open(path, tab)
        const now = await read(path)
        for (const [event, lines] of Object.entries(renewed))
          stale.push(...lines.filter((line) => !now.includes(line)).map((line) => `${path} after ${event}: ${line}`))
      }
    }
    expect(records.length).toBeGreaterThan(20)
    expect(stale).toEqual([])
  },
)
