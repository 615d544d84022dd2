/*
 * Holds what the lists and details of appraisals and maintenance share: filtering, sorting and
 * turning stored orders into parts of answers. An order's items are either goods of the shop or
 * things a customer brought, and the helpers level out this difference so that the rest needn't
 * ask. Searching starts from the orders visible to the user and applies the conditions together.
 * Sorting and the change of tab both follow the event a status is about: creation, completion or
 * cancellation.
 */
import { isInUse } from '@/models/in-use'
import type { MaintainListSelect } from '@/models/maintain'
import type { Named } from '@/models/named'
import { type MoneyState, daysLeft, serviceCancelReasons } from '@/models/service-order'
import { getDicName } from '@/models/source-item'
import { addDays, lastOfMonth, parts, toDay, weekdayOf } from '@/utils/day'
import { brands } from '../constants/brands.ts'
import { parentOf } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import type { EntryKind } from '../store/entries.ts'
import { answeredCollection } from '../store/money.ts'
import {
  type BroughtItem,
  type ServiceItem,
  type ServiceKind,
  type ServiceOrder,
  type ServiceState,
  incomeOf,
  payStateOf,
  receiptOf,
  visibleServices,
} from '../store/services.ts'
import { among, mentioned, within } from '../utils/filters.ts'
import { day, momentOf } from '../utils/time.ts'
import { employeeOf, goodInfo } from './embedded.ts'
import { openOrDone } from './order-list.ts'

// Common parts of the answers about appraisals and maintenance.

export const entryOf = ({ merchant }: Context, kind: EntryKind, id?: string) =>
  merchant.entries[kind].find((entry) => entry.id === id)
/**
 * Passes on the id and the name alone, so other fields of the record don't get into an answer.
 * Undefined stays undefined.
 */
export const toNamed = (record?: { id: string; name: string }) => record && { id: record.id, name: record.name }
export const findEmployees = (context: Context, ids: string[]) => ids.map((id) => employeeOf(context, id))
/**
 * An unknown id keeps its value and gets an empty name.
 */
export const brandNamed = (id = '') => ({ id, name: brands.find(({ brandId }) => brandId === id)?.nameCn ?? '' })
/**
 * Goes from the child to its parent and back to the child's name. For an unknown id the parent is
 * undefined and the name empty. The parent's id is made a text to match the ids of children.
 */
export function categoryNamed(id = '') {
  const parent = parentOf(id)
  return {
    parent: parent && { id: String(parent.id), name: parent.name },
    children: { id, name: parent?.option!.find((child) => child.id === id)?.name ?? '' },
  }
}
/** The settings for moving goods at work on them, without warehouses that were stopped or deleted. */
export const usableMoves = <Moves extends Partial<Record<string, Named>>>({ merchant }: Context, moves: Moves) =>
  Object.fromEntries(
    Object.entries(moves).flatMap(([step, place]) =>
      merchant.warehouses
        .filter((one) => one.warehouseId === place?.id && isInUse(one))
        .map(({ warehouseId: id, name }) => [step, { id, name }]),
    ),
  ) as Moves
/** An item of the shop or of a customer. */
export function itemInfo(context: Context, { id, good, brought }: ServiceItem) {
  if (good) return goodInfo(context, good)
  // An item without a good must have `brought`. Its code is made from its id, so 12 becomes W12,
  // and its first picture stands for it, or an empty text if there is none.
  return { id, showCode: `W${id}`, name: brought!.name, imageUrl: brought!.pictures[0] ?? '' }
}
/**
 * Lets the filters compare brand and category without knowing which sort of item they have.
 */
const ofItem = ({ good, brought }: ServiceItem) => ({
  brandId: good?.brandId ?? brought!.brandId,
  categoryId: good?.productCategoryId ?? brought!.categoryId,
})

/**
 * A finished order is measured at its day of completion, so its figure stands still afterwards. An
 * open one is measured now and changes from day to day.
 */
export const leftOf = ({ day, cycle, completeDay }: ServiceOrder) =>
  daysLeft(day, cycle, completeDay ? momentOf(completeDay) : Date.now())
/**
 * The sum to collect is worked out from the order's income at each request, while a payment brings
 * its own receivable. Without a collection or a payment the part about it is undefined.
 */
export const moneyOf = (order: ServiceOrder): MoneyState => ({
  hasCost: order.hasCost ? 1 : 2,
  hasIncome: order.hasIncome ? 1 : 2,
  account: order.account,
  payStatus: payStateOf(order),
  receiptStatus: receiptOf(order),
  receivablesInfo: order.collection && answeredCollection(order.collection, incomeOf(order).toFixed()),
  payInfo: order.payment && {
    ...answeredCollection(order.payment, order.payment.receivable),
    remark: order.payment.account,
  },
})
export const cancelInfoOf = (context: Context, { cancel }: ServiceOrder) =>
  cancel && {
    cancelTime: cancel.time,
    operator: employeeOf(context, cancel.operatorId),
    reason: { id: cancel.reason, name: getDicName(serviceCancelReasons, cancel.reason) },
    remark: cancel.remark,
  }

/** The filters that appraisals and maintenance have in common. They spell the key of a category differently. */
type Select = Partial<Omit<MaintainListSelect, 'category'>> & {
  category?: { parentCategoryId?: string; ParentCategoryId?: string; children: string[] }[]
}
/**
 * An order that lacks the event, such as an open one without a day of completion, is compared with
 * an empty text.
 */
const inDays = (startTime: string | undefined, endTime: string | undefined, time = '') =>
  within({ startTime, endTime }, time)

