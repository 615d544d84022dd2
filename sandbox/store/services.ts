/*
 * Appraisal and maintenance orders are created, changed, finished and cancelled by one set of
 * functions, with serviceKinds supplying what differs between the two. Creating and changing take
 * the same path: assemble the order, run the checks, book the money, relocate the goods, store the
 * order, and let follow write its state onto the goods. A good points back to its open order
 * through documents[kind]. The merchant's services stay in the order they were added, which mark
 * needs to tell later orders from earlier ones.
 */
import Big from 'big.js'
import { AdjustType } from '@/models/customer/ledger'
import { ReceiptType } from '@/models/finance'
import { GoodBusinessRecordType } from '@/models/good/record'
import { receiptStatusOf } from '@/models/open-money'
import type { ChangeRecord } from '@/models/operate-log'
import { type ServiceCancellation, OrderType, ServerType, daysTaken } from '@/models/service-order'
import { day, stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, noteHistory, noteOperation } from './goods.ts'
import type { Merchant } from './merchant.ts'
import {
  type Collection,
  type GivenCollection,
  type Refund,
  changeWallet,
  collect,
  collectAnew,
  documentOf,
  giveBack,
  paidOf,
  refundState,
  voidOpenCodes,
} from './money.ts'
import { noteQuality } from './quality.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { changesDocument, check, chosenGood, seesDocument } from './rights.ts'
import { relocate } from './transfers.ts'
import { checkMovable, checkPlace } from './whereabouts.ts'

// Appraisals and maintenance of the shop's goods and of customers' items. They can have costs and an income.

/** An item that a customer brings. */
export interface BroughtItem {
  name: string
  brandId: string
  categoryId: string
  pictures: string[]
  /**
   * These ids count as uses of an entry in usesEntry, just as channelId does.
   */
  attachment?: string[]
  channelId?: string
  price?: string
  newOrOld?: string
}
export interface ServiceItem {
  /** For goods of the shop the same id as `good`. */
  id: string
  /**
   * Filled in by addService for stock orders. Without it goodsOf yields nothing, so states, costs
   * and moves pass the item over.
   */
  good?: Good
  /** Pieces of it that other documents have taken since. They share its results. */
  taken: Good[]
  brought?: BroughtItem
  cost: string
  income: string
  accessory: string[]
  /** An `AppraisalResult`. */
  result?: number
  remark: string
  pictures: string[]
  after: string[]
  projects: { id: string; maintainerIds: string[] }[]
  /** The item's appraisal or maintenance state before this order. */
  before?: number
}
/**
 * Covers the taken pieces too, so that a change of state reaches each part of the item.
 */
const goodsOf = ({ good, taken }: ServiceItem) => (good ? [good, ...taken] : [])
export type ServiceKind = 'appraisal' | 'maintenance'
export type ServiceState = 'waiting' | 'running' | 'done' | 'cancelled'
export interface ServiceOrder {
  id: string
  showCode: string
  kind: ServiceKind
  /** An `OrderType`. */
  type: number
  /**
   * A cancelled order stays cancelled, and a finished one can still be edited but not reopened;
   * changeService refuses both.
   */
  state: ServiceState
  creatorId: string
  /** A `ServerType`. */
  serverType: number
  initiatorId: string
  appraiserIds: string[]
  organizationId?: string
  customerId?: string
  /** The first day of the work. */
  day: string
  time: string
  cycle: number
  completeDay?: string
  /**
   * While this is false costOf gives 0, even if the items still carry amounts. hasIncome works the
   * same way for incomeOf.
   */
  hasCost: boolean
  hasIncome: boolean
  account: string
  remark: string
  items: ServiceItem[]
  collection?: Collection
  /**
   * Absent while there is no cost to pay. Cancelling drops it too, unless it has been paid.
   */
  payment?: Refund
  cancel?: { time: string; operatorId: string; reason: number; remark: string }
  log: ChangeRecord[]
}

/** The differences between appraisals and maintenance: codes and keys of the item's states. */
const serviceKinds = {
  appraisal: {
    name: '鉴定',
    code: 'JD',
    event: GoodBusinessRecordType.APPRAISAL,
    costType: 2,
    paid: AdjustType.appraisal,
    cancelled: AdjustType.cancelAppraisal,
    mark: 'identifyStatus',
    count: 'identifyCount',
    atWork: 4,
  },
  maintenance: {
    name: '养护',
    code: 'YH',
    event: GoodBusinessRecordType.MAINTENANCE,
    costType: 3,
    paid: AdjustType.maintain,
    cancelled: AdjustType.cancelMaintain,
    mark: 'maintainStatus',
    count: 'maintainCount',
    atWork: 3,
  },
} as const

