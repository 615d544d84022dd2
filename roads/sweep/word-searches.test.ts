import { test } from 'vitest'
import { scanLabel } from '../pictures/codes'
import { openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { pagesWith, queries } from './queries'
import { said, wordsOf } from './words'

// Searches for a word with each kind of search that a page offers. What it answers to the list below, or what it asks the servers
// itself, stands in the file: a kind that looks for something else changes a line.
test('each kind of search looks for what it says', patient, async () => {
  const { phone, settle, openForAnswer, tapOn, takeAsked } = await openSweep()
  const lines: string[] = []
  for (const path of pagesWith(/<word-search-page\b/)) {
    const page = `[data-path="${path}"]`
    for (let kind = 0, count = 1; kind < count; kind++) {
      const answer = await openForAnswer(path, queries[path])
      await tapOn(`${page} .kind`)
      const kinds = '.page.on-top [role=option]:visible'
      count = Math.max(1, await phone.locator(kinds).count())
      const name = await tapOn(kinds, kind)
      takeAsked()
      const field = phone.locator(`${page} [role=search] input`)
      await field.fill('a')
      await field.press('Enter')
      await settle()
      const value = await answer()
      lines.push([path, name, value && said(value), ...wordsOf(takeAsked())].filter(Boolean).join(', '))
    }
  }
  await matchesFile('word-searches', lines)
})

// The same for the label of an item, which each list finds by its number.
test('each list looks for what was scanned', patient, async () => {
  const { phone, settle, open, tapOn, takeAsked } = await openSweep()
  const lines: string[] = []
  for (const path of pagesWith(/^ +:?scan(=.*)?$|<service-list/m)) {
    await open(path, queries[path])
    takeAsked()
    const button = `[data-path="${path}"] :is([aria-label=扫码], button:text("扫码")):visible`
    if (!(await phone.locator(button).count())) continue
    await scanLabel(phone, 'NO.7', () => tapOn(button))
    await phone.locator(`[data-path="${path}"].on-top`).waitFor()
    await settle()
    await phone.locator(`[data-path="${path}"] [aria-busy=true]`).first().waitFor({ state: 'detached' }) // figures are asked for after the rows
    lines.push([path, ...wordsOf(takeAsked())].join(', '))
  }
  await matchesFile('scans', lines)
})
