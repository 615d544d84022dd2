import { expect, inject, test } from 'vitest'
import { formPages, pages, pagesWith, queries } from './queries'
import { linesOf, openForms } from './saving'
import { said, wordsOf } from './ways'

/**
 * Dialogs, explanations, web pages, what differs by the day or by how busy the machine is, and pages that are shown in others or
 * are there for testers. Filters are seen by the tests of their lists.
 */
const others =
  /filter|search|guidance|modal|drawer|webview|picker-pages|success|record|tab-pages|statement|scan|cropper|splash|login|register|print-debug|sku\/detail|chat\/(index|virtual|gallery)|(B2B|official-price)\/index$|pages\/(index|components|skeleton-demo|select-index-list|error|versions)\//
const records = pagesWith(/<detail-page/)
const paths = pages.filter((path) => !others.test(path) && !records.includes(path) && !formPages.includes(path))

/**
 * The places and names of controls, without those that all lists have. Of several that look alike, such as the rows of a
 * ranking, one is enough.
 */
function controlsOf(found: HTMLElement[]) {
  const looks = found.map(({ className, parentElement }) => `${className} in ${parentElement!.className}`)
  return found.flatMap((control, at) => {
    const isRow = looks.filter((look) => look === looks[at]).length > 3
    const name = (control.ariaLabel || control.innerText).split('\n')[0]!
    if (/^(扫码|筛选)/.test(name) || (isRow && looks.indexOf(looks[at]!) < at)) return []
    const look = control.className || control.tagName.toLowerCase()
    return { at, name: isRow || !name ? look : name.replace(/[\d.]*\d/g, '#') }
  })
}

/** What comes of the controls of these pages. */
async function tapAll(paths: string[]) {
  const { phone, tapOn, closeOthers, open, agree } = await openForms()
  let asked = new Set<string>()
  phone.on('request', (request) => {
    const words = wordsOf(request)
    if (words) asked.add(words)
  })
  const lines: string[] = []
  for (const path of paths) {
    const page = `[data-path="${path}"]`
    const controls = `${page} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"], .data-list .place *):visible`
    const menu = `:is(${page}, [data-path="pages/modal/simple-picker"]).on-top [role=option]:visible`
    const rows = `${page} .data-list .place [role=checkbox]:visible`
    await open(path, queries[path])
    await closeOthers() // some pages explain themselves the first time
    const hasRows = (await phone.locator(rows).count()) > 0
    const done: string[] = []
    let isAsOpened = false
    for (const { at, name } of await phone.locator(controls).evaluateAll(controlsOf)) {
      if (!isAsOpened) {
        await open(path, queries[path])
        if (hasRows) await tapOn(rows, 0)
      }
      await phone.evaluate(() => takeMessages())
      asked = new Set()
      await tapOn(controls, at)
      const entry = await tapOn(menu)
      const answer = linesOf(await agree(path))
      const now: [string, object][] = JSON.parse(
        await phone.evaluate(() => JSON.stringify(shell.openPages().map(({ route, query }) => [route.path, query]))),
      )
      const opened = now.filter(([other]) => other !== path).map(([other, query]) => `${other} ${said(query)}`.trim())
      const leads = opened.length < now.length ? opened : ['closes']
      const steps = [...answer, ...(leads.length ? leads : [...asked].toSorted())]
      if (steps.length) done.push(`  ${[name, ...(entry ? [entry] : []), ...steps].join(' → ')}`)
      isAsOpened = opened.length > 0 && opened.length < now.length && !answer.length && !entry
      if (isAsOpened) await closeOthers()
    }
    if (done.length) lines.push(path, ...done)
  }
  // Amounts differ by the day.
  return lines.map((line) => line.replace(/(?<=\S)\s+/g, ' ').replace(/\d{3,}/g, '#'))
}

// Taps the controls of all pages that are neither forms nor records, with the first row chosen where rows can be, and takes
// the last entry of a menu. What that says and stores is written down, and which pages it opens, or what it asks the servers.
test('each control does what it should', { timeout: 20 * inject('patience') }, async () => {
  const half = Math.ceil(paths.length / 2)
  const lines = await Promise.all([tapAll(paths.slice(0, half)), tapAll(paths.slice(half))])
  await expect(`${lines.flat().join('\n')}\n`).toMatchFileSnapshot('effects/taps.txt')
})
