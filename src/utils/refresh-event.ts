import { GlobalEvents } from '@/configs/events'
import type { AppraisalListPatch } from '@/models/authenticate'
import type { CustomerListRow } from '@/models/customer/record'
import type { GoodRefreshPayload } from '@/models/good/record'
import type { LogisticsListRow } from '@/models/logistics'
import type { MaintainRowPatch } from '@/models/maintain'
import type { EditedOrder } from '@/models/order/record'
import type { EditedReservation } from '@/models/reservation'
import type { DepositMatchRowPatch } from '@/models/sourcing'
import { bus } from '@/shell'

/** An entry of a small dictionary that was just saved; status 1 is enabled. */
export interface SavedEntry {
  id: string
  name: string
  status: number
}

/**
 * The events after which lists and details load again. Some carry the new values, so that a list changes only that row.
 * The keys can't be renamed, because our web pages send them, too: some are misspelt or name something else.
 */
export interface RefreshEvents {
  'good-list': [change?: GoodRefreshPayload]
  'good-detail': [change?: GoodRefreshPayload]
  /** Sourcing orders; after an edit only the order's row changes. */
  'find-list': [edited?: DepositMatchRowPatch]
  'settle-list': []
  'tag-list': []
  /** Tags have moved into a group or out of it: `value` is the change of its number of tags. */
  'refresh-tagGroup': [moved?: { type: 'batch'; id: string; value: number }]
  'tag-group-detail': []
  /** Appraisals; after an edit only the order's row changes. */
  'authenticate-list': [edited?: AppraisalListPatch]
  'authenticate-detail': [edited?: AppraisalListPatch]
  /** The quality inspection of an item. */
  'fittings-detail': []
  'maintain-refresh-list': [saved?: MaintainRowPatch]
  'maintain-refresh-detail': [saved?: MaintainRowPatch]
  /** The maintenance of a customer's item has begun. */
  'maintainOut-refresh-list': []
  /** Organisations that appraise goods. */
  'organization-list': [saved?: SavedEntry]
  /** Organisations that maintain goods. */
  'organization-refresh-list': [saved?: SavedEntry]
  /** Projects of maintenance. */
  'project-refresh-list': [saved?: SavedEntry]
  /** Places where customers bought their items: the list, and the form in which one is chosen. */
  'channel-list': [saved?: SavedEntry]
  'refresh-channel': [saved?: SavedEntry]
  /** Templates for labels; both keys stand for the same list. */
  'ref-print-list': []
  'refresh-print-list': []
  /** Templates for printed orders. */
  'sale-print-list': []
  /** Sales; after an edit only the order's row changes. */
  'sell-list': [edited?: EditedOrder]
  'sell-detail': [edited?: EditedOrder]
  'sell-figures': []
  'reserve-list': [edited?: EditedReservation]
  'reserve-detail': [edited?: EditedReservation]
  /** A sourcing order. */
  'find-detail': [edited?: DepositMatchRowPatch]
  'shifting-list': []
  'shifting-detail': []
  'shifting-logistics-detail': []
  /** Parcels; after a step of one only its row changes. */
  'logistics-list': [changed?: Partial<LogisticsListRow> & { id: string }]
  'logistics-detail': []
  /** A return of goods to their provider. */
  'purchase-refresh-detail': []
  'stock-counting-list': []
  'stock-counting-detail': []
  'after-sale-list': []
  'after-sale-detail': []
  /** Settlements with consignors, like "settle-list". */
  'add-success-list': []
  'settle-refresh-detail': []
  'settlement-account-list': []
  'settlement-account-detail': []
  'account-type-list': [saved?: Omit<SavedEntry, 'status'>]
  'daily-list': []
  'daily-detail': []
  'daily-category-list': []
  'peer-allocation-list': []
  'peer-allocation-detail': []
  /** Customers; after an edit only the customer's row changes. */
  'customer-list': [edited?: Partial<CustomerListRow>]
  'customer-detail': [edited?: Partial<CustomerListRow>]
  'customer-label-list': [saved?: SavedEntry]
  'customer-source-list': [saved?: SavedEntry]
  'follow-type-list': [saved?: SavedEntry]
  'customer-wallet-list': []
  'customer-score-list': []
  'customer-level-list': []
  'point-rule': []
  /** Customers' purchases at other shops. */
  'out-system-list': []
  /** Departments, roles and employees. */
  'orgnization-list': []
  'department-detail': []
  'employee-detail': []
  /** A role and the employees who have it. */
  'n-role-detail': []
  'role-detail': []
  'shop-list': []
  /** Warehouses. */
  'return-Refresh-List': []
  /** A photo was searched for: its address. An empty address after the history was cleared. */
  'official-price-list': [latest?: { image: string }]
  'official-price-image': [latest?: { image: string }]
  'official-price-home': []
  /** Somebody has looked up the market price of a style. */
  'check-detail': []
  /** The shop's settings and contacts on the marketplace. */
  options: []
  /** The user's own profile, also the one in the chat. */
  profile: []
  'gift-list': []
  'gift-detail': []
  'sale-channel-list': []
  'accessory-source-list': [saved?: SavedEntry]
  'other-cost-detail': []
  'other-cost-type-list': [saved?: SavedEntry]
  'other-cost-edit': [saved?: SavedEntry]
}
export type RefreshKey = keyof RefreshEvents

/**
 * Tells all lists and details that listen to one of the keys. Only those that listen to a `patched` key get the
 * `change`; the others load again.
 */
export const dispatchRefreshEvent = <Key extends RefreshKey>(
  keys: Key | Key[],
  change?: RefreshEvents[Key][0],
  patched: RefreshKey | RefreshKey[] = keys,
) => void bus.emit(GlobalEvents.REFRESH_EVENT, keys, change, patched)
