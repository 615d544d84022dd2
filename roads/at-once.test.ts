/*
 * Checks what a phone shows or refuses once its data have been overtaken by a colleague on another
 * phone, by a request sent straight to the sandbox through `askAs`, or by a customer's payment.
 * Typically a test loads a page, changes the same record elsewhere, then taps on and expects a
 * message, a refreshed page or a refreshed list. That order matters, so many tests wait for a row
 * or a button before they make the change. The records are picked by their state from one seeded
 * world, so the seed has to contain them. Most of the outcome is read from the page on top; the
 * rest is asked of the sandbox.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { AllocationType } from '@/models/allocation'
import { sendState } from '../sandbox/store/allocations'
import { type Good, isFree, isHeld } from '../sandbox/store/goods'
import { isWaiting, stateOf } from '../sandbox/store/deposits'
import { type Order, isCancelled, isKept } from '../sandbox/store/orders'
import { activeLines, isPaid, waitingItems } from '../sandbox/store/settlements'
import { seededWorld } from '../sandbox/seed/world'
import { agree, atTop, back, enterReceipt, giveUp, open, outside, press, showsAt, tapAt } from './hands'
import { answerTo, askAs, loseAnswer, openSignedIn, pageOnTop, pass } from './phone'

const { allocations, merchants } = seededWorld()
const merchant = merchants[0]!
/**
 * Goods with a count of one, so a sale or a transfer with `count: '1'` takes the whole item.
 */
const free = merchant.goods.filter((good) => isFree(good) && good.productCount === 1)
/** This customer has 4,000 yuan in his wallet. */
const { customerId, name: buyer } = merchant.customers[3]!

/**
 * `sharing` puts the second phone on the same data as the first; without it a change made on one
 * wouldn't reach the other. `as const` keeps the result a pair, so destructuring gives two pages
 * instead of elements that may be undefined.
 */
const openTwo = async (path: string) => {
  const first = await openSignedIn('boss', path)
  return [first, await openSignedIn('boss', path, { sharing: first })] as const
}

test('an order that has just been shipped is not cancelled, and its page says so', async () => {
  // The order must be unshipped at the start, or it could be neither shipped nor offered for
  // cancellation.
  const { id } = merchant.orders.find(({ state, parcel }) => state === 1 && !parcel.done)!
  const [shipping, cancelling] = await openTwo(`pages/sell/detail/detail?id=${id}`)
  // The cancellation form is opened and filled before the other phone ships. It therefore still
  // believes in an unshipped order, and the refusal has to come from the answer to `CancelOrder`.
  await tapAt(cancelling, 'sell/detail/detail', '取消订单')
  await pageOnTop(cancelling, 'sell/cancel/cancel').locator('textarea').fill('客户改主意')
  await tapAt(shipping, 'sell/detail/detail', '发货')
  await tapAt(shipping, 'sell/edit/logistics', '自提', '确认发货')
  await showsAt(shipping, 'sell/detail/detail', /发货方式自提.*售后/)

  await tapAt(cancelling, 'sell/cancel/cancel', '确认取消')
  expect((await answerTo(cancelling, 'CancelOrder', () => agree(cancelling))).msg).toBe('该订单已发货，不可取消')
  expect(await pageOnTop(cancelling, 'sell/cancel/cancel').locator('textarea').inputValue()).toBe('客户改主意')
  await giveUp(cancelling, 'sell/cancel/cancel')
  // The page under the form was loaded before the shipment. It has to show the new state without
  // being opened again.
  await showsAt(cancelling, 'sell/detail/detail', /发货方式自提.*售后/)
})

/** Something happens while the phone lies in the pocket for a minute. */
async function whileAway(phone: Page, act: () => Promise<unknown>) {
  // `visibilityState` is a read-only getter that the document inherits, so an own property is laid
  // over it. It must be configurable: the second call, with 'visible', defines it again and would
  // otherwise throw.
  const look = (visibility: string) =>
    phone.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      // Replacing the property fires nothing, so the event is sent by hand. It bubbles, as the
      // real one does, to reach listeners on the window too.
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
    }, visibility)
  await look('hidden')
  await act()
  // Sets the page's clock 61 seconds ahead of the test's own, just over a minute. This has to
  // happen before the page becomes visible, since its handler may compare the times at that
  // moment. Timers go on running under a fixed time.
  await phone.clock.setFixedTime(Date.now() + 61_000)
  await look('visible')
  await pass(phone, 500) // sooner no tap counts
}

test('a sale begins with the price that a colleague has changed while the phone lay in the pocket', async () => {
  const item = 'good/detail/detail'
  const phone = await openSignedIn('sales', `pages/${item}?id=${free[0]!.id}`)
  // Makes sure the page has loaded with the old price; if it loaded after the change, the new
  // price would prove nothing.
  await pageOnTop(phone, item).getByRole('button', { name: '去开单' }).waitFor()
  const ask = await askAs(phone)
  await whileAway(phone, () =>
    ask('Product/SavePriceInfo', [{ priceType: 1, id: free[0]!.id, price: '45678', remark: '' }]),
  )
  await showsAt(phone, item, '45678')
  await tapAt(phone, item, '去开单', '销售开单')
  // The price has to reach the sale form as well, not just the page that was refreshed.
  expect(await pageOnTop(phone, 'sell/edit/edit').getByPlaceholder('成交价').inputValue()).toBe('45678')
})

