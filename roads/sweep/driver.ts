import type { Page } from 'playwright-core'
import { inject } from 'vitest'
import { openPhone, pageOnTop } from '../phone'
import { operationOf, servers, watch } from './watch'

/** The options of a test that goes through pages. What hangs is reported by itself before this time is over. */
export const patient = { timeout: 60 * inject('patience') }

export interface Options {
  user?: string
  /** The codes with which the servers may refuse requests. */
  refusals?: number[]
  /** What has to happen in the sandbox before the app starts. */
  prepare?: (phone: Page) => Promise<unknown>
}

/** What a server was asked. */
export interface Question {
  operation: string
  url: string
  body: string | null
}

/** Opens the app for a sweep, and watches it from the start. */
export async function openSweep({ user = 'boss', refusals, prepare }: Options = {}) {
  const phone = await openPhone('sandbox', { user })
  await prepare?.(phone)
  const { rest, takeFaults } = watch(phone, refusals)
  let asked: Question[] = []
  phone.on('request', (request) => {
    const url = request.url()
    if (servers.test(url) && request.resourceType() !== 'image')
      asked.push({ operation: operationOf(request), url, body: request.postData() })
  })
  await phone.goto('roads/sweep/')
  await pageOnTop(phone).waitFor() // the start would close whatever was opened before its first page
  await rest()

  /** Waits until nothing happens any more after a tap, which may have opened or closed pages. */
  async function settle() {
    await phone.locator('.shell:not(.busy)').waitFor()
    await rest()
  }
  /** Opens a page, if wanted over others, to which it can be left. */
  async function open(path: string, query: object = {}, ...below: string[]) {
    asked = []
    await phone.evaluate(
      async ({ path, query, below: [first, ...others] }) => {
        if (!first) return void (await shell.relaunch(path, query))
        await shell.relaunch(first)
        for (const other of others) await shell.openPage(other, {})
        await shell.openPage(path, query)
      },
      { path, query, below },
    )
    await settle()
  }
  /** Opens a page that answers. Returns a function that tells what it has answered. */
  async function openForAnswer(path: string, query: object = {}) {
    const answer = await phone.evaluateHandle(
      async ({ path, query }) => {
        await shell.relaunch('pages/error/index')
        const answer: { value?: unknown } = {}
        void shell.openForAnswer(path, query).then((value) => (answer.value = value))
        return answer
      },
      { path, query },
    )
    await settle()
    return async () => (await answer.jsonValue()).value
  }
  /** The open pages, with what they were opened with. */
  const openPages = async (): Promise<[path: string, query: { id?: string }][]> =>
    JSON.parse(
      await phone.evaluate(() => JSON.stringify(shell.openPages().map(({ route, query }) => [route.path, query]))),
    )
  /** Closes the pages that have opened over the one with this path, or over the first one. */
  async function closeOthers(path?: string) {
    await phone.evaluate(async (path) => {
      const pages = shell.openPages()
      const at = pages.findIndex(({ route }) => route.path === path)
      const others = pages.slice(Math.max(0, at) + 1)
      if (others.length) await shell.closePage(others.at(-1)!, others.length)
    }, path)
    await settle()
  }
  /** Taps one of the controls, by default the last, and answers its name; undefined if there is none. */
  async function tapOn(controls: string, at = -1) {
    const name = await phone.locator(controls).evaluateAll((found: HTMLElement[], at) => {
      const control = found.at(at)
      if (control) tap(control)
      return control && (control.ariaLabel || control.innerText)
    }, at)
    if (name !== undefined) await settle()
    return name?.split('\n')[0]
  }
  /** Says yes to whatever the app asks now, one question after the other, and answers what they said. Amounts are left out. */
  async function agreeToAll() {
    const question = phone.locator('[data-path="pages/modal/confirm"].on-top [role=alertdialog]:visible')
    const said: string[] = []
    for (let left = 5; left && (await question.count()); left--) {
      const text = await question.locator('.confirm-body').innerText()
      said.push(text.replace(/\s+/g, ' ').replace(/[\d.,:-]*\d/g, '#'))
      await question.locator('.main').evaluate((button: HTMLElement) => tap(button))
      await settle()
    }
    return said
  }

  return {
    phone,
    rest,
    settle,
    open,
    openForAnswer,
    openPages,
    topPath: async () => (await openPages()).at(-1)![0],
    closeOthers,
    tapOn,
    agreeToAll,
    /** What went wrong since the last call. */
    takeFaults,
    /** What the servers were asked since the last call, or since a page was opened. */
    takeAsked: () => asked.splice(0),
  }
}

/**
 * Goes through places with two phones at the same time. `start` opens one of them, and answers what it does at a place. What was
 * found there stands in the order of the places.
 */
export async function goThrough<Place, Found>(
  places: readonly Place[],
  start: () => Promise<(place: Place) => Promise<Found[]>>,
  phones = 2,
) {
  const share = Math.ceil(places.length / phones)
  const walks = Array.from({ length: phones }, async (_, phone) => {
    const visit = await start()
    const found: Found[] = []
    for (const place of places.slice(phone * share, (phone + 1) * share)) found.push(...(await visit(place)))
    return found
  })
  return (await Promise.all(walks)).flat()
}
