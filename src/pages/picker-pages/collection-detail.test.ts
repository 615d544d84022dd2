/*
 * Drives four collection forms inside a started shell and checks what they show, ask, answer and
 * send. A test sets its stubs, calls open with a path and a query, works the fields with type,
 * pick and tap, then calls the save that open returned. The orders and others forms take their
 * data from the query and hand a value back, while edit loads an order or deposit itself and books
 * through gatheringService. Stubs from beforeEach serve as defaults; a test that changes one must
 * do so before the step that loads.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { button, openForAnswer, openPage, startPages, tap } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { type AfterSales, AfterSaleKind } from '@/models/after-sale'
import { type CollectionLine, type ReceivablesInfo, newLine } from '@/models/collection'
import type { SaleOrder } from '@/models/order/record'
import type { BookedOrder } from '@/models/reservation'
import type { DepositMatch } from '@/models/sourcing'
import { afterSaleService } from '@/services/after-sale'
import { customerOperateService } from '@/services/customer-operate'
import { gatheringService } from '@/services/gathering'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { goBack, openPages } from '@/shell'
import { useUserStore } from '@/store/user'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { showToast } from '@/utils/toast'
import DepositCollection from '../reserve/reserve-particulars/collection-detail-edit.vue'
import CollectionDetail from './collection-detail.vue'
import CollectionDetailEdit from './collection-detail-edit.vue'
import CollectionDetailMerchants from './collection-detail-merchants.vue'

// The rest of the module stays real. Both mocks return undefined until a test gives them an
// answer, so a test whose amounts differ from what is due sets confirm before it saves.
vi.mock('@/utils/dialogs', async (load) => ({ ...(await load<object>()), confirm: vi.fn(), showTipConfirm: vi.fn() }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))

const groups = [
  {
    id: 'g',
    name: '微信',
    option: [
      { id: '1', name: '静安' },
      { id: '2', name: '徐汇' },
    ],
  },
]
beforeEach(() => {
  // The reset has to come first: it wipes call counts and answers left by the test before, and
  // would wipe the stubs below as well if it ran after them.
  vi.resetAllMocks()
  vi.spyOn(orderService, 'getSettlementAccountPicker').mockResolvedValue(ok({ list: groups }))
  vi.spyOn(orderService, 'getQrSettlementAccounts').mockResolvedValue(ok(groups))
  vi.spyOn(customerOperateService, 'getWalletSummary').mockResolvedValue(
    ok({ totalAmount: 100, freezeAmount: 0, availableAmount: 100 }),
  )
  // Set anew each time because the store outlives a test, and one test below swaps this list for
  // another permission.
  useUserStore().permission.powerList = ['receipt_bill_zhaoshang']
})

/**
 * Builds a line on top of newLine, which makes it colType 1. The values come last and so override
 * anything here, the account included. Amounts are numbers when they stand for stored money and
 * strings when they stand for typed text.
 */
const line = (values: Partial<CollectionLine> = {}): CollectionLine => ({
  ...newLine(),
  accountId: '1',
  name: '微信-静安',
  amount: 200,
  ...values,
})
const all = <Found extends HTMLElement>(selector: string) => [...document.querySelectorAll<Found>(selector)]
const fields = (label: string) => all(`[role=group][aria-label=${label}] .control`)
/**
 * An empty input yields '' and not the picker text, because ?? passes over null and undefined
 * only. A field without an input is read from its picker.
 */
const shown = (label: string) =>
  fields(label).map(
    (field) => field.querySelector('input')?.value ?? field.querySelector('.picker-layout')!.textContent!.trim(),
  )
/**
 * Gives the total collected first and the difference second, untrimmed: ' ¥ 0' is even, '- ¥ 40'
 * is 40 short and ' ¥ 50' is 50 too much.
 */
const sums = () => all('dd').map(({ textContent }) => textContent)
/**
 * Setting value from code fires no event, so the input event is sent by hand for the form to
 * notice. at counts the fields that bear this label, from 0.
 */
