import Big from 'big.js'
import {
  type AppraisalCounts,
  type AppraisalListQuery,
  type AppraisalListRow,
  type AppraisalOrder,
  type AppraisalOrderItem,
  type AppraisalStatistics,
  type AppraisalTransferSetting,
  type QualityForm,
  type QualityOrder,
  type SavedOutProduct,
  AppraisalStatus,
} from '@/models/authenticate'
import { type ServiceCancellation, OrderType } from '@/models/service-order'
import { type Context, refuse } from '../store/context.ts'
import { qualityChecks } from '../constants/quality-checks.ts'
import { inspect } from '../store/quality.ts'
import { findGood, may, need, visibleGoods } from '../store/rights.ts'
import {
  type GivenMoney,
  type GivenService,
  type ServiceItem,
  type ServiceOrder,
  type ServiceState,
  actualDays,
  addService,
  cancelService,
  changeService,
  costOf,
  findService,
  incomeOf,
  servicesOf,
} from '../store/services.ts'
import { among } from '../utils/filters.ts'
import { customerNamed } from './embedded.ts'
import { type Operations, type Paging, paged } from './operations.ts'
import {
  type GivenBrought,
  brandNamed,
  broughtOf,
  cancelInfoOf,
  categoryNamed,
  entryOf,
  found,
  inOrder,
  itemInfo,
  leftOf,
  moneyOf,
  named,
  people,
} from './services.ts'

interface One {
  id: string
}
const codes: Record<ServiceState, number> = {
  done: AppraisalStatus.DONE,
  waiting: AppraisalStatus.RUNNING,
  running: AppraisalStatus.RUNNING,
  cancelled: AppraisalStatus.CANCELLED,
}

function itemOf(context: Context, item: ServiceItem): AppraisalOrderItem {
  const { good, brought, cost, income, accessory, result, remark, pictures } = item
  const { imageUrl, source, warehouse, ...info } = {
    source: undefined,
    warehouse: undefined,
    ...itemInfo(context, item),
  }
  return {
    ...info,
    imgUrl: imageUrl,
    cost: Number(cost),
    income: Number(income),
    accessory,
    appraisalStatus: result ?? 0,
    remark,
    imgList: pictures,
    ...(good && { source, wareHouse: warehouse, appraisalCount: good.identifyCount }),
    ...(brought && {
      productImgList: brought.pictures,
      brand: brandNamed(brought.brandId),
      category: categoryNamed(brought.categoryId).children,
      price: brought.price && Number(brought.price),
      channel: named(entryOf(context, 'purchasingChannels', brought.channelId)),
      attachment: (brought.attachment ?? []).flatMap((id) => named(entryOf(context, 'accessories', id)) ?? []),
    }),
  }
}
function row(context: Context, order: ServiceOrder): AppraisalListRow {
  const { hasCost, hasIncome } = moneyOf(order)
  return {
    id: order.id,
    type: order.type,
    status: codes[order.state],
    remainTime: leftOf(order),
    createTime: order.day,
    completeTime: order.completeDay,
    cancelTime: order.cancel?.time,
    serverType: order.serverType,
    appraiser: people(context, order.appraiserIds),
    organization: named(entryOf(context, 'appraisalOrganizations', order.organizationId)),
    initiator: people(context, [order.initiatorId])[0]!,
    hasCost,
    hasIncome,
    products: order.items.map((item) => itemOf(context, item)),
  }
}
const detail = (context: Context, order: ServiceOrder): AppraisalOrder => ({
  ...row(context, order),
  ...moneyOf(order),
  showCode: order.showCode,
  cycle: order.cycle,
  actualDays: actualDays(order),
  customer: customerNamed(context, order.customerId),
  remark: order.remark,
  cancelInfo: cancelInfoOf(context, order),
  editStatus: may(context, 'products_identify_manage') && order.state === 'running',
})

const ofStatus = (status: number | undefined, { state }: ServiceOrder) => !status || codes[state] === status
function search(context: Context, query: AppraisalListQuery) {
  const { appraiser, appraisalStatus } = query.select ?? {}
  return found(context, 'appraisal', query).filter(
    ({ appraiserIds, items }) =>
      among(appraiser, ...appraiserIds) && (!appraisalStatus || items.some(({ result }) => result === appraisalStatus)),
  )
}

