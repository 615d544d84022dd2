import { readFileSync, readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { expect, inject, test } from 'vitest'
import { openPhone } from '../phone'
import { type Effect, Effects, changedFields } from './effects'
import { pagesWith, queries } from './queries'
import { watch } from './watch'
import { tryChanges } from './ways'

/** The components that are a whole form, such as that for cancelling an order. */
const frames = readdirSync('src/layout-components', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue') && /<editor-page/.test(readFileSync(`src/layout-components/${file}`, 'utf8')))
  .map((file) => basename(file, '.vue'))

// Saves each form as it opens, with a record and without. One that edits a record must leave it as it was, and a new record
// gets what the form proposes, or what it lacks is named.
test('forms store what they have loaded, or say what they lack', { timeout: 20 * inject('patience') }, async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const { rest, settle } = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await rest()
  const stored: Effect[] = []
  await tryChanges(phone, [], stored)
  const effects = new Effects()
  const forms = pagesWith(new RegExp(`<(editor-page|${frames.join('|')})\\b`)).flatMap((path) =>
    path in queries ? [{ path, query: queries[path]! }, { path }] : [{ path }],
  )
  for (const { path, query } of forms) {
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), { path, query })
    await settle()
    const save = `[data-path="${path}"] .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`
    const messages = new Set<string>()
    for (const button of [save, '[data-path="pages/modal/confirm"].on-top .main']) {
      await phone.locator(button).evaluateAll((found: HTMLElement[]) => found.length && tap(found.at(-1)!))
      await settle()
      for (const message of await phone.locator('[role=alert], [role=status]').allInnerTexts()) messages.add(message)
    }
    const form = `${path} ${query ? 'with a record' : 'alone'}`
    const lacks = [...messages].filter((message) => /^[请需收]/.test(message))
    if (lacks.length) effects.add(`${form}: ${lacks.join(' ')}`)
    for (const { operation, changed } of stored.splice(0)) effects.add(`${form}, ${operation}`, changed)
  }
  await expect(`${effects}`).toMatchFileSnapshot('effects/forms.txt')
})

// A page that another one opens to change a value may lose none of its parts: what isn't touched is answered as it came.
test('pages answer all that they were opened with', { timeout: 20 * inject('patience') }, async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const { rest, settle } = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await rest()
  await tryChanges(phone, [], [])
  const effects = new Effects()
  for (const path of pagesWith(/\banswer: \[/).filter((path) => path in queries)) {
    const answer = await phone.evaluateHandle(
      async ({ path, query }) => {
        await shell.relaunch('pages/error/index')
        const answer: { value?: unknown } = {}
        void shell.openForAnswer(path, query).then((value) => (answer.value = value))
        return answer
      },
      { path, query: queries[path]! },
    )
    await settle()
    await phone
      .locator(`[data-path="${path}"] :is(.main, .vnx-bottom-inset .base-button):not(:disabled):visible`)
      .evaluateAll((found: HTMLElement[]) => found.length && tap(found.at(-1)!))
    await settle()
    const { value } = await answer.jsonValue()
    if (value) effects.add(path, changedFields({}, { answers: value }))
  }
  await expect(`${effects}`).toMatchFileSnapshot('effects/answers.txt')
})