async function type(label: string, text: string, at = 0) {
  const input = fields(label)[at]!.querySelector('input')!
  input.value = text
  input.dispatchEvent(new Event('input'))
  await flushPromises()
}
async function pick(name: string, at = 0) {
  await vi.waitUntil(() => !all('.option').length) // an earlier choice has moved out
  fields('收款账户')[at]!.querySelector('button')!.click()
  // The drawer may still be loading its accounts after the click, so this waits for the exact
  // text, group and account joined as in 微信-静安.
  await vi.waitUntil(() => all('.option').some(({ textContent }) => textContent === name))
  all('.option')
    .find(({ textContent }) => textContent === name)!
    .click()
  await flushPromises()
}

/**
 * Starts the shell with all the forms and the pages they may lead to, opens one of them and
 * returns a function that saves it. The query is spread last, so its value replaces the empty
 * default.
 */
async function open(path: 'edit' | 'deposit' | 'orders' | 'others', query: object) {
  await startPages({
    home: { render: () => null },
    orders: CollectionDetailMerchants,
    others: CollectionDetail,
    edit: CollectionDetailEdit,
    deposit: DepositCollection,
    'pages/sell/detail/detail': { render: () => null },
    'pages/settlement-account/list/list': { render: () => '结算账户' },
  })
  const answer = openForAnswer<ReceivablesInfo>(path, { value: {}, ...query })
  // The sums appear once the form has its data; the flush after it lets loads that are already
  // answered reach the page before a test reads it.
  await vi.waitUntil(() => all('dd').length)
  await flushPromises()
  return async () => {
    await tap('保存')
    await flushPromises()
    // Gives the form 300 ms to answer. 'open' says only that no answer came, so tests that expect
    // it mostly check the message too. The answer stays pending after that, and the same save can
    // be called again.
    return Promise.race([answer, new Promise<string>((resolve) => setTimeout(resolve, 300, 'open'))])
  }
}

test('who may not know what is due is told no difference, nor asked about it', async () => {
  const save = await open('others', { shouldGet: '***', value: { accounts: [line()] } })
  expect(fields('应收金额')[0]!.textContent).toBe('¥ ***')
  // With a masked due amount no difference can be worked out: the mask is repeated in its place,
  // and saving 200 raises no question.
  expect(sums()).toEqual(['200', '***'])
  expect(await save()).toMatchObject({ totalCollectionAmount: 200 })
  expect(confirm).not.toHaveBeenCalled()
})

test('of an order that exists, what was collected and codes stay as they are', async () => {
  // Under settlementStatus 2 a line reads 已收款. colType 2 is collection by code, which the form
  // sets on a tap on 二维码收款.
  const code = line({ colType: 2, colSetAccId: 8, settlementStatus: 1, settlementAccountNo: 'SK8' })
  const cash = line({ amount: 300, colSetAccId: 9, settlementStatus: 2 })
  const save = await open('orders', { id: '7', shouldGet: 500, value: { accounts: [code, cash] } })
  expect(document.body.textContent).toContain('自主收款已收款')
  expect(document.body.textContent).not.toContain('删除账户')
  expect([fields('收款账户')[0]!.querySelector('button')!.disabled, fields('金额')[0]!.querySelector('input')]).toEqual(
    [true, null],
  )
  expect(button('自主收款')).toBeUndefined() // it takes no taps
  expect(sums()).toEqual(['500', ' ¥ 0'])
  // 300 + 200 meets the 500 due, so nothing is asked. The cash line comes first in the answer
  // though it was handed in second, and toEqual holds the form to that order.
  expect(await save()).toEqual({ accounts: [cash, code], imgList: [], totalCollectionAmount: 500, walletAmount: null })
  expect(confirm).not.toHaveBeenCalled()
})

