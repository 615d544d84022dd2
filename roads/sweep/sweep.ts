import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { openPhone } from '../phone'
import { findBarriers } from './barriers'
import { findGaps } from './empty-fields'
import { findCuts, markup } from './long-texts'
import { pages, queries, samples } from './queries'
import { operationOf, servers, watch } from './watch'

/** How many pages are opened in one start of the app. */
const GROUP = 25
const groups = Array.from({ length: Math.ceil(pages.length / GROUP) }, (_, at) =>
  pages.slice(at * GROUP, (at + 1) * GROUP),
)

/** Changes the data of all answers. */
export const changed = (change: (data: unknown) => unknown) => (phone: Page) =>
  phone.route(servers, async (route) => {
    if (route.request().resourceType() === 'image') return route.continue()
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    await route.fulfill({ response, json: { ...answer, data: change(data) } })
  })

/** A prop that a link from outside might contain: an element that took it over would run it. */
const attack = { innerHTML: markup }

interface Weather {
  user?: string
  /** Changes the server's answers once the app has started. */
  change?: (phone: Page) => Promise<unknown>
  /** The codes with which the servers refuse requests in this weather. Any other refusal is a fault. */
  refusals?: number[]
  /** Also checks whether people can read and use the pages. */
  barriers?: boolean
}

/** Opens pages one after the other in one start of the app, and answers what went wrong. */
async function walk(pages: string[], { user = 'boss', change, refusals, barriers }: Weather) {
  const phone = await openPhone('roads/sweep/', { user })
  const { rest, takeFaults } = watch(phone, refusals)
  const asked = new Map<string, string>()
  let place = 'the start'
  phone.on('request', (request) => asked.set(operationOf(request), place))
  const found: string[] = []
  const note = () => found.push(...takeFaults().map((fault) => `${place}: ${fault}`))

  await phone.locator('.page.on-top').waitFor() // the start would close whatever was opened before its first page
  await rest()
  note()
  await change?.(phone)
  for (const path of pages) {
    place = path
    await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
      path,
      query: { ...queries[path], ...attack },
    })
    await rest(samples.includes(path))
    found.push(...(await findGaps(phone)).map((gap) => `${place}: shows ${gap}`))
    found.push(...(await findCuts(phone)).map((cut) => `${place}: cuts off ${cut}`))
    if (barriers) found.push(...(await findBarriers(phone)).map((barrier) => `${place}: ${barrier}`))
    await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
    note()
  }
  const unknown: string[] = await (await phone.request.get('sandbox/unknown')).json()
  return [...found, ...unknown.map((path) => `${asked.get(path)}: the sandbox lacks ${path}`)]
}

/**
 * Checks that each page can be opened, whatever the servers answer. Each kind of `weather` has a file of its own,
 * because files run at the same time.
 */
export const sweep = (weather: Weather) =>
  test.for(groups.map((pages) => [pages[0]!, pages.at(-1)!, pages] as const))(
    'every page stands from %s to %s',
    { timeout: 20 * inject('patience') }, // a page that hangs is reported by itself before this
    async ([, , pages]) => expect(await walk(pages, weather)).toEqual([]),
  )
