import { expect, inject, test } from 'vitest'
import { scanLabel } from '../pictures/codes'
import { pagesWith, queries } from './queries'
import { openSweep } from './watch'
import { said, wordsOf } from './ways'

// Searches for a word with each kind of search that a page offers. What it answers to the list below, or what it asks the servers
// itself, stands in the file: a kind that looks for something else changes a line.
test('each kind of search looks for what it says', { timeout: 20 * inject('patience') }, async () => {
  const { phone, settle, tapOn } = await openSweep()
  let asked = new Set<string>()
  phone.on('request', (request) => {
    const words = wordsOf(request)
    if (words) asked.add(words)
  })
  const lines: string[] = []
  for (const path of pagesWith(/<word-search-page\b/)) {
    const page = `[data-path="${path}"]`
    for (let kind = 0, count = 1; kind < count; kind++) {
      const answer = await phone.evaluateHandle(
        async ({ path, query }) => {
          await shell.relaunch('pages/error/index')
          const answer: { value?: object } = {}
          void shell.openForAnswer(path, query).then((value) => (answer.value = value as object))
          return answer
        },
        { path, query: queries[path] ?? {} },
      )
      await settle()
      await tapOn(`${page} .kind`)
      const kinds = '.page.on-top [role=option]:visible'
      count = Math.max(1, await phone.locator(kinds).count())
      const name = await tapOn(kinds, kind)
      asked = new Set()
      const field = phone.locator(`${page} [role=search] input`)
      await field.fill('a')
      await field.press('Enter')
      await settle()
      const { value } = await answer.jsonValue()
      lines.push([path, name, value && said(value), ...[...asked].toSorted()].filter(Boolean).join(', '))
    }
  }
  await expect(`${lines.join('\n')}\n`).toMatchFileSnapshot('effects/word-searches.txt')
})

// The same for the label of an item, which each list finds by its number.
test('each list looks for what was scanned', { timeout: 20 * inject('patience') }, async () => {
  const { phone, settle, tapOn, closeOthers } = await openSweep()
  let asked = new Set<string>()
  phone.on('request', (request) => {
    const words = wordsOf(request)
    if (words) asked.add(words)
  })
  const lines: string[] = []
  for (const path of pagesWith(/^ +:?scan(=.*)?$|<service-list/m)) {
    const place = { path, query: queries[path] }
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), place)
    await settle()
    await closeOthers(path) // some pages explain themselves the first time
    asked = new Set()
    const button = `[data-path="${path}"] :is([aria-label=扫码], button:text("扫码")):visible`
    if (!(await phone.locator(button).count())) continue
    await scanLabel(phone, 'NO.7', () => tapOn(button))
    await phone.locator(`[data-path="${path}"].on-top`).waitFor()
    await settle()
    await phone.locator(`[data-path="${path}"] [aria-busy=true]`).first().waitFor({ state: 'detached' }) // figures are asked for after the rows
    lines.push([path, ...[...asked].toSorted()].join(', '))
  }
  await expect(`${lines.join('\n')}\n`).toMatchFileSnapshot('effects/scans.txt')
})