/**
 * Big keeps decimal sums exact, so 0.1 and 0.2 give 0.3; an amount that isn't filled in counts as
 * 0.
 */
const total = (items: ServiceItem[], key: 'cost' | 'income') =>
  items.reduce((sum, item) => sum.plus(item[key] || 0), Big(0))
export const costOf = ({ hasCost, items }: ServiceOrder) => (hasCost ? total(items, 'cost') : Big(0))
export const incomeOf = ({ hasIncome, items }: ServiceOrder) => (hasIncome ? total(items, 'income') : Big(0))
/** A `ReceiptType`. */
export const receiptOf = (order: ServiceOrder) =>
  order.collection
    ? receiptStatusOf(order.collection.accounts, order.collection.walletAmount, incomeOf(order).toFixed())
    : ReceiptType.ShouldntGet
/**
 * The checks in bookMoney and cancelService take the value 2 as fully paid.
 */
export const payStateOf = ({ payment }: ServiceOrder) => (payment ? refundState(payment) : ReceiptType.ShouldntGet)

const servicesOf = ({ services }: Merchant, kind: ServiceKind) => services.filter((order) => order.kind === kind)
/**
 * The rights checks judge an order by these people. An id can occur twice among the workers, for
 * instance when the initiator also appraises.
 */
export const peopleOf = ({ creatorId, initiatorId, appraiserIds, items }: ServiceOrder) => ({
  creatorId,
  workerIds: [
    initiatorId,
    ...appraiserIds,
    ...items.flatMap(({ projects }) => projects.flatMap(({ maintainerIds }) => maintainerIds)),
  ],
})
export function visibleServices(asker: Asker, kind: ServiceKind) {
  const sees = seesDocument(asker)
  return servicesOf(asker.merchant, kind).filter((order) => sees(peopleOf(order)))
}
/**
 * The kind is part of the lookup, so the id of an appraisal isn't found among maintenance orders.
 */
export function findService(asker: Asker, kind: ServiceKind, id: string) {
  const order = servicesOf(asker.merchant, kind).find((one) => one.id === id) ?? refuse('订单不存在')
  check(seesDocument(asker)(peopleOf(order)))
  return order
}
export const changesService = (asker: Asker, order: ServiceOrder) => changesDocument(asker)(peopleOf(order))
/** An order that the user may change or finish. */
export function changeableService(asker: Asker, kind: ServiceKind, id: string) {
  // Goes through findService first, so the user must be allowed to see the order as well as to
  // change it.
  const order = findService(asker, kind, id)
  check(changesService(asker, order))
  return order
}
/**
 * Finished and cancelled orders count as well, since their stored ids still refer to the entry.
 */
export const usesEntry = ({ services }: Merchant, id: string) =>
  services.some(
    ({ organizationId, items }) =>
      organizationId === id ||
      items.some(
        ({ brought, projects }) =>
          brought?.channelId === id ||
          brought?.attachment?.includes(id) ||
          projects.some((project) => project.id === id),
      ),
  )

/** Updates the costs of the items, which result from their orders. */
function noteCosts(order: ServiceOrder) {
  const { costType, name } = serviceKinds[order.kind]
  for (const { good, cost } of order.items) {
    if (!good) continue
    // The former entry of this order goes first, so calling this again replaces the cost instead
    // of adding it twice. The type is compared too, which leaves costs of other types alone.
    good.otherCosts = good.otherCosts.filter((one) => one.id !== order.id || one.type !== costType)
    // Without a payment there is no entry. That is how the cost disappears from the good when an
    // unpaid order is cancelled, while a paid cost stays.
    if (!order.hasCost || !Number(cost) || !order.payment) continue
    good.otherCosts.push({
      id: order.id,
      type: costType,
      typeId: '',
      name: `${name}成本`,
      amount: cost,
      payment: order.payment,
      account: order.account,
      date: order.day,
      remark: order.remark,
      imgList: [],
      creator: '',
      records: [],
    })
  }
}