test('an amount asks for its account and counts with it; a tap on a way of collecting begins the line anew', async () => {
  const save = await open('orders', {
    shouldGet: 100,
    value: { accounts: [line({ amount: '60' }), line({ amount: '40', accountId: '' })] },
  })
  // The 40 has no account and is left out of the total, so 60 of 100 leaves 40 open. The missing
  // account stops the save before the difference is asked about.
  expect(sums()).toEqual(['60', '- ¥ 40'])
  expect(await save()).toBe('open')
  expect(document.body.textContent).toContain('请选择收款账户')
  expect(confirm).not.toHaveBeenCalled()
  await tap('自主收款')
  // The second line was colType 1 already, and the tap on that same way still empties its amount.
  // The first line keeps its 60.
  expect([shown('金额'), sums()]).toEqual([
    ['60', ''],
    ['60', '- ¥ 40'],
  ])
  await tap('二维码收款')
  expect(document.body.textContent).toContain('收款二维码在开单后生成展示')
  await pick('微信-徐汇', 1)
  expect(await save()).toBe('open')
  expect(document.body.textContent).toContain('请输入金额')
  await type('金额', '30', 1)
  // 60 + 30 is 90 of 100 due, so the form asks; this answer lets the save go on.
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect(await save()).toMatchObject({
    accounts: [
      { amount: '60', colType: 1 },
      { amount: '30', colType: 2, accountId: '2', name: '微信-徐汇' },
    ],
    totalCollectionAmount: 90,
  })
})

test('a removed line takes only its own money along', async () => {
  const accounts = [
    line({ amount: '60' }),
    line({ amount: '30', accountId: '2', name: '微信-徐汇' }),
    line({ amount: '10' }),
  ]
  const save = await open('orders', { shouldGet: 40, value: { accounts } })
  all('button')
    .find(({ textContent }) => textContent.trim() === '删除账户')!
    .click()
  await flushPromises()
  expect([shown('收款账户'), shown('金额'), sums()]).toEqual([
    ['微信-徐汇', '微信-静安'],
    ['30', '10'],
    ['40', ' ¥ 0'],
  ])
  expect(await save()).toMatchObject({ accounts: accounts.slice(1), totalCollectionAmount: 40 })
})

test('an account is called frozen only once the accounts have come', async () => {
  let come = (_: ReturnType<typeof ok<{ list: typeof groups }>>) => {}
  // The promise runs its function at once, so come is already the real resolver when the form
  // opens. Until it is called the form knows no accounts and shows the name that came with the
  // line.
  vi.mocked(orderService.getSettlementAccountPicker).mockReturnValue(new Promise((resolve) => (come = resolve)))
  await open('orders', { value: { accounts: [line({ accountId: '3', name: '银行卡-旧卡' })] } })
  expect(shown('收款账户')).toEqual(['银行卡-旧卡'])
  // Account 3 is not among 1 and 2, and only now can the form tell that it is gone.
  come(ok({ list: groups }))
  await flushPromises()
  expect(shown('收款账户')).toEqual(['已冻结账户'])
})

test('a shop without accounts is led to where they are added, and chooses the new one in the same drawer', async () => {
  // Only the first load finds no accounts. The next one falls back to the stub of beforeEach with
  // its two accounts, as if one had been added meanwhile.
  vi.mocked(orderService.getSettlementAccountPicker).mockResolvedValueOnce(ok({ list: [] }))
  useUserStore().permission.powerList = ['finance_account']
  const save = await open('orders', { shouldGet: 60 })
  await type('金额', '60')
  fields('收款账户')[0]!.querySelector('button')!.click()
  await vi.waitUntil(() => document.body.textContent.includes('暂无收款账户'))
  await tap('去添加')
  await vi.waitUntil(() => document.body.textContent.includes('结算账户'))
  // The event makes the waiting drawer load again, so options appear without a second click on the
  // field. The 60 typed before has to survive the detour.
  dispatchRefreshEvent(['account'])
  await vi.waitUntil(() => all('.option').length)
  all('.option')[0]!.click()
  expect(await save()).toMatchObject({ accounts: [{ accountId: '1', amount: '60' }] })
})

