import { expect, test } from 'vitest'
import type { LabelPrinterWeb as Printer } from '@/device/label-printer.web'
import type { Page } from '@/shell'
import { goThrough, openSweep, patient } from './driver'
import { pages, queries } from './queries'
import { samplesFor } from './records'
import { tryChanges } from './try-changes'
import { changes, loadingMarks } from './watch'

declare global {
  const tapAllTwice: (places: Place[]) => Promise<string[]>
  const LabelPrinterWeb: typeof Printer
}

interface Place {
  path: string
  query: object
}

/**
 * Pages that only show something or lead on, such as menus, figures and searches; pages for values, web pages, those that need a
 * camera, and those for testers.
 */
const others =
  /filter|tab-pages\/(home|mine|statement)\/index|feature\/list|orgnization\/list|list\/employee|sku\/|success|search|official-price|check-market|\/select\/|picker-pages\/(?!collection)|guidance|webview|scan\/|cropper|splash|print-debug|nvue-login|virtual|pages\/(index|components|skeleton-demo|select-index-list|error|versions)\//
const samples = samplesFor('boss')
/** Each page, with the records that have other buttons in their state. */
const places = pages
  .filter((path) => !others.test(path))
  .map((path): Place[] => [
    { path, query: queries[path] ?? {} },
    ...samples.filter((sample) => sample.path === path).map(({ id }) => ({ path, query: { ...queries[path], id } })),
  ])

/**
 * Runs in the page. From now on servers and devices answer only after the user has lost his patience and has tapped once more on
 * the control that he still sees.
 */
