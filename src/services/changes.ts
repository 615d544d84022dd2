import { GlobalEvents } from '@/configs/events'
import type { AppraisalListPatch } from '@/models/authenticate'
import type { CustomerListRow } from '@/models/customer/record'
import type { Entry } from '@/models/entry'
import type { GoodRefreshPayload } from '@/models/good/record'
import type { LogisticsListRow } from '@/models/logistics'
import type { MaintainRowPatch } from '@/models/maintain'
import type { EditedOrder } from '@/models/order/record'
import type { EditedReservation } from '@/models/reservation'
import type { DepositMatchRowPatch } from '@/models/sourcing'
import { bus } from '@/shell'
import { writing } from '@/utils/request/concern'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

/** Pages of orders name their customer and goods as these are now, and lead to them. Their lists stay where they are. */
const orderPages = [
  'salePage',
  'reservationPage',
  'sourcingPage',
  'afterSalePage',
  'settlementPage',
  'purchaseReturnPage',
  'parcelPage',
  'appraisalPage',
  'maintenancePage',
] as const

/** What moves goods or works on them also changes where the pages of orders say that they are. */
const movedGoods = ['good', ...orderPages] as const

type KeyOf<Kind extends string> = Kind | `${Kind}Page`
/** Lets the compiler check that the table names no kinds but its own. */
const table = <Kind extends string>(kinds: Record<Kind, KeyOf<NoInfer<Kind>>[]>) => kinds

/**
 * The kinds of records, each with what changes along with it. `gift` means all that shows gifts; `giftPage` only the page
 * of one gift, for values that no list shows: lists would scroll to the top.
 */
const kinds = table({
  // Goods
  good: ['transfer', 'parcel', 'sourcing', 'settlement', 'tag', 'profit', 'customerPage', ...orderPages],
  /** The tags of goods, and their groups. */
  tag: ['goodPage'],
  /** Which goods a tag has. */
  taggedGoods: ['tag', 'good'],
  accessory: [],
  otherCost: ['goodPage', 'profit'],
  otherCostType: [],
  /** The inspection of an item. */
  quality: ['goodPage'],

  // Orders
  sale: [
    'good',
    'gift',
    'customerPage',
    'allocation',
    'reservation',
    'sourcing',
    'parcel',
    'afterSale',
    'settlement',
    'count',
  ],
  /** The figures above the list of sales: they change with the costs of sold goods, which no row shows. */
  profit: [],
  saleChannel: [],
  gift: [],
  reservation: ['good', 'customerPage', 'allocation'],
  sourcing: ['good', 'customerPage'],
  afterSale: ['sale', 'good', 'customerPage', 'parcel', 'settlement', 'allocation', 'reservation', 'sourcing', 'count'],
  settlement: ['good', 'customerPage'],

  // Customers
  customer: ['goodPage', ...orderPages],
  customerTag: [],
  customerSource: [],
  followType: [],
  /** Purchases at other shops. */
  outsidePurchase: ['customerPage'],
  level: [],
  pointsRule: [],

  // Stock
  transfer: ['parcel', 'count', ...movedGoods],
  parcel: ['transfer', 'sale', 'afterSale', 'purchaseReturn', 'count', ...movedGoods],
  allocation: ['good', 'customerPage'],
  /** A peer's batch that was just taken into stock: the list shows the side of these. */
  receivedAllocation: ['allocation', 'good', 'customerPage'],
  purchaseReturn: ['good', 'customerPage', 'allocation', 'parcel', 'transfer', 'count'],
  /** Also changes when pieces leave or come: nobody should look for what was sold meanwhile. */
  count: ['good'],
  warehouse: [],

  // Work on goods
  appraisal: ['transferPage', 'customerPage', 'profit', 'count', ...movedGoods],
  /** Organisations that appraise goods. */
  appraiser: [],
  /** Places where customers bought their items. */
  purchaseChannel: [],
  maintenance: ['transferPage', 'customerPage', 'profit', 'count', ...movedGoods],
  /** Maintenance of a customer's own item that has just begun: the list shows the tab of these. */
  newOutsideMaintenance: ['customerPage'],
  /** Organisations that maintain goods. */
  maintainer: [],
  maintenanceProject: ['maintenance'],

  // Money
  /** Of a sale, a reservation or a search. */
  collection: ['sale', 'reservation', 'sourcing', 'afterSalePage', 'customerPage', 'goodPage'],
  account: [],
  accountType: ['account'],
  dailyEntry: [],
  dailyCategory: ['dailyEntry'],

  // The shop
  shop: [],
  department: [],
  employee: ['department', 'rolePage'],
  role: ['department', 'employeePage'],
  /** Pages load the settings when they open, or have them from a store. */
  settings: [],
  /** The user's own profile, also the one in the chat. */
  profile: [],
  /** The shop's settings and contacts on the marketplace. */
  marketSettings: ['good'],
  /** Templates for labels, and for printed orders. */
  labelTemplate: [],
  receiptTemplate: [],

  // What the user has looked up
  officialPrice: [],
  officialPhoto: [],
  marketPrice: [],
  /** Asked of the official-price service, which lists none. */
  officialPurchase: [],
})
type Kind = keyof typeof kinds
/**
 * What operations change and pages show. Pages of records also load again when the user comes back to the app; he would
 * lose his place in one with a long list, such as a stock count, so that listens to the kind itself.
 */