/**
 * The destination of the transfers below; its name is what the pages must show afterwards.
 */
const room = merchant.warehouses.find(({ name }) => name === '直播间仓')!
// Gives the word for the title, the operation under `Product/`, a function that builds its data
// and the text expected afterwards. The data come from a function because the item is chosen
// inside the test.
test.each<[string, string, (id: string) => object, string]>([
  ['taken in', 'SaveStatusInfo', (id) => ({ ids: [id], status: 1 }), '待上架'],
  ['moved', 'SaveProductInfo', (id) => ({ id, updateTime: Date.now(), wareHouseId: room.warehouseId }), room.name],
  ['repriced', 'SavePriceInfo', (id) => [{ id, priceType: 1, price: '45678', remark: '' }], '45678'],
])('a list shows that a colleague has %s an item once its page has said so', async (_, operation, change, shown) => {
  const [list, item] = ['good/list/list', 'good/detail/detail']
  // Sorts by date of stocking in, latest first, by comparing the dates as text with the arguments
  // swapped. The first item is the one changed; the second serves to mark where the first row of
  // the list ends.
  const [{ id, showCode }, next] = merchant.goods
    .filter(({ status, deleteTime }) => status < 4 && !deleteTime)
    .toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate)) as [Good, Good]
  const phone = await openSignedIn('boss', `pages/${list}`)
  // Confirms that the item is still shown as in transit, which the first case is about to change.
  await showsAt(phone, list, new RegExp(`在途.{1,40}${showCode}`))
  await (
    await askAs(phone)
  )(`Product/${operation}`, change(id))
  // The list hasn't been told of the change. It is the item's page, opened here, that loads the
  // new state.
  await pageOnTop(phone, list).getByText(showCode).first().tap()
  await showsAt(phone, item, shown)
  await back(phone, item)
  // The lookahead is tried before each character and stops the match at the code of the second
  // item. If the new text stood only in a later row, the pattern would therefore fail.
  await showsAt(phone, list, new RegExp(`筛选((?!${next.showCode}).)*${shown}`)) // in the first row
})

test('an item that a colleague has deleted leaves the list once its page has said so', async () => {
  const [list, item] = ['good/list/list', 'good/detail/detail']
  const [{ id, showCode }] = merchant.goods
    .filter(({ status, deleteTime }) => status < 4 && !deleteTime)
    .toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate)) as [Good]
  const phone = await openSignedIn('boss', `pages/${list}`)
  const row = pageOnTop(phone, list).getByText(showCode).first()
  // The row must be on the screen before the item is deleted, so that the tap below hits an entry
  // that is already out of date.
  await row.waitFor()
  const ask = await askAs(phone)
  await ask('Product/DeleteProductInfo', { id })
  await row.tap()
  await showsAt(phone, item, '已被删除')
  await back(phone, item)
  // Waits until the code is gone from the list altogether, so a row that is merely hidden doesn't
  // pass.
  await pageOnTop(phone, list).getByText(showCode).waitFor({ state: 'detached' })
})

/**
 * A batch sent by this merchant that is still being allocated, so that a peer can yet fetch it by
 * its code.
 */
const offered = allocations.find(
  (batch) => batch.sender === merchant && sendState(batch) === AllocationType.allocating,
)!
/**
 * Unpaid and with at least one active line. The request names the goods of all its active lines,
 * so nothing remains in it, which is why the page must say 0 pieces.
 */
