import { expect, inject, test } from 'vitest'
import { openPhone } from '../phone'
import { type Effect, Effects } from './effects'
import { pagesWith, queries } from './queries'
import { watch } from './watch'
import { tryChanges } from './ways'

// Saves each form as it opens. One that edits a record must leave it as it was, and a new record gets what the form proposes.
test('forms store what they have loaded', { timeout: 20 * inject('patience') }, async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const { rest } = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await rest()
  const stored: Effect[] = []
  await tryChanges(phone, [], stored)
  async function settle() {
    await phone.locator('.shell:not(.busy)').waitFor()
    await rest()
  }
  const effects = new Effects()
  for (const path of pagesWith(/<editor-page/)) {
    const query = queries[path] ?? {}
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), { path, query })
    await settle()
    const save = `[data-path="${path}"] .vnx-bottom-inset :is(.main, .base-button):not(:disabled):visible`
    for (const button of [save, '[data-path="pages/modal/confirm"].on-top .main']) {
      await phone.locator(button).evaluateAll((found: HTMLElement[]) => found.length && tap(found.at(-1)!))
      await settle()
    }
    effects.add(path, stored.splice(0))
  }
  await expect(`${effects}`).toMatchFileSnapshot('effects/forms.txt')
})