function loseTime({ changes, loadingMarks }: { changes: string[]; loadingMarks: string }) {
  let path = ''
  /** What the servers were told to change, and what devices did. */
  let sent: string[] = []
  let tapped: { control: HTMLElement; name: string; left: number } | undefined

  const find = (controls: string) =>
    [...document.querySelectorAll<HTMLElement>(controls)].filter((one) =>
      one.checkVisibility({ visibilityProperty: true }),
    )
  const nameOf = (control: HTMLElement) => (control.ariaLabel || control.innerText).split('\n')[0]!
  /** Whether a finger would reach the control. */
  function isReached(control: HTMLElement) {
    const { x, y, width, height } = control.getBoundingClientRect()
    const hit = document.elementsFromPoint(x + width / 2, y + height / 2).find((one) => !one.matches('.shell'))
    return control.contains(hit ?? null) && !control.matches(':disabled, .page:not(.on-top) *')
  }
  const isField = (control: HTMLElement) => control.matches('input, textarea')
  const hit = (control: HTMLElement) =>
    isField(control)
      ? control.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }))
      : tap(control)
  async function hitAgain() {
    await settled()
    if (!tapped?.left || nameOf(tapped.control) !== tapped.name) return
    tapped.left--
    if (isReached(tapped.control)) hit(tapped.control)
  }

  /** The requests of the page itself: nobody waits for those of the pages that it opens. */
  let asking = 0
  const { fetch, setTimeout, clearTimeout } = window
  const pauses = new Set<number>()
  Object.assign(window, {
    async fetch(url: string, call?: RequestInit) {
      const { pathname } = new URL(url, location.href)
      const isSent = changes.includes(pathname) || /\/(Send|SendMsg|Recall)$/.test(pathname)
      if (isSent) sent.push(pathname)
      if (!isSent && (pathname.includes('/IM/') || shell.topPage()?.route.path !== path)) return fetch(url, call)
      asking++
      try {
        // Who taps once more while a label prints wants another one.
        if (!pathname.startsWith('/sandbox/')) await hitAgain()
        const answer = await fetch(url, call)
        await answer.clone().arrayBuffer()
        return answer
      } finally {
        setTimeout(() => asking--) // the app has read the answer
      }
    },
    /** Short pauses end at once. */
    setTimeout(run: () => void, ms = 0) {
      if (!ms || ms > 1000) return setTimeout(run, ms)
      const pause = setTimeout(() => {
        pauses.delete(pause)
        run()
      })
      pauses.add(pause)
      return pause
    },
    clearTimeout(pause: number) {
      pauses.delete(pause)
      clearTimeout(pause)
    },
    open() {
      sent.push('opens a web page')
      return {}
    },
  })
  const { printData } = LabelPrinterWeb.prototype
  LabelPrinterWeb.prototype.printData = function (print) {
    sent.push('prints')
    return printData.call(this, print)
  }
  HTMLAnchorElement.prototype.click = () => void sent.push('saves a file')
  const { click } = HTMLElement.prototype
  HTMLInputElement.prototype.click = function () {
    if (this.type !== 'file') return click.call(this)
    sent.push('opens the album')
    void hitAgain().then(() => this.dispatchEvent(new Event('cancel')))
  }
  Object.assign(navigator, {
    canShare: () => true,
    share() {
      sent.push('shares')
      return hitAgain()
    },
  })
  Object.defineProperty(navigator, 'userActivation', { value: { isActive: true } }) // taps by code don't count there

  /** The page's script is still loading. */
  const isEmpty = ({ view, failure }: Page) => !view && !failure
  async function rest() {
    for (let calm = 0, tries = 0; calm < 2; calm++) {
      if (tries++ > 5000) throw new Error(`${path} never comes to rest`)
      await settled()
      await new Promise((done) => requestIdleCallback(done, { timeout: 100 }))
      const isWaiting = asking || pauses.size || shell.openPages().some(isEmpty)
      if (!isWaiting && !document.querySelector(`[data-path="${path}"] :is(${loadingMarks}, [aria-label="发送中"])`))
        continue
      calm = -1
      await new Promise((done) => setTimeout(done, 5))
    }
  }
  async function press(control: HTMLElement, isTwice: boolean) {
    if (isField(control)) await enter(control as HTMLInputElement, control.inputMode === 'tel' ? '13800138000' : '2')
    if (isTwice) tapped = { control, name: nameOf(control), left: 3 }
    hit(control)
    if (isTwice) hit(control)
    await rest()
    tapped = undefined
  }

  /** Closes what lies over the page. */
  async function uncover() {
    const [no] = find('.system-modal button')
    if (no) tap(no)
    const [, ...over] = shell.openPages()
    if (over.length) await shell.closePage(over.at(-1)!, over.length)
    if (no || over.length) await rest()
  }
  async function open(place: Place) {
    ;({ path } = place)
    await shell.relaunch(path as never, place.query as never)
    await rest()
    await uncover()
    const [row] = find(`[data-path="${path}"] .data-list .place [role=checkbox]`)
    if (row) await press(row, false)
    for (const field of find(`[data-path="${path}"] .editor :is(input, textarea):enabled`) as HTMLInputElement[])
      if (field.value) await enter(field, field.value.slice(0, -1) + (field.value.endsWith('1') ? '2' : '1'))
  }

  interface Step {
    /** How the control looks. */
    look: string
    /** What is chosen from its menu. */
    entry?: string
  }
  let done = new Set<string>()
  /** Of the rows of a list one is enough. */
  function lookOf(control: HTMLElement) {
    const name = nameOf(control).replace(/\d+/g, '')
    const isRow =
      control.parentElement!.childElementCount > 8 ||
      (name.length > 5 && control.closest('.data-list .place, article, li'))
    return `${isRow ? '' : name} ${control.className} in ${control.parentElement!.className}`
  }
  /** These only choose a value, search or go back. */
  const choices =
    '.picker-layout, .chip, .vnx-search-input *, [role=option], [role=radio], [role=checkbox], [aria-label="返回"]'
  /** The last ones first: what a tab shows stands below it, and is tapped before the next tab. */
  const findControls = () =>
    find(
      `[data-path="${path}"] :is(button, [role=button], :is(input, textarea):not(.editor *)):not(:disabled, ${choices})`,
    ).toReversed()
  const menu = '.on-top [role=listbox]:not([aria-multiselectable=true]) [role=option]'

  /**
   * Takes a step, with the next entry if a menu opens, and agrees to what is asked. Answers what that sends, and which pages it
   * opens.
   */
  async function take(step: Step, isTwice: boolean) {
    sent = []
    const control = findControls().find((one) => lookOf(one) === step.look && isReached(one))
    if (control) await press(control, isTwice)
    const isNext = (name: string) => (step.entry ? name === step.entry : !done.has(`${step.look} ${name}`))
    const entry = find(menu).find((one) => isNext(nameOf(one)))
    if (entry) {
      step.entry = nameOf(entry)
      await press(entry, isTwice)
    }
    for (let left = 3; left; left--) {
      const [yes] = find('[data-path="pages/modal/confirm"].on-top .main')
      if (yes) await press(yes, isTwice)
    }
    const opened = shell.openPages().map(({ route }) => route.path)
    return [...sent, ...opened.filter((other) => other !== path)]
  }

  async function tapAllTwice(places: Place[]) {
    done = new Set()
    const faults: string[] = []
    for (const place of places) {
      await open(place)
      /** Those since the page was opened. */
      let steps: Step[] = []
      const seen = new Set<string>()
      for (;;) {
        const left = findControls().filter((one) => !done.has(lookOf(one)))
        for (const one of left) seen.add(lookOf(one))
        const control = left.find(isReached)
        if (!control) {
          if (!steps.length || [...seen].every((look) => done.has(look))) break
          // What is left may lie under a drawer, or behind a tab.
          steps = []
          await open(place)
          continue
        }
        const step: Step = { look: lookOf(control) }
        const outcome = await take(step, true)
        done.add(`${step.look} ${step.entry}`)
        if (!step.entry || !outcome.length) done.add(step.look) // a menu that does nothing is a choice of values
        if (new Set(outcome).size < outcome.length || outcome.length > sent.length + 1) {
          await open(place)
          for (const before of steps) {
            await take(before, false)
            await uncover()
          }
          const once = await take(step, false)
          if (`${once}` !== `${outcome}`)
            faults.push(
              `${path}, ${step.look} ${step.entry ?? ''}: ${outcome.join(', ')} instead of ${once.join(', ')}`,
            )
        }
        steps.push(step)
        if (sent.length || shell.openPages()[0]?.route.path !== path) {
          steps = []
          await open(place)
        } else await uncover()
      }
    }
    return faults
  }
  Object.assign(window, { tapAllTwice })
}

// Taps each control of each page twice, so fast that the page can't have greyed it, and again during each request. Servers and
// devices must be told the same as after a single tap, and no page may open twice.
test('a second tap does nothing while servers and devices are slow', patient, async () => {
  const faults = await goThrough(places, async () => {
    const { phone, open, tapOn } = await openSweep()
    await tryChanges(phone, { succeeds: true })
    const printing = 'pages/setting/print/print-setPrinter'
    await open(printing, queries[printing])
    await tapOn(`[data-path="${printing}"] :text("选择打印机")`)
    await tapOn('.on-top :text("B3S-E416")')
    await phone.evaluate(async () => void (await shell.openAddress('pages/error/index'))) // loads what opens addresses
    await phone.evaluate(loseTime, { changes, loadingMarks })
    return (records) => phone.evaluate((records) => tapAllTwice(records), records)
  })
  expect(faults).toEqual([])
})