const unsettled = merchant.settlements.find((one) => !isPaid(one) && activeLines(one).length > 0)!
const [account] = merchant.accounts
// Only the batch names a `user`, because it is fetched by someone other than the sender. Only the
// settlement names a `tab`, because its row isn't looked for in the tab that opens first. `said`
// is expected on the record's page, `shown` in the list after going back.
test.each([
  {
    what: 'a batch that a peer has fetched',
    list: 'peer-allocation/list/list',
    row: offered.code,
    user: 'jeweller',
    operation: 'PeerAllocation/ExtractAllocation',
    data: { code: offered.code },
    said: /^(?!.*复制取件码).*全部\(\d/s,
    shown: '已提取',
  },
  {
    what: 'an account that a colleague has frozen',
    list: 'settlement-account/list/list',
    row: account!.name,
    operation: 'SettlementAccount/DelSettlementAccountById',
    data: { id: account!.id, status: 1 },
    said: /解冻/,
    shown: '冻结',
  },
  {
    what: 'a settlement that a colleague has cancelled',
    list: 'settle/list',
    tab: '已结款',
    row: '取消结款',
    operation: 'ConsignmentSettlement/CancelSettlementOrder',
    data: { id: unsettled.id, cancelMemo: '', detailsId: activeLines(unsettled).map(({ line }) => line.good.id) },
    said: /实结0件/,
    shown: '共0件',
  },
])('the list shows $what once its page has said so', async ({ list, tab, row, user, operation, data, said, shown }) => {
  const phone = await openSignedIn('boss', `pages/${list}`)
  if (tab) await pageOnTop(phone, list).getByRole('tab', { name: tab }).tap()
  // A locator is resolved anew at each use, so it finds the row even if the list has been redrawn
  // in between.
  const place = pageOnTop(phone, list).locator('[role=link]', { hasText: row })
  await place.first().waitFor()
  await (
    await askAs(phone, user)
  )(operation, data)
  await place.first().tap()
  // Until the list is hidden, the page on top could still be the list itself, and the next step
  // would read the wrong text.
  await pageOnTop(phone, list).waitFor({ state: 'hidden' })
  // For the batch the pattern also demands that the text for copying the code appears nowhere on
  // the page. Its `s` flag lets the dot cross the line breaks that `innerText` contains.
  await expect.poll(() => pageOnTop(phone).innerText()).toMatch(said)
  await phone.goBack()
  await pageOnTop(phone, list).locator('[role=link]', { hasText: shown }).first().waitFor()
})

/**
 * Mode 1 is what the pages show as 自提, so the expected texts below depend on it.
 */
const shipment = { mode: 1, expressNo: '', tailNumber: '' }
const unshipped = merchant.orders.findLast(({ state, parcel }) => state === 1 && !parcel.done)!
/**
 * All lines must still be waiting, so that the reservation can be cancelled as a whole.
 */
const booked = merchant.deposits.findLast(({ kind, lines }) => kind === 'booked' && lines.every(isWaiting))!
// `row` is the text that the card must carry afterwards; an empty one means that the card must
// leave the list.
test.each([
  {
    list: 'sell/list/list',
    good: unshipped.lines[0]!.good,
    page: 'sell/detail/detail',
    operation: 'Order/SaveOrderShipmentInfo',
    data: { id: unshipped.id, shipment },
    shown: '发货方式自提',
    row: '已发货',
  },
  {
    list: 'reserve/list',
    good: booked.lines[0]!.good,
    page: 'reserve-particulars/reserve-particulars',
    operation: 'BookedOrder/CancelBookedOrder',
    data: { id: booked.id, customerAccount: 'a', receivable: '2000' },
    shown: '已取消',
    row: '',
  },
])(
  '$list shows what a colleague has done with an order once its page has said so',
  async ({ operation, data, ...at }) => {
    const phone = await openSignedIn('boss', `pages/${at.list}`)
    // The card is found by the code of its first item, which stays the same whatever happens to
    // the order.
    const card = pageOnTop(phone, at.list).locator('.dated-card', { hasText: at.good.showCode })
    await card.waitFor()
    const ask = await askAs(phone)
    await ask(operation, data)
    await card.tap()
    await showsAt(phone, at.page, at.shown)
    await phone.goBack()
    // A shipped sale stays in the list with its new state, while a cancelled reservation
    // disappears from it.
    if (at.row) await card.getByText(at.row).waitFor()
    else await card.waitFor({ state: 'detached' })
  },
)

test('the list of sales shows what a colleague has shipped while the phone lay in the pocket', async () => {
  const list = 'sell/list/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: unshipped.lines[0]!.good.showCode })
  await card.tap()
  // Pins down the state before the change, so the shipment seen later can come only from the
  // refresh.
  await showsAt(phone, 'sell/detail/detail', '发货方式未发货')
  const ask = await askAs(phone)
  await whileAway(phone, () => ask('Order/SaveOrderShipmentInfo', { id: unshipped.id, shipment }))
  await showsAt(phone, 'sell/detail/detail', '发货方式自提')
  // The list lay under the order's page while the phone was away, and has to be up to date when it
  // is uncovered.
  await phone.goBack()
  await card.getByText('已发货').waitFor()
})

test('a reservation that was paid meanwhile leaves the list of unpaid ones once its page has said so', async () => {
  const list = 'reserve/list'
  // Returns the number of the first account entry with settlement status 1, or undefined if there
  // is no collection or no such entry. It thus serves both to select a deposit and to name what is
  // paid.
  const codeOf = ({ collection }: (typeof merchant.deposits)[number]) =>
    collection?.accounts.find(({ settlementStatus }) => settlementStatus === 1)?.settlementAccountNo
  const unpaid = merchant.deposits.find((one) => one.kind === 'booked' && codeOf(one))!
  const phone = await openSignedIn('boss', `pages/${list}`)
  await tapAt(phone, list, '未收款')
  // Waiting and tapping are strict in Playwright: they fail if several elements match. The tab
  // must therefore hold just one partly paid card, and it must belong to the deposit chosen above.
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '部分已收' })
  await card.waitFor()
  // Pays through the sandbox's own address instead of the app, so no page learns of it from its
  // own action.
  await phone.request.post('/sandbox/pay', { data: { number: codeOf(unpaid) } })
  await card.tap()
  await showsAt(phone, 'reserve-particulars/reserve-particulars', /实收金额¥\d+已收/)
  await phone.goBack()
  await card.waitFor({ state: 'detached' })
})