test('accounts that fail to load are loaded again in the drawer that waits for them', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  let fail = (_: Error) => {}
  // Only this first load hangs and then fails; the retry meets the stub of beforeEach. Waiting for
  // the status before failing proves that the drawer was open while the load was still running.
  vi.mocked(orderService.getSettlementAccountPicker).mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  await open('orders', { shouldGet: 60 })
  fields('收款账户')[0]!.querySelector('button')!.click()
  await vi.waitUntil(() => document.querySelector('.panes [role=status]'))
  fail(new Error('no network'))
  await vi.waitUntil(() => document.querySelector('.panes [role=alert]'))
  document.querySelector<HTMLElement>('.panes [role=alert] button')!.click()
  await vi.waitUntil(() => all('.option').length)
})

test('outside selling each account stands once, and the wallet takes the place of lines without an amount', async () => {
  // The wallet may give 150: the 100 available plus the 50 this order took from it before.
  const save = await open('others', { customerId: '5', shouldGet: 150, orderOriginWallet: 50 })
  await pick('微信-静安')
  await tap('添加收款账户')
  await pick('微信-静安', 1)
  expect(showToast).toHaveBeenCalledWith({ message: '当前结款账户已存在，请重新选择' })
  // The second line keeps its placeholder, so the refused choice leaves no trace. The orders form,
  // by contrast, takes the same account twice.
  expect(shown('收款账户')).toEqual(['微信-静安', '请选择收款账户'])

  const wallet = document.querySelector<HTMLElement>('[role=switch]')!
  wallet.click()
  await flushPromises()
  expect(fields('金额')).toHaveLength(0)
  await type('钱包抵扣', '150.01')
  // 150.01 also differs from the 150 due. With that question answered, only the balance can be
  // what keeps the form open.
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect(await save()).toBe('open')
  expect(showToast).toHaveBeenLastCalledWith({ message: '客户钱包余额不足' })
  await type('钱包抵扣', '150')
  expect(await save()).toEqual({ accounts: [], imgList: [], totalCollectionAmount: 150, walletAmount: 150 })
})

// The line covers the 60 due by itself. An emptied wallet field is then saved as null, neither as
// '' nor as 0, and does not block the save as it does in the deposit form below.
test.each(['orders', 'others'] as const)('a wallet that is to pay nothing is left empty for %s', async (path) => {
  const save = await open(path, { customerId: '5', shouldGet: 60, value: { accounts: [line({ amount: '60' })] } })
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await flushPromises()
  await type('钱包抵扣', '')
  expect(await save()).toMatchObject({ totalCollectionAmount: 60, walletAmount: null })
})

test("a deposit's own form tells of payment codes at once, keeps a line when its way changes, and asks what the wallet pays", async () => {
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
    ok({ receivablesInfo: { receivable: 60 }, details: [] as object[] } as BookedOrder),
  )
  const save = await open('deposit', { id: 'B1', customerId: '5' })
  // Nobody has tapped 二维码收款 yet; the orders form is seen to give this hint after such a tap.
  expect(document.body.textContent).toContain('收款二维码在开单后生成展示')
  await pick('微信-静安')
  await type('金额', '60')
  await tap('二维码收款')
  // Account and amount outlive the change of way here, while the orders form empties the line.
  expect([shown('收款账户'), shown('金额')]).toEqual([['微信-静安'], ['60']])
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await flushPromises()
  await type('钱包抵扣', '')
  expect(await save()).toBe('open')
  expect(document.body.textContent).toContain('请输入钱包抵扣')
})

// Turned on, the wallet offers what is due less what was typed, up to its balance of 100. With 20
// typed the rest is 130 and it offers 100; with 90 typed the rest is 60 and it offers just that.
test.each(['orders', 'others'] as const)('the wallet takes the rest of what was typed for %s', async (path) => {
  const save = await open(path, { customerId: '5', shouldGet: 150 })
  const wallet = document.querySelector<HTMLElement>('[role=switch]')!
  async function turn() {
    wallet.click()
    await flushPromises()
  }
  await pick('微信-静安')
  await type('金额', '20')
  await turn()
  expect([shown('金额'), shown('钱包抵扣')]).toEqual([['20'], ['100']]) // as much as it has
  await turn()
  // Turned off, the wallet's 100 leaves the sum again: 150 - 20 is 130 short.
  expect(sums()).toEqual(['20', '- ¥ 130'])
  await type('金额', '90')
  await turn()
  expect(await save()).toMatchObject({ accounts: [{ accountId: '1', amount: '90' }], walletAmount: 60 })
  expect(confirm).not.toHaveBeenCalled()
})

