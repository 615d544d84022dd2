import { expect, inject, test } from 'vitest'
import { learnGoodPage } from '../hands'
import { pagesWith, queries } from './queries'
import { changed } from './sweep'
import { openSweep } from './watch'

declare global {
  const refreshPages: () => void
}

/** The pages of records. Nobody in the shop changes those of the market. */
const records = pagesWith(/<detail-page/).filter((path) => !path.includes('check-market'))

/** Changes all texts of an answer. */
function edited(value: unknown): unknown {
  if (typeof value === 'string') return /^\p{Script=Han}/u.test(value) ? `新${value}` : value
  if (Array.isArray(value)) return value.map(edited)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, edited(field)]))
}

test(
  'the open page of a record shows its changes, like one that is opened afterwards',
  { timeout: 20 * inject('patience') },
  async () => {
    const { phone, rest } = await openSweep()
    let isEdited = false
    await changed((data) => (isEdited ? edited(data) : data))(phone)
    const open = (path: string) =>
      phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
        path,
        query: queries[path] ?? {},
      })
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
      await open(path)
      await rest()
      if (path === 'pages/good/detail/detail') await learnGoodPage(phone)
      isEdited = true
      await phone.evaluate(() => refreshPages())
      const renewed = await read(path)
      await open(path)
      const now = await read(path)
      stale.push(...renewed.filter((line) => !now.includes(line)).map((line) => `${path}: ${line}`))
    }
    expect(records.length).toBeGreaterThan(20)
    expect(stale).toEqual([])
  },
)
