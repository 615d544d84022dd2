import { type PeerAllocation, type ReceivedGoods, ExtractState } from '@/models/allocation'
import { type GivenCollection, isByCode, isCollected } from '@/models/collection'
import type { SettlementAccount } from '@/models/finance'
import { paidOf } from '@/models/open-money'
import { isStillSold } from '@/models/order/states'
import { ReservationState } from '@/models/reservation'
import { subtract } from '@/utils/money'
import { type Good, countInStock } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import type { Collection, Refund } from '../store/money.ts'
import { comingWith } from '../store/parcels.ts'
import { stillOpen } from '../store/open-money.ts'
import type { Order } from '../store/orders.ts'
import { collectionsOf } from '../store/payments.ts'
import { comingLines } from '../store/transfers.ts'
import type { Desk } from './shop.ts'

/** Sums of money without the errors of binary fractions. */
const sum = <Item>(items: readonly Item[], of: (item: Item) => string | number) =>
  items.reduce((total, item) => total + Math.round(Number(of(item)) * 100), 0) / 100

const cashIn = (collections: (Collection | undefined)[]) =>
  sum(
    collections.flatMap((one) => one?.accounts ?? []).filter(({ settlementStatus }) => settlementStatus === 2),
    ({ amount }) => amount,
  )
/** What is paid to the customer's own account, at once or later. */
const cashBack = (refunds: (Refund | undefined)[]) =>
  sum(refunds, (one) => (one ? Number(one.receivable) - Number(one.walletAmount) : 0))

const isCancelled = ({ cancelTime }: { cancelTime?: string }) => !!cancelTime
const linesOf = (order: Order) => [...order.lines, ...order.cases.flatMap(({ outgoing }) => outgoing)]
const keptLines = (order: Order) => (isCancelled(order) ? [] : linesOf(order).filter(isStillSold))

/** The documents that belong together: a deposit with the sales that bill it, or a single sale, and their cases. */
const businessesOf = ({ deposits, orders }: Merchant) => [
  ...deposits.map((deposit) => ({
    deposit,
    orders: orders.filter(({ bookedOrderId, depositMatchId }) => (bookedOrderId ?? depositMatchId) === deposit.id),
  })),
  ...orders
    .filter(({ bookedOrderId, depositMatchId }) => !bookedOrderId && !depositMatchId)
    .map((order) => ({ deposit: undefined, orders: [order] })),
]
type Business = ReturnType<typeof businessesOf>[number]
const documentsOf = ({ deposit, orders }: Business) => [
  ...(deposit ? [deposit] : []),
  ...orders,
  ...orders.flatMap(({ cases }) => cases),
]
/** What the shop has of the customer's money for this business. */
function keptMoney({ wallet }: Merchant, business: Business) {
  const [documents, cases] = [documentsOf(business), business.orders.flatMap((order) => order.cases)]
  const ids = new Set(documents.map(({ id }) => id))
  const refunds = [business.deposit, ...business.orders].map((one) => one?.refund)
  return sum(
    [
      cashIn(documents.map(({ collection }) => collection)),
      -cashBack([...refunds, ...cases.map(({ payment }) => payment)]),
      -sum(
        wallet.filter(({ document }) => document && ids.has(document.id)),
        ({ amount }) => amount,
      ),
    ],
    (amount) => amount,
  )
}
/** Whether the customer has no goods of it any more, and none are kept or sought for him. */
const isOver = ({ deposit, orders }: Business) =>
  orders.every((order) => !keptLines(order).length) &&
  (!deposit || isCancelled(deposit) || (!!deposit.lines.length && deposit.lines.every(({ saleId }) => saleId)))

