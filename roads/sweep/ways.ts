import { readFileSync, readdirSync } from 'node:fs'
import { expect, inject, test } from 'vitest'
import { learnGoodPage } from '../hands'
import { openPhone } from '../phone'
import { pages, queries } from './queries'
import { operationOf, servers, watch } from './watch'

const services = readdirSync('src/services').map((file) => readFileSync(`src/services/${file}`, 'utf8'))
/** The operations that change something. They get no answer, so that each way begins at the same record. */
const changing = services.flatMap((text) =>
  [...text.matchAll(/: (?:changes|removes|edits|creates)\([^]*?'(\/[^']+)'/g)].map(([, operation]) => operation!),
)

/** Taps a control, if a finger can reach it, and answers its name. */
function tap(control: HTMLElement) {
  control.scrollIntoView({ block: 'center', behavior: 'instant' })
  const { x, y, width, height } = control.getBoundingClientRect()
  if (control.contains(document.elementFromPoint(x + width / 2, y + height / 2))) {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, composed: true })
    // So long ago that the shell takes the next tap at once, which it would else ignore as the second of a double tap.
    control.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: -Infinity }))
  }
  return control.ariaLabel || control.innerText
}
/** The places of the controls to tap: of the pictures of an item and of the rows of a list only the first. */
function differing(controls: HTMLElement[]) {
  const looks = controls.map((control) => {
    const name = (control.ariaLabel || control.innerText).replace(/\d+/g, '')
    return control.className + (control.closest('.data-list .place') && name.length > 5 ? '' : name)
  })
  return looks.flatMap((look, at) => (looks.indexOf(look) === at ? at : []))
}

/**
 * Taps the controls in a part of each page that has the tag in its template. Each leads on with an id, of which a record
 * may have several. `least` is how many pages must have opened.
 */
export const leadOn = (name: string, tag: RegExp, part: string, least: number) =>
  test(name, { timeout: 20 * inject('patience') }, async () => {
    const phone = await openPhone('roads/sweep/', { user: 'boss' })
    const { rest, takeFaults } = watch(phone)
    await phone.locator('.page.on-top').waitFor()
    await rest()
    await phone.route(servers, (route) =>
      changing.includes(operationOf(route.request())) ? route.abort() : route.continue(),
    )
    /** Waits until a page has opened and loaded. */
    async function settle() {
      await phone.locator('.shell:not(.busy)').waitFor()
      await rest()
    }
    async function open(path: string) {
      await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), {
        path,
        query: queries[path] ?? {},
      })
      await settle()
    }

    const faults: string[] = []
    let opened = 0
    for (const path of pages.filter((path) => tag.test(readFileSync(`src/${path}.vue`, 'utf8')))) {
      await open(path)
      if (path === 'pages/good/detail/detail') await learnGoodPage(phone)
      const controls = phone.locator(
        `[data-path="${path}"] ${part} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"]):visible`,
      )
      for (const at of await controls.evaluateAll(differing)) {
        const name = await controls.nth(at).evaluate(tap)
        await settle()
        faults.push(...takeFaults().map((fault) => `${path}, ${name}: ${fault}`))
        // A page that was opened is closed again. Anything else may have changed this one.
        const isBack = await phone.evaluate(async (path) => {
          const [first, ...others] = shell.openPages()
          if (first?.route.path !== path || !others.length) return false
          await shell.closePage(others.at(-1)!, others.length)
          return shell.topPage() === first
        }, path)
        if (isBack) await settle()
        else await open(path)
        if (isBack) opened++
      }
    }
    expect(opened).toBeGreaterThan(least)
    expect(faults).toEqual([])
  })
