import { test } from 'vitest'
import { openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { queries } from './queries'
import { wordsOf } from './words'

/** Pages of others, and those that ask by what happens meanwhile. */
const others = /^pages\/(chat|webview|modal|image|cropper)/

// A page that is opened with a record asks the servers by its id. The id of something else shows another record, and a lost
// condition too much: both change a line.
test('pages ask the servers by what they were opened with', patient, async () => {
  const { open, takeAsked } = await openSweep()
  const lines: string[] = []
  for (const [path, query] of Object.entries(queries).filter(([path]) => !others.test(path))) {
    await open(path, query)
    const asked = wordsOf(takeAsked())
    if (asked.length) lines.push(path, ...asked.map((words) => `  ${words}`))
  }
  await matchesFile('requests', lines)
})
