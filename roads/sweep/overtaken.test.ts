import { test } from 'vitest'
import { patient } from './driver'
import { matchesFile } from './effects'
import { exchangeRecords, pastOf } from './exchange'
import { actionsOn } from './offers'
import { type Sample, samplesFor } from './records'
import { linesOf, openForms } from './saving'

/** Records of a kind that one may turn into another: their pages, and what never changes about them. */
const kindOf = ({ path, state }: Sample) => [path, ...(state.match(/\b(side|business): \d/g) ?? [])].join()
/** These open a form, which `meanwhile.test.ts` saves, or a printer. */
const others = /^(编辑|修改|复制新建|打印)/

// The page of a record is open, and a colleague changes the record into one in another state, or deletes it: he has sent the
// parcel already, or cancelled the order. Then an action is taken that the page still offers. What is said, asked and stored
// is written down. "stays old" means that the page doesn't show the other state then: it has asked for nothing.
test('actions notice what has become of their record', patient, async () => {
  const { phone, tapOn, topPath, closeOthers, open, agree, finish } = await openForms()
  const exchange = await exchangeRecords(phone)
  /** Opens the page of a record, and answers the names of its actions. */
  async function openRecord({ path, id }: Sample) {
    exchange()
    await open(path, { id })
    return phone.locator(actionsOn(path).buttons).allInnerTexts()
  }
  /**
   * What comes of an action if the record has become another one meanwhile, which offers other actions. Undefined if it opens a
   * page that loads the record by itself.
   */
  async function outcomeOf(one: Sample, other: Sample, offered: string[], button: number, choice: number) {
    const { buttons, choices } = actionsOn(one.path)
    await openRecord(one)
    exchange(one.id, other.id)
    await phone.evaluate(() => takeMessages())
    await tapOn(buttons, button)
    await tapOn(choices, choice)
    const said = linesOf(await agree(one.path))
    const opened = await topPath()
    // How the goods travel is asked before the action is taken.
    if (/logistics$/.test(opened)) said.push(...(await finish(opened)).said)
    else if (opened !== one.path) return undefined
    await closeOthers()
    if (`${await phone.locator(buttons).allInnerTexts()}` !== `${offered}`) said.push('stays old')
    return [...new Set(said)].map((line) => `    ${line}`).join('\n')
  }

  const lines: string[] = []
  async function tryActions(states: Sample[]) {
    const { path } = states[0]!
    const { buttons, choices } = actionsOn(path)
    const offered = new Map<Sample, string[]>([[{ path, id: '999999', state: 'deleted' }, []]])
    for (const one of states) offered.set(one, await openRecord(one))
    const taken = new Set<string>()
    for (const one of states.toSorted((one, other) => pastOf(one) - pastOf(other)))
      for (let button = 0; button < offered.get(one)!.length; button++) {
        await openRecord(one)
        const name = await tapOn(buttons, button)
        const menu = await phone.locator(choices).allInnerTexts()
        for (const [choice, entry] of (menu.length ? menu : [name!]).entries()) {
          const action = entry.split('\n')[0]!
          if (taken.has(action) || others.test(action)) continue
          taken.add(action)
          const outcomes = new Map<string, string[]>()
          for (const [other, actions] of offered) {
            if (other === one) continue
            const outcome = await outcomeOf(one, other, actions, button, choice)
            if (outcome === undefined) break
            outcomes.set(outcome, [...(outcomes.get(outcome) ?? []), other.state || 'open'])
          }
          if (outcomes.size) lines.push(`${path} (${one.state || 'open'}) ${action}`)
          for (const [outcome, states] of outcomes) lines.push(`  ${states.join(' | ')}`, outcome)
        }
      }
  }

  const kinds = new Map<string, Sample[]>()
  for (const one of samplesFor('boss')) kinds.set(kindOf(one), [...(kinds.get(kindOf(one)) ?? []), one])
  for (const states of kinds.values()) await tryActions(states)
  await matchesFile('overtaken', lines)
})
