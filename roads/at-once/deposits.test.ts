/*
 * Changes reservations and sourcing orders behind an open page, by a payment or by a colleague's
 * request, and then goes on tapping what that page still offers. The page must report the new
 * state, and the change must survive the late tap. Where the outcome isn't visible on the phone,
 * the tests ask the server for it. The order of steps matters throughout: first wait for the old
 * state to be on the screen, then change the data, then tap.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { isFree } from '../../sandbox/store/goods'
import { agree, atTop, back, press, showsAt, tapAt } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'

const merchant = seededWorld().merchants[0]!
/**
 * Goods of a single piece, so that one order that gets such a bag leaves none over for another.
 */
const free = merchant.goods.filter((good) => isFree(good) && good.productCount === 1)

test('a reservation that was paid meanwhile leaves the list of unpaid ones once its page has said so', async () => {
  const list = 'reserve/list'
  // Gives the number of the account with settlementStatus 1, or undefined if there is no
  // collection or no such account. So it serves both to find a reservation that can still be paid
  // and to pay it.
  const codeOf = ({ collection }: (typeof merchant.deposits)[number]) =>
    collection?.accounts.find(({ settlementStatus }) => settlementStatus === 1)?.settlementAccountNo
  const unpaid = merchant.deposits.find((one) => one.kind === 'booked' && codeOf(one))!
  const phone = await openSignedIn('boss', `pages/${list}`)
  await tapAt(phone, list, '未收款')
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '部分已收' })
  await card.waitFor()
  // The payment reaches the server without the page, so the card tapped next is still the one from
  // the list of unpaid ones.
  await phone.request.post('/sandbox/pay', { data: { number: codeOf(unpaid) } })
  await card.tap()
  await showsAt(phone, 'reserve-particulars/reserve-particulars', /实收金额¥\d+已收/)
  await phone.goBack()
  // Being hidden behind another page would not do: the card must be gone from the document.
  await card.waitFor({ state: 'detached' })
})

test('a bag that a colleague has found for a customer stays hers if the former one is given up only now', async () => {
  const list = 'find-goods/list/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  // The first button and orders[0] below have to belong to the same order.
  const again = pageOnTop(phone, list).getByRole('button', { name: '重找' }).first()
  await again.waitFor()
  const ask = await askAs(phone)
  const { list: orders } = await ask('DepositMatch/GetDepositMatchList', { pageIndex: 1, shortcut: { orderStatus: 2 } })
  const { id } = orders[0]
  // The colleague gives up the former bag first and then links free[0], so the button on the phone
  // still refers to a match that no longer exists.
  await ask('DepositMatch/AgainMatch', { id })
  await ask('DepositMatch/FindProduct', { id, productId: free[0]!.id })
  await again.tap()
  await agree(phone, '确认重找')
  await showsAt(phone, 'modal/confirm', '关联了其他商品')
  // The late tap must not have released the colleague's bag, so it still counts as matched.
  expect((await ask('Product/GetProductDetails', { id: free[0]!.id })).isMatched).toBe(1)
})

test('an order for which a colleague has found a bag is not cancelled without a word', async () => {
  const [list, form] = ['find-goods/list/list', 'find-goods/cancel/cancel']
  const phone = await openSignedIn('boss', `pages/${list}`)
  const cancel = pageOnTop(phone, list).getByRole('button', { name: '取消', exact: true }).first()
  await cancel.waitFor()
  const ask = await askAs(phone)
  const { list: orders } = await ask('DepositMatch/GetDepositMatchList', { pageIndex: 1, shortcut: { orderStatus: 1 } })
  const { id } = orders[0]
  await ask('DepositMatch/FindProduct', { id, productId: free[0]!.id })
  await cancel.tap()
  await tapAt(phone, form, '请选择取消原因')
  await pageOnTop(phone, form).getByRole('option').first().tap()
  await press(phone, '确认取消', form)
  await agree(phone)
  // The first attempt is stopped by the news of the bag, and the order keeps status 2, which it
  // got when the bag was found. Once that is acknowledged, the same button cancels it, and the
  // status becomes 4.
  await showsAt(phone, 'modal/confirm', '已找到商品')
  expect((await ask('DepositMatch/GetDepositMatchDetails', { id })).orderStatus).toBe(2)
  await agree(phone, '知道了')
  await press(phone, '确认取消', form)
  await agree(phone)
  await atTop(phone, list)
  expect((await ask('DepositMatch/GetDepositMatchDetails', { id })).orderStatus).toBe(4)
})

/**
 * A single line, neither sold nor cancelled, means that one sale or one cancellation settles the
 * whole reservation.
 */
const reserved = merchant.deposits.find(
  ({ kind, lines }) => kind === 'booked' && lines.length === 1 && !lines[0]!.saleId && !lines[0]!.cancelled,
)!
const [{ good: reservedItem, depositPrice, estimatePrice }] = reserved.lines as [(typeof reserved.lines)[0]]
// Each row has the word that the page must show in the end, then the colleague's operation and its
// data. The sale takes the estimate as its price and leaves the deposit out of what is still due:
// an estimate of 5000 with a deposit of 2000 gives receivables of '3000'.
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
  const ask = await askAs(phone)
  await ask(operation, sent)
  // The button is still there because the page was loaded before the colleague's request; the form
  // behind it has to refuse, and going back has to show the new state.
  await tapAt(phone, page, '销售开单')
  await showsAt(phone, 'sell/edit/edit', '该单没有可开单的商品')
  await back(phone, 'sell/edit/edit')
  await showsAt(phone, page, done)
})
