import { setTimeout } from 'node:timers/promises'
import type { Page, Request } from 'playwright-core'
import { inject } from 'vitest'
import { declaredChanges } from '../../tools/lint/declared-changes.mjs'
import { samples } from './queries'

/** Counts what still loads on the page, and what moved: motions end at once, so that nobody waits for them. */
async function countUnfinished(loadingMarks: string) {
  await new Promise((done) => window.setTimeout(done)) // what closes at once does so now
  await settled()
  // Without a frame to draw, Chromium may call back only at the limit: each wait would take a second.
  await new Promise((done) => requestAnimationFrame(() => requestIdleCallback(done, { timeout: 1000 })))
  const moving = document
    .getAnimations()
    .filter(({ playState, effect }) => playState === 'running' && effect!.getComputedTiming().iterations! < Infinity)
  for (const motion of moving) motion.finish()
  return document.querySelectorAll(loadingMarks).length + moving.length + Number(isAsking())
}
const examples = samples.map((path) => `[data-path="${path}"] *`).join()
export const loadingMarks = `:is(.page-note.waiting, .toast-mask, .system-mask.clear:not(.through), [aria-label="加载中"]):not(${examples})`
/** Messages that are expected: failed requests, a missing camera, and props without a value, which draw nothing. */
const expected =
  /^(Failed to load resource: net::ERR_FAILED|RequestFailure: |TypeError: Failed to fetch\s+at window.fetch \S+\s+at MessagingWeb|Refused: the messaging service|NotFoundError: Requested device not found|\[Vue warn\]: Invalid prop: .* Expected (String|Number).* got Undefined)/

/** The operations that change something. */
export const changes = declaredChanges.map(({ path }) => path)
/** The operation of a request, as the sandbox names it. */
export const operationOf = (request: Request) =>
  (request.method() === 'GET' ? 'GET ' : '') + new URL(request.url()).pathname

const withoutLibraries = (stack: string) =>
  stack
    .split('\n')
    .filter((line) => !line.includes('/node_modules/'))
    .join('\n')

export const servers = /^https?:\/\/[^/]+\/(api|IM\/api|price|market|dictionary)\//i

/** The code of a success; the official prices have one of their own. */
const success = [200, 0]

/** Records what goes wrong on a phone. The servers may refuse a request with `refusals` only. */
export function watch(phone: Page, refusals: number[] = []) {
  const faults: string[] = []
  const running = new Set<Request>()
  let moved = 0
  const ended = (request: Request) => {
    running.delete(request)
    moved = Date.now()
  }
  phone.on('pageerror', ({ stack, message }) => faults.push(withoutLibraries(stack || message)))
  phone.on('console', (message) => {
    const text = `${message.text()} ${message.text().startsWith('Failed to load') ? message.location().url : ''}`
    if ((message.type() === 'error' || text.startsWith('[Vue warn]')) && !expected.test(text))
      faults.push(withoutLibraries(text))
  })
  phone.on('request', (request) => running.add(request))
  phone.on('requestfailed', ended)
  phone.on('requestfinished', async (request) => {
    if (servers.test(request.url()) && request.resourceType() !== 'image') {
      const { code, msg } = await (await request.response())!.json().catch((error) => ({ msg: error }))
      if (![...success, ...refusals].includes(code)) faults.push(`${operationOf(request)} answers ${code}: ${msg}`)
    }
    ended(request)
  })
  phone.on('response', (response) => {
    const picture = response.request().resourceType() === 'image'
    // The development server answers with the app if a file is missing.
    if (picture && !response.headers()['content-type']?.startsWith('image/'))
      faults.push(`no picture at ${response.url()}`)
  })

  /** Waits until everything has loaded and nothing moves any more. */
  async function rest() {
    moved = Date.now()
    for (let calm = 0; calm < 2; calm++) {
      const unfinished = await phone.evaluate(countUnfinished, loadingMarks)
      if (!running.size && !unfinished) continue
      if (Date.now() - moved > inject('patience'))
        return void faults.push(`still loading: ${unfinished} marks or motions, ${[...running].map(operationOf)}`)
      calm = -1
      await setTimeout(30) // asked without a pause, the page would take longer to finish
    }
  }
  return { rest, takeFaults: () => faults.splice(0) }
}
