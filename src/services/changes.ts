import { type RefreshEvents, type RefreshKey, dispatchRefreshEvent } from '@/utils/refresh-event'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

interface Kind {
  lists: RefreshKey[]
  details?: RefreshKey[]
  /** Other records that such a change may touch. */
  along?: string[]
}

/** Where the records of each kind are shown, and what changes along with them. */
const kinds = {
  // Goods
  good: {
    lists: ['good-list'],
    details: ['good-detail'],
    along: ['transfer', 'parcel', 'search', 'settlement', 'warehouse', 'tag'],
  },
  tag: { lists: ['tag-list', 'refresh-tagGroup', 'tag-group-detail', 'customer-label-list'], along: ['good'] },
  accessory: { lists: ['accessory-source-list'] },
  otherCost: { lists: [], details: ['other-cost-detail'], along: ['good'] },
  otherCostType: { lists: ['other-cost-type-list', 'other-cost-edit'] },
  quality: { lists: [], details: ['fittings-detail'], along: ['good'] },

  // Orders
  sale: {
    lists: ['sell-list'],
    details: ['sell-detail'],
    along: ['good', 'gift', 'customer', 'allocation', 'reservation', 'search', 'parcel', 'afterSale', 'settlement'],
  },
  saleChannel: { lists: ['sale-channel-list'] },
  gift: { lists: ['gift-list'], details: ['gift-detail'] },
  reservation: { lists: ['reserve-list'], details: ['reserve-detail'], along: ['good', 'customer', 'allocation'] },
  search: { lists: ['find-list'], details: ['find-detail'], along: ['good', 'customer'] },
  afterSale: {
    lists: ['after-sale-list'],
    details: ['after-sale-detail'],
    along: ['sale', 'good', 'customer', 'parcel', 'settlement'],
  },
  settlement: { lists: ['settle-list', 'add-success-list'], details: ['settle-refresh-detail'], along: ['good'] },

  // Customers
  customer: { lists: ['customer-list'], details: ['customer-detail'] },
  customerTag: { lists: ['customer-label-list'] },
  customerSource: { lists: ['customer-source-list'] },
  followType: { lists: ['follow-type-list'] },
  wallet: { lists: ['customer-wallet-list'], along: ['customer'] },
  points: { lists: ['customer-score-list'], along: ['customer'] },
  outsidePurchase: { lists: ['out-system-list'], along: ['customer'] },
  level: { lists: ['customer-level-list'] },
  pointsRule: { lists: ['point-rule'] },

  // Stock
  transfer: {
    lists: ['shifting-list'],
    details: ['shifting-detail', 'shifting-logistics-detail'],
    along: ['good', 'parcel'],
  },
  parcel: {
    lists: ['logistics-list'],
    details: ['logistics-detail'],
    along: ['transfer', 'sale', 'afterSale', 'good'],
  },
  allocation: { lists: ['peer-allocation-list'], details: ['peer-allocation-detail'], along: ['good'] },
  purchaseReturn: { lists: ['purchase-refresh-detail'], along: ['good', 'allocation', 'parcel'] },
  count: { lists: ['stock-counting-list'], details: ['stock-counting-detail'], along: ['good'] },
  warehouse: { lists: ['return-Refresh-List'] },

  // Work on goods
  appraisal: { lists: ['authenticate-list'], details: ['authenticate-detail'], along: ['good', 'customer', 'wallet'] },
  appraiser: { lists: ['organization-list'] },
  purchaseChannel: { lists: ['channel-list', 'refresh-channel'] },
  maintenance: {
    lists: ['maintain-refresh-list'],
    details: ['maintain-refresh-detail'],
    along: ['good', 'customer', 'wallet'],
  },
  /** Work on a customer's item that has just begun: the list turns to those. */
  newOutsideMaintenance: { lists: ['maintainOut-refresh-list'], along: ['customer', 'wallet'] },
  maintainer: { lists: ['organization-refresh-list'] },
  maintenanceProject: { lists: ['project-refresh-list'] },

  // Money
  /** Of a sale, a reservation or a search. */
  collection: { lists: [], along: ['sale', 'reservation', 'search', 'customer'] },
  account: { lists: ['settlement-account-list'], details: ['settlement-account-detail'] },
  accountType: { lists: ['account-type-list'], along: ['account'] },
  dailyEntry: { lists: ['daily-list'], details: ['daily-detail'] },
  dailyCategory: { lists: ['daily-category-list'] },

  // The shop
  shop: { lists: ['shop-list'] },
  department: { lists: ['orgnization-list'], details: ['department-detail'] },
  employee: { lists: ['orgnization-list', 'n-role-detail'], details: ['employee-detail'] },
  role: { lists: ['orgnization-list'], details: ['n-role-detail', 'role-detail', 'employee-detail'] },
  marketSettings: { lists: ['options'], along: ['good'] },
  labelTemplate: { lists: ['ref-print-list', 'refresh-print-list'] },
  receiptTemplate: { lists: ['sale-print-list'] },
} as const satisfies Record<string, Kind>
type KindName = keyof typeof kinds

/** What the lists and details of a kind can be told, so that they needn't load again. */
type Patch<Name extends KindName> = RefreshEvents[(typeof kinds)[Name]['lists'][number]][0]

/** Has all that shows such a record load again. Of one that is gone, its own page doesn't. */
export function refresh<Name extends KindName>(name: Name, patch?: Patch<Name>, isGone = false) {
  const all: Record<string, Kind> = kinds
  const { lists, details = [], along = [] } = all[name]!
  const own = [...lists, ...(isGone ? [] : details)]
  const others = along.flatMap((other) => [...all[other]!.lists, ...(all[other]!.details ?? [])])
  dispatchRefreshEvent([...new Set([...own, ...others])], patch, own)
}

type Operation<Asked extends unknown[], Answer> = (...asked: Asked) => Promise<ApiResponse<Answer>>

/** Whatever the outcome, what other pages show may be old: a refusal means that somebody was faster, and an answer that got lost may have been a success. */
async function follow<Answer>(answering: Promise<ApiResponse<Answer>>, tell: (done?: ApiResponse<Answer>) => void) {
  const signedIn = session.number()
  let answer: ApiResponse<Answer> | undefined
  try {
    return (answer = await answering)
  } finally {
    if (session.number() === signedIn) tell(answer?.code === 200 ? answer : undefined)
  }
}

const telling =
  (isGone: boolean) =>
  <Name extends KindName, Asked extends unknown[], Answer>(name: Name, operation: Operation<Asked, Answer>) =>
  (...asked: [...Asked, patch?: (answer: Answer | null) => Patch<Name>]) => {
    const patch =
      typeof asked.at(-1) === 'function' ? (asked.pop() as (answer: Answer | null) => Patch<Name>) : undefined
    return follow(operation(...(asked as unknown as Asked)), (done) =>
      refresh(name, done && patch?.(done.data), !!done && isGone),
    )
  }

/**
 * An operation that changes records of a kind: `editGift: changes('gift', post('/api/Gift/EditGift'))`. All pages that
 * show them load again. A caller that knows the record's new values says them after what is sent: lists then change
 * that row only.
 */
export const changes = telling(false)
/** The same for one that deletes a record: its own page doesn't ask for it again. */
export const removes = telling(true)
