import { readFileSync, readdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect, test } from 'vitest'
import { openSweep, patient } from './driver'
import { Effects, matchesFile } from './effects'
import { type Sample, samplesFor } from './records'
import { tryChanges } from './try-changes'

declare global {
  const takeRefusal: () => boolean
}

/** The buttons with the actions on a record, and the entries of the menus that some of them open. */
export const actionsOn = (path: string) => ({
  buttons: `[data-path="${path}"] :is(:is(.detail, .ledger) .vnx-bottom-inset button:not(:disabled), button[aria-label="更多操作"]):visible`,
  choices: `[data-path="${path}"] [role=option]:visible`,
})

/**
 * Takes each action that the pages of these records offer, and saves the form that it opens. Answers what the server
 * refused, and the names of all actions by page.
 */
async function takeOffers(user: string, records: Sample[]) {
  const { phone, open, tapOn, closeOthers, agreeToAll, takeFaults } = await openSweep({ user })
  const { takeRefused, takeStored } = await tryChanges(phone)
  const effects = new Effects()
  const faults: string[] = []
  const bars = new Set<string>()
  const offered: Record<string, Set<string>> = {}
  for (const { path, id } of records) {
    await open(path, { id })
    takeFaults() // who may not see the record is offered nothing
    const names = (offered[path] ??= new Set())
    const page = `[data-path="${path}"]`
    const { buttons, choices } = actionsOn(path)
    const bar = await phone.locator(buttons).allInnerTexts()
    // Rights don't depend on the state of a record: only the owner takes the same actions again.
    if (user !== 'boss' && bars.has(`${path} ${bar}`)) continue
    bars.add(`${path} ${bar}`)
    for (let at = 0; at < bar.length; at++)
      for (let choice = 0, isMore = true; isMore; choice++) {
        await phone.evaluate(() => takeRefusal())
        const button = await tapOn(buttons, at)
        isMore = choice + 1 < (await phone.locator(choices).count())
        const name = (await tapOn(choices, choice)) || button! // some have no text
        if (!(await phone.evaluate(() => takeRefusal()))) names.add(button!).add(name)
        const isEmpty = (await phone.getByText('加载失败，点击重试').count()) > 0
        const asked = await agreeToAll()
        await tapOn(`.on-top:not(${page}) :is(.main, .vnx-bottom-inset .base-button):not(:disabled):visible`)
        effects.ask(`${path} ${name}`, [...asked, ...(await agreeToAll())])
        for (const { operation, changed } of takeStored()) effects.add(`${path} ${name}, ${operation}`, changed)
        const found = [...takeFaults(), ...takeRefused(), ...(isEmpty ? ['the page that it opens stays empty'] : [])]
        faults.push(...found.map((fault) => `${path} ${id}, ${name}: ${fault}`))
        await closeOthers()
        await tapOn(`${page} [role=dialog] .close:visible`) // a menu stays open if the user lacks the right
      }
  }
  return { faults, offered, effects }
}

/** The names of all actions in the code of a page. */
function actionsOf(path: string) {
  const folder = dirname(`src/${path}`)
  const code = readdirSync(folder)
    .filter((file) => /\.(vue|ts)$/.test(file) && !file.endsWith('.test.ts'))
    .map((file) => readFileSync(`${folder}/${file}`, 'utf8'))
  const lists = code.join('\n').match(/\bAction<[^]*?\n[\])}]/g) ?? []
  return lists.flatMap((list) => [...list.matchAll(/\bname: '([^']+)'/g)].map(([, name]) => name!))
}

/**
 * `hidden`: the actions that no record of the first day offers to the owner. All others must have been offered. What others
 * may do is written down.
 */
export const offersTo = (user: string, hidden?: string[]) =>
  test(`the server accepts what records offer to ${user}`, patient, async () => {
    const { faults, offered, effects } = await takeOffers(user, samplesFor(user))
    expect(faults).toEqual([])
    if (!hidden) {
      const lines = Object.entries(offered).map(([path, names]) => [path, ...names].join(' '))
      return matchesFile('few-rights', lines)
    }
    await matchesFile('actions', [effects])
    const missing = Object.entries(offered).flatMap(([path, names]) =>
      actionsOf(path).flatMap((name) => (names.has(name) ? [] : `${path} ${name}`)),
    )
    expect(missing).toEqual(hidden)
  })
