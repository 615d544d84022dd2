import { seededWorld } from '../../sandbox/seed/world'
import { payStateOf } from '../../sandbox/store/after-sales'
import { isDone } from '../../sandbox/store/daily'
import { depositReceipt, stateOf } from '../../sandbox/store/deposits'
import { isCancelled, isKept } from '../../sandbox/store/orders'
import { wholeReceiptOf } from '../../sandbox/store/open-money'
import { changesDocument } from '../../sandbox/store/rights'
import { isPaid } from '../../sandbox/store/settlements'
import { isArrived } from '../../sandbox/store/transfers'

/** A record and its page. */
export interface Sample {
  path: string
  id: string
}

const merchant = seededWorld().merchants[0]!
const { afterSales, deposits, employees, goods, services } = merchant
const [owner] = employees
const stock = goods.filter(({ deleteTime }) => !deleteTime)

/** The first record in each state. */
function each<Item extends object>(
  path: string,
  items: Item[],
  stateOf: (item: Item) => unknown,
  key = 'id',
): Sample[] {
  const found = new Map(items.toReversed().map((item) => [JSON.stringify(stateOf(item)), item]))
  return [...found.values()].map((item) => ({ path: `pages/${path}`, id: item[key as keyof Item] as string }))
}

/** Records of the first day, one for each state, of the user's own documents and of others. */
export function samplesFor(login: string) {
  const user = employees.find(({ userLogin }) => userLogin === login)!
  const isHis = changesDocument({ merchant, user })
  const ofKind = <Item extends { kind: unknown }>(items: Item[], kind: Item['kind']) =>
    items.filter((one) => one.kind === kind)
  /** Nothing leads others to these. */
  const moves = [
    ...each('shifting-parking/detail/detail', merchant.transfers, (one) => [isArrived(one), one.isBack]),
    ...each('purchase-return/detail', merchant.purchaseReturns, ({ parcel }) => parcel.done),
  ]
  return [
    ...(user === owner ? moves : []),
    ...each('sell/detail/detail', merchant.orders, (order) => [
      isHis(order),
      isCancelled(order),
      isKept(order),
      order.parcel.done,
      wholeReceiptOf(merchant, order),
      order.cases.map(({ kind }) => kind),
    ]),
    ...each('reserve/reserve-particulars/reserve-particulars', ofKind(deposits, 'booked'), (one) => [
      isHis(one),
      stateOf(one),
      depositReceipt(one),
    ]),
    ...each('find-goods/detail/detail', ofKind(deposits, 'matched'), (one) => [
      isHis(one),
      stateOf(one),
      one.lines.length > 0,
    ]),
    ...['sale-return', 'exchange', 'refund'].flatMap((name, at) =>
      each(`after-sale/${name}/detail`, ofKind(afterSales, at + 1), (one) => [
        isHis(one.order),
        payStateOf(merchant, one),
      ]),
    ),
    ...each('authenticate/detail/detail', ofKind(services, 'appraisal'), (one) => [
      isHis(one),
      one.state,
      one.items[0]!.result,
    ]),
    ...each('curing/detail', ofKind(services, 'maintenance'), (one) => [isHis(one), one.state]),
    ...each('daily-ie/detail/detail', merchant.dailyEntries, (entry) => [isHis(entry), isDone(entry)]),
    ...each('logistics/detail/detail', merchant.parcels, ({ side, business, done }) => [side, business, done]),
    ...each('settle/detail', merchant.settlements, isPaid),
    ...each('good/detail/detail', stock, ({ status }) => status),
    ...each(
      'good/other-cost/detail',
      stock.flatMap(({ otherCosts }) => otherCosts),
      ({ payment }) => payment.accounts.length,
    ),
    ...each('customer/detail/detail', merchant.customers, ({ status }) => status, 'customerId'),
    ...['wallet', 'score'].flatMap((ledger) =>
      each(`customer/${ledger}/list`, merchant.customers, () => true, 'customerId'),
    ),
    ...each('settlement-account/detail/detail', merchant.accounts, ({ status }) => status),
    ...each('orgnization/employee/detail', employees, (one) => [one.userStatus, one === owner], 'userId'),
    ...['role/detail', 'n-role/detail/detail'].flatMap((page) =>
      each(`orgnization/${page}`, merchant.roles, ({ id }) => id === owner!.roleId),
    ),
  ]
}
