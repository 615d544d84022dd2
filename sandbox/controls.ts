import { Hono } from 'hono'
import contract from 'virtual:contract'
import { makeBusy } from './chains/busy-shop.ts'
import { printerPage } from './printer-page.ts'
import { addMessages } from './seed/chat.ts'
import { addGoods, addSales } from './seed/large-shop.ts'
import { stopAll } from './seed/stopped.ts'
import { Refusal } from './store/context.ts'
import { tagsAround } from './store/counts.ts'
import { canBePaid, payByCode } from './store/money.ts'
import { collectingDocuments, openPayments, owedFor, payDocument, payFor, unpaidGoods } from './store/payments.ts'
import { ownerOf } from './store/organisation.ts'
import type { Print, Printer } from './store/printer.ts'
import type { World } from './store/world.ts'

/*
 * Requests for trying what rarely happens. The page "/sandbox" has buttons for them, and tests send them, too.
 *
 * POST /sandbox/next      makes the next request fail, or the next `times` ones:
 *   path                    only requests whose path contains this text; without it all but those for pictures
 *   delay                   waits this many ms; without any other field the usual answer follows
 *   code, msg               refuses with this code and message
 *   status                  answers this HTTP status, such as 502
 *   broken                  answers something that isn't JSON
 *   drop                    ends the connection without an answer
 * POST /sandbox/settings  changes the sandbox:
 *   tokenSeconds            how long new tokens are valid; the client renews them 50 s before their end
 *   goods, orders           how many the first merchant has at least, with as many customers as orders
 *   messages                how many the chat has at least
 *   stopped                 stops all that the first merchant can stop, such as sales channels and employees
 *   busy                    lets the first merchant do business of all kinds, so that his ledgers have each cause
 * POST /sandbox/pay       a customer pays the payment code `number`
 * POST /sandbox/pay-out   the shop makes the payment of the document `id`
 * POST /sandbox/cut-chat  for `seconds` no chat message arrives in either direction
 * POST /sandbox/reset     back to the first day
 * GET  /sandbox/documents all records of each merchant as they are stored, for tests that check sums and changes
 * GET  /sandbox/contract  what each operation is sent and answers
 * GET  /sandbox/tags      the tags that an RFID reader finds
 * GET  /sandbox/printer   what was printed, with buttons for the printers' troubles; phones use
 *                         GET /sandbox/printer-state and POST /sandbox/prints
 * GET  /sandbox/unknown   the requested operations that the sandbox lacks
 */
export interface Fault {
  path?: string
  times?: number
  delay?: number
  code?: number
  msg?: string
  status?: number
  broken?: boolean
  drop?: boolean
}

export interface State {
  world: World
  faults: Fault[]
  unknown: Set<string>
  /** Until this time no chat message arrives. */
  chatCutUntil: number
}

export function takeFault(state: State, method: string, path: string) {
  const picture = method === 'GET' && path.startsWith('/storage/')
  const fault = state.faults.find((fault) => (fault.path ? path.includes(fault.path) : !picture))
  if (fault && (fault.times = (fault.times ?? 1) - 1) <= 0) state.faults.splice(state.faults.indexOf(fault), 1)
  return fault
}

const documentKinds = [
  'goods',
  'customers',
  'orders',
  'deposits',
  'afterSales',
  'settlements',
  'dailyEntries',
  'transfers',
  'parcels',
  'countPlans',
  'purchaseReturns',
  'services',
  'accounts',
  'wallet',
  'points',
] as const
/** The records and settings of a merchant by kind. References to other documents are replaced by their ids. */
function documents({ allocations }: World, merchant: World['merchants'][0]) {
  const known = new Set<unknown>([...allocations, ...documentKinds.flatMap<object>((kind) => merchant[kind])])
  const each = (record: object) => Object.fromEntries(Object.entries(record).map(([key, value]) => [key, plain(value)]))
  const plain = (value: unknown): unknown => {
    if (value instanceof Set || Array.isArray(value)) return [...value].map(plain)
    if (typeof value !== 'object' || !value) return value
    return known.has(value) ? (value as { id: string }).id : each(value)
  }
  const isKnown = (value: unknown): value is object[] => Array.isArray(value) && known.has(value[0])
  return Object.fromEntries(
    Object.entries(merchant).map(([kind, value]) => [kind, isKnown(value) ? value.map(each) : plain(value)]),
  )
}

const buttons: [label: string, path: string, body: object][] = [
  ['下一个请求慢 3 秒', 'next', { delay: 3000 }],
  ['接下来 10 个请求各慢 1 秒', 'next', { delay: 1000, times: 10 }],
  ['下一个请求被拒绝', 'next', { code: 500, msg: '操作失败，请稍后再试' }],
  ['下一个请求返回 502', 'next', { status: 502 }],
  ['下一个请求返回乱码', 'next', { broken: true }],
  ['下一个请求断线', 'next', { drop: true }],
  ['令牌 1 分钟过期', 'settings', { tokenSeconds: 60 }],
  ['令牌 2 小时过期', 'settings', { tokenSeconds: 7200 }],
  ['聊天断线 20 秒', 'cut-chat', { seconds: 20 }],
  ['库存增加到 20000 件', 'settings', { goods: 20000 }],
  ['恢复初始数据', 'reset', {}],
]
const documentsOf = ({ merchants }: World) => merchants.flatMap(collectingDocuments)
/** The payment codes that customers can pay now, the newest first. */
const payments = (world: World) =>
  documentsOf(world)
    .flatMap(({ showCode, collection: { accounts } }) =>
      accounts
        .filter(canBePaid)
        .map(({ settlementAccountNo, amount }): (typeof buttons)[number] => [
          `${showCode}：支付 ¥${amount}`,
          'pay',
          { number: settlementAccountNo },
        ]),
    )
    .reverse()