/**
 * The tab number of each state. Callers pass the table in, so nothing here depends on particular
 * numbers.
 */
type Codes = Record<ServiceState, number>
/** The event that a tab is about. Its day is the one to filter by. */
const eventOf = (codes: Codes, tab = 0): 'create' | 'complete' | 'cancel' =>
  tab === codes.done ? 'complete' : tab === codes.cancelled ? 'cancel' : 'create'
/** The period around today that a chip of the list names: it holds for the event of each tab, other days for one event. */
function isPeriod(from?: string, to?: string) {
  const today = day()
  // Weeks run from Sunday to Saturday. On Wednesday the 15th the weekday is 3, so the week is the
  // 12th to the 18th.
  const sunday = addDays(today, -weekdayOf(today))
  const [year, month] = parts(today)
  const periods = [
    [today, today],
    [sunday, addDays(sunday, 6)],
    [toDay(year, month, 1), toDay(year, month, lastOfMonth(year, month))],
  ]
  // Both ends have to match exactly. Days picked by hand that happen to equal a period count as
  // one, and a range with one end missing never does.
  return periods.some(([first, last]) => first === from && last === to)
}
/** The query as the client sends it for another tab, whose figures have to be the same beforehand. */
export function queryForTab<Query extends { status?: number; select?: Select }>(
  codes: Codes,
  tab: number,
  query: Query,
): Query {
  // With today's range on the tab for creation, asking for the tab of finished orders turns
  // createStartTime and createEndTime into completeStartTime and completeEndTime.
  const [event, own] = [eventOf(codes, query.status), eventOf(codes, tab)]
  // Takes the old pair out of the filters; left in, it would still restrict the orders by the
  // previous event.
  const { [`${event}StartTime` as const]: from, [`${event}EndTime` as const]: to, ...others } = query.select ?? {}
  if (event === own || !isPeriod(from, to)) return query
  // Replaces a range that the new event already had. The status stays as it was given, and the
  // original query isn't changed.
  return { ...query, select: { ...others, [`${own}StartTime`]: from, [`${own}EndTime`]: to } }
}

/** Filters the orders by the conditions that appraisals and maintenance have in common. */
export function searchServices(
  context: Context,
  kind: ServiceKind,
  { type, keyWords, select = {} }: { type: number; keyWords?: string; select?: Select },
) {
  // The conditions on items each need just one fitting item, and brand and category may be met by
  // different ones. An order without items is never found. A voucher filter has 1 for at least one
  // picture and 2 for none, which includes orders without a collection or payment. Parent
  // categories are compared as texts, under whichever key the client sent.
  return visibleServices(context, kind).filter(
    (order) =>
      order.type === type &&
      inDays(select.createStartTime, select.createEndTime, order.time) &&
      inDays(select.completeStartTime, select.completeEndTime, order.completeDay) &&
      inDays(select.cancelStartTime, select.cancelEndTime, order.cancel?.time) &&
      among(select.initiator, order.initiatorId) &&
      among(select.organization, order.organizationId) &&
      among(select.serverType, order.serverType) &&
      among(select.receiptStatus, openOrDone(receiptOf(order))) &&
      among(select.payStatus, payStateOf(order)) &&
      among(select.receiptVoucher, order.collection?.imgList.length ? 1 : 2) &&
      among(select.payVoucher, order.payment?.imgList.length ? 1 : 2) &&
      order.items.some((item) => among(select.brand, ofItem(item).brandId)) &&
      (!select.category?.length ||
        order.items
          .map(ofItem)
          .some(({ categoryId }) =>
            select.category!.some(
              ({ parentCategoryId, ParentCategoryId, children }) =>
                String(parentOf(categoryId)?.id) === String(parentCategoryId ?? ParentCategoryId) &&
                among(children, categoryId),
            ),
          )) &&
      mentioned(
        keyWords,
        order.showCode,
        order.remark,
        ...order.items.flatMap((item) => [itemInfo(context, item).name, itemInfo(context, item).showCode]),
      ),
  )
}
/**
 * Sorts orders by the date that the status is about, or by their creation if the list has all statuses; `sort` 1 has
 * the newest first.
 */
export function inOrder(orders: ServiceOrder[], { status, sort = 1 }: { status?: number; sort?: number }) {
  // Falls back to the creation if the status is missing or 0, or if the date in question is, so
  // there is a text to compare in each case.
  const dateOf = ({ state, time, completeDay, cancel }: ServiceOrder) =>
    (status && (state === 'done' ? completeDay : state === 'cancelled' ? cancel?.time : time)) || time
  const rising = orders.toSorted((one, other) => dateOf(one).localeCompare(dateOf(other)))
  // Reversing in place is fine here, because toSorted made a new array and the caller's orders
  // keep their sequence. Anything but 2 gives the newest first.
  return sort === 2 ? rising : rising.reverse()
}

/**
 * A brought item as the client sends it; any field may be missing.
 */
export interface GivenBrought {
  name?: string
  brand?: string
  category?: string
  productImgList?: string[]
  attachment?: string[]
  channel?: string
  price?: string
  newOrOld?: string
}
/**
 * Renames the client's fields to the stored ones. Name, brand, category and pictures get empty
 * defaults, because itemInfo and the filters read them without checking. The other fields stay
 * undefined if they weren't given.
 */
export const broughtOf = ({
  name = '',
  brand = '',
  category = '',
  productImgList = [],
  attachment,
  channel,
  price,
  newOrOld,
}: GivenBrought): BroughtItem => ({
  name,
  brandId: brand,
  categoryId: category,
  pictures: productImgList,
  attachment,
  channelId: channel,
  price,
  newOrOld,
})
