import { test } from 'vitest'
import { openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { queries } from './queries'

/** Pages with the name of a button that opens a menu, and where its entries are. The first page has them itself. */
const menus: [path: string, button?: string, entries?: string][] = [
  ['pages/tab-pages/home/index', undefined, '[aria-label=推荐功能] > *'],
  ['pages/good/list/list', '批量'],
  ['pages/good/detail/detail', '去开单'],
  ['pages/good/detail/detail', '更多操作'],
  ['pages/good/detail/detail', '分享', '.ways button'],
  ['pages/customer/list/list', '更多操作'],
  ['pages/authenticate/list/list', '更多操作'],
  ['pages/curing/list', '更多操作'],
  ['pages/daily-ie/list/list', '更多操作'],
  ['pages/settlement-account/list/list', '更多操作'],
]

/** Taps a control of the page, by its name or its place, and answers its name and the rights that the tap has asked for. */
function tapOn({ path, controls, which }: { path: string; controls: string; which: string | number }) {
  const found = [...document.querySelectorAll<HTMLElement>(`[data-path="${path}"] :is(${controls})`)]
  const nameOf = (control: HTMLElement) => (control.ariaLabel || control.textContent).replace(/\d$/, '').trim()
  const control = typeof which === 'number' ? found[which] : found.find((one) => nameOf(one) === which)
  if (!control) return undefined
  const name = nameOf(control)
  askedRights() // forgets those of the page
  tap(control)
  const rights = askedRights() // before the next page asks for others
  return rights.length ? `${name}: ${rights.join(' ')}` : name
}

test('each entry of a menu asks for its right', patient, async () => {
  const { phone, settle, open } = await openSweep()
  await phone.evaluate(() => turnRight()) // from now on it is known which ones are asked for
  const lines: string[] = []
  for (const [path, button, entries = '[role=option]'] of menus) {
    lines.push(button ? `${path} ${button}` : path)
    for (let at = 0; ; at++) {
      await open(path, queries[path])
      if (button) await phone.evaluate(tapOn, { path, controls: 'button, [role=button]', which: button })
      await settle()
      const entry = await phone.evaluate(tapOn, { path, controls: entries, which: at })
      if (!entry) break
      lines.push(`  ${entry}`)
    }
  }
  await matchesFile('menus', lines)
})
