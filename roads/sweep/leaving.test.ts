import { expect, inject, test } from 'vitest'
import { routes } from '../../src/pages'
import { pagesWith, queries } from './queries'
import { openSweep } from './watch'

/** What keeps a page from being left. */
const guards = /on-back-press|onBackPress|back-confirm|(?<!word-search-page[^>]*)leave-text|:leave\b/
const guarded = pagesWith(guards)
/** The gestures of these belong to pictures and web pages. */
const others = /^pages\/(chat|cropper|login|nvue-login|scan|webview)/
const pages = routes
  .filter(({ path, swipeBack, transparent }) => guarded.includes(path) || (swipeBack === false && !transparent))
  .map(({ path }) => path)
  .filter((path) => !others.test(path))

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

// Enters something on each page that doesn't let the user go at once, and leaves it by the arrow, the back key and a swipe.
// What happens then stands in the file: a page that no longer asks, or that one of the ways passes, changes a line.
test('what was entered is not lost on the way back', { timeout: 20 * inject('patience') }, async () => {
  const { phone, settle } = await openSweep()
  const question = phone.locator('.page.on-top [role=alertdialog]:visible')
  const ways = {
    arrow: (path: string) =>
      phone
        .locator(`[data-path="${path}"] [aria-label="返回"]:visible`)
        .evaluateAll(([arrow]: HTMLElement[]) => arrow && tap(arrow)),
    'back key': () => phone.evaluate(() => history.back()),
    swipe: () => phone.evaluate(swipeBack),
  }

  const lines: string[] = []
  for (const path of pages) {
    const page = phone.locator(`[data-path="${path}"]`)
    async function open() {
      await phone.evaluate(
        async ({ path, query }) => {
          await shell.relaunch('pages/error/index')
          await shell.openPage(path, query)
        },
        { path, query: (!added.includes(path) && queries[path]) || {} },
      )
      await settle()
      // An explanation, or the offer to go on with a draft.
      await phone.evaluate(async (path) => void (shell.topPage()!.route.path !== path && (await shell.goBack())), path)
      await settle()
      const field = page.locator(':is(input:not([type]), input[type=text], textarea):enabled:visible').first()
      if (await field.count()) await field.fill('1')
      await page
        .locator('.data-list .place [role=checkbox]:visible')
        .evaluateAll(([row]: HTMLElement[]) => row && tap(row))
      await settle()
    }
    const outcome = async () => ((await page.count()) ? 'stays' : 'closes')
    const results: string[] = []
    for (const [name, leave] of Object.entries(ways)) {
      await open()
      await leave(path)
      await settle()
      const asked =
        (await question.count()) && (await question.locator('.confirm-body').innerText()).replace(/\s+/g, ' ')
      if (asked) {
        await phone.evaluate(() => history.back()) // closes the question without an answer
        await settle()
      }
      results.push(`${name}: ${asked ? `asks ${asked}, ` : ''}${await outcome()}`)
    }
    if (!results.every((result) => result.endsWith(': closes'))) lines.push([path, ...results].join('\n  '))
  }
  await expect(`${lines.join('\n')}\n`).toMatchFileSnapshot('effects/leaving.txt')
})