const datesOf = (status = 0) =>
  (
    ({
      [AppraisalStatus.DONE]: ['completeStartTime', 'completeEndTime'],
      [AppraisalStatus.CANCELLED]: ['cancelStartTime', 'cancelEndTime'],
    }) as const
  )[status] ?? (['createStartTime', 'createEndTime'] as const)
/** The query for counting a tab's orders. A range of days applies to the date that the tab is about. */
function under(tab: number, { status, select = {}, ...query }: AppraisalListQuery): AppraisalListQuery {
  const [[from, to], [ownFrom, ownTo]] = [datesOf(status), datesOf(tab)]
  const days =
    select[from] || select[to]
      ? { [from]: undefined, [to]: undefined, [ownFrom]: select[from], [ownTo]: select[to] }
      : {}
  return { ...query, status: tab, select: { ...select, ...days } }
}

interface Given extends GivenMoney, GivenBrought {
  id?: string
  status: number
  serverType?: number
  isTransfer?: 1 | 2
  startTime?: string
  cycle?: number | string
  completeTime?: string
  initiator?: string
  organization?: string
  appraiser?: string[]
  customer?: string
  remark?: string
  products: (GivenBrought & {
    id?: string
    warehouseId?: string
    cost?: string
    income?: string
    accessory?: string[]
    appraisalStatus?: number
    remark?: string
    imgList?: string[]
    isAsyncRemark?: 1 | 2
  })[]
}
const read = (
  type: number,
  {
    status,
    serverType,
    isTransfer,
    startTime,
    cycle,
    completeTime,
    initiator,
    organization,
    appraiser,
    customer,
    remark,
    products,
    ...money
  }: Given,
): GivenService => ({
  state: status === AppraisalStatus.DONE ? 'done' : 'running',
  serverType,
  isTransfer,
  day: startTime,
  cycle: cycle === undefined ? undefined : Number(cycle),
  completeDay: completeTime,
  initiatorId: initiator,
  organizationId: organization,
  appraiserIds: appraiser,
  customerId: customer,
  remark,
  money,
  items: products.map(
    ({
      id,
      warehouseId,
      cost,
      income,
      accessory,
      appraisalStatus,
      remark: said,
      imgList,
      isAsyncRemark,
      ...brought
    }) => ({
      id,
      warehouseId,
      cost,
      income,
      accessory,
      result: appraisalStatus,
      remark: said,
      pictures: imgList,
      isAsyncRemark,
      ...(type === OrderType.CUSTOMER && { brought: broughtOf(brought) }),
    }),
  ),
})
const add = (type: number) => (given: Given, context: Context) => {
  need(context, 'products_identify_manage')
  addService(context, 'appraisal', type, read(type, given))
}
const change = (type: number) => (given: Given, context: Context) => {
  need(
    context,
    given.status === AppraisalStatus.DONE ? 'products_identify_manage_complete' : 'products_identify_manage',
  )
  const order = findService(context, 'appraisal', given.id!)
  if (order.state === 'done' && given.remark !== undefined) refuse('该鉴定单已完成') // the order was finished on another phone: only corrections of its results come without a remark
  changeService(context, order, read(type, given))
}

const sum = (orders: ServiceOrder[], of: (order: ServiceOrder) => Big) =>
  Number(orders.reduce((total, order) => total.plus(of(order)), Big(0)))

function quality(context: Context, id: string): QualityOrder {
  const good = findGood(context, id)
  const { quality: known } = good
  const maintained = good.maintainStatus === 2 ? 0 : good.maintainStatus
  return {
    qualityId: known?.id ?? '',
    qualityOrderStatus: known?.time ? 1 : 0,
    appraisalStatus: good.identifyStatus === 5 ? 0 : good.identifyStatus,
    appraisalRemark: known?.appraisalRemark,
    accessory: known?.accessory ?? [],
    maintainId: known?.maintainId,
    maintainStatus: maintained,
    maintainRemark: known?.maintainRemark,
    flaw: known?.flaws ?? [],
    qualityRemark: known?.remark,
    qualityUserName: known?.inspectorId && people(context, [known.inspectorId])[0]!.name,
    qualityTime: known?.time,
    updateTime: known?.updateTime,
  }
}
const examine = (isNew: boolean) => (form: QualityForm, context: Context) => {
  need(context, 'quality_manage')
  const good = findGood(context, form.product)
  if (isNew && good.quality?.time) refuse('该商品已质检') // it was inspected on another phone
  inspect(context, good, form)
}

