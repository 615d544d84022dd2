import { test } from 'vitest'
import { goThrough, patient } from './driver'
import { matchesFile } from './effects'
import { formPages, pages, pagesWith, queries } from './queries'
import { linesOf, openForms } from './saving'
import { said, wordsOf } from './words'

/** Explanations, web pages, those that need a camera, and those for testers. Filters are seen by the tests of their lists. */
const others =
  /filter|guidance|webview|statement\/statement|scan|cropper|splash|print-debug|pages\/(index|components|skeleton-demo|select-index-list|error|versions)\//
const records = pagesWith(/<detail-page/)
const paths = pages.filter((path) => !others.test(path) && !records.includes(path) && !formPages.includes(path))
/** What lies around the lists. */
const around =
  /tab-pages|feature|setting|search|modal|drawer|picker-pages|success|record|login|register|sku\/detail|chat\/(index|virtual|gallery)|(B2B|official-price)\/index$/

/** Their rows are fixed, and each leads to another page. */
const menus = /tab-pages\/(home|mine)\/index|chat\/setting\/index|setting\/(list|features)|overview|feature\/list/

/**
 * The places and names of controls, without those that all lists have. Of several that look alike, such as the rows of a
 * ranking, one is enough.
 */
function controlsOf(found: HTMLElement[], isMenu: boolean) {
  const looks = found.map(({ className, parentElement }) => `${className} in ${parentElement!.className}`)
  return found.flatMap((control, at) => {
    const isRow = !isMenu && looks.filter((look) => look === looks[at]).length > 3
    const name = (control.ariaLabel || control.innerText).split('\n')[0]!
    if (/^(扫码|筛选)/.test(name) || (isRow && looks.indexOf(looks[at]!) < at)) return []
    const look = control.className || control.tagName.toLowerCase()
    return { at, name: isRow || !name ? look : name.replace(/[\d.]*\d/g, '#') }
  })
}

/** A phone that answers what comes of the controls of a page. */
async function openTaps() {
  const { phone, tapOn, closeOthers, openPages, takeAsked, open, agree } = await openForms({ succeeds: true })
  return async (path: string) => {
    const page = `[data-path="${path}"]`
    const controls = `${page} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"], .data-list .place *):visible`
    const menu = `:is(${page}, [data-path="pages/modal/simple-picker"]).on-top [role=option]:visible`
    const rows = `${page} .data-list .place [role=checkbox]:visible`
    await open(path, queries[path])
    const hasRows = (await phone.locator(rows).count()) > 0
    const done: string[] = []
    let isAsOpened = false
    for (const { at, name } of await phone.locator(controls).evaluateAll(controlsOf, menus.test(path))) {
      if (!isAsOpened) {
        await open(path, queries[path])
        if (hasRows) await tapOn(rows, 0)
      }
      await phone.evaluate(() => takeMessages())
      takeAsked()
      await tapOn(controls, at)
      const entry = await tapOn(menu)
      const outcome = await agree(path)
      const answer = linesOf(outcome)
      const now = await openPages()
      const opened = now.filter(([other]) => other !== path).map(([other, query]) => `${other} ${said(query)}`.trim())
      const leads = opened.length < now.length ? opened : ['closes']
      // Of a change it also counts what was sent.
      const isSent = (words: string) =>
        outcome.changes.some(({ operation }) => operation.endsWith(`/${words.split(' ')[0]}`))
      const steps = [...answer, ...wordsOf(takeAsked()).filter((words) => !leads.length || isSent(words)), ...leads]
      if (outcome.changes.length && !leads.length) {
        // Nothing has really changed, so the page must be able to do it again.
        await tapOn(controls, at)
        await tapOn(menu)
        if (!(await agree(path)).changes.length) steps.push('only once')
      }
      if (steps.length) done.push(`  ${[name, ...(entry ? [entry] : []), ...steps].join(' → ')}`)
      isAsOpened = opened.length > 0 && opened.length < now.length && !answer.length && !entry
      if (isAsOpened) await closeOthers()
    }
    // Amounts and messages differ by the day.
    return (done.length ? [path, ...done] : []).map((line) =>
      line
        .replace(/(?<=\S)\s+/g, ' ')
        .replace(/(?<=messageId=)\w+/, '#')
        .replace(/\d{3,}/g, '#'),
    )
  }
}

/**
 * Taps the controls of all pages that are neither forms nor records, with the first row chosen where rows can be, and takes the
 * last entry of a menu. What that says and stores is written down, and which pages it opens, or what it asks the servers.
 */
export const tapThrough = (name: string, part: 'lists' | 'around', file: string) =>
  test(name, patient, async () => {
    const tapped = paths.filter((path) => around.test(path) === (part === 'around'))
    await matchesFile(file, await goThrough(tapped, openTaps))
  })
