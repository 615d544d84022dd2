/*
 * Lists what a shop still has open, each thing with a name and the requests that would end it; the
 * requests are functions, so that listing changes nothing. openDocuments shows the moment at which
 * it is called. Ending one thing can open another, as borrowed goods that are taken in then have
 * to go back, so it must be called again to see what is left. Once nothing is, lastSale gives the
 * steps that bring together, shelve and sell the whole stock.
 */
import { isInTransit, isOffShelf } from '@/models/good/states'
import { day } from '../utils/time.ts'
import { isWaiting } from '../store/deposits.ts'
import type { Allocation } from '../store/allocations.ts'
import type { Good } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { openPayments, payDocument } from '../store/payments.ts'
import { isArrived } from '../store/transfers.ts'
import { keptLines, shipment, storage } from './forms.ts'
import type { Desk } from './shop.ts'

/** Something that isn't finished, and the ways in which a shop ends it. */
interface Open {
  name: string
  ways: (() => unknown)[]
}
type Service = Merchant['services'][0]
/**
 * Spread into the cancellations of reservations, searches and orders and into returns of sold
 * goods, so that all of them treat the customer's money alike.
 */
const intoWallet = { isDeposit: 1, cancelMemo: '' }

/** Work for which the shop has taken money can't be cancelled if it was no customer's. */
function endsOfWork({ ask }: Desk, { id, kind, items, hasCost, hasIncome, account, collection }: Service) {
  // The flags become 1 for yes and 2 for no, and the account and the collected money go back as
  // the work has them.
  const money = { hasCost: hasCost ? 1 : 2, hasIncome: hasIncome ? 1 : 2, account, receivablesInfo: collection }
  const done = { ...money, id, status: 1 }
  // Finishing is the way that remains when cancelling is refused. It gives each item of an
  // appraisal a status, and each item of other work an empty list of projects.
  return kind === 'appraisal'
    ? [
        () => ask('Appraisal/CancelAppraisal', { id, reason: 1 }),
        () =>
          ask('Appraisal/SaveInteriorAppraisal', {
            ...done,
            products: items.map((item) => ({ id: item.id, appraisalStatus: 1 })),
          }),
      ]
    : [
        () => ask('Maintain/CancelMaintain', { id, reason: 1 }),
        () =>
          ask('Maintain/SaveInnerMaintain', {
            ...done,
            products: items.map((item) => ({ id: item.id, projects: [] })),
          }),
      ]
}

/** Brings lent goods home. A code is withdrawn; what the other merchant has he takes in, if he hasn't, and returns. */
function endsOfLoans(desk: Desk): Open[] {
  const { world, merchant, ask } = desk
  // Looks at the sender's goods, whoever the desk belongs to, since the loan is noted there. An
  // empty set means that nothing of the batch is out any more.
  const away = (batch: Allocation) =>
    new Set(
      batch.sender.goods
        .filter((good) => good.documents.loan === batch && !isOffShelf(good))
        .map(({ showCode }) => showCode),
    )
  const lent = world.allocations.filter((batch) => away(batch).size)
  const borrowed = lent.filter(({ receiver }) => receiver === merchant)
  // Leads from the lent goods to the borrower's own copies through the lines of the batch. A line
  // that isn't taken in yet has no copy and adds undefined, which fits no good.
  const codes = new Set(
    borrowed.flatMap((batch) =>
      batch.lines.filter(({ good }) => away(batch).has(good.showCode)).map(({ received }) => received?.showCode),
    ),
  )
  // A lent batch that has a receiver gives its sender nothing to do, because the goods have to
  // come from the other side. A borrowed batch first has to be taken in; the return of its goods
  // is listed in a later call.
  return [
    ...lent
      .filter(({ sender, receiver }) => sender === merchant && !receiver)
      .map(({ id, code }) => ({
        name: `withdraw the code ${code}`,
        ways: [() => ask('PeerAllocation/DelAllocationById', { id })],
      })),
    ...borrowed
      .filter(({ stored }) => !stored)
      .map((batch) => ({
        name: `take in what came with the code ${batch.code}`,
        ways: [() => ask('PeerAllocation/SetStorage', storage(desk, batch))],
      })),
    ...merchant.goods
      .filter((good) => codes.has(good.showCode) && !isOffShelf(good))
      .map(({ id, name, productProvider: customerId, productCount }) => ({
        name: `give ${name} back to the other merchant`,
        ways: [
          () =>
            ask('PurchaseReturn/AddPurchaseReturn', {
              customerId,
              returnTime: day(),
              reason: 4,
              products: [{ id, count: String(productCount) }],
              shipmentStatus: 2,
            }),
        ],
      })),
  ]
}