test('an item that arrives in another warehouse is shown there, also in the list of the former one', async () => {
  const [warehouses, list, item] = ['warehouse/list/list', 'good/list/list', 'good/detail/detail']
  // The latest arrival is taken so that it can be found near the top of its warehouse's list.
  const [newest] = free.toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate))
  const { id, showCode, wareHouseId } = newest!
  const phone = await openSignedIn('boss', `pages/${warehouses}`)
  const ask = await askAs(phone)
  const products = [{ id, count: '1' }]
  // The transfer is made before the list is opened, so the item is already on its way when its
  // page offers to receive it.
  await ask('StockTransfer/AddTransferInfo', { warehouseId: room.warehouseId, memo: '', inTransitStatus: 2, products })
  // Opens the list of the warehouse that the item is leaving; its `wareHouseId` was read from the
  // seed and still names that one.
  await tapAt(phone, warehouses, merchant.warehouses.find(({ warehouseId }) => warehouseId === wareHouseId)!.name)
  await pageOnTop(phone, list).getByText(showCode).first().tap()
  await tapAt(phone, item, '到货入库', '直接上架')
  await agree(phone)
  await showsAt(phone, item, `NO.${showCode}${room.name}`)
  await back(phone, item)
  // The new warehouse must follow the item's code within 60 characters, so that its name in some
  // distant row doesn't count.
  await showsAt(phone, list, new RegExp(`${showCode}.{1,60}${room.name}`))
})

const batch = 'batch/batch-operate'
// Gives the title, the id of the batch task, the status that the goods must have for it, and how
// they are chosen on the page. One case ticks a single item by name; the other selects all goods
// at once, so the item sent away is included without being named.
test.each<[string, task: number, status: number, choose: (phone: Page, name: string) => Promise<unknown>]>([
  [
    'taking it off the shelf',
    2,
    3,
    async (phone, name) => {
      await pageOnTop(phone, batch).getByRole('checkbox', { name }).tap()
      await tapAt(phone, batch, '完成')
    },
  ],
  [
    'putting all goods on the shelf',
    1,
    1,
    async (phone) => {
      await tapAt(phone, batch, '全选')
      await pageOnTop(phone, batch).getByRole('button', { name: '所有商品全选' }).tap()
      await agree(phone, '商品上架')
    },
  ],
])('what a colleague has just sent away is not received by %s', async (_, task, status, choose) => {
  // Held goods are left out. Of the rest with the wanted status the latest is taken, to be among
  // the first on the page.
  const [{ id, name, showCode }] = merchant.goods
    .filter((good) => good.status === status && !good.deleteTime && !isHeld(good))
    .toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate)) as [Good]
  const phone = await openSignedIn('boss', `pages/good/${batch}?id=${task}`)
  await pageOnTop(phone, batch).getByText(showCode).waitFor()
  const ask = await askAs(phone)
  const products = [{ id, count: '1' }]
  await ask('StockTransfer/AddTransferInfo', { warehouseId: room.warehouseId, memo: '', products })
  await choose(phone, name)
  await showsAt(phone, 'modal/confirm', '移库在途')
  // Status 2 is what the transfer has given the item. Had the batch task been carried out
  // regardless, the item would have left it.
  expect((await ask('Product/GetProductDetails', { id })).status).toBe(2)
})

test('a bag that a colleague has found for a customer stays hers if the former one is given up only now', async () => {
  const list = 'find-goods/list/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const again = pageOnTop(phone, list).getByRole('button', { name: '重找' }).first()
  await again.waitFor()
  const ask = await askAs(phone)
  const { list: orders } = await ask('DepositMatch/GetDepositMatchList', { pageIndex: 1, shortcut: { orderStatus: 2 } })
  // Relies on the sandbox listing the orders as the page does, so that the first one here is the
  // one whose button was found above.
  const { id } = orders[0]
  // The colleague gives up the former bag and links a new one. The button on the phone still
  // refers to the former, and tapping it must not release the new one.
  await ask('DepositMatch/AgainMatch', { id })
  await ask('DepositMatch/FindProduct', { id, productId: free[0]!.id })
  await again.tap()
  await agree(phone, '确认重找')
  await showsAt(phone, 'modal/confirm', '关联了其他商品')
  // The new bag must still be matched, so the warning came instead of the action and not after it.
  expect((await ask('Product/GetProductDetails', { id: free[0]!.id })).isMatched).toBe(1)
})

test('an order for which a colleague has found a bag is not cancelled without a word', async () => {
  const [list, form] = ['find-goods/list/list', 'find-goods/cancel/cancel']
  const phone = await openSignedIn('boss', `pages/${list}`)
  // The name must match exactly, since 取消 is also a part of longer labels.
  const cancel = pageOnTop(phone, list).getByRole('button', { name: '取消', exact: true }).first()
  await cancel.waitFor()
  const ask = await askAs(phone)
  const { list: orders } = await ask('DepositMatch/GetDepositMatchList', { pageIndex: 1, shortcut: { orderStatus: 1 } })
  const { id } = orders[0]
  // The order goes from status 1 to 2 here, while the list on the phone still offers to cancel it
  // as if nothing had been found.
  await ask('DepositMatch/FindProduct', { id, productId: free[0]!.id })
  await cancel.tap()
  await tapAt(phone, form, '请选择取消原因')
  await pageOnTop(phone, form).getByRole('option').first().tap()
  await press(phone, '确认取消', form)
  await agree(phone)
  await showsAt(phone, 'modal/confirm', '已找到商品')
  // The first attempt has changed nothing: the status is still 2, not 4.
  expect((await ask('DepositMatch/GetDepositMatchDetails', { id })).orderStatus).toBe(2)
  await agree(phone, '知道了')
  // After the notice the same form may be sent again. This time the user knows of the bag, so the
  // cancellation goes through and the status becomes 4.
  await press(phone, '确认取消', form)
  await agree(phone)
  await atTop(phone, list)
  expect((await ask('DepositMatch/GetDepositMatchDetails', { id })).orderStatus).toBe(4)
})