const depositPages = { booked: 'BookedOrder/GetBookedOrderDetails', matched: 'DepositMatch/GetDepositMatchDetails' }
/** What the pages of these documents still ask the customer for; below 0 he has paid too much. */
function askedFor(ask: Desk['ask'], { deposit, orders }: Business): number[] {
  const open = (collection: GivenCollection) => Number(subtract(collection.receivable, paidOf(collection)))
  const reserved = deposit && ask(depositPages[deposit.kind], { id: deposit.id })
  const sold = orders.filter((order) => !isCancelled(order))
  return [
    ...(reserved && reserved.orderStatus !== ReservationState.CANCELLED ? [open(reserved.receivablesInfo)] : []),
    ...sold.map(({ id }) => open(ask('Order/GetOrderDetail', { id }).receivablesInfo)),
    ...sold
      .flatMap(({ cases }) => cases)
      .filter(({ collection }) => collection)
      .map(({ id }) => open(ask('AfterSales/GetAfterSalesDetail', { id }).receiptInfo)),
  ]
}
/** The price of what the customer keeps of an order, less points and refunds. */
function keptPrice(order: Order) {
  const own = keptLines(order)
  const worth = (lines: typeof own) => sum(lines, ({ dealPrice, count }) => Number(dealPrice) * count)
  const refunds = order.cases.filter(({ kind }) => kind === 3).flatMap(({ lines }) => lines)
  const share = worth(order.lines) ? worth(own.filter((line) => order.lines.includes(line))) / worth(order.lines) : 0
  return sum(
    [
      worth(own),
      -order.pointDeductAmount * share,
      ...refunds.filter(({ line }) => own.includes(line)).map(({ amount }) => -amount),
    ],
    (amount) => amount,
  )
}
const depositsOf = (lines: { depositPrice: string; count: number }[]) =>
  sum(lines, ({ depositPrice, count }) => Number(depositPrice) * count)
/** The price of what the customer has, and the deposits for what is kept for him. */
function priceOf({ deposit, orders }: Business) {
  const waiting =
    !deposit || isCancelled(deposit)
      ? []
      : deposit.wish && !deposit.lines.length
        ? [{ depositPrice: deposit.wish.deposit, count: 1 }]
        : deposit.lines.filter(({ saleId }) => !saleId)
  return sum([depositsOf(waiting), ...orders.map(keptPrice)], (amount) => amount)
}

const nameOf = (business: Business) => documentsOf(business)[0]!.showCode

/** Where the pieces of an item are: in the stock, with customers, on their way back, and with the provider. */
const placesOf = ({ goods, orders, afterSales, purchaseReturns }: Merchant, code: string) => {
  const count = (lines: { good: Good; count: number }[]) =>
    lines.reduce((total, line) => total + (line.good.showCode === code ? line.count : 0), 0)
  return {
    stock: countInStock(goods.filter(({ showCode }) => showCode === code)),
    customers: count(orders.flatMap(keptLines)),
    'on their way back': count(afterSales.flatMap(({ parcel }) => (parcel && !parcel.done ? parcel.lines : []))),
    provider: count(purchaseReturns.flatMap(({ lines }) => lines)),
  }
}

interface Line {
  good?: Good
  count?: number
}
/** The open documents that have goods, by the names under which the goods know them, with the lines that tell so. */
function openLines({ transfers, parcels, deposits, orders, purchaseReturns, services }: Merchant) {
  const ofWork = (wanted: Merchant['services'][0]['kind']) =>
    services
      .filter(({ kind, state }) => kind === wanted && (state === 'running' || state === 'waiting'))
      .map(
        (one) => [one, one.items.flatMap(({ good, taken }) => [{ good }, ...taken.map((good) => ({ good }))])] as const,
      )
  return {
    transfer: transfers.map((one) => [one, comingLines(one)]),
    parcel: parcels.filter(({ side, done }) => side === 2 && !done).map((one) => [one, comingWith(one)]),
    deposit: deposits.map((one) => [one, one.lines.filter(({ saleId, cancelled }) => !saleId && !cancelled)]),
    order: orders.map((one) => [one, keptLines(one)]),
    purchaseReturn: purchaseReturns.map((one) => [one, one.lines]),
    appraisal: ofWork('appraisal'),
    maintenance: ofWork('maintenance'),
  } satisfies Partial<Record<keyof Good['documents'], (readonly [object, Line[]])[]>>
}

/** Whether a customer has an item, or its provider again. */
const isGone = ({ documents: { order, purchaseReturn } }: Good) => !!order || !!purchaseReturn

/** What a sentence is told: a merchant, what pages show him, and what has once happened. */
interface Books {
  merchant: Merchant
  ask: Desk['ask']
  known: Memory
}
export const newMemory = () => ({
  /** How many pieces of each item were taken in. */
  pieces: new Map<string, number>(),
  /** The numbers of the codes that customers have paid. */
  codes: new Set<string>(),
  paidOut: 0,
  /** Before the last step, and after it. */
  sales: [] as ReturnType<typeof salesNow>[],
})
type Memory = ReturnType<typeof newMemory>
const paidCodes = (merchant: Merchant) =>
  collectionsOf(merchant)
    .flatMap(({ accounts }) => accounts)
    .filter((line) => isByCode(line) && isCollected(line))
    .map(({ settlementAccountNo }) => settlementAccountNo)
