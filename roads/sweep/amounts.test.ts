import { expect, inject, test } from 'vitest'
import { formPages, queries } from './queries'
import { SAVED, openForms } from './saving'

// Each amount of each form becomes 0 and far too large in turns, while all other rows are right. What the form then says,
// or how it is saved, is written down.
test('forms say which amounts are wrong', { timeout: 20 * inject('patience') }, async () => {
  const { phone, open, save, complete } = await openForms()
  async function outcomesOf(path: string) {
    const amounts = phone.locator(
      `[data-path="${path}"] input:is([inputmode=decimal], [inputmode=numeric]):not(:disabled):visible`,
    )
    const outcome = async () => {
      const { said, changes } = await save(path)
      return [...said, ...changes.map(({ operation }) => operation)].join(' | ')
    }
    /** Whether the form has amounts and all its rows are right. */
    async function isReady(query?: object) {
      if (!(await open(path, query)) || !(await amounts.count())) return false
      let { said } = await save(path)
      for (let tries = 0; tries < 3 && (await complete(path)); tries++) ({ said } = await save(path))
      return !said.includes(SAVED) && (await amounts.count()) > 0
    }
    if (!(await isReady()) && !(path in queries && (await isReady(queries[path])))) return []
    const lines = [path]
    for (let at = 0; at < (await amounts.count()); at++)
      for (const text of ['0', '99999999999']) {
        const field = amounts.nth(at)
        const [name, before] = await field.evaluate(async (field: HTMLInputElement, text) => {
          const before = field.value
          await enter(field, text)
          return [field.closest('[role=group]')?.ariaLabel || field.placeholder, before]
        }, text)
        const shown = await field.inputValue()
        lines.push(`  ${name} ${text}${shown === text ? '' : ` (becomes ${shown || 'empty'})`}: ${await outcome()}`)
        if (!(await field.count())) break
        await field.evaluate((field: HTMLInputElement, text) => enter(field, text), before!)
      }
    return lines
  }

  const lines: string[] = []
  for (const path of formPages) lines.push(...(await outcomesOf(path)))
  await expect(`${lines.join('\n')}\n`).toMatchFileSnapshot('effects/amounts.txt')
})