test('a stock count that looks forgotten is not deleted without a word while a colleague counts', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '进行中' })
  await card.waitFor()
  const ask = await askAs(phone)
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { status: 1, pageIndex: 1, pageSize: 1 })).list
  // Status 2 picks lines that are not yet counted. `actualQuantity` is read before the next
  // request, so it is the number counted so far.
  const { list: lines, actualQuantity } = await ask('StockCheck/GetCheckList', { id, status: 2, pageIndex: 1 })
  await ask('StockCheck/SaveCheckInfo', { id: lines[0].id, quantity: '1', remark: '' })
  await card.getByText('删除').tap()
  await agree(phone)
  // One more piece than before: if 12 had been counted, the question must say 13, although the
  // list was loaded when it was 12.
  await showsAt(phone, 'modal/confirm', `已盘${actualQuantity + 1}件`)
  await agree(phone, '取消')
  // Declining must leave the stock count in place, and the list must have taken over the new
  // number too.
  await showsAt(phone, list, `${actualQuantity + 1}实盘`)
})

test('who ends a stock count is told of missing goods only if colleagues have not counted them since', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '进行中' })
  await card.waitFor()
  const ask = await askAs(phone)
  const [{ id, quantity }] = (await ask('StockCheck/GetCheckPlanDataList', { status: 1, pageIndex: 1, pageSize: 1 }))
    .list
  await card.getByText('结束盘点').tap()
  // The first try shows that goods are missing. It is called off, so the same card can be used
  // after the colleagues have counted.
  await showsAt(phone, 'modal/confirm', '当前有未盘点商品')
  await agree(phone, '取消')
  // Asks with page index -1 instead of 1, as the loop has to reach every line that is left. A
  // single uncounted one would bring back the notice about missing goods.
  const { list: lines } = await ask('StockCheck/GetCheckList', { id, status: 2, pageIndex: -1 })
  for (const line of lines) await ask('StockCheck/SaveCheckInfo', { id: line.id, quantity: '1', remark: '' })
  await card.getByText('结束盘点').tap()
  await showsAt(phone, 'modal/confirm', '是否确认结束盘点')
  await agree(phone, '取消')
  // With nothing left to count, the counted number equals the planned quantity.
  await showsAt(phone, list, `${quantity}实盘`)
})

test('who tries to end a stock count again, because the answer got lost, is told that another one has taken its place', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const { name, warehouseId } = merchant.warehouses[0]!
  const ask = await askAs(phone)
  // Adds a second stock count in progress, which appears first in the list. When it ends, another
  // one moves up into its place.
  await ask('StockCheck/AddCheckPlanInfo', { warehouseId: [warehouseId], lockStatus: 2 })
  await open(phone, list)
  const first = pageOnTop(phone, list).locator('.dated-card').first()
  await expect.poll(() => first.innerText()).toContain(name)
  // The request is carried out but its answer never arrives, so the user has reason to try once
  // more.
  await loseAnswer(phone, 'SaveCheckPlanInfo', async () => {
    await first.getByText('结束盘点').tap()
    await showsAt(phone, 'modal/confirm', `${name}当前有未盘点商品`)
    await agree(phone)
  })
  // The same locator now finds whichever card comes first, so the name vanishes as soon as the
  // ended count has left that place.
  await expect.poll(() => first.innerText()).not.toContain(name)
  // The heading holds several parts separated by commas, of which the first is the name to be
  // expected in the question.
  const [next] = (await first.getByRole('heading').innerText()).split(',')
  await first.getByText('结束盘点').tap()
  // The question has to name the count that would really be ended now, not the one that the user
  // had in mind.
  await showsAt(phone, 'modal/confirm', `${next}当前有未盘点商品`)
})

test('an order that a colleague has shipped while the phone lay in the pocket says so', async () => {
  // Takes the second of the unshipped orders, so at least two must exist in the seed.
  const { id } = merchant.orders.filter(({ state, parcel }) => state === 1 && !parcel.done)[1]!
  const phone = await openSignedIn('boss', `pages/sell/detail/detail?id=${id}`)
  await pageOnTop(phone, 'sell/detail/detail').getByRole('button', { name: '发货' }).waitFor()
  const ask = await askAs(phone)
  await whileAway(phone, () => ask('Order/SaveOrderShipmentInfo', { id, shipment: { mode: 1, memo: '', imgUrl: '' } }))
  await showsAt(phone, 'sell/detail/detail', /发货方式自提.*售后/)
})

