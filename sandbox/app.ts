import { setTimeout } from 'node:timers/promises'
import { Hono, type Context as Request } from 'hono'
import { common } from './areas/common.ts'
import { customers } from './areas/customers.ts'
import { dictionaries } from './areas/dictionaries.ts'
import { distribution } from './areas/distribution.ts'
import { goodLists } from './areas/good-lists.ts'
import { goodRecord } from './areas/good-record.ts'
import { goods } from './areas/goods.ts'
import { login } from './areas/login.ts'
import { market, marketDictionary } from './areas/market.ts'
import { otherCosts } from './areas/other-costs.ts'
import { overdue } from './areas/overdue.ts'
import { record } from './areas/record.ts'
import { shop } from './areas/shop.ts'
import { staff } from './areas/staff.ts'
import { statement } from './areas/statement.ts'
import { styleLibrary } from './areas/styles.ts'
import { tags } from './areas/tags.ts'
import { user } from './areas/user.ts'
import { version } from './areas/version.ts'
import { warehouses } from './areas/warehouses.ts'
import { controls, takeFault, type Fault, type State } from './controls.ts'
import { joined, Refusal, refuse } from './operations.ts'
import { drawFlag } from './pictures/flags.ts'
import { storage } from './storage.ts'
import { World } from './store/world.ts'
import { holderOf } from './tokens.ts'
import { webPages } from './web-pages.ts'

const open = joined(login, marketDictionary, version)
const signedIn = joined(common, customers, dictionaries, distribution, goodLists, goodRecord, goods, market, otherCosts, overdue, record, shop, staff, statement, styleLibrary, tags, user, warehouses)

/** Records hold addresses without a host; answers name the one that the client asked. */
const withHost = (host: string) => (_: string, value: unknown) => (typeof value === 'string' && /^\/(storage|embed)(\/|$)/.test(value) ? host + value : value)

async function bodyOf({ req }: Request) {
  if (req.method === 'GET') return req.query()
  const text = await req.text()
  try {
    return JSON.parse(text || '{}')
  } catch {
    return refuse('请求内容无法识别', 400)
  }
}

async function answer(c: Request, state: State) {
  const operation = c.req.method === 'GET' ? `GET ${c.req.path}` : c.req.path
  const body = (await bodyOf(c)) as never
  if (open[operation]) return open[operation](body, state)
  if (signedIn[operation]) return signedIn[operation](body, holderOf(state.world, c.req.header('Authorization')?.slice('Bearer '.length) ?? '', 'session'))
  state.unknown.add(operation)
  return refuse(`沙盒没有这个操作：${operation}`, 404)
}

async function fail({ delay = 0, status, broken, drop, code, msg }: Fault, c: Request) {
  await setTimeout(delay)
  if (drop) {
    c.env?.outgoing?.destroy()
    throw new TypeError('Failed to fetch')
  }
  if (status) return new Response('', { status })
  if (broken) return new Response('<html>')
  if (code || msg) return c.json({ code: code ?? 500, msg: msg ?? '', data: null })
  return undefined
}

/** Stand-ins for every server that the client talks to. Each call makes a fresh world. */
export function createSandbox() {
  const fresh = (): State => ({ world: new World(), faults: [], unknown: new Set() })
  const state = fresh()
  const app = new Hono()
  app.onError((error) => { throw error }) // a mistake in here is no answer of a server
  app.route('/sandbox', controls(state, () => Object.assign(state, fresh())))
  app.use(async (c, next) => {
    const fault = takeFault(state, c.req.method, c.req.path)
    return (fault && (await fail(fault, c))) ?? next()
  })
  app.route('/storage', storage(() => state.world))
  app.route('/embed', webPages)
  app.get('/price/flags/:country', (c) => c.body(drawFlag(c.req.param('country')) ?? '', 200, { 'Content-Type': 'image/svg+xml' }))
  app.all('*', async (c) => {
    const send = (code: number, msg: string, data: unknown = null) =>
      c.body(JSON.stringify({ code, msg, data }, withHost(new URL(c.req.url).origin)), 200, { 'Content-Type': 'application/json' })
    try {
      // The official-price service counts from 0.
      return send(c.req.path.startsWith('/price/') ? 0 : 200, 'ok', await answer(c, state))
    } catch (error) {
      if (error instanceof Refusal) return send(error.code, error.message)
      throw error
    }
  })
  return app
}
