/*
 * Picks records of the first merchant in the seeded world, so that a page can be opened with one
 * record for each distinct state. The lists are taken from that world once, when the module loads.
 * For a login, each list goes through a function that describes an item, items with equal
 * descriptions count as one, and the first of them becomes a sample with path, id and label.
 * Ownership is judged for that login, so the choice can differ from user to user.
 */
import { seededWorld } from '../../sandbox/seed/world'
import { payStateOf } from '../../sandbox/store/after-sales'
import { isDone } from '../../sandbox/store/daily'
import { depositReceipt, stateOf } from '../../sandbox/store/deposits'
import { isCancelled, isKept } from '../../sandbox/store/orders'
import { wholeReceiptOf } from '../../sandbox/store/open-money'
import { changesDocument } from '../../sandbox/store/rights'
import { isPaid } from '../../sandbox/store/settlements'
import { isArrived } from '../../sandbox/store/transfers'

/** A record, its page, and the state that it is there for. */
export interface Sample {
  path: string
  /**
   * Taken from the field that `key` names: `id` unless the caller says otherwise, as for customers
   * and employees.
   */
  id: string
  /**
   * A label made of the description, like "own, money: paid". It is empty where the description
   * has no fields.
   */
  state: string
}

const merchant = seededWorld().merchants[0]!
const { afterSales, deposits, employees, goods, services } = merchant
/** The names of customers and goods, the longest first: some contain others. */
export const namesOfRecords = [...new Set([...merchant.customers, ...goods].map(({ name }) => name))].toSorted(
  (one, other) => other.length - one.length,
)
/**
 * The order of employees matters: the first one counts as the owner, both for `moves` and for the
 * `owner` states below.
 */
const [owner] = employees
/**
 * Deleted goods get no samples, nor do their other costs, though `namesOfRecords` still holds
 * their names.
 */
const stock = goods.filter(({ deleteTime }) => !deleteTime)

/**
 * A code without an entry here gives undefined, and the label then leaves out the money.
 */
const receipts = { 1: 'unpaid', 2: 'paid', 3: 'nothing to pay', 5: 'partly paid' }
const progress = { 1: 'open', 2: 'partly done', 3: 'done', 4: 'cancelled' }
type Receipt = keyof typeof receipts

/** The first record in each state, whose parts have names. */
function each<Item extends object>(path: string, items: Item[], stateOf: (item: Item) => object, key = 'id'): Sample[] {
  // Later entries of a Map replace earlier ones, so the list is reversed to let the first item
  // win. With a: open, b: done, c: open, the order c, b, a leaves a for open and b for done.
  const found = new Map(items.toReversed().map((item) => [JSON.stringify(stateOf(item)), item]))
  // True gives the bare name, while false, null and empty values vanish, but 0 stays: { own: true,
  // sent: false, status: 0 } becomes "own, status: 0".
  return [...found.values()].map((item) => ({
    path: `pages/${path}`,
    id: item[key as keyof Item] as string,
    state: Object.entries(stateOf(item))
      .flatMap(([name, value]) => (value === true ? name : value || value === 0 ? `${name}: ${value}` : []))
      .join(', '),
  }))
}

/** Records of the first day, one for each state, of the user's own documents and of others. */
export function samplesFor(login: string) {
  // The login has to belong to an employee of this merchant.
  const user = employees.find(({ userLogin }) => userLogin === login)!
  const isHis = changesDocument({ merchant, user })
  // Compares strictly. After-sales kinds are numbers counted from the place in the list of names:
  // sale-return is 1, exchange 2, refund 3.
  const ofKind = <Item extends { kind: unknown }>(items: Item[], kind: Item['kind']) =>
    items.filter((one) => one.kind === kind)
  /** Nothing leads others to these. */
  const moves = [
    ...each('shifting-parking/detail/detail', merchant.transfers, (one) => ({
      arrived: isArrived(one),
      back: one.isBack,
    })),
    ...each('purchase-return/detail', merchant.purchaseReturns, ({ parcel }) => ({ sent: parcel.done })),
  ]
  // The wallet and score pages describe every customer as {}, so each of them gets just the first
  // customer.
  return [
    ...(user === owner ? moves : []),
    ...each('sell/detail/detail', merchant.orders, (order) => ({
      own: isHis(order),
      cancelled: isCancelled(order),
      kept: isKept(order),
      sent: order.parcel.done,
      money: receipts[wholeReceiptOf(merchant, order) as Receipt],
      cases: order.cases.map(({ kind }) => kind).join(' '),
    })),
    ...each('reserve/reserve-particulars/reserve-particulars', ofKind(deposits, 'booked'), (one) => ({
      own: isHis(one),
      state: progress[stateOf(one)],
      money: receipts[depositReceipt(one) as Receipt],
    })),
    ...each('find-goods/detail/detail', ofKind(deposits, 'matched'), (one) => ({
      own: isHis(one),
      state: progress[stateOf(one)],
      found: one.lines.length > 0,
    })),
    ...['sale-return', 'exchange', 'refund'].flatMap((name, at) =>
      each(`after-sale/${name}/detail`, ofKind(afterSales, at + 1), (one) => ({
        own: isHis(one.order),
        money: receipts[payStateOf(merchant, one) as Receipt],
      })),
    ),
    ...each('authenticate/detail/detail', ofKind(services, 'appraisal'), (one) => ({
      own: isHis(one),
      state: one.state,
      result: one.items[0]!.result,
    })),
    ...each('curing/detail', ofKind(services, 'maintenance'), (one) => ({ own: isHis(one), state: one.state })),
    ...each('daily-ie/detail/detail', merchant.dailyEntries, (entry) => ({ own: isHis(entry), paid: isDone(entry) })),
    ...each('logistics/detail/detail', merchant.parcels, ({ side, business, done }) => ({ side, business, done })),
    ...each('settle/detail', merchant.settlements, (one) => ({ paid: isPaid(one) })),
    ...each('good/detail/detail', stock, ({ status }) => ({ status })),
    ...each(
      'good/other-cost/detail',
      stock.flatMap(({ otherCosts }) => otherCosts),
      ({ payment }) => ({ paid: payment.accounts.length > 0 }),
    ),
    ...each('customer/detail/detail', merchant.customers, ({ status }) => ({ status }), 'customerId'),
    ...['wallet', 'score'].flatMap((ledger) =>
      each(`customer/${ledger}/list`, merchant.customers, () => ({}), 'customerId'),
    ),
    ...each('settlement-account/detail/detail', merchant.accounts, ({ status }) => ({ status })),
    ...each(
      'orgnization/employee/detail',
      employees,
      (one) => ({ status: one.userStatus, owner: one === owner }),
      'userId',
    ),
    ...['role/detail', 'n-role/detail/detail'].flatMap((page) =>
      each(`orgnization/${page}`, merchant.roles, ({ id }) => ({ owner: id === owner!.roleId })),
    ),
  ]
}
