/*
 * Compares what the client's calculations promise with what the store then books, on shops whose
 * past is made of random steps. someDay plays such a past and lets the client's services read from
 * it; an act picks a fitting document, works out the promise from what is shown, saves, and
 * returns the pair of promised and real amounts. It returns nothing when the day offers no fitting
 * document. The promise has to be worked out before the saving, which changes the documents it
 * rests on. The loop at the end runs each act over a thousand seeds.
 */
import { expect, it, vi } from 'vitest'
import { orderOf, whyClosed } from '@/layout-components/money/order-of'
import { AfterSaleKind, linesOfOrder, refundLimit, returnTotal } from '@/models/after-sale'
import { depositBack, openIn, paidBack, saleBack, walletPart } from '@/models/open-money'
import { loadOrderWithMoney, loadReservation } from '@/saving/order-with-money'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { add, compare } from '@/utils/money'
import { areas } from './chains/steps'
import { Desk, openWorld } from './chains/shop'
import { dice } from './seed/random'
import { Refusal } from './store/context'
import { isWaiting, partsOf } from './store/deposits'
import { isFree } from './store/goods'
import type { Collection, Refund } from './store/money'
import { type Order, isCancelled, isKept, openOfAll } from './store/orders'
import { day } from './utils/time'

// What a form tells the customer before it is saved must be what he then gets, whatever has happened before.

const steps = Object.values({ ...areas.sales, ...areas.reservations, ...areas.sourcing })

/** A shop after some steps that are chosen by chance. */
function someDay(seed: number) {
  // The dice depend on the seed, so the choices of a failing day can be repeated.
  const { pick, whole } = dice(`foreseen ${seed}`)
  const world = openWorld()
  for (let left = whole(3, 25); left > 0; left--)
    try {
      pick(steps)(
        new Desk(
          world,
          0,
          Array.from({ length: 12 }, () => whole(0, 719)),
        ),
      )
    } catch (error) {
      // A step that does not fit the state of the shop is refused and passed over; any other error
      // is a real failure.
      if (!(error instanceof Refusal)) throw error
    }
  const desk = new Desk(world, 0)
  // The client reads the same documents.
  const answers = (path: string) => (sent: object) =>
    Promise.resolve(ok(JSON.parse(JSON.stringify(desk.ask(path, sent)))))
  // Each day points the mocks at its own desk, so days must run one after the other. The way
  // through JSON gives the client a copy, which later steps cannot change under it.
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(answers('Order/GetOrderDetail'))
  vi.spyOn(orderService, 'getReserveDetail').mockImplementation(answers('BookedOrder/GetBookedOrderDetails'))
  vi.spyOn(orderService, 'getFindGoodDetail').mockImplementation(answers('DepositMatch/GetDepositMatchDetails'))
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockImplementation(answers('AfterSales/GetAfterSalesDetail'))
  // The spread copies own fields only, so ask has to be one, while merchant is handed over by
  // name.
  return { ...desk, merchant: desk.merchant, pick, whole }
}
type Day = ReturnType<typeof someDay>

const toAccount = { isDeposit: 2, account: 'a', customerAccount: 'a', cancelMemo: '' }
/** What comes into the wallets, and goes to the customer's account. */
function backFrom({ merchant }: Day, act: () => void, refundOf: () => Refund | undefined) {
  const wallets = () => merchant.wallet.reduce((sum, { amount }) => sum + Number(amount), 0)
  const before = wallets()
  act()
  const { receivable = 0, walletAmount = 0 } = refundOf() ?? {}
  const wallet = wallets() - before
  // The part of the refund that goes to the wallet is in the growth of the wallets already, so it
  // is taken off once: growth 30, receivable 100 and walletAmount 30 make 30 + 100 - 30 = 100.
  return { wallet, all: wallet + Number(receivable) - Number(walletAmount) }
}