export type RefreshKey = KeyOf<Kind>

/** What can be said of a changed record, so that lists change only its row. */
interface Patches {
  good: GoodRefreshPayload
  /** Tags have moved into a group or out of it: `value` is the change of its number of tags. */
  tag: { id: string; value: number }
  accessory: Entry
  otherCostType: Entry
  sale: EditedOrder
  reservation: EditedReservation
  sourcing: DepositMatchRowPatch
  customer: Partial<CustomerListRow>
  customerTag: Entry
  customerSource: Entry
  followType: Entry
  /** The item whose line was counted. */
  count: { productId: string }
  parcel: Partial<LogisticsListRow>
  appraisal: AppraisalListPatch
  appraiser: Entry
  purchaseChannel: Entry
  maintenance: MaintainRowPatch
  maintainer: Entry
  maintenanceProject: Entry
  accountType: Entry
  /** The address of the photo; empty after the history was cleared. */
  officialPhoto: { image: string }
}
export type Patch<Key extends string> = Key extends `${infer Kind}Page`
  ? Patch<Kind>
  : Key extends keyof Patches
    ? Patches[Key] | undefined
    : undefined

/**
 * Tells those who listen to one of the keys, and no others. Only who listens to a `patched` key gets the patch; the others
 * load again.
 */
export const dispatchRefreshEvent = <Key extends RefreshKey>(
  keys: Key | Key[],
  patch?: Patch<Key>,
  patched: RefreshKey | RefreshKey[] = keys,
) => void bus.emit(GlobalEvents.REFRESH_EVENT, keys, patch, patched)

const pageOf = (kind: string) => `${kind}Page` as RefreshKey
const withPage = (key: RefreshKey) => (key.endsWith('Page') ? [key] : [key, pageOf(key)])

/** Tells the other tabs. */
let tellTabs = (_changed: RefreshKey[]) => {}
/**
 * Keeps the pages of records right that are open in several tabs: who still reads "unpaid" in one may ask for the money that
 * was booked in another.
 */
export function followTabs() {
  if (!('BroadcastChannel' in window)) return
  const tabs = new BroadcastChannel('changes')
  tellTabs = (changed) => tabs.postMessage(changed.filter((key) => key.endsWith('Page')))
  tabs.onmessage = ({ data }: MessageEvent<RefreshKey[]>) => dispatchRefreshEvent(data)
}

/** Reloads all that shows a changed record, except its own page if it was deleted. */
export function refresh<Key extends RefreshKey>(changed: Key, patch?: Patch<Key>, isDeleted = false) {
  const own = isDeleted ? [changed] : withPage(changed)
  const others = (kinds[changed as Kind] ?? []).flatMap(withPage)
  dispatchRefreshEvent<RefreshKey>([...own, ...others], patch, own)
  tellTabs([...own, ...others])
}

/** Reloads the open pages of records: colleagues may have changed these, or the user's rights have changed. */
export const refreshPages = () => dispatchRefreshEvent(Object.keys(kinds).map(pageOf))

/** What is sent is one argument, if any. */
type Operation<Sent extends [sent?: unknown], Answer> = (...sent: Sent) => Promise<ApiResponse<Answer>>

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
  <Key extends RefreshKey, Sent extends [sent?: unknown], Answer>(key: Key, operation: Operation<Sent, Answer>) => {
    type PatchOf = (answer: Answer | null) => Patch<Key>
    const change = (sent?: unknown, patch?: PatchOf) =>
      refreshAfter(
        writing(() => operation(...([sent] as unknown as Sent))),
        (succeeded) => refresh(key, succeeded && patch?.(succeeded.data), !!succeeded && deletes),
      )
    return change as (...given: [...Sent, patch?: PatchOf]) => Promise<ApiResponse<Answer>>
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
 * What a form tells of the record that it has saved. A list would go on showing the old value of a key that was forgotten,
 * so the compiler asks for them all, unless none is required: that is said of records of which forms know only a part.
 */
type Whole<Values> = Partial<Values> extends Values ? Values : { [Key in keyof Required<Values>]: Values[Key] }

/**
 * An operation that saves a whole record. It only takes merged values: the copy that a page has loaded would undo the
 * changes of colleagues.
 */
export const edits = changes as <Key extends RefreshKey, Sent, Answer>(
  key: Key,
  operation: Operation<[Sent], Answer>,
) => (
  sent: Merged<Sent>,
  patch?: (answer: Answer | null) => Whole<NonNullable<Patch<Key>>> | undefined,
) => Promise<ApiResponse<Answer>>
