/*
 * Opens the built pages in a running app under six kinds of weather, which differ in what the
 * servers answer, and gathers whatever goes wrong. Each group of pages gets six walks at the same
 * time, and each walk has a phone of its own. A walk starts the app, then sets its weather, then
 * opens its pages in turn. Faults are collected as texts that name page, user and weather, so one
 * run can report many of them.
 */
import { existsSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { routes } from '../../src/pages'
import { openPhone } from '../phone'
import { findBarriers } from './barriers'
import { emptyFields, findGaps } from './empty-fields'
import { findCuts, longTexts, markup } from './long-texts'
import { queries, samples } from './queries'
import { operationOf, watch } from './watch'

const built = routes.map(({ path }) => path).filter((path) => existsSync(`src/${path}.vue`))
/** The pages that a phone walks through. */
const GROUP = 25
/**
 * The folder must follow right after the host. Requests to other addresses get through even
 * 'without a network'.
 */
const servers = /^https?:\/\/[^/]+\/(api|IM\/api|price|market|dictionary)\//i

/** The servers answer as usual, but for the data. */
const changed = (change: (data: unknown) => unknown) => (phone: Page) =>
  phone.route(servers, async (route) => {
    if (route.request().resourceType() === 'image') return route.continue()
    const response = await route.fetch()
    // Only `data` is replaced: the code and message of the real answer stay, so the app still
    // takes it for the same success or refusal.
    const { data, ...answer } = await response.json()
    await route.fulfill({ response, json: { ...answer, data: change(data) } })
  })

const weathers = {
  'without a network': (phone: Page) => phone.route(servers, (route) => route.abort()),
  'refused by the servers': (phone: Page) =>
    phone.route(servers, (route) => route.fulfill({ json: { code: 500, msg: '操作失败', data: null } })),
  'answered with nothing': (phone: Page) =>
    phone.route(servers, (route) => route.fulfill({ json: { code: 200, msg: 'ok', data: null } })),
  'with empty fields': changed(emptyFields),
  'with long texts': changed((data) => longTexts(data)),
  'as usual': () => {},
}
type Weather = keyof typeof weathers

/** What a link may bring along: an element that takes it over runs it. */
const attack = { innerHTML: markup }

/** Opens pages one after the other in one running app, and tells what went wrong. */
async function walk(user: string, pages: string[], weather: Weather) {
  const phone = await openPhone('roads/sweep/', { user })
  const { rest, takeFaults } = watch(phone)
  const asked = new Map<string, string>()
  let place = `the start as ${user}`
  // `place` is read when a request goes out. If several pages ask for the same operation, the last
  // one is named.
  phone.on('request', (request) => asked.set(operationOf(request), place))
  const found: string[] = []
  const note = () => found.push(...takeFaults().map((fault) => `${place}: ${fault}`))

  await rest()
  note()
  // Set only now, so that the start itself gets the usual answers.
  await weathers[weather](phone)
  for (const path of pages) {
    place = `${path} as ${user}, ${weather}`
    // `attack` is spread last and so wins over a prop of the same name in the page's query.
    await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
      path,
      query: { ...queries[path], ...attack },
    })
    await rest(samples.includes(path))
    found.push(...(await findGaps(phone)).map((gap) => `${place}: shows ${gap}`))
    found.push(...(await findCuts(phone)).map((cut) => `${place}: cuts off ${cut}`))
    if (weather === 'as usual' || weather === 'with long texts')
      found.push(...(await findBarriers(phone)).map((barrier) => `${place}: ${barrier}`))
    // Leaving comes before `note()`, so that faults raised meanwhile still count for this page.
    await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
    note()
  }
  const unknown: string[] = await (await phone.request.get('sandbox/unknown')).json()
  return [...found, ...unknown.map((path) => `${asked.get(path)}: the sandbox lacks ${path}`)]
}

/**
 * The last group may be shorter: 60 pages would give 25, 25 and 10.
 */
const groups = Array.from({ length: Math.ceil(built.length / GROUP) }, (_, at) =>
  built.slice(at * GROUP, (at + 1) * GROUP),
)

// The first and last path only fill the title; the test itself takes the third entry.
test.for(groups.map((pages) => [pages[0]!, pages.at(-1)!, pages] as const))(
  'from %s to %s every page stands, whatever the servers answer',
  async ([, , pages]) => {
    const found = await Promise.all([
      walk('boss', pages, 'without a network'),
      walk('boss', pages, 'refused by the servers'),
      walk('boss', pages, 'answered with nothing'),
      walk('boss', pages, 'with empty fields'),
      walk('boss', pages, 'with long texts'),
      walk('sales', pages, 'as usual'),
    ])
    expect(found.flat()).toEqual([])
  },
)