async function comesBack(day: Day, isExchange: boolean) {
  const { merchant, ask, pick, whole } = day
  const orders = merchant.orders.filter((order) => order.parcel.done && isKept(order))
  const given = merchant.goods.find(isFree)
  if (!orders.length || (isExchange && !given)) return
  const order = pick(orders)
  const { open, ...shown } = (await loadOrderWithMoney(order.id)).data!
  const [first, ...others] = linesOfOrder(shown)
  const lines = [first!, ...others.filter(() => whole(0, 1))]
  const price = isExchange ? pick([100, 400]) : 0
  // Goods worth 1000 against a new one at 400 leave 600 to give back. With nothing left there is
  // no repayment to compare, so the day is skipped.
  const worth = Number(returnTotal(lines)) - price
  if (worth <= 0) return
  const form = {
    ...toAccount,
    orderId: order.id,
    afterSalesType: isExchange ? AfterSaleKind.EXCHANGE : AfterSaleKind.RETURN,
    products: isExchange ? [{ id: given!.id, dealPrice: String(price), count: '1' }] : [],
    returnProducts: lines.map(({ id, count }) => ({ id, count })),
  }
  const { all } = backFrom(
    day,
    () => ask('AfterSales/AddAfterSalesInfo', form),
    () => order.cases.at(-1)!.payment,
  )
  return [{ all: Number(paidBack(String(worth), open)) }, { all }]
}
/** The most that the form accepts for a refund is the most that the server does. */
async function refunds({ merchant, ask, pick }: Day) {
  const orders = merchant.orders.filter(
    (order) => order.parcel.done && isKept(order) && !order.cases.some(({ kind }) => kind === AfterSaleKind.REFUND),
  )
  if (!orders.length) return
  const shown = (await loadOrderWithMoney(pick(orders).id)).data!
  const limit = Number(refundLimit(shown))
  const isAccepted = (refund: number) => {
    const form = { ...toAccount, orderId: shown.id, afterSalesType: AfterSaleKind.REFUND, refund, returnProducts: [] }
    try {
      ask('AfterSales/AddAfterSalesInfo', form)
      return 1
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return 0
    }
  }
  // Tried before the limit itself: an accepted refund changes the order, after which a cent more
  // could be refused for that reason. toFixed takes off the rounding error of the sum.
  const more = isAccepted(Number((limit + 0.01).toFixed(2)))
  return [
    { more: 0, limit: limit > 0 ? 1 : 0 },
    { more, limit: isAccepted(limit) },
  ]
}
async function cancelsSale(day: Day) {
  const order = day.merchant.orders.find((one) => !isCancelled(one) && !one.parcel.done)
  if (!order) return
  const shown = (await loadOrderWithMoney(order.id)).data!
  const got = backFrom(
    day,
    () => day.ask('Order/CancelOrder', { ...toAccount, id: order.id }),
    () => order.refund,
  )
  return [{ wallet: Number(shown.fromWallet), all: Number(saleBack(shown)) }, got]
}
async function cancelsDeposit(day: Day) {
  // A deposit with lines is taken while one of them is waiting; one without lines, as long as it
  // has no cancelTime.
  const deposit = day.merchant.deposits.find(({ lines, cancelTime }) =>
    lines.length ? lines.some(isWaiting) : !cancelTime,
  )
  if (!deposit) return
  const { id, kind, lines, wish } = deposit
  const [load, cancel] = (
    {
      booked: [loadReservation, 'BookedOrder/CancelBookedOrder'],
      matched: [(id: string) => orderService.getFindGoodDetail({ id }), 'DepositMatch/CancelMatch'],
    } as const
  )[kind]
  const shown = (await load(id)).data!
  // Summed before the cancelling, after which the lines may no longer be waiting. It counts where
  // no wish gives the deposit: two pieces at 50.00 make 100.00.
  const waiting = lines.filter(isWaiting).reduce((sum, one) => sum + Number(one.depositPrice) * one.count, 0)
  const all = depositBack(wish?.deposit ?? waiting.toFixed(2), shown.receivablesInfo)
  const got = backFrom(
    day,
    () => day.ask(cancel, { ...toAccount, id }),
    () => deposit.refund,
  )
  return [{ wallet: Number(walletPart(all, shown)), all: Number(all) }, got]
}