/** The money as the forms send it. What is settled can't be changed. */
export interface GivenMoney {
  hasCost: 1 | 2
  hasIncome: 1 | 2
  account?: string
  receivablesInfo?: GivenCollection & { receivable?: string | number }
}
/**
 * The order already carries the new items here, so `before` has to bring the amounts and the
 * customer from before the change. With a paid cost of 100, new items of 60 and 40 pass, but 60
 * and 50 are refused.
 */
function bookMoney(
  context: Context,
  order: ServiceOrder,
  { hasCost, hasIncome, account = '', receivablesInfo }: GivenMoney,
  before: { cost: Big; income: Big; customerId?: string },
) {
  const { paid } = serviceKinds[order.kind]
  const isPaid = payStateOf(order) === 2
  // Measured against the former income. With the new one, a fully received 100 raised to 120 could
  // look like an open amount and slip past the check below.
  const isIn =
    order.collection &&
    receiptStatusOf(order.collection.accounts, order.collection.walletAmount, before.income.toFixed()) ===
      ReceiptType.Get
  // Has to precede the comparisons, because costOf and incomeOf read these flags. Switching off a
  // paid cost of 100 makes it 0 and is therefore refused.
  Object.assign(order, { hasCost: hasCost === 1, hasIncome: hasIncome === 1 })
  if (isPaid && !costOf(order).eq(before.cost)) refuse('成本已付款，不可修改')
  if (isIn && !incomeOf(order).eq(before.income)) refuse('收入已收款，不可修改')
  if (!isPaid) {
    order.account = order.hasCost ? account : ''
    // An unpaid payment is built anew from the current cost but keeps its id, so it can still be
    // found by that id after an edit. A cost of 0 leaves no payment.
    order.payment = costOf(order).gt(0)
      ? { ...giveBack(context, costOf(order), Big(0), account), ...(order.payment && { id: order.payment.id }) }
      : undefined
  }
  // Income can only be switched off while nothing has been received, as the collection and its
  // record of paid amounts are discarded.
  if (!order.hasIncome) {
    if (order.collection && paidOf(order.collection).gt(0)) refuse('已有收款，不可取消收入')
    order.collection = undefined
  } else {
    const document = { ...documentOf(order), cause: paid }
    const customer = order.customerId ?? ''
    const given = receivablesInfo ?? {}
    // An existing collection is reworked together with the former customer, whom this same edit
    // may have replaced.
    order.collection = order.collection
      ? collectAnew(context, given, customer, document, order.collection, before.customerId)
      : collect(context, given, customer, document)
  }
  // Comes last because the goods' cost entries hold the payment object that was just replaced.
  noteCosts(order)
}

/** Checks the moves to other warehouses ("使用商品移库"). The returned function makes them, after all other checks. */
function moving(
  context: Context,
  isTransfer: 1 | 2 | undefined,
  items: ServiceItem[],
  placeOf: (item: ServiceItem, at: number) => string | undefined,
) {
  const { merchant } = context
  const moves = items.flatMap((item, at) => {
    const { good } = item
    const warehouseId = placeOf(item, at)
    // Nothing moves unless the user asked for it, the item is a good of the shop, and the chosen
    // warehouse differs from the present one.
    if (isTransfer !== 1 || !good || !warehouseId || warehouseId === good.wareHouseId) return []
    checkPlace(merchant, warehouseId)
    // What was sold during the work comes back here if the sale is cancelled; what has left otherwise doesn't.
    if (good.documents.purchaseReturn || good.deleteTime) return []
    checkMovable(good)
    // Only a function is collected here. If goods moved inside this loop, a refusal at the third
    // item would leave the first two already relocated.
    return () => relocate(context, good, warehouseId)
  })
  return () => moves.forEach((move) => move())
}
/**
 * Orders for customers' items have no goods, so their log entry holds the order number alone.
 */
function bookedIn({ kind, showCode, items }: ServiceOrder) {
  const goods = items.flatMap(({ good }) => good ?? [])
  return {
    [`${serviceKinds[kind].name}单号`]: showCode,
    ...(goods.length && inLog(goods)),
  }
}
/**
 * Sets the state of an item. If a later order has changed it since, that order only remembers it as the former state.
 */
