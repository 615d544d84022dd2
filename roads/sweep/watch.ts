import { setTimeout } from 'node:timers/promises'
import type { Page, Request } from 'playwright-core'
import { inject } from 'vitest'
import { openPhone } from '../phone'

declare global {
  const isAsking: () => boolean
  const settled: () => Promise<unknown>
}

/** Counts what still loads on the page, and what moved: motions end at once, so that nobody waits for them. */
async function countUnfinished(loadingMarks: string) {
  await settled()
  // Without a frame to draw, Chromium may call back only at the limit: each wait would take a second.
  await new Promise((done) => requestAnimationFrame(() => requestIdleCallback(done, { timeout: 1000 })))
  const moving = document
    .getAnimations()
    .filter(({ playState, effect }) => playState === 'running' && effect!.getComputedTiming().iterations! < Infinity)
  for (const motion of moving) motion.finish()
  return document.querySelectorAll(loadingMarks).length + moving.length + Number(isAsking())
}
export const loadingMarks = '.page-note.waiting, .toast-mask, .system-mask.clear:not(.through), [aria-label="加载中"]'
/** Messages that are expected: failed requests, a missing camera, and props without a value, which draw nothing. */
const expected =
  /^(Failed to load resource: net::ERR_FAILED|RequestFailure: |TypeError: Failed to fetch\s+at window.fetch \S+\s+at MessagingWeb|Refused: the messaging service|NotFoundError: Requested device not found|\[Vue warn\]: Invalid prop: .* Expected (String|Number).* got Undefined)/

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

  /** Waits until everything has loaded and nothing moves any more. `samples`: loading marks may stay. */
  async function rest(samples = false) {
    moved = Date.now()
    for (let calm = 0; calm < 2; calm++) {
      const unfinished = await phone.evaluate(countUnfinished, samples ? 'none' : loadingMarks)
      if (!running.size && !unfinished) continue
      if (Date.now() - moved > inject('patience'))
        return void faults.push(`still loading: ${unfinished} marks or motions, ${[...running].map(operationOf)}`)
      calm = -1
      await setTimeout(30) // asked without a pause, the page would take longer to finish
    }
  }
  return {
    rest,
    /** The same after a tap, which may have opened or closed pages. */
    async settle() {
      await phone.locator('.shell:not(.busy)').waitFor()
      await rest()
    },
    takeFaults: () => faults.splice(0),
  }
}

/** Opens the app for a sweep, and watches it from the start. */
export async function openSweep(user = 'boss') {
  const phone = await openPhone('roads/sweep/', { user })
  const watching = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await watching.rest()
  /** Taps one of the controls, by default the last, and answers its name; undefined if there is none. */
  async function tapOn(controls: string, at = -1) {
    const name = await phone.locator(controls).evaluateAll((found: HTMLElement[], at) => {
      const control = found.at(at)
      if (control) tap(control)
      return control && (control.ariaLabel || control.innerText)
    }, at)
    if (name !== undefined) await watching.settle()
    return name?.split('\n')[0]
  }
  /** Opens a page over another one, to which it can be left. */
  async function openOver(path: string, query: object) {
    await phone.evaluate(
      async ({ path, query }) => {
        await shell.relaunch('pages/error/index')
        await shell.openPage(path, query)
      },
      { path, query },
    )
    await watching.settle()
  }
  /** Closes the pages that have opened over the one with this path, or over the first one. */
  async function closeOthers(path?: string) {
    await phone.evaluate(async (path) => {
      const pages = shell.openPages()
      const others = pages.slice(
        Math.max(
          0,
          pages.findIndex(({ route }) => route.path === path),
        ) + 1,
      )
      if (others.length) await shell.closePage(others.at(-1)!, others.length)
    }, path)
    await watching.settle()
  }
  return { phone, tapOn, openOver, closeOthers, ...watching }
}
