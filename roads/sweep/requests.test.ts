import { expect, inject, test } from 'vitest'
import { queries } from './queries'
import { openSweep } from './watch'
import { wordsOf } from './ways'

/** Pages of others, and those that ask by what happens meanwhile. */
const others = /^pages\/(chat|webview|modal|image|cropper)/

// A page that is opened with a record asks the servers by its id. The id of something else shows another record, and a lost
// condition too much: both change a line.
test('pages ask the servers by what they were opened with', { timeout: 20 * inject('patience') }, async () => {
  const { phone, settle } = await openSweep()
  let asked = new Set<string>()
  phone.on('request', (request) => {
    const words = wordsOf(request)
    if (words) asked.add(words)
  })
  const lines: string[] = []
  for (const [path, query] of Object.entries(queries).filter(([path]) => !others.test(path))) {
    asked = new Set()
    await phone.evaluate(async ({ path, query }) => void (await shell.relaunch(path, query)), { path, query })
    await settle()
    if (asked.size) lines.push(path, ...[...asked].toSorted().map((words) => `  ${words}`))
  }
  await expect(`${lines.join('\n')}\n`).toMatchFileSnapshot('effects/requests.txt')
})
