import type { IncomingMessage, ServerResponse } from 'node:http'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { WebSocketServer } from 'ws'
import { contract } from '../tools/build/contract.ts'
import { serversOf } from '../tools/build/settings.ts'
import { accounts, password, smsCode } from './constants/sign-in.ts'

type Sandbox = typeof import('./app.ts')

/** The paths of the sandbox; all others belong to the client. */
const served = /^\/((api|IM\/api|price|market|dictionary|embed|storage)\/|sandbox(\/[a-z-]+)?\/?([?]|$))/i

/** How many worlds are kept; the one that wasn't used for longest is dropped. */
const WORLDS = 100

/** The address where phones connect to the chat. */
const LIVE = '/IM/live'

/**
 * Handles requests to the sandbox. All share one world, unless a cookie `world` names another, which is created when it
 * is first used.
 */
function mount(
  {
    middlewares,
    httpServer,
  }: { middlewares: Connect.Server; httpServer: (ViteDevServer | PreviewServer)['httpServer'] },
  load: () => Promise<Sandbox>,
) {
  interface Served {
    handle: (request: IncomingMessage, response: ServerResponse) => unknown
    listen: ReturnType<Sandbox['createSandbox']>['listen']
  }
  let current: Sandbox | undefined
  let shared: Served
  const named = new Map<string, Served>()
  function fresh(): Served {
    const { fetch, listen } = current!.createSandbox()
    return { handle: getRequestListener(fetch), listen }
  }
  async function worldOf({ headers }: IncomingMessage) {
    const sandbox = await load()
    if (sandbox !== current) {
      current = sandbox
      shared = fresh()
      named.clear()
    }
    const [, name] = /(?:^|; )world=([^;]+)/.exec(headers.cookie ?? '') ?? []
    if (!name) return shared
    const world = named.get(name) ?? fresh()
    named.delete(name)
    named.set(name, world)
    if (named.size > WORLDS) named.delete(named.keys().next().value!)
    return world
  }
  middlewares.use(async (request, response, next) => {
    if (!served.test(request.url ?? '')) return next()
    try {
      await (await worldOf(request)).handle(request, response)
    } catch (error) {
      next(error)
    }
  })
  const sockets = new WebSocketServer({ noServer: true })
  httpServer?.on(
    'upgrade',
    (request: IncomingMessage, socket: Parameters<typeof sockets.handleUpgrade>[1], head: Buffer) => {
      if (request.url?.startsWith(LIVE))
        worldOf(request)
          .then(({ listen }) => sockets.handleUpgrade(request, socket, head, listen))
          .catch(() => socket.destroy())
    },
  )
}

const signIn = [
  `  Sign in with the password ${password}, or with the mobile number and the SMS code ${smsCode}:`,
  ...accounts.map(({ name, mobile, for: use }) => `  ${name.padEnd(10)}${mobile}  ${use}`),
  '  Failures to try: /sandbox',
]

/** Says below the address of the app how to sign in, and which servers it asks in place of the sandbox. */
function printAccounts(server: ViteDevServer | PreviewServer, servers: () => string | undefined) {
  const printUrls = server.printUrls.bind(server)
  server.printUrls = () => {
    printUrls()
    const others = servers() ?? ''
    server.config.logger.info(
      [
        others && `\n  These servers answer in place of the sandbox: ${others}`,
        ...(others.includes('"api/production"') ? [] : signIn),
        '',
      ].join('\n'),
    )
  }
}

const servers: Plugin = {
  name: 'sandbox',
  configureServer(server) {
    mount(server, () => server.ssrLoadModule('/sandbox/app.ts') as Promise<Sandbox>)
    printAccounts(server, () => server.config.env.VITE_SERVERS)
  },
  configurePreviewServer(server) {
    const { alias } = server.config.resolve
    const loaded = runnerImport<Sandbox>(fileURLToPath(new URL('./app.ts', import.meta.url)), {
      resolve: { alias },
      plugins: [contract()],
    }).then(({ module }) => module)
    mount(server, () => loaded)
    printAccounts(server, () => serversOf(resolve(server.config.root, server.config.build.outDir)))
  },
}

/** A plug-in for Vite that serves the sandbox beside the app, in development and in previews. */
export const sandbox = () => [contract(), servers]
