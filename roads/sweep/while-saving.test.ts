import { test } from 'vitest'
import { goThrough, patient } from './driver'
import { matchesFile } from './effects'
import { formPages, furtherRecords, pagesWith, queries } from './queries'
import { samplesFor } from './records'
import { openForms, typeAll } from './saving'
import { changes } from './watch'

declare global {
  const takeSave: () => { offered: string[]; back: string } | undefined
}

interface Place {
  path: string
  /** Without it a form adds a new record. */
  query?: object
}
const records = pagesWith(/<detail-page/)
/** Records with more values, which are checked before they are saved. */
const fuller: Record<string, object> = Object.fromEntries(furtherRecords.toReversed())
/** These save a new record by other code than a changed one. */
const both = /^pages\/(good|sell|reserve|find-goods|customer|shifting-parking)\/edit\/edit$/
const forms: Place[] = [...new Set([...formPages, ...pagesWith(/\bbusy\b/)])]
  .filter((path) => !records.includes(path) && !/^pages\/(register|chat|image-download)\//.test(path))
  .flatMap((path) =>
    both.test(path) ? [{ path, query: fuller[path] ?? queries[path] }, { path }] : { path, query: queries[path] ?? {} },
  )
const samples: Place[] = samplesFor('boss').map(({ path, id }) => ({ path, query: { id } }))

/** The buttons at the bottom of a page that can be tapped. */
const bar = '.vnx-bottom-inset button:not(.sum *, .chosen):enabled'

/**
 * Runs in the page. From now on each request waits until the buttons are noted that the page still offers. While the first
 * change is on its way, the user goes back. No change arrives.
 */
function watchSaves({ bar, changes }: { bar: string; changes: string[] }) {
  const { fetch } = window
  const isAskingElse = isAsking
  let waiting = 0
  let offered = new Set<string>()
  let back = ''

  async function note(isChange: boolean) {
    await settled() // a question may still be closing
    const page = shell.openPages().findLast(({ route }) => !route.path.startsWith('pages/modal/'))
    if (back || !page) return
    const root = `[data-path="${page.route.path}"]`
    for (const button of document.querySelectorAll<HTMLElement>(`${root} ${bar}`))
      if (button.innerText && button.checkVisibility({ visibilityProperty: true })) offered.add(button.innerText)
    if (!isChange) return
    back = 'stays'
    await new Promise((done) => {
      addEventListener('popstate', () => setTimeout(done), { once: true })
      history.back()
    })
    await settled()
    if (document.querySelector('.page.on-top [role=alertdialog]')) back = 'asks'
    else if (!document.querySelector(root)) back = 'closes'
  }
  Object.assign(window, {
    isAsking: () => waiting > 0 || isAskingElse(),
    /** What was noted since the last call, if anything was saved. */
    takeSave() {
      const save = back ? { offered: [...offered], back } : undefined
      ;[offered, back] = [new Set(), '']
      return save
    },
    async fetch(url: string, call?: RequestInit) {
      const operation = new URL(url, location.href).pathname
      if (operation.includes('/IM/')) return fetch(url, call) // the chat asks when it likes
      const isChange = changes.includes(operation)
      waiting++
      await note(isChange).finally(() => waiting--)
      if (isChange) return Response.json({ code: 0 })
      return fetch(url, call)
    },
  })
}

/** A phone that presses each button of a page, and the main one of a form that it opens. Answers what could be done meanwhile. */
async function openSaves() {
  const { phone, settle, tapOn, topPath, agree, complete, ...sweep } = await openForms()
  await phone.evaluate(watchSaves, { bar, changes })
  const buttonsOf = (path: string) => `[data-path="${path}"] :is(${bar}, button[aria-label="更多操作"]):visible`
  const namesOf = (path: string) =>
    phone
      .locator(buttonsOf(path))
      .evaluateAll((found: HTMLElement[]) => found.map((button) => button.innerText || button.ariaLabel!))
  const menu = '.on-top [role=option]:visible'

  /** The path of the page on top, without the offer to go on with a draft. */
  async function pageOnTop() {
    const path = await topPath()
    if (!path.includes('modal')) return path
    await phone.evaluate(async () => void (await shell.goBack()))
    await settle()
    return topPath()
  }
  async function open({ path, query = {} }: Place) {
    await sweep.open(path, query, 'pages/error/index')
    await pageOnTop()
    await tapOn(`[data-path="${path}"] .data-list .place [role=checkbox]:visible`, 0)
  }
  async function press(path: string, at: number) {
    await phone.locator(`[data-path="${path}"] .editor :is(input, textarea):enabled:visible`).evaluateAll(typeAll)
    await phone.evaluate(() => takeSave())
    await tapOn(buttonsOf(path), at)
  }

  let lines: string[] = []
  /** Agrees to what is asked after a tap. Answers whether that saves, and notes what could be done then. */
  async function isSaving(path: string, action: string) {
    await agree(path)
    const save = await phone.evaluate(() => takeSave())
    if (save) lines.push(`${action}: ${[...save.offered.map((other) => `offers ${other}`), save.back].join(', ')}`)
    return !!save
  }
  /** Saves a form that may lack something. */
  async function finish(path: string, at: number, action: string) {
    for (let tries = 0; tries < 4; tries++) {
      await press(path, at)
      if ((await isSaving(path, action)) || !(await complete(path))) return
    }
  }

  const tried = new Set<string>()
  /** Whether an action wasn't taken before. In another state a record's buttons do the same, and its menus have other entries. */
  const isNew = (action: string) => !tried.has(action)
  return async (place: Place) => {
    lines = []
    const label = `${place.path}${place.query ? '' : ' (new)'}`
    await open(place)
    let isOpen = true
    for (const [at, button] of (await namesOf(place.path)).entries())
      for (let isMore = isNew(`${label} ${button}`); isMore;) {
        if (!isOpen) await open(place)
        isOpen = false
        await press(place.path, at)
        const entries = (await phone.locator(menu).allInnerTexts()).map((entry) => entry.split('\n')[0]!)
        const left = entries.filter((entry) => isNew(`${label} ${entry}`))
        isMore = left.length > 1
        const name = entries.length ? left[0] : button
        if (!name) break
        const action = `${label} ${name}`
        tried.add(action)
        if (entries.length) await tapOn(menu, entries.indexOf(name))
        if (await isSaving(place.path, action)) continue
        const path = await pageOnTop()
        if (path === place.path) {
          if (await complete(path)) await finish(path, at, action)
          continue
        }
        const main = `${path} ${(await namesOf(path)).at(-1)}`
        if (isNew(main)) await finish(path, -1, `${action} → ${main}`)
        tried.add(main)
      }
    return lines
  }
}

// Saves each form, and takes each action of a record. While that is checked and sent, no button that saves may be offered: a
// second tap would save twice. What the back key does meanwhile is written down, too.
test('nothing else can be done while a page saves', patient, async () => {
  const lines = await Promise.all([goThrough(forms, openSaves), goThrough(samples, openSaves, 1)])
  await matchesFile('while-saving', lines.flat())
})
