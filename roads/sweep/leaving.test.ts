import { test } from 'vitest'
import { routes } from '../../src/pages'
import { addPhoto } from '../hands'
import { goThrough, patient } from './driver'
import { matchesFile } from './effects'
import { formPages, pagesWith, queries } from './queries'
import { choices, goodsChoice, openForms } from './saving'

/** What keeps a page from being left, beside the frame of all forms. */
const guards = /on-back-press|onBackPress|back-confirm|(?<!word-search-page[^>]*)leave-text|:leave\b/
const guarded = pagesWith(guards)
/** The gestures of these belong to pictures and web pages. */
const others = /^pages\/(chat|cropper|login|nvue-login|scan|webview)/
const special = routes
  .filter(({ path, swipeBack, transparent }) => guarded.includes(path) || (swipeBack === false && !transparent))
  .map(({ path }) => path)
  .filter((path) => !others.test(path))
const forms = [...formPages, ...pagesWith(/<(application|text)-page\b/)]
const pages = routes.map(({ path }) => path).filter((path) => special.includes(path) || forms.includes(path))

/** These only ask about a new record, so they are opened without one. */
const added = ['pages/good/edit/edit', 'pages/shifting-parking/edit/edit']

/** Moves a finger over the page. A real one would keep the browser from resting for seconds. */
function swipeBack() {
  const target = document.elementFromPoint(2, 400)!
  for (const [type, clientX] of [
    ['touchstart', 2],
    ['touchmove', 340],
    ['touchend', 340],
  ] as const) {
    const finger = new Touch({ identifier: 1, target, clientX, clientY: 400 })
    const touches = type === 'touchend' ? [] : [finger]
    target.dispatchEvent(new TouchEvent(type, { touches, changedTouches: [finger], bubbles: true, cancelable: true }))
  }
}

/** A phone whose pages are left by the arrow, the back key and a swipe. */
async function openLeaving() {
  const { phone, settle, closeOthers, fill, chooseGoods, ...sweep } = await openForms()
  const question = phone.locator('.page.on-top [role=alertdialog]:visible')
  const ways = {
    arrow: (path: string) =>
      phone
        .locator(`[data-path="${path}"] [aria-label="返回"]:visible`)
        .evaluateAll(([arrow]: HTMLElement[]) => arrow && tap(arrow)),
    'back key': () => phone.evaluate(() => history.back()),
    swipe: () => phone.evaluate(swipeBack),
  }
  async function open(path: string, query: object) {
    await sweep.open(path, query, 'pages/error/index')
    await closeOthers(path) // the offer to go on with a draft
  }
  /** Opens a page, enters something and leaves it. Answers what happens in each way. */
  async function leave(path: string, query: object, enterSomething: () => Promise<unknown>) {
    const page = phone.locator(`[data-path="${path}"]`)
    const results: string[] = []
    for (const [name, leave] of Object.entries(ways)) {
      if (!results.at(-1)?.endsWith('stays')) {
        await open(path, query)
        await enterSomething()
        await closeOthers(path)
      }
      await leave(path)
      await settle()
      const asked =
        (await question.count()) && (await question.locator('.confirm-body').innerText()).replace(/\s+/g, ' ')
      if (asked) {
        await phone.evaluate(() => history.back()) // closes the question without an answer
        await question.waitFor({ state: 'hidden' })
        await settle()
      }
      results.push(`${name}: ${asked ? `asks ${asked}, ` : ''}${(await page.count()) ? 'stays' : 'closes'}`)
    }
    return results
  }
  return { phone, open, leave, fill, chooseGoods }
}

// Enters something on each page that doesn't let the user go at once, and leaves it by the arrow, the back key and a swipe.
// What happens then stands in the file: a page that no longer asks, or that one of the ways passes, changes a line.
test('what was entered is not lost on the way back', patient, async () => {
  const { phone, leave } = await openLeaving()
  const lines: string[] = []
  for (const path of pages) {
    const page = phone.locator(`[data-path="${path}"]`)
    const results = await leave(path, (!added.includes(path) && queries[path]) || {}, async () => {
      const field = page.locator(':is(input:not([type]), input[type=text], textarea):enabled:visible').first()
      if (await field.count()) await field.fill('1')
      await page
        .locator('.data-list .place [role=checkbox]:visible')
        .evaluateAll(([row]: HTMLElement[]) => row && tap(row))
    })
    if (!results.every((result) => result.endsWith(': closes'))) lines.push([path, ...results].join('\n  '))
  }
  await matchesFile('leaving', lines)
})

// The same for a new record in which only one thing was entered, in the forms with rules of their own. Whichever it was, it
// must not get lost: what can be entered stands behind the outcome.
test('a single entry is not lost on the way back', patient, async () => {
  const outcomes = new Map<string, string[]>()
  const forms = special.filter((path) => formPages.includes(path))
  await goThrough(forms, async () => {
    const { phone, open, leave, fill, chooseGoods } = await openLeaving()
    return async (path) => {
      await open(path, {})
      const page = `[data-path="${path}"]`
      const rows = await phone
        .locator(`${page} [role=group][aria-label]:has(:is(input, textarea, ${choices}):enabled):visible`)
        .evaluateAll((found) => found.map(({ ariaLabel }) => ariaLabel!))
      const photos = await phone.locator(`${page} [aria-label^="添加图片"]:visible`).count()
      const entries: Record<string, () => Promise<unknown>> = {
        ...Object.fromEntries(rows.map((row) => [row, () => fill(path, `[aria-label="${row}"]`)])),
        ...Object.fromEntries(
          Array.from({ length: photos }, (_, at) => [`图片${at + 1}`, () => addPhoto(phone, path, at)]),
        ),
        ...((await phone.locator(`${page} ${goodsChoice}`).count()) && { 商品: () => chooseGoods(path) }),
      }
      for (const [name, enter] of Object.entries(entries)) {
        const outcome = [path, ...(await leave(path, {}, enter))].join('\n  ')
        outcomes.set(outcome, [...(outcomes.get(outcome) ?? []), name])
      }
      return []
    }
  })
  const lines = [...outcomes].map(([outcome, names]) => `${outcome}\n  ${names.toSorted().join(' ')}`)
  await matchesFile('leaving-single', lines.toSorted())
})