test('a wallet pays one of two sales, and that one once though its answer got lost', async () => {
  const form = 'sell/edit/edit'
  // Fills in a complete sale to this customer and stops short of confirming it. That way two forms
  // can be ready before either one touches the wallet. Given a phone in `sharing`, the new one
  // works on the same data.
  const sell = async ({ id, showCode, name, sellPrice }: (typeof free)[0], sharing?: Page) => {
    const product = {
      id,
      showCode,
      name,
      imgUrl: '',
      count: '1',
      productCount: 1,
      isBooked: 2,
      isPayDeposit: 2,
      sellPrice,
      dealPrice: '4000',
    }
    const phone = await openSignedIn('boss', '', { sharing })
    await (
      await askAs(phone)
    )('Product/SavePriceInfo', [{ id, priceType: 1, price: product.sellPrice, remark: '' }])
    await open(phone, form, { product })
    await tapAt(phone, form, '准确填写有助于生成客户画像')
    await pageOnTop(phone, 'picker-pages/customer-order').getByText(buyer).first().tap()
    await tapAt(phone, form, '方便统计各渠道业绩')
    await pageOnTop(phone, form).getByRole('dialog').getByText(/-/).first().tap()
    await tapAt(phone, form, '请选择所属门店')
    await pageOnTop(phone, form).getByRole('dialog').getByText(merchant.shops[0]!.shopName, { exact: true }).tap()
    await tapAt(phone, form, '我方收取款项的账户明细')
    const collection = pageOnTop(phone, 'picker-pages/collection-detail-merchants')
    await collection.getByRole('switch').tap()
    // 4000 is both the price agreed and all that the wallet holds, so it covers one such sale and
    // leaves nothing for another.
    await collection.getByPlaceholder('请输入').first().fill('4000')
    await collection.getByText('保存').tap()
    await pageOnTop(phone, form).waitFor()
    return phone
  }
  const first = await sell(free[0]!)
  // Must share with the first phone, otherwise each sale would meet a full wallet.
  const second = await sell(free[1]!, first)
  // The order is booked and the wallet goes from 4000 to 0, yet the phone doesn't hear of it. The
  // second sale then needs 4000 from an empty wallet and is refused.
  await loseAnswer(first, 'AddOrderInfoNew', () => tapAt(first, form, '确认开单'))
  expect((await answerTo(second, 'AddOrderInfoNew', () => tapAt(second, form, '确认开单'))).msg).toBe(
    '客户钱包余额不足',
  )
  // The refused form keeps its payment and its price, so nothing has to be typed again.
  await showsAt(second, form, /收款明细¥4000/)
  expect(await pageOnTop(second, form).getByPlaceholder('成交价').inputValue()).toBe('4000')

  // Sends the sale once more because the answer was lost. The app asks whether it is the same one,
  // and saying yes must lead to the success page without a second order.
  await tapAt(first, form, '确认开单')
  await agree(first, '是同一单')
  await pageOnTop(first, 'sell/edit/success').waitFor()
  const ask = await askAs(first)
  expect((await ask('CustomerWallet/GetBalance', { customerId })).availableAmount).toBe(0)
  const { list } = await ask('Order/GetOrderDataList', {
    pageIndex: 1,
    pageSize: 20,
    select: { customerId: [customerId] },
  })
  // Looks for orders with either of the two items. Two matches would mean that the repeated sale
  // was booked twice or the refused one went through.
  expect(
    list.filter(({ products }: { products: { productInfo: { id: string } }[] }) =>
      products.some(({ productInfo: { id } }) => [free[0]!.id, free[1]!.id].includes(id)),
    ),
  ).toHaveLength(1)
})

test('an owner is paid once for her goods; who comes second is told which of them, and keeps the memo', async () => {
  const [{ good }] = waitingItems(merchant) as [ReturnType<typeof waitingItems>[0]]
  const [first, second] = await openTwo('pages/settle/list')
  const card = (phone: Page) => pageOnTop(phone, 'settle/list').locator('.dated-card').filter({ hasText: good.name })
  // Both phones open the form before either one saves, so each still lists the item as waiting for
  // payment.
  for (const phone of [first, second]) await card(phone).getByRole('button', { name: '结款' }).tap()
  await pageOnTop(second, 'settle/add').locator('textarea').fill('月底付')
  expect((await answerTo(first, 'AddSettlementOrder', () => tapAt(first, 'settle/add', '确认新增'))).code).toBe(200)
  await tapAt(second, 'settle/add', '确认新增')
  // The pattern wants some text between the colon and the request to check, which is where the
  // removed item is named.
  await showsAt(second, 'modal/confirm', /已无需在本单结款，已从本单移除：.+请核对/)
  await agree(second, '知道了')
  expect(await pageOnTop(second, 'settle/add').locator('textarea').inputValue()).toBe('月底付')
  await giveUp(second, 'settle/add')
  await atTop(second, 'settle/list')
  // Giving up the form returns to a list that was loaded before the payment; the card has to
  // vanish from it as well.
  await card(second).waitFor({ state: 'detached' })
})

