import { isInTransit, isOffShelf } from '@/models/good/states'
import { day } from '../utils/time.ts'
import { isWaiting } from '../store/deposits.ts'
import type { Merchant } from '../store/merchant.ts'
import { openPayments, payDocument } from '../store/payments.ts'
import { keptLines, shipment } from './forms.ts'
import type { Desk } from './shop.ts'

/** Something that isn't finished, and the ways in which a shop ends it. */
interface Open {
  name: string
  ways: (() => unknown)[]
}
type Service = Merchant['services'][0]
const intoWallet = { isDeposit: 1, cancelMemo: '' }

/** Work for which the shop has taken money can't be cancelled if it was no customer's. */
function endsOfWork({ ask }: Desk, { id, kind, items, hasCost, hasIncome, account, collection }: Service) {
  const money = { hasCost: hasCost ? 1 : 2, hasIncome: hasIncome ? 1 : 2, account, receivablesInfo: collection }
  const done = { ...money, id, status: 1 }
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

/** All that is open, and all goods that customers have: at the end of the day they bring back everything. */
export function openDocuments(desk: Desk): Open[] {
  const { merchant, ask, context } = desk
  return [
    ...merchant.countPlans
      .filter(({ done }) => !done)
      .map(({ id }) => ({ name: `end the count ${id}`, ways: [() => ask('StockCheck/SaveCheckPlanInfo', { id })] })),
    ...merchant.transfers
      .filter(({ lines }) => lines.some(({ arrived }) => !arrived))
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
    ...openPayments(merchant).map((payment) => ({
      name: `pay for ${payment.showCode}`,
      ways: [() => payDocument(context, payment)],
    })),
    ...merchant.goods
      .filter((good) => good.deleteTime && !isOffShelf(good))
      .map(({ id, name }) => ({ name: `restore ${name}`, ways: [() => ask('Product/RestoreProductInfo', { id })] })),
  ]
}
