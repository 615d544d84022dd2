import { expect, test } from 'vitest'
import { routes } from '../../src/pages'
import { goThrough, openSweep, patient } from './driver'
import { pagesWith, queries } from './queries'
import { tryChanges } from './try-changes'

/** Pages with drawers; those of dialogs are made anew each time. */
const dialogs = routes.filter(({ transparent }) => transparent).map(({ path }) => path)
const paths = pagesWith(/<([\w-]*([dD]rawer|[cC]onfirm|-dialog)|summary-list|service-list)\b/).filter(
  (path) => !dialogs.includes(path) && path !== 'pages/index/index',
)

/** The places of controls that look alike, such as the same button of several rows: of each kind the last two. */
function pairsOf(controls: HTMLElement[]) {
  const names = controls.map(({ ariaLabel, innerText }) => (ariaLabel || innerText).replace(/\d+/g, ''))
  const kinds = new Map<string, number[]>()
  for (const [at, control] of controls.entries()) {
    const name = names.indexOf(names[at]!) < names.lastIndexOf(names[at]!) && names[at]
    const kind = `${name} ${control.className} in ${control.parentElement!.className}`
    kinds.set(kind, [...(kinds.get(kind) ?? []), at])
  }
  return [...kinds.values()].filter(({ length }) => length > 1).map((places) => places.slice(-2) as [number, number])
}

// Opens a drawer from one row after the other, and from the other alone. A drawer that stays on its page must not show the row that
// it was opened from before.
test('each drawer shows the row that it is opened from', patient, async () => {
  let compared = 0
  const faults = await goThrough(paths, async () => {
    const { phone, settle, open, tapOn, closeOthers } = await openSweep()
    await tryChanges(phone)
    return async (path) => {
      const faults: string[] = []
      const page = `[data-path="${path}"]`
      const controls = `${page} :is(button, a, [role=button], [role=link]):not(:disabled, [aria-label="返回"], [role=dialog] *):visible`
      const drawer = phone.locator(`${page} :is([role=dialog], [role=alertdialog]):visible`)
      /** The texts of the open drawer, also those in its fields. */
      const shown = () =>
        drawer.evaluateAll((found: HTMLElement[]) =>
          found
            .flatMap((one) => [one.innerText, ...[...one.querySelectorAll('input')].map(({ value }) => value)])
            .join(' '),
        )
      await open(path, queries[path])
      for (const [first, second] of await phone.locator(controls).evaluateAll(pairsOf)) {
        const name = await tapOn(controls, second)
        const alone = await shown()
        if (alone) {
          await open(path, queries[path])
          await tapOn(controls, first)
          if (await shown()) {
            await phone.evaluate(() => history.back())
            await settle()
            await drawer.last().waitFor({ state: 'hidden' })
          } else await closeOthers()
          await tapOn(controls, second)
          const after = await shown()
          compared++
          if (after !== alone) faults.push(`${path}, ${name}: ${after} in place of ${alone}`)
        }
        await open(path, queries[path])
      }
      return faults
    }
  })
  expect(faults).toEqual([])
  expect(compared).toBeGreaterThan(10)
})