test('two colleagues edit one customer: both changes stay, and who changes the same is asked', async () => {
  const form = 'customer/edit/edit'
  const phones = await openTwo(`pages/${form}?id=${customerId}`)
  const [first, second] = phones
  const remark = (phone: Page) => pageOnTop(phone, form).getByPlaceholder('请输入客户备注')
  const wechat = (phone: Page) => pageOnTop(phone, form).getByPlaceholder('请填写微信号')
  // Opened before anyone saves, so this third phone also starts from the old customer data.
  const late = await openSignedIn('boss', `pages/${form}?id=${customerId}`, { sharing: first })
  // The first two phones change different fields, whereas the third changes the same remark as the
  // second.
  await wechat(first).fill('zihan')
  await remark(second).fill('只收全新')
  await remark(late).fill('周末到店')
  // They save one after the other. The second still holds the old WeChat name, and its save must
  // not put that back over 'zihan'.
  for (const phone of phones)
    expect((await answerTo(phone, 'SaveCustomerInfo', () => tapAt(phone, form, '保存'))).code).toBe(200)

  await tapAt(late, form, '保存')
  await showsAt(late, 'modal/confirm', /备注对方：只收全新/)
  // Keeping the other's remark drops 周末到店. The check below then finds the first phone's WeChat
  // name and the second phone's remark together.
  expect((await answerTo(late, 'SaveCustomerInfo', () => agree(late, '保留对方的'))).code).toBe(200)
  const ask = await askAs(first)
  expect(await ask('Customers/GetCustomerInfo', { id: customerId })).toMatchObject({
    wechat: 'zihan',
    remark: '只收全新',
  })
})

const [orders, order] = ['sell/list/list', 'sell/detail/detail']
/**
 * Neither cancelled nor shipped, so these sales can still be cancelled, edited and paid.
 */
const openSales = merchant.orders.filter(({ cancelTime, parcel }) => !cancelTime && !parcel.done)
/** A part is paid, and the customer has a code for the rest. */
const coded = openSales.find(({ collection }) => collection.accounts.at(-1)?.settlementStatus === 1)!
const rest = String(coded.collection.accounts.at(-1)!.amount)
/**
 * No payment is recorded yet, so the whole price of its first line is due, and the case creates
 * the code for it itself.
 */
const unpaid = openSales.find(({ collection }) => !collection.accounts.length)!
const price = String(unpaid.lines[0]!.dealPrice)

type Act = (phone: Page) => Promise<unknown>
// `begin` brings the phone to the page that is open during the payment, and `leave` leads from
// there to the sale's own page, where the check follows. `test.for` hands over the row as one
// array, so the test takes it apart itself; `test.each` would spread it.
test.for<[open: string, sale: typeof coded, due: string, begin: Act, leave: Act]>([
  ['the list', coded, rest, async () => {}, (phone) => tapAt(phone, orders, coded.lines[0]!.good.name)],
  [
    'its cancellation',
    coded,
    rest,
    async (phone) => {
      await tapAt(phone, orders, coded.lines[0]!.good.name)
      await tapAt(phone, order, '取消订单')
      await atTop(phone, 'sell/cancel/cancel')
    },
    async (phone) => {
      // Sends the cancellation although the money has come in meanwhile. The notice that follows
      // is confirmed, and the form is then left without cancelling.
      await tapAt(phone, 'sell/cancel/cancel', '是', '确认取消')
      await agree(phone)
      await agree(phone, '知道了')
      await giveUp(phone, 'sell/cancel/cancel')
    },
  ],
  [
    'its form',
    coded,
    rest,
    async (phone) => {
      await tapAt(phone, orders, coded.lines[0]!.good.name)
      await tapAt(phone, order, '编辑')
      await pageOnTop(phone, 'sell/edit/edit').locator('textarea').fill('送礼盒')
    },
    async (phone) => {
      // The unsaved text makes the form worth saving; the app answers with a notice about the
      // payment instead, and the form is given up.
      await tapAt(phone, 'sell/edit/edit', '保存')
      await agree(phone, '知道了')
      await giveUp(phone, 'sell/edit/edit')
    },
  ],
  [
    'its new code',
    unpaid,
    price,
    async (phone) => {
      await tapAt(phone, orders, unpaid.lines[0]!.good.name)
      await tapAt(phone, order, '实收金额')
      await tapAt(phone, 'amount-detail/amount-new-detail', '编辑收款')
      const form = 'picker-pages/collection-detail-edit'
      await tapAt(phone, form, '二维码收款')
      await enterReceipt(phone, '微信-静安旗舰店', price)
      await tapAt(phone, form, '保存')
      await showsAt(phone, 'sell/edit/success-gathering', price)
    },
    (phone) => back(phone, 'sell/edit/success-gathering'),
  ],
])(
  'a customer who pays while %s is open is asked by no page for the money again',
  async ([, sale, due, begin, leave]) => {
    const phone = await openSignedIn('boss', `pages/${orders}`)
    await tapAt(phone, orders, '本月订单', '全部') // the sale may be of the month before
    const row = pageOnTop(phone, orders).locator('.dated-card', { hasText: sale.lines[0]!.good.name })
    // Anchored at both ends, it accepts just 部分已收 or 未收, so the sale is known to be open before
    // the customer pays.
    await row.getByText(/^(部分已|未)收$/).waitFor()
    await begin(phone)
    await outside(phone, `支付 ¥${due}`)
    await leave(phone)
    await showsAt(phone, order, /实收金额¥[\d.]+已收/)
    await back(phone, order)
    // The exact match keeps 部分已收, which also ends in 已收, from passing as fully paid.
    await row.getByText('已收', { exact: true }).waitFor()
  },
)

