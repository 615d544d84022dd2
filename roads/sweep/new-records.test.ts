import { test } from 'vitest'
import { patient } from './driver'
import { matchesFile } from './effects'
import { formPages, pagesWith, queries } from './queries'
import { openForms } from './saving'

/** A list may show it a moment after its rows. */
const LIST_END = '没有更多了~'
/** A batch for peers needs more than its form. */
const lists = pagesWith(/新增|add-page|data-list/).filter(
  (path) => !formPages.includes(path) && !/picker|modal|peer-allocation/.test(path),
)

// Makes a new record from each of these lists. Those that show something new then, as soon as the user comes back from the form,
// stand in the file. Some forms can't be filled in like this, and some need what was added before.
test('lists show what was added from them', patient, async () => {
  const { phone, tapOn, topPath, closeOthers, open, chooseFirst, finish } = await openForms({ stores: true })
  const outcomes: string[] = []
  for (const list of lists)
    for (let entry = 0, count = 1; entry < count; entry++) {
      const page = `[data-path="${list}"]`
      await open(list, queries[list])
      const add = `${page} :is(button:has-text("新增"), [aria-label^=新增]):visible`
      if (!(await phone.locator(add).count())) continue
      const read = async () =>
        (await phone.locator(page).innerText()).split('\n').filter((line) => line && line !== LIST_END)
      const before = await read()
      await tapOn(add)
      const entries =
        '.page.on-top :is([role=listbox] [role=option], .vnx-drawer.open button:has(small):enabled):visible'
      count = Math.max(count, await phone.locator(entries).count())
      const name = await tapOn(entries, entry)
      // What the record is made of may be chosen first.
      for (let steps = 0; steps < 4 && !formPages.includes(await topPath()) && (await topPath()) !== list; steps++)
        await chooseFirst(list)
      const form = await topPath()
      if (!formPages.includes(form)) continue
      await finish(form)
      await closeOthers()
      await phone.locator(`${page} .vnx-drawer:not(.open)`).first().waitFor({ state: 'detached' }) // the menu closes
      const isNew = (await phone.locator(page).count()) > 0 && (await read()).some((line) => !before.includes(line))
      if (isNew) outcomes.push([list, name, form].filter(Boolean).join(' → '))
    }
  await matchesFile('new-records', outcomes.toSorted())
})
