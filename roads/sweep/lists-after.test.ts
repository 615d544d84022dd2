import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect, inject, test } from 'vitest'
import { agreeToAll } from './agree'
import { actionsOn } from './offers'
import { samplesFor } from './records'
import { typeAll } from './saving'
import { openSweep } from './watch'

/** The list of a record's page. It lies in the same folder or further up. */
function listOf(path: string) {
  for (let folder = dirname(path); folder !== 'pages'; folder = dirname(folder))
    for (const list of [`${folder}/list`, `${folder}/list/list`])
      if (list !== path && existsSync(`src/${list}.vue`)) return list
  return undefined
}
const samples = samplesFor('boss').flatMap(({ path, id }) => {
  const list = listOf(path)
  return list ? [{ list, path, id }] : []
})

/** Takes each action of these records, and names those whose lists look otherwise when they are opened anew. */
async function changeAll(records: typeof samples) {
  const { phone, settle, tapOn, closeOthers } = await openSweep()
  const tried = new Set<string>()
  const stale: string[] = []
  for (const { list, path, id } of records) {
    const { buttons, choices } = actionsOn(path)
    const other = `.on-top:not([data-path="${path}"])`
    /** The lines of the list, with its figures. Whether it says that it ends depends on how it was loaded. */
    const lines = async () =>
      (await phone.locator(`[data-path="${list}"]`).innerText())
        .split('\n')
        .filter((line) => line && line !== '没有更多了~')
    async function open(...pages: [string, object?][]) {
      await phone.evaluate(
        async ([[list], ...others]) => {
          await shell.relaunch(list)
          for (const [path, query] of others) await shell.openPage(path, query)
        },
        pages as [[string], ...[string, object?][]],
      )
      await settle()
    }
    const record: [string, object] = [path, { id }]
    await open([list], record)
    const names = await phone.locator(buttons).allInnerTexts()
    for (const [at, name] of names.entries())
      for (let entry = 0, count = 1; entry < count; entry++) {
        const action = `${path} ${name || '更多操作'} ${entry + 1}`
        if (tried.has(action)) continue
        tried.add(action)
        await open([list], record)
        // An earlier action may have changed the record.
        if ((await phone.locator(buttons).allInnerTexts())[at] !== name) continue
        await tapOn(buttons, at)
        count = Math.max(count, await phone.locator(choices).count())
        await tapOn(choices, entry)
        await agreeToAll(phone, settle)
        await phone.locator(`${other} .editor :is(input, textarea):not(:disabled):visible`).evaluateAll(typeAll)
        await tapOn(`${other} :is(.main, .vnx-bottom-inset .base-button):not(:disabled):visible`)
        await agreeToAll(phone, settle)
        await closeOthers()
        const shown = await lines()
        await open([list])
        const now = await lines()
        const differing = shown.filter((line, row) => line !== now[row])
        if (differing.length || shown.length !== now.length) stale.push(`${action}: ${differing.slice(0, 3).join(' ')}`)
      }
  }
  return stale
}

// Below each record lies its list. What an action or a saved form has changed must show there as if it had just been opened,
// the figures included.
test('lists show what was changed on the pages over them', { timeout: 20 * inject('patience') }, async () => {
  const half = Math.ceil(samples.length / 2)
  const stale = await Promise.all([changeAll(samples.slice(0, half)), changeAll(samples.slice(half))])
  expect(stale.flat()).toEqual([])
})