const paidOut = (ask: Desk['ask']) =>
  sum<SettlementAccount>(
    ask('SettlementAccount/GetSettlementAccountList', { pageIndex: -1 }).list,
    ({ amountPaid }) => amountPaid,
  )
/** What is open of each sale whose goods the customer has, and how many others and reservations are over. */
function salesNow(merchant: Merchant) {
  const kept = merchant.orders.filter((order) => keptLines(order).length)
  return {
    over: merchant.orders.length - kept.length + merchant.deposits.filter(isCancelled).length,
    open: new Map(kept.map((order) => [order, Number(stillOpen(merchant, order))])),
  }
}
/** Notes what the sentences must find again, now and after the next steps. */
export function remember({ merchant, ask, known }: Books) {
  for (const { showCode, productCount } of merchant.goods)
    if (!known.pieces.has(showCode)) known.pieces.set(showCode, productCount)
  for (const code of paidCodes(merchant)) known.codes.add(code)
  known.paidOut = Math.max(known.paidOut, paidOut(ask))
  known.sales = [...known.sales.slice(-1), salesNow(merchant)]
}
const wrong = <Item>(items: readonly Item[], complaint: (item: Item) => string | false | undefined) => {
  for (const item of items) {
    const found = complaint(item)
    if (found) return found
  }
  return undefined
}

/** The times in a merchant's books and in the histories of his records, the latest last. */
const noted = ({ records, wallet, points, goods, orders }: Merchant) => {
  const histories = [
    ...goods.flatMap(({ name, events, operations }) => [
      { name, entries: events },
      { name, entries: operations },
    ]),
    ...orders.map(({ showCode: name, log: entries }) => ({ name, entries })),
    { name: 'the log', entries: records.toReversed() },
  ].map(({ name, entries }) => ({ name, times: entries.map(({ operateTime }) => operateTime).reverse() }))
  const books = Object.entries({ wallet, points })
  return [...histories, ...books.map(([name, entries]) => ({ name, times: entries.map(({ time }) => time) }))]
}