test("who may not see the customer's balance can collect the rest of an order that his wallet has paid in part", async () => {
  // The refusal comes as a code with null data, not as a rejected promise. The form then knows
  // only the 50 that the order took before.
  vi.mocked(customerOperateService.getWalletSummary).mockResolvedValue({ code: 500, msg: '', data: null })
  const value = { accounts: [line({ amount: '100' })], walletAmount: 50 }
  const save = await open('orders', { customerId: '5', shouldGet: 150, orderOriginWallet: 50, value })
  // 51 is more than those 50 and needs the balance, which the page offers to load again. Back at
  // 50 no balance is needed, and 100 + 50 meets what is due.
  await type('钱包抵扣', '51')
  expect(document.body.textContent).toContain('重新加载')
  await type('钱包抵扣', '50')
  expect(await save()).toMatchObject({ totalCollectionAmount: 150, walletAmount: 50 })
})

test('what a colleague has taken from the wallet meanwhile is shown once a save was refused', async () => {
  await open('orders', { shouldGet: 300, customerId: 'c' })
  expect(document.body.textContent).toContain('可用余额：¥100')
  vi.mocked(customerOperateService.getWalletSummary).mockResolvedValue(
    ok({ totalAmount: 20, freezeAmount: 0, availableAmount: 20 }),
  )
  // The event stands in for the refused save. The stub has to change before it, since the event is
  // what makes the form ask for the balance again.
  dispatchRefreshEvent(['customerPage'])
  await vi.waitFor(() => expect(document.body.textContent).toContain('可用余额：¥20'))
})

test('what a colleague has put into the wallet meanwhile can be used at once', async () => {
  // Changes what the next load of the balance will say; a form that is open learns of it only when
  // it asks again.
  const fill = (availableAmount: number) =>
    vi
      .mocked(customerOperateService.getWalletSummary)
      .mockResolvedValue(ok({ totalAmount: availableAmount, freezeAmount: 0, availableAmount }))
  fill(0)
  const save = await open('orders', { shouldGet: 300, customerId: 'c' })
  fill(200)
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  // The wallet was empty when the form opened, so 200 can come only from a load that the switch
  // set off. That load takes time, hence the wait.
  await vi.waitFor(() => expect(shown('钱包抵扣')).toEqual(['200']))
  await type('钱包抵扣', '300')
  // The form last saw 200. Saving 300 without the toast shows that the balance is read once more
  // on save.
  fill(300)
  expect(await save()).toMatchObject({ walletAmount: 300 })
  expect(showToast).not.toHaveBeenCalledWith({ message: '客户钱包余额不足' })
})

test('money that is booked already stays when the wallet pays the rest', async () => {
  // This line has an amount and is booked, so the wallet joins it: 100 + 50 is the 150 due. Lines
  // without an amount give way to the wallet instead.
  const cash = line({ amount: 100, colSetAccId: 9, settlementStatus: 2 })
  const save = await open('others', { customerId: '5', shouldGet: 150, value: { accounts: [cash] } })
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await flushPromises()
  await type('钱包抵扣', '50')
  expect(await save()).toMatchObject({ accounts: [cash], totalCollectionAmount: 150, walletAmount: 50 })
})

test('a payment that has gone back to the customer is taken away with an amount of 0', async () => {
  const others = [line({ amount: 100, colSetAccId: 8 }), line({ accountId: '2', amount: 50, colSetAccId: 9 })]
  const save = await open('others', { shouldGet: 50, value: { accounts: others } })
  // An amount of 0 drops the line from the answer instead of saving it with 0. The other line
  // stays untouched, and its 50 is all that is due.
  await type('金额', '0')
  expect(await save()).toMatchObject({ accounts: [others[1]], totalCollectionAmount: 50 })
})

