import { expect, test } from 'vitest'
import { type Question, goThrough, openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { type Opener, openers } from './openers'
import { pagesWith, queries } from './queries'
import { servers } from './watch'
import { conditionsOf, nameOf } from './words'

const paths = pagesWith(/filter|finder|chip-strip/i).filter((path) => !/filter|search/.test(path))

/** The controls of a list. */
function listAt(path: string) {
  const page = `[data-path="${path}"]`
  return {
    page,
    all: `${page} button:visible:text-matches("^\\\\s*筛选")`,
    chips: `${page} :is(.quick-filter-bar .chips button, .filters [aria-label], .chip-strip :nth-child(-n + 3), .cell[aria-expanded]):is(button):visible`,
    tabs: `${page} [role=tab]:visible`,
    search: `${page} [role=search]:visible`,
  }
}
type List = ReturnType<typeof listAt>

/** The conditions that each operation was asked by last. */
const conditionsIn = (questions: Question[]) => new Map(questions.map((one) => [nameOf(one), conditionsOf(one)]))

/** A phone that chooses in a list whatever can be chosen there. `faults` gets what goes wrong. */
async function openChoosing(faults: string[]) {
  const { phone, settle, open, topPath, tapOn, takeAsked, takeFaults } = await openSweep()
  /** What a list has asked since the last call. The chat asks when it likes. */
  async function takeQuestions({ page }: List) {
    await phone.locator(`${page} [aria-busy=true]`).first().waitFor({ state: 'detached' }) // figures are asked for after the rows
    return takeAsked().filter(({ url }) => !url.includes('/IM/'))
  }
  /** What the list's operations were asked by until now. */
  let before = new Map<string, Map<string, string>>()
  /** The conditions that another page has opened the list with; empty if it was opened without. */
  let given = new Set<string>()
  /** Which conditions have changed, with the operations that ask by them. Of a list with `given` ones only these count. */
  function changesTo(now: typeof before) {
    const changes = new Map<string, string[]>()
    for (const [operation, old] of before) {
      const conditions = now.get(operation) ?? old
      const counts = ([name]: [string, string]) => !given.size || given.has(name)
      const changed = [...conditions].filter(([name, text]) => old.get(name) !== text)
      const gone = [...old].filter(([name]) => !conditions.has(name))
      const text = [
        ...changed.filter(counts).map((one) => one.join('=')),
        ...gone.filter(counts).map(([name]) => `-${name}`),
      ].join(' ')
      if (text) changes.set(text, [...(changes.get(text) ?? []), operation])
      before.set(operation, conditions)
    }
    return [...changes].map(([text, operations]) => `${operations.toSorted().join(' ')}: ${text}`).toSorted()
  }
  /** Takes the first entry of the drawer or page that has opened over a page, and confirms it. */
  async function pick(page: string) {
    const place = `:is(${page} .vnx-drawer.open, .page.on-top:not(${page}))`
    const row = `${place} :is(.pane, .panes, .rows, .data-list, .levels, [role=listbox]) :is(button, [role=button], [role=checkbox], [role=option], .multiple-check):visible`
    const done = `${place} .primary:enabled:visible`
    await tapOn(row, 0)
    // Who can be picked may work in a department.
    for (let level = 0; level < 3 && !(await phone.locator(done).count()); level++) {
      await tapOn(`${place} [aria-label$="的下一级"]:visible`, 0)
      await tapOn(row, 0)
    }
    await tapOn(done)
  }
  /** Takes another day than today, if a page for that has opened. */
  async function takeDay() {
    const picker = '[data-path="pages/modal/date-picker"].on-top'
    await phone.locator(`${picker} .wheel`).evaluateAll(([years]) => years?.scrollTo(0, 0))
    await tapOn(`${picker} .main:visible`)
  }
  /** Takes an option of a drawer, of the last group if there are any: the first one may be what a page begins with. */
  async function choose(drawer: string) {
    await tapOn(`${drawer} [role=tab]:visible`)
    const chosen = '[aria-pressed=true], [aria-selected=true], [aria-checked=true]'
    const options = `${drawer} :is(.tab-item, [role=option], button):not(${chosen}, [role=tab], [role=switch], .days *, footer *):visible`
    if ((await tapOn(options, 1)) === undefined) await tapOn(options, 0)
    await tapOn(`${drawer} .days button:visible`)
    await takeDay()
    await tapOn(`${drawer} footer button:visible`)
  }
  /** Enters something in each section of a filter page that isn't `filled` yet: tabs may have sections of their own. */
  async function fill(page: string, filled: Set<string>) {
    const sections = phone.locator(`${page} .filter-section:visible`)
    for (const [at, text] of (await sections.allInnerTexts()).entries()) {
      const label = text.split('\n')[0]!
      if (filled.has(label)) continue
      filled.add(label)
      const section = sections.nth(at)
      await section.evaluate(async (section) => {
        for (const field of section.querySelectorAll('input')) await enter(field, '7')
        const option = section.querySelector<HTMLElement>('.tab-item[aria-pressed=false]')
        if (option) tap(option)
      })
      await settle()
      const picked = section.locator('.names')
      for (let tries = 0; tries < 3 && (await section.and(phone.locator('.filter-line')).count()); tries++) {
        if (await picked.innerText()) break
        await section.locator('.filter-item-header').evaluate((header: HTMLElement) => tap(header))
        await settle()
        await pick(page)
      }
    }
  }

  /** What is written down about the page. */
  let lines: string[] = []
  /** Writes down what a step has changed. */
  async function note(list: List, step = '', now?: typeof before) {
    const changes = changesTo(now ?? conditionsIn(await takeQuestions(list)))
    const texts = changes.map((change) => change.replace(/(\d{8},)+\d{8}/, '#'))
    lines.push(...texts.map((text) => `  ${step.replace(/\d+/g, '#')} → ${text}`))
  }
  async function useChips(list: List) {
    const { page, chips } = list
    for (let at = 0; at < (await phone.locator(chips).count()); at++) {
      const chip = await tapOn(chips, at)
      await takeDay()
      const drawer = `${page} .vnx-drawer.open`
      if (await phone.locator(drawer).count()) await choose(drawer)
      else if (!(await phone.locator(`${page}.on-top`).count())) await pick(page)
      await note(list, chip)
    }
  }
  /** Searches for something in the box over a list, or on the page that it opens. */
  async function search(list: List) {
    await phone.locator('.shell:not(.busy)').waitFor() // no tap arrives for a while after rows were replaced
    if ((await tapOn(list.search)) === undefined) return
    const field = phone.locator('.page.on-top [role=search] input:visible').last()
    await field.fill('7')
    await field.press('Enter')
    await settle()
    await note(list, '搜索')
  }
  /** Uses a list that another page opens. `alone`: what it asks by otherwise. */
  async function useOpened(list: List, [opener, ...taps]: Opener, alone: typeof before) {
    await open(opener, queries[opener])
    for (const control of taps) {
      takeAsked()
      await tapOn(`.page.on-top ${control}:visible`, 0)
    }
    const { page, all, tabs } = list
    if (!(await phone.locator(`${page}.on-top`).count())) return void faults.push(`${opener} doesn't open ${page}`)
    ;[before, given] = [new Map(alone), new Set()]
    await note(list, `from ${opener}`)
    const names = [...before].flatMap(([operation, conditions]) => {
      const others = alone.get(operation)!
      return [...conditions.keys(), ...others.keys()].filter((name) => conditions.get(name) !== others.get(name))
    })
    given = new Set(names)
    async function filter(step: '筛选' | '重置') {
      if ((await tapOn(all)) === undefined) return
      const buttons = `.page.on-top:not(${page}) .vnx-bottom-inset`
      if (step === '重置') await tapOn(`${buttons} :text-is("重置"):visible`)
      await tapOn(`${buttons} .primary:visible`)
      await note(list, step)
    }
    await filter('筛选')
    await useChips(list)
    for (let at = 0; at < (await phone.locator(tabs).count()); at++) await note(list, await tapOn(tabs, at))
    await search(list)
    await filter('重置')
  }

  return async (path: string) => {
    const list = listAt(path)
    const { page, all, chips, tabs } = list
    await open(path, queries[path])
    if (!(await phone.locator(`${all}, ${chips}, ${list.search}`).count())) return []
    const first = await takeQuestions(list)
    ;[before, given, lines] = [conditionsIn(first), new Set(), [path]]
    const alone = new Map(before)
    await useChips(list)
    const filled = new Set<string>()
    async function filter(step = '') {
      if ((await tapOn(all)) === undefined) return
      const filterPage = `[data-path="${await topPath()}"]`
      await fill(filterPage, filled)
      await tapOn(`${filterPage} .vnx-bottom-inset .primary:visible`)
      await note(list, `${step} 筛选`.trim())
    }
    const boxes = `${page} .chosen-bar [role=checkbox]:visible`
    // The list goes on finding what it found at first, or there would be nothing to choose.
    if (await phone.locator(boxes).count())
      await phone.route(servers, (route) =>
        route.continue({ postData: first.findLast(({ url }) => url === route.request().url())?.body ?? undefined }),
      )
    await filter()
    await search(list)
    // "全选" can stand for all that the list finds, which the server has to find again by the same conditions.
    await tapOn(boxes)
    if ((await tapOn(`${page} .vnx-drawer.open button:has(small):enabled:visible`)) !== undefined) {
      const now = conditionsIn(await takeQuestions(list))
      const asked = [...now.keys()]
      const conditions = before.get(asked.find((operation) => before.has(operation))!)!
      for (const operation of asked) if (!before.has(operation)) before.set(operation, conditions)
      lines.push(`  全选 → ${asked.toSorted().join(' ')}`)
      await note(list, '全选', now)
    }
    await phone.unroute(servers)
    for (let at = 0; at < (await phone.locator(tabs).count()); at++) {
      const tab = await tapOn(tabs, at)
      await note(list, tab)
      await filter(tab)
    }
    if (lines.length === 1) lines.pop()
    for (const opener of openers[path] ?? []) await useOpened(list, opener, alone)
    faults.push(...takeFaults().map((fault) => `${path}: ${fault}`))
    return lines
  }
}

// Chooses something in each chip and sort order over a list, in each section of its filter page, and each tab, and searches.
// What the server is asked by then is written down: one that sends another value, or that gets lost with another one, changes a
// line. Then the list is used as other pages open it ("from"): below that stands only what becomes of their conditions, which
// must stay until the user changes them.
test('lists ask by what was chosen', patient, async () => {
  const faults: string[] = []
  const lines = await goThrough(paths, () => openChoosing(faults))
  expect.soft(faults).toEqual([])
  await matchesFile('filters', lines)
})
