import { existsSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { routes } from '../../src/pages'
import { openSignedIn } from '../phone'
import { findBarriers } from './barriers'
import { queries, samples } from './queries'
import { operationOf, watch } from './watch'

const built = routes.map(({ path }) => path).filter((path) => existsSync(`src/${path}.vue`))
const servers = /^https?:\/\/[^/]+\/(api|IM\/api|price|market|dictionary)\//

const weathers = {
  'without a network': (phone: Page) => phone.route(servers, (route) => route.abort()),
  'refused by the servers': (phone: Page) => phone.route(servers, (route) => route.fulfill({ json: { code: 500, msg: '操作失败', data: null } })),
  'as usual': () => {},
}
type Weather = keyof typeof weathers

/** Opens pages one after the other in one running app, once in each weather. */
async function walk(user: string, pages: string[], ...through: Weather[]) {
  const phone = await openSignedIn(user)
  await phone.emulateMedia({ reducedMotion: 'reduce' })
  const { rest, takeFaults } = watch(phone)
  const asked = new Map<string, string>()
  let place = `the start as ${user}`
  phone.on('request', (request) => asked.set(operationOf(request), place))
  const shell = (call: string) => phone.evaluate(`import('/src/shell/index.ts').then(async (shell) => void await shell.${call})`)
  const found: string[] = []
  const note = () => found.push(...takeFaults().map((fault) => `${place}: ${fault}`))

  await rest()
  note()
  for (const weather of through) {
    await phone.unrouteAll()
    await weathers[weather](phone)
    for (const path of pages) {
      place = `${path} as ${user}, ${weather}`
      await shell(`openPage('${path}', ${JSON.stringify(queries[path])})`)
      await rest(samples.includes(path))
      if (weather === 'as usual') found.push(...(await findBarriers(phone)).map((barrier) => `${place}: ${barrier}`))
      await shell(`relaunch('pages/error/index')`)
      note()
    }
  }
  const unknown: string[] = await (await phone.request.get('sandbox/unknown')).json()
  await phone.context().close()
  return [...found, ...unknown.filter((path) => asked.has(path)).map((path) => `${asked.get(path)}: the sandbox lacks ${path}`)]
}

test('every page stands, whatever the servers answer', { timeout: 180_000 }, async () => {
  const share = (at: number, of: number) => built.filter((_, index) => index % of === at)
  const found = await Promise.all([
    // The usual comes last: what a page keeps of a failure must not spoil it.
    ...[0, 1, 2, 3].map((at) => walk('boss', share(at, 4), 'without a network', 'refused by the servers', 'as usual')),
    ...[0, 1].map((at) => walk('sales', share(at, 2), 'as usual')),
  ])
  expect(found.flat()).toEqual([])
})
