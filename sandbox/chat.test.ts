import { fileURLToPath } from 'node:url'
import 'fake-indexeddb/auto'
import { type ViteDevServer, createServer } from 'vite'
import { afterAll, beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { WebSocket } from 'ws'
import { type VnxMessage, ConnectState, ConversationType, SuperTargetId, joined, placeOf } from '@/models/chat'
import { MessagingWeb } from '@/device/messaging.web'
import { password } from './constants/sign-in'
import { sandbox } from './plugin'

/** Like a browser's, it says nothing when it is closed before it was open. */
class Socket extends WebSocket {
  constructor(address: string) {
    super(address)
    this.on('error', () => {})
  }
}

let server: ViteDevServer
let url: string
const post = async (path: string, body: object, token = '') =>
  (
    await fetch(url + path, {
      method: 'POST',
      body: JSON.stringify(body),
      headers: { Authorization: `Bearer ${token}` },
    })
  ).text()
const ask = async (...call: Parameters<typeof post>) => JSON.parse(await post(...call)).data

beforeAll(async () => {
  Object.assign(globalThis, {
    WebSocket: Socket,
    addEventListener: () => {},
    document: { addEventListener() {}, visibilityState: 'visible' },
  })
  server = await createServer({
    configFile: false,
    resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
    plugins: [sandbox()],
    optimizeDeps: { noDiscovery: true },
    server: { host: '127.0.0.1', port: 0, hmr: false },
    logLevel: 'error',
  })
  await server.listen()
  url = server.resolvedUrls!.local[0]!.slice(0, -1)
})
afterAll(() => server.close())
beforeEach(() => post('/sandbox/reset', {}))

/** Somebody's phone, with all that it has heard and said. */
async function phoneOf(userName: string) {
  const { token: session, userId } = await ask(
    '/api/Login/GetToken',
    await ask('/api/Login/Login', { userName, password }),
  )
  const { userToken: token } = await ask('/IM/api/User/GetUserToken', {}, session)
  const phone = new MessagingWeb(url)
  onTestFinished(() => phone.disconnect())
  const known = { status: 0, list: [] as VnxMessage[] }
  const take = (message: VnxMessage) => void (known.list = joined(known.list, [message]))
  await phone.addListener('status', ({ status }: { status: number }) => (known.status = status))
  await phone.addListener('message', ({ message }: { message: VnxMessage }) => take(message))
  await phone.connect({ token, userId })
  await vi.waitFor(() => expect(known.status).toBe(ConnectState.connected))
  async function say(text: string) {
    const message = await phone.save({
      conversationType: ConversationType.group,
      ...placeOf(SuperTargetId),
      senderUserId: userId,
      messageType: 'text',
      text,
    })
    take(message)
    const { code, message: sent } = await phone.send(message)
    take({ ...sent, sentStatus: code ? 'failed' : 'sent' })
    return sent
  }
  const texts = () => known.list.map(({ text, messageType }) => (messageType === 'recall' ? 'recalled' : text))
  return { phone, known, say, texts, session, userId }
}

it('brings what one says to the other at once, and takes it back on both sides', async () => {
  const [boss, peer] = [await phoneOf('boss'), await phoneOf('peer')]
  const said = await peer.say('有没有 Kelly？')
  await vi.waitFor(() => expect(boss.texts()).toEqual(['有没有 Kelly？']))
  expect(await boss.phone.recall(boss.known.list[0]!)).toMatchObject({ code: expect.any(Number) })
  expect(boss.texts()).toEqual(['有没有 Kelly？']) // it isn't his
  expect(await peer.phone.recall(said)).toEqual({ code: 0 })
  await vi.waitFor(() => expect([boss.texts(), peer.texts()]).toEqual([['recalled'], ['recalled']]))
})

it('brings each message once, in one order for all, though the connection was gone and an answer got lost', async () => {
  const [boss, peer] = [await phoneOf('boss'), await phoneOf('peer')]
  await post('/sandbox/cut-chat', { seconds: 2 })
  const sent = await Promise.all(
    [boss, peer].flatMap(({ say }, at) => [1, 2, 3].map((number) => say(`${at} ${number}`))),
  )
  expect(new Set(boss.known.list.map(({ sentStatus }) => sentStatus))).toEqual(new Set(['sent']))
  await boss.phone.send(sent[0]!) // as if nobody had answered
  await vi.waitFor(() => expect(boss.texts()).toHaveLength(6))
  await vi.waitFor(() => expect(peer.texts()).toEqual(boss.texts()))
  expect(boss.texts().filter((text) => text.startsWith('0'))).toEqual(['0 1', '0 2', '0 3'])
  const { list } = await peer.phone.history({ ...placeOf(SuperTargetId), time: Date.now() * 2, before: true, count: 6 })
  expect(list.map(({ text }) => text)).toEqual(boss.texts())
}, 30_000)

it('lets nobody hear or write whose account was frozen, and keeps private what two say to each other', async () => {
  const [boss, peer, jeweller] = [await phoneOf('boss'), await phoneOf('peer'), await phoneOf('jeweller')]
  const message = await peer.phone.save({
    conversationType: ConversationType.private,
    targetId: boss.userId,
    senderUserId: peer.userId,
    messageType: 'text',
    text: '98 折给你',
  })
  expect(await peer.phone.send(message)).toMatchObject({ code: 0 })
  await vi.waitFor(() => expect(boss.texts()).toEqual(['98 折给你']))
  expect(jeweller.texts()).toEqual([])

  const keeper = await phoneOf('chenhao')
  await post('/api/ShopUser/UpdateUserStatus', { userId: keeper.userId, userStatus: 2 }, boss.session)
  await peer.say('早上好')
  await vi.waitFor(() => expect(boss.texts()).toContain('早上好'))
  expect([keeper.texts(), await keeper.say('还在吗')]).toMatchObject([[], { messageUId: '' }])
})

it('keeps all that is written at once', async () => {
  const { phone, userId: senderUserId } = await phoneOf('boss')
  const draft = {
    conversationType: ConversationType.group,
    ...placeOf(SuperTargetId),
    senderUserId,
    messageType: 'text',
  } as const
  await Promise.all(['一', '二', '三'].map((text) => phone.save({ ...draft, text })))
  const { list } = await phone.history({ ...placeOf(SuperTargetId), time: Date.now() * 2, before: true, count: 1 })
  expect(list.slice(-3).map(({ text }) => text)).toEqual(['一', '二', '三'])
})

it('sends nothing under the name of who signs in while it still waits', async () => {
  const [boss, peer] = [await phoneOf('boss'), await phoneOf('peer')]
  await post('/sandbox/cut-chat', { seconds: 1 })
  const waiting = [peer.say('我的第一句'), peer.say('我的第二句')]
  const { userToken: token } = await ask('/IM/api/User/GetUserToken', {}, boss.session)
  await peer.phone.disconnect()
  await peer.phone.connect({ token, userId: boss.userId })
  expect(await Promise.all(waiting)).toMatchObject([{ messageUId: '' }, { messageUId: '' }])
})

it('keeps the search and the pictures of all, whatever somebody sends', async () => {
  const { session } = await phoneOf('peer')
  const { userToken: token } = await ask('/IM/api/User/GetUserToken', {}, session)
  const send = async (content: object, messageId: number) => {
    const message = { ...placeOf(SuperTargetId), messageId, messageType: 'text', text: '', ...content }
    return JSON.parse(await post('/IM/api/Engine/Send', { token, message })).code
  }
  const remote = '/storage/goods/flap-black-gold/0.jpg'
  const contents = [
    { text: 5 },
    { messageType: 'image' },
    { text: '', remote: 5 },
    { messageType: 'image', remote, extra: { text: '急出' } },
    { messageType: 'image', remote, extra: '{"text":50123}' },
  ]
  const codes = []
  for (const [at, content] of contents.entries()) codes.push(await send(content, at + 1))
  expect(codes).toEqual([400, 400, 400, 400, 200])

  const found = await ask(
    '/IM/api/HistoryMessage/Query',
    {
      ...placeOf(SuperTargetId),
      conversationType: ConversationType.group,
      keyWord: '50123',
      pageIndex: 1,
      pageSize: 10,
    },
    session,
  )
  expect(found).toMatchObject([{ text: '50123' }])
  const pictures = await ask(
    '/IM/api/HistoryMessage/QueryHistoryMessageImage',
    {
      conversationType: ConversationType.group,
      targetId: SuperTargetId,
      keyWords: '',
      includeDays: 90,
      pageSize: 10,
      orderbyAscending: true,
      pageIndex: 0,
    },
    session,
  )
  expect(pictures.list).toHaveLength(10)
})

it('outlives a phone that says nonsense, and one that comes while the sandbox is broken', async () => {
  const live = () => new Socket(`${url.replace('http', 'ws')}/IM/live`)
  const confused = live()
  confused.on('open', () => confused.send('?'))
  expect(await new Promise((hear) => confused.on('message', (data) => hear(JSON.parse(String(data)))))).toEqual({
    refused: true,
  })
  vi.spyOn(server, 'ssrLoadModule').mockRejectedValueOnce(new Error('Unexpected token'))
  await new Promise((closed) => live().on('close', closed))
})
