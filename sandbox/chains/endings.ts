import { isOffShelf } from '@/models/good/states'
import { bySF } from '@/models/logistics'
import { day } from '../utils/time.ts'
import { isWaiting } from '../store/deposits.ts'
import { openPayments, payDocument } from '../store/payments.ts'
import { keptLines } from './forms.ts'
import type { Desk } from './shop.ts'

/** Something that isn't finished, and how a shop ends it. */
interface Open {
  name: string
  end: () => unknown
}
const intoWallet = { isDeposit: 1, cancelMemo: '' }
const shipment = bySF()

/** All that is open, and all goods that customers have: at closing time they bring back everything. */
export function openDocuments({ merchant, ask, context }: Desk): Open[] {
  const list = <Item>(items: readonly Item[], open: (item: Item) => Open | false | undefined | 0 | '') =>
    items.flatMap((item) => open(item) || [])
  return [
    ...list(
      merchant.countPlans,
      ({ id, done }) =>
        !done && { name: `end the count ${id}`, end: () => ask('StockCheck/SaveCheckPlanInfo', { id }) },
    ),
    ...list(
      merchant.transfers,
      ({ id, showCode, lines }) =>
        lines.some(({ arrived }) => !arrived) && {
          name: `take ${showCode} in`,
          end: () => ask('StockTransfer/ConfirmTransfer', { id, type: 2 }),
        },
    ),
    ...list(
      merchant.goods,
      ({ id, name, status, deleteTime }) =>
        status === 2 &&
        !deleteTime && { name: `${name} arrives`, end: () => ask('Product/SaveStatusInfo', { ids: [id], status: 3 }) },
    ),
    ...list(
      merchant.services,
      ({ id, showCode, kind, state }) =>
        (state === 'running' || state === 'waiting') && {
          name: `cancel ${showCode}`,
          end: () =>
            ask(kind === 'appraisal' ? 'Appraisal/CancelAppraisal' : 'Maintain/CancelMaintain', { id, reason: 1 }),
        },
    ),
    ...list(
      merchant.deposits,
      ({ id, showCode, kind, lines, wish, cancelTime }) =>
        !cancelTime &&
        (lines.some(isWaiting) || (wish && !lines.length)) && {
          name: `cancel ${showCode}`,
          end: () =>
            ask(kind === 'booked' ? 'BookedOrder/CancelBookedOrder' : 'DepositMatch/CancelMatch', {
              ...intoWallet,
              id,
            }),
        },
    ),
    ...list(merchant.orders, ({ id, showCode, lines, cases, parcel, cancelTime }) => {
      const kept = keptLines({ lines, cases })
      if (cancelTime || !kept.length) return false
      return parcel.done
        ? {
            name: `take ${showCode} back`,
            end: () =>
              ask('AfterSales/AddAfterSalesInfo', {
                ...intoWallet,
                orderId: id,
                afterSalesType: 1,
                sponsorTime: day(),
                shipmentStatus: 2,
                products: [],
                returnProducts: kept.map(({ good, count }) => ({ id: good.id, count: String(count) })),
              }),
          }
        : { name: `cancel ${showCode}`, end: () => ask('Order/CancelOrder', { ...intoWallet, id }) }
    }),
    ...list(
      merchant.afterSales,
      ({ id, showCode, parcel }) =>
        parcel &&
        !parcel.done && {
          name: `receive ${showCode}`,
          end: () => ask('AfterSales/SaveOrderShipmentInfo', { id, shipment }),
        },
    ),
    ...list(
      merchant.purchaseReturns,
      ({ id, showCode, parcel }) =>
        !parcel.done && {
          name: `send ${showCode}`,
          end: () => ask('PurchaseReturn/SaveShipmentInfo', { id, shipment }),
        },
    ),
    ...openPayments(merchant).map((payment) => ({
      name: `pay for ${payment.showCode}`,
      end: () => payDocument(context, payment),
    })),
    ...list(
      merchant.goods,
      ({ id, name, deleteTime, ...good }) =>
        deleteTime &&
        !isOffShelf(good) && { name: `restore ${name}`, end: () => ask('Product/RestoreProductInfo', { id }) },
    ),
  ]
}