test('what a wallet has paid stays where its customer is not known', async () => {
  const value = { accounts: [line({ amount: 100 })], walletAmount: 50 }
  // Without a customerId there is no customer whose balance could be asked for. The 50 still
  // counts, so 100 + 50 meets the 150 due and no question comes.
  const save = await open('others', { shouldGet: 150, orderOriginWallet: 50, value })
  expect(await save()).toMatchObject({ totalCollectionAmount: 150, walletAmount: 50 })
  expect(confirm).not.toHaveBeenCalled()
})

/**
 * An order as the server holds it, with 500 due. The casts let it carry just the part the form
 * reads.
 */
const stored = (accounts: CollectionLine[], walletAmount = 0) =>
  ok({ receivablesInfo: { receivable: 500, accounts, walletAmount } } as Partial<SaleOrder> as SaleOrder)

test('what others have collected meanwhile is shown before anything is booked, and booked once', async () => {
  const send = vi.spyOn(gatheringService, 'modifyReceivablesInfo').mockResolvedValue(ok(null))
  const known = line({ amount: 300, colSetAccId: 9, settlementStatus: 2 })
  const load = vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(stored([known]))
  const save = await open('edit', { id: '7', customerId: '5' })
  await tap('添加收款')
  await pick('微信-静安')
  await type('金额', '200')
  load.mockResolvedValue(stored([known, line({ colSetAccId: 10, settlementStatus: 2 })], 50))
  vi.mocked(confirm).mockResolvedValue('confirm') // it is the same payment
  await save()
  expect(showTipConfirm).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('收款明细已有更新'))
  expect(send).not.toHaveBeenCalled()
  // 300 + 200 + 50 from the wallet is 550, which is 50 above the 500 due. Had the typed 200 stayed
  // as a line of its own, the total would be 750.
  expect([document.body.textContent!.match(/已收款/g), sums()]).toEqual([
    ['已收款', '已收款'],
    ['550', ' ¥ 50'],
  ])

  // The form now shows what the server holds, so this save goes through without a second notice.
  // Just the two stored lines are sent; the typed one has merged into them.
  await save()
  expect(send).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      accounts: [expect.objectContaining({ colSetAccId: 9 }), expect.objectContaining({ colSetAccId: 10 })],
      walletAmount: 50,
    }),
  )
})

// The columns after the query are what is due and paid for the sale, what is paid for the deposit
// of 300, and what the wallet then offers. For the sale, the deposit has 400 - 300 = 100 too much,
// so 2700 - 100 leaves 2600. For a deposit, the sale has 2800 - 2700 = 100 too much, so 300 - 150
// - 100 leaves 50.
test.each([
  ['a sale', { id: '7' }, 2700, 0, 400, '2600'],
  ['a deposit', { id: 'B1', vnxBusType: 'bookedorder' }, 2700, 2800, 150, '50'],
  ['the deposit of a search', { id: 'M1', vnxBusType: 'depositmatch' }, 2700, 2800, 150, '50'],
])('who collects for %s later is told what was paid too much for the other', async (...given) => {
  const [, query, due, sold, left, rest] = given
  const money = (receivable: number, amount: number) => ({ receivable, accounts: [{ amount }] })
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(
    ok({
      id: '7',
      receivablesInfo: money(due, sold),
      products: [{ sellStatus: 3 }],
      bookedOrder: { id: 'B1', showCode: 'YD1' },
    } as SaleOrder),
  )
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
    ok({ receivablesInfo: money(300, left), details: [{ id: '7', products: [] as object[] }] } as BookedOrder),
  )
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(
    ok({ receivablesInfo: money(300, left), orderNo: 'XS7' } as DepositMatch),
  )
  // The usual balance of 100 would cap the offer and hide the 2600 of the first row.
  vi.spyOn(customerOperateService, 'getWalletSummary').mockResolvedValue(
    ok({ totalAmount: 5000, freezeAmount: 0, availableAmount: 5000 }),
  )
  await open('edit', { ...query, customerId: '5' })
  expect(document.body.textContent).toContain('客户已多付¥100，收款时请扣除')
  all('[role=switch]')[0]!.click()
  await vi.waitFor(() => expect(shown('钱包抵扣')).toEqual([rest]))
  // Once the wallet's amount has been lowered by the 100, the notice changes from a request to
  // deduct it into word that this is done.
  expect(document.body.textContent).toContain('客户已多付¥100，差额已扣除')
})