/**
 * One line, neither sold nor cancelled. A single sale or cancellation therefore settles the
 * reservation as a whole, and its page can show one plain state.
 */
const reserved = merchant.deposits.find(
  ({ kind, lines }) => kind === 'booked' && lines.length === 1 && !lines[0]!.saleId && !lines[0]!.cancelled,
)!
const [{ good: reservedItem, depositPrice, estimatePrice }] = reserved.lines as [(typeof reserved.lines)[0]]
// The amount still to be received is the estimated price less the deposit. It is calculated with
// numbers and turned back into text: a price of '10000' with a deposit of '2000' gives '8000'.
test.for<[done: string, operation: string, sent: object]>([
  [
    '已开单',
    'Order/AddOrderInfoNew',
    {
      customerId: reserved.customerId,
      bookedOrderId: reserved.id,
      saleChannel2Id: '101',
      shopId: merchant.shops[0]!.shopId,
      shipmentStatus: 2,
      products: [{ id: reservedItem.id, dealPrice: estimatePrice, count: '1' }],
      dealAmount: estimatePrice,
      depositAmount: depositPrice,
      receivables: String(Number(estimatePrice) - Number(depositPrice)),
      receivablesInfo: { accounts: [] },
    },
  ],
  ['已取消', 'BookedOrder/CancelBookedOrder', { id: reserved.id, isDeposit: 1, cancelMemo: '' }],
])('nobody collects for a reservation that a colleague has just made %s', async ([done, operation, sent]) => {
  const page = 'reserve/reserve-particulars/reserve-particulars'
  const phone = await openSignedIn('boss', `pages/${page}?id=${reserved.id}`)
  await showsAt(phone, page, '未开单')
  await (
    await askAs(phone)
  )(operation, sent)
  // The page was loaded before the colleague's change and still offers the sale. The form is the
  // first to find that nothing is left to sell.
  await tapAt(phone, page, '销售开单')
  await showsAt(phone, 'sell/edit/edit', '该单没有可开单的商品')
  await back(phone, 'sell/edit/edit')
  await showsAt(phone, page, done)
})

/**
 * Runs while the tests are being collected. If the seed has no such service, reading `id` from
 * undefined throws there, before a single test has started.
 */
const serviceIn = (state: string, kind: string) =>
  merchant.services.find((service) => service.kind === kind && service.state === state)!.id
/**
 * Deposits without lines are passed over, so the form that is opened has goods to refer to.
 */
const depositIn = (state: number, kind: string) =>
  merchant.deposits.find((one) => stateOf(one) === state && one.kind === kind && one.lines.length)!.id
/**
 * A cancelled order isn't kept either, so it has to be excluded first to leave those whose goods
 * came back.
 */
const isAllBack = (order: Order) => !isCancelled(order) && !isKept(order)
const collection = 'pages/picker-pages/collection-detail-edit'
const [reservation, sourcing] = ['pages/reserve/edit/edit', 'pages/find-goods/edit/edit']
// The fourth entry is the word expected after 该单已; without it the notice must say 取消.
test.each<[order: string, form: string, id: string, done?: string]>([
  ['a cancelled sale', 'pages/sell/edit/edit', merchant.orders.find(isCancelled)!.id],
  ['a cancelled reservation', reservation, depositIn(4, 'booked')],
  ['a reservation whose goods were sold', reservation, depositIn(3, 'booked'), '开单'],
  ['a sourcing order for which goods were found', sourcing, depositIn(2, 'matched'), '找到商品'],
  ['a cancelled appraisal', 'pages/authenticate/edit/edit', serviceIn('cancelled', 'appraisal')],
  ['an appraisal with its results', 'pages/authenticate/edit/complete', serviceIn('done', 'appraisal'), '完成'],
  ['a cancelled repair', 'pages/curing/maintain', serviceIn('cancelled', 'maintenance')],
  ["a cancelled repair's cancellation", 'pages/curing/components/cancel', serviceIn('cancelled', 'maintenance')],
  ['a finished repair', 'pages/curing/maintain', serviceIn('done', 'maintenance'), '完成'],
  ['a sale whose goods have all come back', 'pages/sell/edit/edit', merchant.orders.find(isAllBack)!.id, '全部退货'],
  ["a cancelled sale's money", collection, merchant.orders.find(isCancelled)!.id],
  ["a cancelled reservation's money", `${collection}?vnxBusType=bookedorder`, depositIn(4, 'booked')],
])("who opens the form of %s, as a page that doesn't know it still offers, is told so", async (_, form, id, done) => {
  // One form already brings a query of its own, so the id is joined with `&` there and with `?`
  // elsewhere.
  const phone = await openSignedIn('boss', `${form}${form.includes('?') ? '&' : '?'}id=${id}`)
  await showsAt(phone, 'modal/confirm', `该单已${done ?? '取消'}`)
  await agree(phone, '知道了')
  // Compares the path without its query and searches the whole document, not just the page on top.
  // The form must be gone, not merely covered by another page.
  await expect.poll(() => phone.locator(`[data-path="${form.split('?')[0]}"]`).count()).toBe(0)
})