/** What must hold after each step. They read the documents, and answer what is wrong. */
export const sentences: Record<string, (books: Books) => string | undefined> = {
  'Nobody gets back more than he has paid': ({ merchant }) =>
    wrong(businessesOf(merchant), (business) => {
      const kept = keptMoney(merchant, business)
      return kept < 0 && `${nameOf(business)}: ${-kept} more was paid back than had come in`
    }),
  'Once everything has come back, so has all money': ({ merchant }) =>
    wrong(businessesOf(merchant).filter(isOver), (business) => {
      const kept = keptMoney(merchant, business)
      return kept > 0 && `${nameOf(business)}: the shop still has ${kept}`
    }),
  'The customer pays the price of what he has': ({ merchant, ask }) =>
    wrong(businessesOf(merchant), (business) => {
      const [paid, asked, price] = [keptMoney(merchant, business), askedFor(ask, business), priceOf(business)]
      const open = sum(asked, (amount) => amount)
      return (
        Math.abs(paid + open - price) > 0.05 &&
        `${nameOf(business)}: he has paid ${paid} and is asked for ${open}, but the price is ${price}`
      )
    }),
  'The sum of an order is that of what the customer keeps, less the deposits for it': ({ merchant, ask }) =>
    wrong(
      merchant.orders.filter((order) => !isCancelled(order)),
      (order) => {
        const price = Math.max(keptPrice(order) - depositsOf(keptLines(order)), 0)
        const { realAmount } = ask('Order/GetOrderDetail', { id: order.id })
        return Math.abs(realAmount - price) > 0.05 && `${order.showCode}: ${realAmount} in place of ${price}`
      },
    ),
  'Nobody owes more for a sale because another one came back': ({ known: { sales } }) => {
    const [before, now] = sales
    if (!now || now.over === before!.over) return undefined
    return wrong([...now.open], ([order, open]) => {
      const owed = before!.open.get(order) ?? open
      return open > owed && `${order.showCode}: ${owed} was open, now it is ${open}`
    })
  },
  'A service that was cancelled costs the customer nothing': ({ merchant }) =>
    wrong(
      merchant.services.filter(({ state, customerId }) => state === 'cancelled' && customerId),
      ({ id, showCode, collection }) => {
        const kept = sum(
          [
            cashIn([collection]),
            ...merchant.wallet.filter(({ document }) => document?.id === id).map((one) => -one.amount),
          ],
          (amount) => amount,
        )
        return kept !== 0 && `${showCode}: the shop still has ${kept}`
      },
    ),
  'Money that has come in or gone out stays in the books': ({ merchant, ask, known }) => {
    const codes = new Set(paidCodes(merchant))
    const [lost] = [...known.codes].filter((code) => !codes.has(code))
    return lost
      ? `the code ${lost} was paid, but no document has it any more`
      : paidOut(ask) < known.paidOut
        ? `${known.paidOut} had been paid out, now it is only ${paidOut(ask)}`
        : undefined
  },
  'What happens is noted at its time, whatever date was chosen for it': ({ merchant }) =>
    wrong(noted(merchant), ({ name, times }) => {
      const late = times.find((time, at) => at > 0 && time < times[at - 1]!)
      return late !== undefined && `${name}: ${late} stands behind later times`
    }),
  'No wallet and no points are below 0': ({ merchant }) =>
    wrong(merchant.customers, ({ customerId, name }) =>
      wrong(['wallet', 'points'] as const, (book) => {
        const balance = sum(
          merchant[book].filter((entry) => entry.customerId === customerId),
          ({ amount }) => amount,
        )
        return balance < 0 && `${name}: ${book} ${balance}`
      }),
    ),
  'Every piece is in exactly one place': ({ merchant, known: { pieces } }) =>
    wrong([...pieces], ([code, count]) => {
      const places = placesOf(merchant, code)
      const found = Object.values(places).reduce((total, one) => total + one)
      return found !== count && `${code}: ${count} were taken in, now there are ${JSON.stringify(places)}`
    }),
  'A record says which documents have it, and they have all of its pieces': ({ merchant }) =>
    wrong(Object.entries(openLines(merchant)), ([kind, documents]) => {
      const having = new Map<Good, object>()
      const twice = wrong(documents as [object, Line[]][], ([document, lines]) =>
        wrong(lines, ({ good, count }) => {
          if (!good) return false
          const isKnown = having.has(good)
          having.set(good, document)
          return (
            (isKnown && `${good.name}: two documents (${kind})`) ||
            (count !== undefined && count !== good.productCount && `${good.name}: ${count} pieces in ${kind}`)
          )
        }),
      )
      const say = (good: Good) => good.documents[kind as keyof Good['documents']]
      return (
        twice ??
        wrong(merchant.goods, (good) => say(good) !== having.get(good) && `${good.name} (${good.id}): another ${kind}`)
      )
    }),
  'What customers and providers have isn’t in stock': ({ merchant }) =>
    wrong(
      merchant.goods,
      (good) =>
        (isGone(good) || (!!good.documents.parcel && good.status !== 2)) !== (good.status === 4) &&
        `${good.name}: status ${good.status}`,
    ),
  'What a peer has taken in is sold and promised to peers only': ({ merchant }) =>
    wrong(merchant.goods, ({ name, documents: { loan, order, deposit } }) => {
      const buyer = merchant.customers.find(({ customerId }) => customerId === (order ?? deposit)?.customerId)
      return !!loan?.stored && !!buyer && buyer.customerType !== 2 && `${name}: ${buyer.name}`
    }),
  'No record stands for nothing': ({ merchant }) =>
    wrong(merchant.goods, ({ name, productCount }) => productCount < 1 && `${name}: ${productCount} pieces`),
  'A count ends for all of its goods': ({ merchant }) =>
    wrong(merchant.goods, ({ name, documents: { count } }) => {
      const isOpen = !count || (merchant.countPlans.includes(count) && !count.done)
      return !isOpen && `${name} is still being counted`
    }),
  'What is in a transfer is on its way': ({ merchant }) =>
    wrong(
      merchant.goods,
      ({ name, status, documents: { transfer } }) =>
        !!transfer && status !== 2 && `${name}: ${transfer.showCode}, but its status is ${status}`,
    ),
  'Deleted goods are in no open document': ({ merchant }) =>
    wrong(
      merchant.goods.filter(({ deleteTime }) => deleteTime),
      (good) => {
        const { purchaseReturn: _, ...open } = good.documents // a peer's goods can go back to him from the recycle bin
        const [kind] = Object.entries(open).find(([, document]) => document) ?? []
        return !!kind && `${good.name}: ${kind}`
      },
    ),
  'What is deleted comes back from the recycle bin only': ({ merchant }) =>
    wrong(merchant.goods, ({ name, deleteTime, operations }) => {
      const last = operations.find(({ operateName }) => /^(删除|恢复)商品$/.test(operateName))
      return !deleteTime && last?.operateName === '删除商品' && `${name} is there again`
    }),
  'The history of an item leads to no deleted document': ({ merchant }) => {
    const there = new Set([...merchant.parcels, ...merchant.countPlans].map(({ id }) => id))
    return wrong(merchant.goods, ({ name, events }) =>
      wrong(
        events,
        ({ type, businessType, businessId }) =>
          (type === 2 || type === 18) &&
          !!businessId &&
          !there.has(businessId) &&
          `${name}: ${businessType} leads to ${businessId}`,
      ),
    )
  },
  'A consignor is paid once for each piece that stays sold': ({ merchant, known: { pieces }, ask }) => {
    const waiting: { productShowCode: string; productCount: number }[] = ask(
      'ConsignmentSettlement/GetSettlementProductInfos',
      { pageIndex: -1 },
    ).list
    const consigned = new Set(
      merchant.goods.filter(({ productSource }) => productSource === '3').map(({ showCode }) => showCode),
    )
    return wrong([...pieces.keys()], (code) => {
      if (!consigned.has(code)) return false
      const open = sum(
        waiting.filter(({ productShowCode }) => productShowCode === code),
        ({ productCount }) => productCount,
      )
      const settled = sum(
        merchant.settlements
          .flatMap(({ lines }) => lines)
          .filter(({ line, cancelled }) => !cancelled && line.good.showCode === code),
        ({ count }) => count,
      )
      const refunded = sum(
        merchant.purchaseReturns.flatMap(({ lines }) => lines).filter(({ good }) => good.showCode === code),
        ({ paid }) => paid,
      )
      const sold = placesOf(merchant, code).customers
      const own = sum(
        merchant.goods.filter((good) => good.showCode === code && good.payment && !isGone(good)),
        ({ productCount }) => productCount,
      )
      const due = sold - (settled - refunded - own)
      return (
        open !== due &&
        `${code}: ${sold} are sold, ${settled} settled, ${refunded} paid back by him, ${own} the shop's own, so ${due} must wait for settlement, not ${open}`
      )
    })
  },
  'Once everything has come back, so have all points': ({ merchant }) =>
    wrong(businessesOf(merchant).filter(isOver), (business) => {
      const ids = new Set(documentsOf(business).map(({ id }) => id))
      const own = merchant.points.filter(({ document }) => document && ids.has(document.id))
      const left = sum(own, ({ amount }) => amount)
      // Earned points that he has spent since can't be taken back.
      const isSpent = own.some(({ customerId }) => {
        let balance = 0
        return merchant.points
          .filter((entry) => entry.customerId === customerId)
          .some(({ amount }) => (balance += Number(amount)) === 0)
      })
      return (
        (left < 0 || (left > 0 && !isSpent)) && `${nameOf(business)}: the customer has ${left} points more than before`
      )
    }),
  'Nobody earns points by bringing goods back': ({ merchant }) =>
    wrong(
      merchant.afterSales,
      ({ showCode, change, getPoint }) => Number(change) <= 0 && getPoint > 0 && `${showCode}: ${getPoint} points`,
    ),
  'A lent batch tells what its receiver has sold and sent back': ({ merchant, ask }) =>
    wrong(
      (ask('PeerAllocation/GetAllocationList', { type: 2, pageIndex: -1 }).list as PeerAllocation[]).filter(
        ({ extractStatus }) => extractStatus !== ExtractState.waiting,
      ),
      ({ id }) => {
        // An item has a row for each place where pieces of it are.
        const { list }: ReceivedGoods = ask('PeerAllocation/GetReceiveInfo', { id, pageIndex: -1 })
        const places = [...new Set(list.map(({ showNo }) => showNo))].map((code) => placesOf(merchant, code))
        const sold = sum(places, (place) => place.customers + place['on their way back'])
        const sentBack = sum(places, ({ provider }) => provider)
        const told = [sum(list, ({ soldCount }) => soldCount), sum(list, ({ returnCount }) => returnCount)]
        return (
          (told[0] !== sold || told[1] !== sentBack) &&
          `${list[0]!.name}: ${told.join(' sold and ')} sent back, but customers have ${sold} and the provider ${sentBack}`
        )
      },
    ),
}