/** Who collects for a deposit and for its sales, in any order, what the pages ask for has collected all that is due. */
async function collects({ merchant, ask, pick, whole }: Day) {
  const billed = merchant.deposits.filter(({ lines }) => lines.some(({ saleId }) => saleId))
  if (!billed.length) return
  const deposit = pick(billed)
  const isOfDeposit = ({ id }: { id: string }) => deposit.lines.some(({ saleId }) => saleId === id)
  const open = () => Number(openOfAll(partsOf(merchant, deposit).flatMap(({ documents }) => documents)))
  // The collection is sent whole, so the payment is added behind the earlier ones instead of
  // replacing them.
  const collect = ({ accounts, ...collection }: Collection, amount: string) => ({
    ...collection,
    accounts: [...accounts, { accountId: merchant.accounts[0]!.id, amount, colType: 1 }],
  })

  const documents = [
    { kind: ({ booked: 'bookedorder', matched: 'depositmatch' } as const)[deposit.kind], document: deposit },
    ...merchant.orders.filter(isOfDeposit).map((document) => ({ kind: 'order' as const, document })),
  ]
  const payDocument = async ({ kind, document: { id, collection } }: (typeof documents)[0]) => {
    // Read anew at the moment of paying, because a payment made for another document may have
    // changed what is due here.
    const order = (await orderOf(kind, id)).data!
    const due = add(openIn(order.receivablesInfo), order.credit)
    if (whyClosed(kind, order) || compare(due, 0) <= 0) return
    ask('Receivables/ModifyReceivablesInfo', { ...collect(collection, due), vnxBusType: kind, orderCode: id })
  }
  const payExchanges = async ({ id, cases }: Order) => {
    for (const exchange of cases.filter(({ collection }) => collection)) {
      const { open, credit } = (await loadOrderWithMoney(id)).data!.exchanges.find((one) => one.id === exchange.id)!
      const due = add(open, credit)
      if (compare(due, 0) <= 0) continue
      const receivablesInfo = collect(exchange.collection!, due)
      ask('AfterSales/SaveAfterSalesInfo', { id: exchange.id, sponsorTime: day(), memo: '', receivablesInfo })
    }
  }
  const before = open()
  const ways = [
    ...documents.map((one) => () => payDocument(one)),
    ...merchant.orders.filter(isOfDeposit).map((order) => () => payExchanges(order)),
  ]
  // Takes out one way at random and waits for it before the next, so each is gone through once, in
  // an order that varies with the day.
  while (ways.length) await ways.splice(whole(0, ways.length - 1), 1)[0]!()
  // What was open is gone, and what had been collected too much stays: 300 becomes 0, -50 stays
  // -50.
  return [{ open: Math.min(before, 0) }, { open: open() }]
}

it.each<[string, (day: Day) => unknown]>([
  ['a return', (day) => comesBack(day, false)],
  ['an exchange', (day) => comesBack(day, true)],
  ['a refund', refunds],
  ['a cancelled sale', cancelsSale],
  ['a cancelled deposit', cancelsDeposit],
  ['a collection', collects],
])('foresees what %s moves', { timeout: 120_000 }, async (name, act) => {
  let compared = 0
  for (let seed = 1; seed <= 1000; seed++) {
    const amounts = (await act(someDay(seed))) as [Record<string, number>, Record<string, number>] | undefined
    if (!amounts) continue
    compared++
    const [foreseen, got] = amounts
    // toBeCloseTo allows for less than 0.005, so a whole cent is noticed while the rounding of
    // floats is not.
    for (const key of Object.keys(foreseen))
      expect(got[key], `${name}, day ${seed}: ${key}`).toBeCloseTo(foreseen[key]!)
  }
  // Days without a fitting document are not counted; with too few left the test would prove
  // little.
  expect(compared).toBeGreaterThan(50)
})
