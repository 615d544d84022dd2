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
 * The events that make lists and details load again. Some bring the new values, so that a list can change just that
 * row. The keys are fixed, also where they are misspelt or name another thing than they are about.
 */
export interface RefreshEvents {
  'good-list': [change?: GoodRefreshPayload]
  'good-detail': [change?: GoodRefreshPayload]
  /** Sourcing orders. An edited one changes its row only. */
  'find-list': [edited?: DepositMatchRowPatch]
  'settle-list': []
  'tag-list': []
  /** Tags that moved between groups change the count of one group. */
  'refresh-tagGroup': [moved?: { type: 'batch'; id: string; value: number }]
  'tag-group-detail': []
  /** An edited order changes its row only. */
  'authenticate-list': [edited?: AppraisalListPatch]
  'authenticate-detail': [edited?: AppraisalListPatch]
  /** The quality inspection of an item. */
  'fittings-detail': []
  'maintain-refresh-list': [saved?: MaintainRowPatch]
  'maintain-refresh-detail': [saved?: MaintainRowPatch]
  /** Work on a customer's item has begun. */
  'maintainOut-refresh-list': []
  /** Firms that appraise. */
  'organization-list': [saved?: SavedEntry]
  /** Firms that repair and clean. */
  'organization-refresh-list': [saved?: SavedEntry]
  /** Kinds of maintenance work. */
  'project-refresh-list': [saved?: SavedEntry]
  /** The places where customers bought their items: the list, and the form that chooses one. */
  'channel-list': [saved?: SavedEntry]
  'refresh-channel': [saved?: SavedEntry]
  /** Templates of labels; both keys mean the same list. */
  'ref-print-list': []
  'refresh-print-list': []
  /** Templates of receipts. */
  'sale-print-list': []
  /** An edited order changes its row only. */
  'sell-list': [edited?: EditedOrder]
  'sell-detail': [edited?: EditedOrder]
  'reserve-list': [edited?: EditedReservation]
  'reserve-detail': [edited?: EditedReservation]
  /** A sourcing order. */
  'find-detail': [edited?: DepositMatchRowPatch]
  'shifting-list': []
  'shifting-detail': []
  'shifting-logistics-detail': []
  /** A parcel that moved on changes its row only. */
  'logistics-list': [changed?: Partial<LogisticsListRow> & { id: string }]
  'logistics-detail': []
  /** Goods returned to their suppliers. */
  'purchase-refresh-detail': []
  'stock-counting-list': []
  'stock-counting-detail': []
  'after-sale-list': []
  'after-sale-detail': []
  /** Settlements with owners, like "settle-list". */
  'add-success-list': []
  'settle-refresh-detail': []
  'settlement-account-list': []
  'settlement-account-detail': []
  'account-type-list': [saved?: Omit<SavedEntry, 'status'>]
  'daily-list': []
  'daily-detail': []
  /** A category that was added on the way comes back picked. */
  'daily-category-list': []
  'peer-allocation-list': []
  'peer-allocation-detail': []
  /** An edited customer changes his row only. */
  'customer-list': [edited?: Partial<CustomerListRow>]
  'customer-detail': [edited?: Partial<CustomerListRow>]
  'customer-label-list': [saved?: SavedEntry]
  'customer-source-list': [saved?: SavedEntry]
  'follow-type-list': [saved?: SavedEntry]
  'customer-wallet-list': []
  'customer-score-list': []
  'customer-level-list': []
  'point-rule': []
  /** What customers bought elsewhere. */
  'out-system-list': []
  /** Departments, roles and employees. */
  'orgnization-list': []
  'department-detail': []
  'employee-detail': []
  /** A role, and the employees who have it. */
  'n-role-detail': []
  'role-detail': []
  'shop-list': []
  /** Warehouses. */
  'return-Refresh-List': []
  /** A photo was searched for, or all are forgotten: the latest one's address, or "". */
  'official-price-list': [latest?: { image: string }]
  'official-price-image': [latest?: { image: string }]
  'official-price-home': []
  /** The market of a style was looked up. */
  'check-detail': []
  /** What the marketplace shows of the shop, and whom peers can ask. */
  options: []
  /** The user's own name, photo and number, and how the chat shows him. */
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

/** Sends the event to all lists and details that watch one of the keys. `change` reaches only those that watch a `patched` one. */
export const dispatchRefreshEvent = <Key extends RefreshKey>(
  keys: Key | Key[],
  change?: RefreshEvents[Key][0],
  patched: RefreshKey | RefreshKey[] = keys,
) => void bus.emit(GlobalEvents.REFRESH_EVENT, keys, change, patched)