export const operations: Operations = {
  '/api/Appraisal/GetAppraisalList': (query: AppraisalListQuery & Paging, context) => {
    need(context, 'products_identify_manage')
    const { list, total } = paged(
      inOrder(
        search(context, query).filter((order) => ofStatus(query.status, order)),
        query,
      ),
      query,
    )
    const [appraised, running, cancelled] = [1, 2, 3].map((tab) =>
      search(context, under(tab, query)).filter((order) => ofStatus(tab, order)),
    ) as [ServiceOrder[], ServiceOrder[], ServiceOrder[]]
    const pieces = (orders: ServiceOrder[]) => orders.flatMap(({ items }) => items).length
    const counts: AppraisalCounts = {
      appraising: running.length,
      complete: appraised.length,
      cancel: cancelled.length,
      inappraisingProduct: pieces(running),
      appraisedProduct: pieces(appraised),
    }
    return { list: list.map((order) => row(context, order)), total, ...counts }
  },
  '/api/Appraisal/GetAppraisalStatistics': (query: AppraisalListQuery, context): AppraisalStatistics => {
    need(context, 'products_identify_manage')
    const orders = search(context, query).filter(
      (order) => ofStatus(query.status, order) && order.state !== 'cancelled',
    )
    const done = orders.filter(({ state }) => state === 'done').flatMap(({ items }) => items)
    return {
      income: sum(orders, incomeOf),
      cost: sum(orders, costOf),
      appraisedCount: done.length,
      unappraiseCount: orders.flatMap(({ items }) => items).length - done.length,
      passRate: done.length ? Math.round((done.filter(({ result }) => result === 1).length / done.length) * 100) : 0,
    }
  },
  '/api/Appraisal/GetAppraisalDetails': ({ id }: One, context) =>
    detail(context, findService(context, 'appraisal', id)),
  '/api/Appraisal/GetOperationRecord': ({ id, ...page }: One & Paging, context) =>
    paged(findService(context, 'appraisal', id).log, page),
  '/api/Appraisal/AddInteriorAppraisal': add(OrderType.STOCK),
  '/api/Appraisal/AddExternalAppraisal': add(OrderType.CUSTOMER),
  '/api/Appraisal/SaveInteriorAppraisal': change(OrderType.STOCK),
  '/api/Appraisal/SaveExternalAppraisal': change(OrderType.CUSTOMER),
  '/api/Appraisal/SaveOutProduct': ({ id, ...given }: SavedOutProduct, context) => {
    need(context, 'products_identify_manage')
    const item =
      servicesOf(context.merchant, 'appraisal')
        .flatMap(({ items }) => items)
        .find((one) => one.id === id && one.brought) ?? refuse('商品不存在')
    item.brought = broughtOf(given)
  },
  '/api/Appraisal/CancelAppraisal': ({ id, ...given }: ServiceCancellation, context) => {
    need(context, 'products_identify_manage')
    cancelService(context, findService(context, 'appraisal', id), { id, ...given })
  },

  '/Api/AppraisalStocktransfer/GetStocktransferSettings': (_: object, { merchant }) => merchant.appraisalMoves,
  '/Api/AppraisalStocktransfer/SaveStocktransferSettings': (setting: AppraisalTransferSetting, context) => {
    need(context, 'sysconfig_set')
    context.merchant.appraisalMoves = setting
  },

  '/api/Dictionary/GetDictionatryList': ({ select }: { select: { type: string } }) =>
    select.type === 'Quality' ? { list: [{ options: qualityChecks }], total: 1 } : { list: [], total: 0 },
  '/api/QualityOrder/GetQualityOrderDetail': ({ id }: One, context) => quality(context, id),
  '/api/QualityOrder/GetQualityOrderLogs': ({ id }: One, context) =>
    visibleGoods(context).find((good) => good.quality?.id === id)?.quality!.log ?? [],
  '/api/QualityOrder/AddQualityOrder': examine(true),
  '/api/QualityOrder/SaveQualityOrder': examine(false),
}