/** The payments that the shop has to make, the latest first, and then those for the latest goods that it has bought. */
const debts = ({ merchants }: World) =>
  [
    ...merchants
      .flatMap((merchant) => unpaidGoods(merchant).slice(-5))
      .map((good) => ({ ...good, amount: owedFor(good) })),
    ...merchants.flatMap(openPayments).map((debt) => ({ ...debt, amount: debt.payment.receivable })),
  ]
    .map(({ id, showCode, amount }): (typeof buttons)[number] => [`${showCode}：付款 ¥${amount}`, 'pay-out', { id }])
    .reverse()
const draw = (list: typeof buttons) =>
  list
    .map(([label, path, body]) => `<button data-path="${path}" data-body='${JSON.stringify(body)}'>${label}</button>`)
    .join('\n')
const page = (
  world: World,
) => `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>沙盒</title>
<style>body{font:16px system-ui;max-width:420px;margin:24px auto;padding:0 16px}button{display:block;width:100%;margin:10px 0;padding:12px;font:inherit;border:0;border-radius:8px;background:#e4f5f4}</style>
${draw(buttons)}<output></output>
<p><a href="/sandbox/printer">打印机</a></p>
<h3>待支付的收款码</h3>${draw(payments(world)) || '<p>暂无，刷新页面可更新</p>'}
<h3>待付款的付款单</h3>${draw(debts(world)) || '<p>暂无，刷新页面可更新</p>'}
<script>onclick = async ({ target: { dataset, textContent } }) => {
  if (!dataset.path) return
  const { ok } = await fetch('/sandbox/' + dataset.path, { method: 'POST', body: dataset.body })
  if (ok && dataset.path.startsWith('pay')) return location.reload()
  document.querySelector('output').textContent = textContent + (ok ? '：已设置' : '：失败')
}</script>`

export const controls = (state: State, reset: () => void) =>
  new Hono()
    .onError((error, c) => {
      if (error instanceof Refusal) return c.text(error.message, 409)
      throw error
    })
    .get('/', (c) => c.html(page(state.world)))
    .get('/documents', (c) => c.json(state.world.merchants.map((merchant) => documents(state.world, merchant))))
    .get('/contract', (c) => c.json(contract))
    .get('/tags', (c) => c.json(state.world.merchants.flatMap((merchant) => tagsAround(merchant))))
    .get('/printer', (c) => c.html(printerPage(state.world.printer)))
    .post('/printer', async (c) => {
      const { coverOpen, noPaper, hidden, connected, prints }: Partial<Printer> = await c.req.json()
      const changes = Object.entries({ coverOpen, noPaper, hidden, connected, prints }).filter(
        ([, value]) => value !== undefined,
      )
      Object.assign(state.world.printer, Object.fromEntries(changes))
      return c.body(null, 204)
    })
    .get('/printer-state', (c) => c.json(state.world.printer.state))
    .post('/prints', async (c) => {
      state.world.printer.print(await c.req.json<Print>())
      return c.body(null, 204)
    })
    .get('/unknown', (c) => c.json([...state.unknown]))
    .post('/next', async (c) => {
      state.faults.push(await c.req.json<Fault>())
      return c.body(null, 204)
    })
    .post('/settings', async (c) => {
      const { tokenSeconds, goods, orders, messages, stopped, busy } = await c.req.json<{
        tokenSeconds?: number
        goods?: number
        orders?: number
        messages?: number
        stopped?: boolean
        busy?: boolean
      }>()
      if (tokenSeconds) state.world.tokenSeconds = tokenSeconds
      if (goods) addGoods(state.world, goods)
      if (orders) addSales(state.world, orders)
      if (messages) addMessages(state.world, messages)
      if (stopped) stopAll(state.world)
      if (busy) makeBusy(state.world)
      return c.body(null, 204)
    })
    .post('/pay', async (c) => {
      payByCode(
        documentsOf(state.world).map(({ collection }) => collection),
        (await c.req.json<{ number: string }>()).number,
      )
      return c.body(null, 204)
    })
    .post('/pay-out', async (c) => {
      const { id } = await c.req.json<{ id: string }>()
      for (const merchant of state.world.merchants) {
        for (const payment of openPayments(merchant))
          if (payment.id === id) payDocument({ world: state.world, merchant }, payment)
        for (const good of unpaidGoods(merchant)) if (good.id === id) payFor(ownerOf(state.world, merchant), good)
      }
      return c.body(null, 204)
    })
    .post('/cut-chat', async (c) => {
      state.chatCutUntil = Date.now() + (await c.req.json<{ seconds: number }>()).seconds * 1000
      state.world.chat.hangUp()
      return c.body(null, 204)
    })
    .post('/reset', (c) => {
      reset()
      return c.body(null, 204)
    })