// The credit of -100 lowers the 500 to 400. Collecting 400 is therefore even and raises no
// question, while 500 is 100 too much and is asked about once.
test.each([
  ['400', 0],
  ['500', 1],
])('of 500 due, for which 100 were paid before, %s are collected: asked %i times', async (amount, times) => {
  vi.mocked(confirm).mockResolvedValue('cancel')
  const save = await open('orders', { shouldGet: 500, credit: '-100', value: { accounts: [line({ amount })] } })
  await save()
  expect(confirm).toHaveBeenCalledTimes(times)
})

test('what came too much for an exchange while the form of its sale was open is told before more is booked', async () => {
  const money = (receivable: number, amount: number) => ({ receivable, accounts: [{ amount, settlementStatus: 2 }] })
  const afterSales = [{ id: '9', showCode: 'SH9', afterSalesType: AfterSaleKind.EXCHANGE }]
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(
    ok({ id: '7', receivablesInfo: money(3000, 2000), afterSales, products: [{ sellStatus: 3 }] } as SaleOrder),
  )
  const exchange = (paid: number) =>
    ok({ id: '9', afterSalesAmount: 2000, receiptInfo: money(2000, paid) } as AfterSales)
  const load = vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue(exchange(0))
  const send = vi.spyOn(gatheringService, 'modifyReceivablesInfo')
  const save = await open('edit', { id: '7' })
  // The exchange was unpaid when the form opened and now has 3000 for 2000, which is 1000 too
  // much. Only a fresh load of the after-sale on save can bring that up.
  load.mockResolvedValue(exchange(3000))
  vi.mocked(confirm).mockResolvedValue('confirm') // the amounts differ
  await save()
  expect(showTipConfirm).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('客户已多付¥1000'))
  expect(send).not.toHaveBeenCalled()
})

test('who may not see the exchanges of a sale collects for it', async () => {
  const receivablesInfo = { receivable: 2700, accounts: [] as CollectionLine[] }
  const afterSales = [{ id: '9', showCode: 'SH9', afterSalesType: AfterSaleKind.EXCHANGE }]
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(ok({ receivablesInfo, afterSales } as SaleOrder))
  // The refusal arrives as an answer without data. The form has to do without the exchange and
  // still show the 2700 due for the sale.
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue({ code: 100401, msg: '暂无权限', data: null })
  await open('edit', { id: '7' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('¥ 2700'))
})

test('who has left a slow save keeps the page that he is on by then', async () => {
  let answer = () => {}
  // The request stays pending until answer is called. The 500 collected equals the 500 due, so the
  // save reaches it without a question.
  const send = vi
    .spyOn(gatheringService, 'modifyReceivablesInfo')
    .mockReturnValue(new Promise((resolve) => (answer = () => resolve(ok(null)))))
  vi.spyOn(orderService, 'getOrderDetail').mockResolvedValue(stored([line({ amount: 500, colSetAccId: 9 })]))
  const save = await open('edit', { id: '7' })
  await save()
  expect(send).toHaveBeenCalledOnce()
  await goBack()
  await openPage('orders')
  answer()
  await vi.waitFor(() => expect(showToast).toHaveBeenLastCalledWith({ type: 'success', message: '操作成功' }))
  // Leaves time for a late step back to happen. If the finished save closed whatever page is on
  // top, orders would be missing from the stack below.
  await flushPromises()
  expect(openPages().map(({ route }) => route.path)).toEqual(['home', 'orders'])
})