function mark({ merchant }: Context, order: ServiceOrder, good: Good, value: number) {
  const orders = servicesOf(merchant, order.kind)
  // Takes the nearest later order that isn't cancelled. Say A finished with state 2 and B is
  // running: changing A's result to 3 sets B's `before` to 3, and cancelling B then restores 3.
  // The order must already be in the merchant's list, because indexOf would otherwise give -1 and
  // the search would start at the oldest order.
  const later = orders
    .slice(orders.indexOf(order) + 1)
    .filter(({ state }) => state !== 'cancelled')
    .flatMap(({ items }) => items)
    .find((item) => goodsOf(item).includes(good))
  if (later) later.before = value
  else Object.assign(good, { [serviceKinds[order.kind].mark]: value })
}

/**
 * Editing a finished order comes through here again, when a newer order may already be working on
 * the good. The comparison leaves that newer order in place.
 */
const endWork = ({ documents }: Good, order: ServiceOrder) => {
  if (documents[order.kind] === order) documents[order.kind] = undefined
}
/** Updates the states of the items: being worked on, or done. Finished work is counted once. */
function follow(context: Context, order: ServiceOrder, wasDone: boolean, time?: string) {
  const { kind, state } = order
  const { atWork, count, name } = serviceKinds[kind]
  for (const item of order.items)
    for (const good of goodsOf(item)) {
      // Waiting and running orders are treated alike: both occupy the good and show it as being
      // worked on.
      if (state !== 'done') {
        good.documents[kind] = order
        mark(context, order, good, atWork)
      } else {
        endWork(good, order)
        // The result is present because checkEnd has refused finished appraisals without one
        // before this runs.
        mark(context, order, good, kind === 'appraisal' ? item.result! : 1)
        // Editing a finished order passes wasDone as true, so three later corrections still leave
        // the count raised by one.
        if (!wasDone) good[count]++
        noteQuality(context, good, order, item)
      }
      noteOperation(good, context, `商品${name}`, state === 'done' ? `${name}已完成` : `${name}中`, time)
    }
}

/**
 * The two fields added here steer a single save. addService and changeService strip them before
 * the item is stored.
 */
interface GivenItem extends Partial<Omit<ServiceItem, 'good' | 'taken' | 'before'>> {
  warehouseId?: string
  isAsyncRemark?: 1 | 2
}
export type GivenService = Partial<
  Pick<
    ServiceOrder,
    | 'serverType'
    | 'initiatorId'
    | 'appraiserIds'
    | 'organizationId'
    | 'customerId'
    | 'day'
    | 'cycle'
    | 'completeDay'
    | 'remark'
  >
> & { state: ServiceState; isTransfer?: 1 | 2; items: GivenItem[]; money: GivenMoney }

function checkFields(
  { merchant: { customers, entries } }: Context,
  {
    kind,
    serverType,
    organizationId,
    customerId,
    type,
    cycle,
    items,
  }: Pick<ServiceOrder, 'kind' | 'serverType' | 'organizationId' | 'customerId' | 'type' | 'cycle' | 'items'>,
) {
  if (serverType === ServerType.ORGANIZATION) {
    const organizations = entries[kind === 'appraisal' ? 'appraisalOrganizations' : 'maintainOrganizations']
    if (!organizationId) refuse('请选择机构')
    if (!organizations.some(({ id }) => id === organizationId)) refuse('所选机构已被删除，请重新选择')
  }
  // Applies to edits as well, so an order whose project has been deleted can't be saved until
  // another is chosen.
  const projects = new Set(entries.maintainProjects.map(({ id }) => id))
  if (items.some((item) => item.projects.some(({ id }) => !projects.has(id))))
    refuse('所选养护项目已被删除，请重新选择')
  if (type === OrderType.CUSTOMER && !customers.some((customer) => customer.customerId === customerId))
    refuse('请选择客户')
  // 0 is accepted, while 1.5 and -1 are refused.
  if (!Number.isInteger(cycle) || cycle < 0) refuse('周期需输入整数')
}
/** Checks what a finished order needs. */
function checkEnd({ kind, state, serverType, items }: ServiceOrder) {
  // Unfinished orders may lack results and maintainers. Once finished, in-house maintenance needs
  // a maintainer for each listed project, but an item without projects passes.
  if (state !== 'done') return
  if (kind === 'appraisal' && items.some(({ result }) => !result)) refuse('请选择鉴定结果')
  if (
    kind === 'maintenance' &&
    serverType === ServerType.IN_HOUSE &&
    items.some(({ projects }) => projects.some(({ maintainerIds }) => !maintainerIds.length))
  )
    refuse('需选择养护师')
}
/**
 * Spreading an explicit undefined would overwrite a default or a stored value. Null is kept and
 * does overwrite.
 */
