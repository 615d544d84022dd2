import { type RefreshEvents, type RefreshKey, dispatchRefreshEvent } from '@/utils/refresh-event'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

interface Kind {
  lists: RefreshKey[]
  /**
   * They also load again when the user comes back to the app. A page with a long list, such as a stock count, is among the
   * `lists`: it would lose his place each time.
   */
  details?: RefreshKey[]
  /** Other kinds whose lists and details show values of these records. */
  affects?: string[]
}

/** The lists and details that show each kind of record, and the kinds that it affects. */
const kinds = {
  // Goods
  good: {
    lists: ['good-list'],
    details: ['good-detail'],
    affects: ['transfer', 'parcel', 'sourcing', 'settlement', 'tag', 'profit', 'orderPages'],
  },
  /** Values that only the item's own page shows. Lists needn't load again, which would scroll them to the top. */
  goodPage: { lists: [], details: ['good-detail'] },
  tag: { lists: ['tag-list', 'refresh-tagGroup', 'tag-group-detail', 'customer-label-list'], affects: ['goodPage'] },
  /** Which goods a tag has. */
  taggedGoods: { lists: [], affects: ['tag', 'good'] },
  accessory: { lists: ['accessory-source-list'] },
  otherCost: { lists: [], details: ['other-cost-detail'], affects: ['goodPage', 'profit'] },
  otherCostType: { lists: ['other-cost-type-list', 'other-cost-edit'] },
  quality: { lists: [], details: ['fittings-detail'], affects: ['goodPage'] },

  // Orders
  sale: {
    lists: ['sell-list'],
    details: ['sell-detail'],
    affects: [
      'good',
      'gift',
      'customerPage',
      'allocation',
      'reservation',
      'sourcing',
      'parcel',
      'afterSale',
      'settlement',
    ],
  },
  /** The figures above the list of sales: they change with the costs of sold goods, which no row shows. */
  profit: { lists: ['sell-figures'] },
  saleChannel: { lists: ['sale-channel-list'] },
  gift: { lists: ['gift-list'], details: ['gift-detail'] },
  reservation: {
    lists: ['reserve-list'],
    details: ['reserve-detail'],
    affects: ['good', 'customerPage', 'allocation'],
  },
  sourcing: { lists: ['find-list'], details: ['find-detail'], affects: ['good', 'customerPage'] },
  afterSale: {
    lists: ['after-sale-list'],
    details: ['after-sale-detail'],
    affects: ['sale', 'good', 'customerPage', 'parcel', 'settlement', 'allocation'],
  },
  settlement: {
    lists: ['settle-list', 'add-success-list'],
    details: ['settle-refresh-detail'],
    affects: ['good', 'customerPage'],
  },

  /** Pages of orders name their customer and goods as these are now, and lead to them. Their lists stay where they are. */
  orderPages: {
    lists: [],
    details: [
      'sell-detail',
      'reserve-detail',
      'find-detail',
      'after-sale-detail',
      'settle-refresh-detail',
      'logistics-detail',
      'authenticate-detail',
      'maintain-refresh-detail',
    ],
  },

  // Customers
  customer: { lists: ['customer-list'], details: ['customer-detail'], affects: ['orderPages'] },
  /** Values that only the customer's own page shows; it then updates his row in the list. */
  customerPage: { lists: [], details: ['customer-detail'] },
  customerTag: { lists: ['customer-label-list'] },
  customerSource: { lists: ['customer-source-list'] },
  followType: { lists: ['follow-type-list'] },
  wallet: { lists: ['customer-wallet-list'], affects: ['customerPage'] },
  points: { lists: ['customer-score-list'], affects: ['customerPage'] },
  outsidePurchase: { lists: ['out-system-list'], affects: ['customerPage'] },
  level: { lists: ['customer-level-list'] },
  pointsRule: { lists: ['point-rule'] },

  // Stock
  transfer: {
    lists: ['shifting-list'],
    details: ['shifting-detail', 'shifting-logistics-detail'],
    affects: ['good', 'parcel'],
  },
  parcel: {
    lists: ['logistics-list'],
    details: ['logistics-detail'],
    affects: ['transfer', 'sale', 'afterSale', 'purchaseReturn', 'good'],
  },
  allocation: { lists: ['peer-allocation-list', 'peer-allocation-detail'], affects: ['good'] },
  purchaseReturn: {
    lists: ['purchase-refresh-detail'],
    affects: ['good', 'customerPage', 'allocation', 'parcel'],
  },
  count: { lists: ['stock-counting-list', 'stock-counting-detail'], affects: ['good'] },
  warehouse: { lists: ['return-Refresh-List'] },

  // Work on goods
  appraisal: {
    lists: ['authenticate-list'],
    details: ['authenticate-detail'],
    affects: ['good', 'customerPage', 'wallet', 'profit'],
  },
  appraiser: { lists: ['organization-list'] },
  purchaseChannel: { lists: ['channel-list', 'refresh-channel'] },
  maintenance: {
    lists: ['maintain-refresh-list'],
    details: ['maintain-refresh-detail'],
    affects: ['good', 'customerPage', 'wallet', 'profit'],
  },
  /** Maintenance of a customer's own item that has just begun: the list shows the tab of these. */
  newOutsideMaintenance: { lists: ['maintainOut-refresh-list'], affects: ['customerPage', 'wallet'] },
  maintainer: { lists: ['organization-refresh-list'] },
  maintenanceProject: { lists: ['project-refresh-list'], affects: ['maintenance'] },

  // Money
  /** Of a sale, a reservation or a search. */
  collection: { lists: [], affects: ['sale', 'reservation', 'sourcing', 'customerPage'] },
  account: { lists: ['settlement-account-list'], details: ['settlement-account-detail'] },
  accountType: { lists: ['account-type-list'], affects: ['account'] },
  dailyEntry: { lists: ['daily-list'], details: ['daily-detail'] },
  dailyCategory: { lists: ['daily-category-list'], affects: ['dailyEntry'] },

  /** Asked of the official-price service, which lists none. */
  officialPurchase: { lists: [] },

  // The shop
  shop: { lists: ['shop-list'] },
  department: { lists: ['orgnization-list'], details: ['department-detail'] },
  employee: { lists: ['orgnization-list', 'n-role-detail'], details: ['employee-detail'] },
  role: { lists: ['orgnization-list'], details: ['n-role-detail', 'role-detail', 'employee-detail'] },
  /** Pages load the settings when they open, or have them from a store. */
  settings: { lists: [] },
  profile: { lists: ['profile'] },
  marketSettings: { lists: ['options'], affects: ['good'] },
  labelTemplate: { lists: ['ref-print-list', 'refresh-print-list'] },
  receiptTemplate: { lists: ['sale-print-list'] },
} as const satisfies Record<string, Kind>
export type KindName = keyof typeof kinds

