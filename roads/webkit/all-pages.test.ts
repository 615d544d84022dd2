import { expect, inject } from 'vitest'
import { pages, queries } from '../sweep/queries'
import { loadingMarks } from '../sweep/watch'
import { openWebKit, test } from './phone'

/** The browser tells that a list was measured anew, and that this machine has no camera. */
const expected = /^(ResizeObserver loop|OverconstrainedError)/

/** Records from now on what goes wrong in the page. */
function listen() {
  const faults: string[] = []
  const tell = (...parts: unknown[]) =>
    void faults.push(parts.map((part) => (part instanceof Error ? `${part}\n${part.stack}` : String(part))).join(' '))
  addEventListener('error', ({ error, message }) => tell(error ?? message))
  addEventListener('unhandledrejection', ({ reason }) => tell(reason))
  console.error = tell
  console.warn = (...parts) => String(parts[0]).startsWith('[Vue warn]') && tell(...parts)
  Object.assign(window, { faults })
}

/** Opens a page, closes it once it has loaded, and answers what went wrong meanwhile. */
async function visit(path: string, query: object, loadingMarks: string, patience: number) {
  const { faults } = window as unknown as { faults: string[] }
  await shell.openPage(path, query)
  const end = performance.now() + patience
  for (let calm = 0; calm < 2; calm++) {
    await new Promise((done) => setTimeout(done, 10))
    if (!document.querySelector(loadingMarks)) continue
    if (performance.now() > end) {
      faults.push('still loading')
      break
    }
    calm = -1
  }
  await shell.relaunch('pages/error/index')
  return faults.splice(0)
}

test('all pages open without an error', { timeout: 20 * inject('patience') }, async () => {
  const { run, shows } = await openWebKit('roads/sweep/', 'boss')
  await shows('今日数据')
  await run(listen)
  const found: string[] = []
  for (const path of pages) {
    const faults = await run(visit, path, queries[path] ?? {}, loadingMarks, inject('patience') / 2)
    found.push(...faults.filter((fault) => !expected.test(fault)).map((fault) => `${path}: ${fault}`))
  }
  expect(found).toEqual([])
})
