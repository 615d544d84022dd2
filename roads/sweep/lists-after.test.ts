import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { goThrough, openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { actionsOn } from './offers'
import { formPages } from './queries'
import { samplesFor } from './records'
import { closeAtOnce, typeAll } from './saving'

/** The list of a record's page. It lies in the same folder or further up. */
function listOf(path: string) {
  for (let folder = dirname(path); folder !== 'pages'; folder = dirname(folder))
    for (const list of [`${folder}/list`, `${folder}/list/list`])
      if (list !== path && existsSync(`src/${list}.vue`)) return list
  return undefined
}
/** What a customer has brought has a page of its own, which only its order leads to. */
const brought = seededWorld()
  .merchants[0]!.services.filter(({ state, items }) => state !== 'done' && items[0]!.brought)
  .map(({ id, kind }) => ({ id, path: `pages/${kind === 'appraisal' ? 'authenticate/detail' : 'curing'}/detail` }))
const samples = [...brought, ...samplesFor('boss')].flatMap(({ path, id }) => {
  const list = listOf(path)
  return list ? [{ list, path, id }] : []
})

/** A phone that takes each action of a record. `stale` gets the pages that look otherwise when they are opened anew. */
async function openChanges(stale: string[]) {
  const { phone, settle, tapOn, topPath, agreeToAll, ...sweep } = await openSweep()
  await phone.evaluate(closeAtOnce)
  const tried = new Set<string>()
  const isNew = (way: string) => !tried.has(way) && !!tried.add(way)
  /** The lines of all open pages. The user goes back step by step. */
  async function readBack() {
    const pages = new Map<string, string[]>()
    for (let left = 1; left;) {
      const path = await topPath()
      await phone.locator('.page.on-top .vnx-drawer:not(.open)').first().waitFor({ state: 'detached' }) // it closes
      pages.set(path, (await phone.locator(`[data-path="${path}"].on-top`).innerText()).split('\n'))
      left = await phone.evaluate(async () => {
        const others = shell.openPages().length - 1
        if (others) await shell.closePage(shell.topPage()!)
        return others
      })
      await settle()
    }
    return pages
  }

  return async ({ list, path, id }: (typeof samples)[0]) => {
    /** Where the user is after each action, and what lies below. */
    const places: string[] = []
    const links = `[data-path="${path}"] :is(.detail, .ledger) :is(button, [role=button], [role=link]):not(:disabled, .vnx-bottom-inset *):visible`
    /** Opens the record over its list, and the page that one of its links leads to. */
    async function open(link?: number) {
      await sweep.open(path, { id }, list)
      if (link !== undefined) await tapOn(links, link)
    }
    /** Saves the form that has opened over a page, and compares all pages below it with the same ones opened anew. */
    async function change(action: string, page: string, link?: number) {
      const form = `.on-top:not([data-path="${page}"], [data-path="${list}"])`
      await agreeToAll()
      await phone.locator(`${form} .editor :is(input, textarea):not(:disabled):visible`).evaluateAll(typeAll)
      await tapOn(`${form} :is(.main, .vnx-bottom-inset .base-button):not(:disabled):visible`)
      await agreeToAll()
      const over = await phone.locator('.on-top [role=dialog]').allInnerTexts()
      const messages = await phone.evaluate(() => takeMessages())
      // What a list says at its end depends on how it was loaded.
      const passing = ['', '没有更多了~', '加载中', ...[...over, ...messages].flatMap((text) => text.split('\n'))]
      const shown = await readBack()
      places.push(`${action}: ${[...shown.keys()].join(' over ')}`)
      await open(link)
      const now = await readBack()
      for (const [path, lines] of shown) {
        const [old, anew] = [lines, now.get(path) ?? lines].map((all) => all.filter((line) => !passing.includes(line)))
        const differing = old!.filter((line, row) => line !== anew![row])
        if (differing.length || old!.length !== anew!.length)
          stale.push(`${action}: ${path} shows ${differing.slice(0, 3).join(' ')}`)
      }
    }
    async function takeActions(page: string, link?: number) {
      const { buttons, choices } = actionsOn(page)
      const names = await phone.locator(buttons).allInnerTexts()
      for (const [at, name] of names.entries())
        for (let entry = 0, count = 1; entry < count; entry++) {
          const action = `${page} ${name || '更多操作'} ${entry + 1}`
          if (!isNew(action)) continue
          await open(link)
          // An earlier action may have changed the record.
          if ((await phone.locator(buttons).allInnerTexts())[at] !== name) continue
          await tapOn(buttons, at)
          count = Math.max(count, await phone.locator(choices).count())
          await tapOn(choices, entry)
          await change(action, page, link)
        }
    }

    await open()
    await takeActions(path)
    await open()
    const looks = await phone
      .locator(links)
      .evaluateAll((found: HTMLElement[]) =>
        found.map((link) => `${link.className} ${link.ariaLabel || link.innerText}`.replace(/[\d\s]+/g, ' ')),
      )
    for (const [link, look] of looks.entries()) {
      if (!isNew(`${path} ${look}`)) continue
      await open(link)
      const page = await topPath()
      if (page === path || !isNew(`${path} → ${page}`)) continue
      if (formPages.includes(page)) await change(`${path} ${look}`, path)
      else if (isNew(page) && !samples.some((one) => one.path === page)) await takeActions(page, link)
    }
    return places
  }
}

// Below each record lies its list, and some records lead to further pages. What an action or a saved form has changed must show
// on all pages below it as if they had just been opened, the figures included. Which page the user is on then stands in the file.
test('pages show what was changed on those over them', patient, async () => {
  const stale: string[] = []
  const places = await goThrough(samples, () => openChanges(stale))
  expect.soft(stale).toEqual([])
  await matchesFile('after-actions', places)
})