/** The new values that lists and details of a kind can take over without loading again. */
type Patch<Name extends KindName> = RefreshEvents[(typeof kinds)[Name]['lists'][number]][0]

/** Reloads all lists and details that show a changed record. After a deletion the record's own detail isn't reloaded. */
export function refresh<Name extends KindName>(name: Name, patch?: Patch<Name>, isDeleted = false) {
  const all: Record<string, Kind> = kinds
  const { lists, details = [], affects = [] } = all[name]!
  const ownEvents = [...lists, ...(isDeleted ? [] : details)]
  const others = affects.flatMap((other) => [...all[other]!.lists, ...(all[other]!.details ?? [])])
  dispatchRefreshEvent([...new Set([...ownEvents, ...others])], patch, ownEvents)
}

/** Reloads the open details: colleagues may have changed the records, or the user's rights have changed. */
export const refreshDetails = () =>
  dispatchRefreshEvent(Object.values<Kind>(kinds).flatMap(({ details = [] }) => details))

type Operation<Sent extends unknown[], Answer> = (...sent: Sent) => Promise<ApiResponse<Answer>>

/**
 * Refreshes also after a failure: after a refusal somebody else may have changed the record, and a lost answer may have
 * been a success. `succeeded` is the answer of a success.
 */
async function refreshAfter<Answer>(
  answering: Promise<ApiResponse<Answer>>,
  refreshWith: (succeeded?: ApiResponse<Answer>) => void,
) {
  const sessionNumber = session.number()
  let answer: ApiResponse<Answer> | undefined
  try {
    return (answer = await answering)
  } finally {
    if (session.number() === sessionNumber) refreshWith(answer?.code === 200 ? answer : undefined)
  }
}

const refreshing =
  (deletes: boolean) =>
  <Name extends KindName, Sent extends unknown[], Answer>(name: Name, operation: Operation<Sent, Answer>) =>
  (...given: [...Sent, patch?: (answer: Answer | null) => Patch<Name>]) => {
    // The patch is the only argument that is a function
    const patch =
      typeof given.at(-1) === 'function' ? (given.pop() as (answer: Answer | null) => Patch<Name>) : undefined
    return refreshAfter(operation(...(given as unknown as Sent)), (succeeded) =>
      refresh(name, succeeded && patch?.(succeeded.data), !!succeeded && deletes),
    )
  }

/**
 * An operation that changes records of a kind: `editGift: changes('gift', post('/api/Gift/EditGift'))`. All pages that
 * show them load again. A caller that knows the record's new values says them after what is sent: lists then change
 * that row only.
 */
export const changes = refreshing(false)
/** An operation that deletes a record; the record's own page doesn't load again. */
export const removes = refreshing(true)

declare const merged: unique symbol
/**
 * The user's values merged with those that colleagues have saved: a mark for the compiler, which only `useForm` sets.
 */
export type Merged<Sent> = Sent & { [merged]: true }
/**
 * An operation that saves a whole record. It only takes merged values: the copy that a page has loaded would undo the
 * changes of colleagues.
 */
export const edits = changes as <Name extends KindName, Sent, Answer>(
  name: Name,
  operation: Operation<[Sent], Answer>,
) => (sent: Merged<Sent>, patch?: (answer: Answer | null) => Patch<Name>) => Promise<ApiResponse<Answer>>

declare const once: unique symbol
/** A new record for which no earlier attempt has succeeded: a mark for the compiler, which only `createOnce` sets. */
export type Once<Sent> = Sent & { [once]: true }
/** An operation that creates a record which must not exist twice. */
export const creates = changes as <Name extends KindName, Sent, Answer>(
  name: Name,
  operation: Operation<[Sent], Answer>,
) => (sent: Once<Sent>, patch?: (answer: Answer | null) => Patch<Name>) => Promise<ApiResponse<Answer>>