/** All that is open, and all goods that customers have: at the end of the day they bring back everything. */
export function openDocuments(desk: Desk): Open[] {
  const { merchant, ask, context } = desk
  // A deposit with lines is open while one of them waits, one without lines until it has a
  // cancelTime. A deleted good is left out of the arrivals and, unless it is off the shelf, listed
  // at the end to be restored.
  return [
    ...merchant.countPlans
      .filter(({ done }) => !done)
      .map(({ id }) => ({ name: `end the count ${id}`, ways: [() => ask('StockCheck/SaveCheckPlanInfo', { id })] })),
    ...merchant.transfers
      .filter((transfer) => !isArrived(transfer))
      .map(({ id, showCode }) => ({
        name: `take ${showCode} in`,
        ways: [() => ask('StockTransfer/ConfirmTransfer', { id, type: 2 })],
      })),
    ...merchant.goods
      .filter((good) => isInTransit(good) && !good.deleteTime)
      .map(({ id, name }) => ({
        name: `${name} arrives`,
        ways: [() => ask('Product/SaveStatusInfo', { ids: [id], status: 3 })],
      })),
    ...merchant.services
      .filter(({ state }) => state === 'running' || state === 'waiting')
      .map((work) => ({ name: `end ${work.showCode}`, ways: endsOfWork(desk, work) })),
    ...merchant.deposits
      .filter(({ lines, cancelTime }) => (lines.length ? lines.some(isWaiting) : !cancelTime))
      .map(({ id, showCode, kind }) => ({
        name: `cancel ${showCode}`,
        ways: [
          () =>
            ask(kind === 'booked' ? 'BookedOrder/CancelBookedOrder' : 'DepositMatch/CancelMatch', {
              ...intoWallet,
              id,
            }),
        ],
      })),
    ...merchant.orders
      .filter((order) => !order.cancelTime && keptLines(order).length)
      .map((order) => {
        const { id, showCode, parcel } = order
        // The same item may have been sold and given in exchange: each piece comes back by itself.
        const [{ good, count }] = keptLines(order) as [Merchant['orders'][0]['lines'][0]]
        // Takes back the first kept line with its full count. The filter above guarantees that
        // there is one, and further lines show up when the open documents are listed again.
        const back = () =>
          ask('AfterSales/AddAfterSalesInfo', {
            ...intoWallet,
            orderId: id,
            afterSalesType: 1,
            sponsorTime: day(),
            shipmentStatus: 2,
            products: [],
            returnProducts: [{ id: good.id, count: String(count) }],
          })
        // An order whose parcel is done comes back line by line, one whose parcel isn't is
        // cancelled as a whole.
        return parcel.done
          ? { name: `take ${good.name} of ${showCode} back`, ways: [back] }
          : { name: `cancel ${showCode}`, ways: [() => ask('Order/CancelOrder', { ...intoWallet, id })] }
      }),
    ...merchant.afterSales
      .filter(({ parcel }) => parcel && !parcel.done)
      .map(({ id, showCode }) => ({
        name: `receive ${showCode}`,
        ways: [() => ask('AfterSales/SaveOrderShipmentInfo', { id, shipment })],
      })),
    ...merchant.purchaseReturns
      .filter(({ parcel }) => !parcel.done)
      .map(({ id, showCode }) => ({
        name: `send ${showCode}`,
        ways: [() => ask('PurchaseReturn/SaveShipmentInfo', { id, shipment })],
      })),
    ...endsOfLoans(desk),
    ...openPayments(merchant).map((payment) => ({
      name: `pay for ${payment.showCode}`,
      ways: [() => payDocument(context, payment)],
    })),
    ...merchant.goods
      .filter((good) => good.deleteTime && !isOffShelf(good))
      .map(({ id, name }) => ({ name: `restore ${name}`, ways: [() => ask('Product/RestoreProductInfo', { id })] })),
  ]
}

/** What must be possible once nothing is open: all that is in stock goes to one warehouse, and is sold there. */
export function lastSale({ merchant, ask }: Desk): Open[] {
  // A function and not a list, because shelving and selling run after the transfer and have to see
  // the stock of that moment.
  const goods = () => merchant.goods.filter((good) => !isOffShelf(good))
  const counted = (some: Good[]) => some.map(({ id, productCount }) => ({ id, count: String(productCount) }))
  const [{ warehouseId }, { customerId }] = [merchant.warehouses[0]!, merchant.customers[0]!]
  const elsewhere = goods().filter((good) => good.wareHouseId !== warehouseId)
  const send = () => ask('StockTransfer/AddTransferInfo', { warehouseId, memo: '', products: counted(elsewhere) })
  const shelve = () => ask('Product/SaveStatusInfo', { ids: goods().map(({ id }) => id), status: 3 })
  const sell = () =>
    ask('Order/AddOrderInfoNew', {
      shopId: merchant.shops[0]!.shopId,
      customerId,
      products: counted(goods()).map((line) => ({ ...line, dealPrice: '0' })),
      shipmentStatus: 2,
    })
  // The order matters: the goods are brought together, then shelved, then sold. Steps without
  // goods are left out, so a shop with no stock gives an empty list.
  return [
    ...(elsewhere.length ? [{ name: 'bring all goods together', ways: [send] }] : []),
    ...(goods().length
      ? [
          { name: 'put all goods on the shelf', ways: [shelve] },
          { name: 'sell all goods', ways: [sell] },
        ]
      : []),
  ]
}
