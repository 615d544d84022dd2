import { readFileSync, readdirSync } from 'node:fs'
import { expect, inject, test } from 'vitest'
import { learnGoodPage } from '../hands'
import { openPhone } from '../phone'
import { pages, queries } from './queries'
import { operationOf, servers, watch } from './watch'

/** The pages of records. Each row and button on them leads on with an id, of which a record may have several. */
const records = pages.filter((path) => readFileSync(`src/${path}.vue`, 'utf8').includes('<detail-page'))

const services = readdirSync('src/services').map((file) => readFileSync(`src/services/${file}`, 'utf8'))
/** The operations that change something. They get no answer, so that each way begins at the same record. */
const changing = services.flatMap((text) =>
  [...text.matchAll(/: (?:changes|removes|edits|creates)\([^]*?'(\/[^']+)'/g)].map(([, operation]) => operation!),
)

test('whatever the page of a record leads to is there', { timeout: 20 * inject('patience') }, async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const { rest, takeFaults } = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await rest()
  await phone.route(servers, (route) =>
    changing.includes(operationOf(route.request())) ? route.abort() : route.continue(),
  )
  /** Waits until a page has opened and loaded, and takes taps again: just after one the shell ignores a second. */
  async function settle() {
    const ready = phone.locator('.shell:not(.busy)')
    await ready.waitFor()
    await rest()
    await ready.waitFor()
  }
  async function open(path: string) {
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), {
      path,
      query: queries[path] ?? {},
    })
    await settle()
  }
  /** Taps a control, if a finger can reach it, and answers its name. */
  const tap = (control: HTMLElement) => {
    control.scrollIntoView({ block: 'center', behavior: 'instant' })
    const { x, y, width, height } = control.getBoundingClientRect()
    if (control.contains(document.elementFromPoint(x + width / 2, y + height / 2))) control.click()
    return control.ariaLabel || control.innerText
  }

  const faults: string[] = []
  let opened = 0
  for (const path of records) {
    await open(path)
    if (path === 'pages/good/detail/detail') await learnGoodPage(phone)
    const controls = phone.locator(
      `[data-path="${path}"] :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"]):visible`,
    )
    for (let at = 0; at < (await controls.count()); at++) {
      const name = await controls.nth(at).evaluate(tap)
      await settle()
      faults.push(...takeFaults().map((fault) => `${path}, ${name}: ${fault}`))
      if (!(await phone.locator(`.on-top[data-path="${path}"]`).count())) opened++
      await open(path)
    }
  }
  expect(opened).toBeGreaterThan(60)
  expect(faults).toEqual([])
})
