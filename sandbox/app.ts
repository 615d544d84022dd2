import { setTimeout } from 'node:timers/promises'
import { Hono, type Context as Request } from 'hono'
import { listen } from './areas/chat-engine.ts'
import { joined, type OpenOperations, type Operations } from './areas/operations.ts'
import { checkNumbers, checkSent, cutAnswer } from './contract.ts'
import { controls, takeFault, type Fault, type State } from './controls.ts'
import { drawFlag } from './pictures/flags.ts'
import { storage } from './storage.ts'
import { Refusal, refuse } from './store/context.ts'
import { holderOf } from './store/tokens.ts'
import { seededWorld } from './seed/world.ts'
import { webPages } from './web-pages.ts'

/** The operations of all areas. Those that a file exports as `open` need no sign-in. */
const areas = Object.values(
  import.meta.glob<{ operations?: Operations; open?: OpenOperations }>('./areas/**/*.ts', { eager: true }),
)
const open = joined(...areas.map(({ open = {} }) => open))
const signedIn = joined(...areas.map(({ operations = {} }) => operations))

/** Replaces addresses in an answer: records have them without a host, the client gets the host that it has asked. */
const withHost = (host: string) => (_: string, value: unknown) =>
  typeof value === 'string' && /^\/(storage|embed)(\/|$)/.test(value) ? host + value : value
/** The client sends them back with the host. */
const withoutHost = (host: string) => (_: string, value: unknown) =>
  typeof value === 'string' && value.startsWith(`${host}/storage/`) ? value.slice(host.length) : value

async function bodyOf({ req }: Request) {
  if (req.method === 'GET') return req.query()
  const text = await req.text()
  try {
    return text ? JSON.parse(text, withoutHost(new URL(req.url).origin)) : undefined
  } catch {
    return refuse('请求内容无法识别', 400)
  }
}

async function answer(operation: string, body: never, c: Request, state: State) {
  if (open[operation]) return open[operation](body, state)
  if (signedIn[operation])
    return signedIn[operation](
      body,
      holderOf(state.world, c.req.header('Authorization')?.slice('Bearer '.length) ?? '', 'session'),
    )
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

/**
 * The sandbox with all servers that the client talks to. Each call creates a new world. Requests have to match their
 * declarations exactly, unless `isStrict` is false or they have the header "In-Short": tests may leave out fields.
 */
export function createSandbox({ isStrict = true } = {}) {
  const fresh = (): State => ({ world: seededWorld(), faults: [], unknown: new Set(), chatCutUntil: 0 })
  const state = fresh()
  const app = new Hono()
  app.onError((error) => {
    throw error
  }) // an error here is a mistake in the sandbox, not an answer
  app.route(
    '/sandbox',
    controls(state, () => {
      state.world.chat.hangUp()
      Object.assign(state, fresh())
    }),
  )
  const chatIsCut = () => state.chatCutUntil > Date.now()
  app.use('/IM/api/Engine/*', async (c, next) => (chatIsCut() ? fail({ drop: true }, c) : next()))
  app.use(async (c, next) => {
    const fault = takeFault(state, c.req.method, c.req.path)
    return (fault && (await fail(fault, c))) ?? next()
  })
  app.route(
    '/storage',
    storage(() => state.world),
  )
  const pages = webPages(() => state.world)
  app.route('/embed', pages)
  app.route('/market/public', pages)
  app.get('/price/flags/:country', (c) =>
    c.body(drawFlag(c.req.param('country')) ?? '', 200, { 'Content-Type': 'image/svg+xml' }),
  )
  app.all('*', async (c) => {
    const json = (value: unknown) => JSON.stringify(value, withHost(new URL(c.req.url).origin))
    // A gateway may say how old an answer is. Browsers then keep it, unless the client forbids that.
    const headers = {
      'Content-Type': 'application/json',
      'Last-Modified': 'Sat, 01 Jan 2000 00:00:00 GMT',
      Date: new Date().toUTCString(), // Node's own would be the machine's, also in tests on another day
    }
    const send = (code: number, msg: string, data: unknown = null) => c.body(json({ code, msg, data }), 200, headers)
    const operation = c.req.method === 'GET' ? `GET ${c.req.path}` : c.req.path
    try {
      const body = await bodyOf(c)
      checkNumbers(operation, body)
      if (isStrict && !c.req.header('In-Short')) checkSent(operation, body)
      const data = JSON.parse(json((await answer(operation, (body ?? {}) as never, c, state)) ?? null))
      // The official-price service answers 0 for a success.
      return send(c.req.path.startsWith('/price/') ? 0 : 200, 'ok', cutAnswer(operation, data))
    } catch (error) {
      if (error instanceof Refusal) return send(error.code, error.message, error.data)
      throw error
    }
  })
  return Object.assign(app, {
    /** Connects a phone, so that it hears at once of new chat messages. */
    listen: (socket: Parameters<typeof listen>[1]) => (chatIsCut() ? socket.close() : listen(state.world, socket)),
  })
}