const withoutUndefined = (values: object) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined))

/** Creates an order that begins now or is already finished. An item can have one open order of each kind. */
export function addService(
  context: Context,
  kind: ServiceKind,
  type: number,
  { items, money, isTransfer, ...given }: GivenService,
  time = stamp(),
): ServiceOrder {
  const { world, merchant, user } = context
  const { name, code, event, mark: key } = serviceKinds[kind]
  const id = world.newId('service')
  // Given values are spread after the defaults and so win over them. Stock items keep the sent id,
  // which is looked up as a good below; customers' items get a new id in place of it.
  const order: ServiceOrder = {
    id,
    showCode: `${code}${id}`,
    kind,
    type,
    creatorId: user.userId,
    serverType: 1,
    initiatorId: user.userId,
    appraiserIds: [],
    day: day(),
    time,
    cycle: 0,
    hasCost: false,
    hasIncome: false,
    account: '',
    remark: '',
    log: [],
    ...(withoutUndefined(given) as { state: ServiceState }),
    items: items.map(({ warehouseId: _, isAsyncRemark: __, ...item }) => ({
      id: '',
      cost: '',
      income: '',
      accessory: [],
      remark: '',
      pictures: [],
      after: [],
      projects: [],
      taken: [],
      ...withoutUndefined(item),
      ...(type === OrderType.CUSTOMER && { id: world.newId('brought') }),
    })),
  }
  if (!order.items.length) refuse(`请选择${name}商品`)
  checkFields(context, order)
  if (type === OrderType.STOCK) {
    for (const item of order.items) {
      const good = chosenGood(context, item.id)
      if (good.documents[kind]) refuse(`${called(good)}已在${name}中`)
      // The state has to be read now, since follow overwrites it with the one for work in progress
      // and cancelling needs the old value.
      Object.assign(item, { good, before: good[key] })
    }
    // The check for open orders can't catch a good listed twice in this order, as documents is
    // only set later in follow. Two items with one good give a set of size 1, which is less than
    // 2.
    if (new Set(order.items.map(({ good }) => good)).size < order.items.length) refuse('商品重复')
  }
  checkEnd(order)
  // Derived from `time` and not from today, because the caller can pass another time.
  if (order.state === 'done') order.completeDay ??= time.slice(0, 10)
  // Items are matched by position here, because customers' items have just received ids that the
  // form doesn't know.
  const move = moving(context, isTransfer, order.items, (_, at) => items[at]!.warehouseId)
  bookMoney(context, order, money, { cost: Big(0), income: Big(0) })
  // Waits for bookMoney, which can still refuse.
  move()
  // Must happen before follow, since mark looks up the order's position in this list.
  merchant.services.push(order)
  follow(context, order, false, time)
  order.items.forEach((item, at) => copyRemark(item, items[at]!))
  for (const { good } of order.items)
    if (good) noteHistory(good, context, { businessType: `商品${name}`, type: event, businessId: id }, time)
  noteChange(order.log, context, `新增${name}单`, {}, time)
  addRecord(merchant, kind === 'appraisal' ? 'addAppraisal' : 'addMaintenance', user, bookedIn(order), time)
  return order
}
/** Copies the remark to the item, if the user wants that. */
function copyRemark({ good, remark }: ServiceItem, { isAsyncRemark }: GivenItem) {
  // A missing remark leaves the good's memo as it was.
  if (good && isAsyncRemark === 1 && remark) good.memo = remark
}

