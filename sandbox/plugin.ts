import type { IncomingMessage, ServerResponse } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin } from 'vite'
import { accounts, password, smsCode } from './seed/people.ts'

type Sandbox = typeof import('./app.ts')

/** What belongs to the sandbox; everything else on this port is the client. */
const served = /^\/((api|IM\/api|price|market|dictionary|embed|storage)\/|sandbox(\/[a-z-]+)?\/?([?]|$))/i

/** Of the worlds that nobody asks any more, the oldest are forgotten. */
const WORLDS = 100

/** Everybody shares one world, but who sends a cookie "world" gets the one of that name, made when it is first asked for. */
function mount(middlewares: Connect.Server, load: () => Promise<Sandbox>) {
  type Handle = (request: IncomingMessage, response: ServerResponse) => unknown
  let current: Sandbox | undefined
  let shared: Handle
  const named = new Map<string, Handle>()
  const fresh = (): Handle => getRequestListener(current!.createSandbox().fetch)
  function worldOf({ headers }: IncomingMessage) {
    const [, name] = /(?:^|; )world=([^;]+)/.exec(headers.cookie ?? '') ?? []
    if (!name) return shared
    const handle = named.get(name) ?? fresh()
    named.delete(name)
    named.set(name, handle)
    if (named.size > WORLDS) named.delete(named.keys().next().value!)
    return handle
  }
  middlewares.use(async (request, response, next) => {
    if (!served.test(request.url ?? '')) return next()
    try {
      const sandbox = await load()
      if (sandbox !== current) {
        current = sandbox
        shared = fresh()
        named.clear()
      }
      await worldOf(request)(request, response)
    } catch (error) {
      next(error)
    }
  })
}

/** Serves the stand-in servers from the same port as the app, in development and in preview. */
export const sandbox = (): Plugin => ({
  name: 'sandbox',
  configureServer(server) {
    mount(server.middlewares, () => server.ssrLoadModule('/sandbox/app.ts') as Promise<Sandbox>)
    const printUrls = server.printUrls.bind(server)
    server.printUrls = () => {
      printUrls()
      server.config.logger.info(['', `  Sign in with the password ${password}, or with the mobile number and the SMS code ${smsCode}:`,
        ...accounts.map(({ name, mobile, for: use }) => `  ${name.padEnd(8)}${mobile}  ${use}`), '  Failures to try: /sandbox', ''].join('\n'))
    }
  },
  configurePreviewServer(server) {
    const { alias } = server.config.resolve
    const loaded = runnerImport<Sandbox>(new URL('./app.ts', import.meta.url).pathname, { resolve: { alias } }).then(({ module }) => module)
    mount(server.middlewares, () => loaded)
  },
})