/** Changes an order. Missing values stay unchanged. */
export function changeService(
  context: Context,
  order: ServiceOrder,
  { items, money, isTransfer, ...given }: GivenService,
) {
  const { merchant, user } = context
  const { name } = serviceKinds[order.kind]
  if (order.state === 'cancelled') refuse(`该${name}单已取消`)
  if (order.state === 'done' && given.state !== 'done') refuse(`该${name}单已完成`)
  const wasDone = order.state === 'done'
  // Captured before the edit is merged, for the comparison with settled amounts in bookMoney.
  const before = { cost: costOf(order), income: incomeOf(order), customerId: order.customerId }
  // The edit is merged into a copy, so a failed field check leaves the stored order as it was. The
  // items come from the stored order: an edit can change them but not add or remove any, and
  // unknown ids are ignored.
  const next: ServiceOrder = {
    ...order,
    ...(withoutUndefined(given) as { state: ServiceState }),
    items: order.items.map((item) => {
      const { warehouseId: _, isAsyncRemark: __, ...values } = items.find(({ id }) => id === item.id) ?? {}
      return { ...item, ...withoutUndefined(values) }
    }),
  }
  checkFields(context, next)
  checkEnd(next)
  // A finished order that is edited again keeps its first completion day unless another is sent.
  if (next.state === 'done') next.completeDay ??= day()
  const move = moving(context, isTransfer, next.items, ({ id }) => items.find((item) => item.id === id)?.warehouseId)
  bookMoney(context, next, money, before)
  move()
  // Copies the values back into the same object instead of replacing it. The merchant's list and
  // the goods' documents refer to that object, and mark and endWork compare by identity, so follow
  // gets `order` and not `next`.
  Object.assign(order, next)
  follow(context, order, wasDone)
  for (const item of order.items) copyRemark(item, items.find(({ id }) => id === item.id) ?? {})
  noteChange(
    order.log,
    context,
    given.state === 'done' ? (wasDone ? `修改${name}结果` : `完成${name}`) : `编辑${name}单`,
  )
  addRecord(merchant, order.kind === 'appraisal' ? 'changeAppraisal' : 'changeMaintenance', user, bookedIn(order))
}

/**
 * Cancels an order and restores the items' former states. A payment that wasn't made is dropped; what the customer has
 * paid goes into his wallet.
 */
export function cancelService(
  context: Context,
  order: ServiceOrder,
  { reason, remark = '', isTransfer, warehouseId }: ServiceCancellation,
) {
  const { merchant, user } = context
  const { name, cancelled, count } = serviceKinds[order.kind]
  if (order.state === 'cancelled') refuse(`该${name}单已取消`)
  if (!reason) refuse('请选择取消原因')
  const { collection, customerId } = order
  // No customer has a wallet to pay it back into.
  if (collection && !customerId && paidOf(collection).gt(0))
    refuse(
      receiptOf(order) === ReceiptType.Get
        ? `该单收入已收齐，没有客户钱包可退回，不可取消${order.state === 'done' ? '' : `，请完成${name}`}`
        : `该单已收¥${paidOf(collection).toFixed()}，没有客户钱包可退回，不可取消，请将收入改为已收金额并完成${name}`,
    )
  const move = moving(context, isTransfer, order.items, () => warehouseId)
  move()
  for (const item of order.items)
    for (const good of goodsOf(item)) {
      endWork(good, order)
      // Takes back the one that follow added on completion; unfinished work was never counted.
      if (order.state === 'done') good[count]--
      // If a later order holds the good, mark hands the former state on to that order instead of
      // changing the good.
      mark(context, order, good, item.before!)
      noteOperation(good, context, `取消${name}`, `${name}单 ${order.showCode}`)
    }
  // Must precede noteCosts below, which keeps or removes the goods' cost entries depending on
  // whether a payment is left.
  if (payStateOf(order) !== 2) order.payment = undefined
  if (collection) voidOpenCodes(collection)
  // Only what was actually received is returned: 80 paid of an income of 100 puts 80 into the
  // wallet.
  if (collection && customerId) {
    changeWallet(context, {
      customerId,
      amount: paidOf(collection).toFixed(),
      cause: cancelled,
      document: documentOf(order),
    })
  }
  Object.assign(order, { state: 'cancelled', cancel: { time: stamp(), operatorId: user.userId, reason, remark } })
  noteCosts(order)
  noteChange(order.log, context, `取消${name}单`, remark ? { 备注: remark } : {})
  addRecord(merchant, order.kind === 'appraisal' ? 'cancelAppraisal' : 'cancelMaintenance', user, bookedIn(order))
}

/**
 * 0 stands for work without a completion day.
 */
export const actualDays = ({ day: start, completeDay }: ServiceOrder) =>
  completeDay ? daysTaken(start, completeDay) : 0
