import Big from 'big.js'
import {
  type AppraisalCounts,
  type AppraisalListQuery,
  type AppraisalListRow,
  type AppraisalOrder,
  type AppraisalOrderItem,
  type QualityForm,
  type QualityOrder,
  AppraisalStatus,
} from '@/models/authenticate'
import { OrderType } from '@/models/service-order'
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
  changeableService,
  changesService,
  costOf,
  findService,
  incomeOf,
} from '../store/services.ts'
import { among } from '../utils/filters.ts'
import { customerNamed } from './embedded.ts'
import { type Operations, paged } from './operations.ts'
import {
  type GivenBrought,
  brandNamed,
  broughtOf,
  cancelInfoOf,
  categoryNamed,
  entryOf,
  searchServices,
  inOrder,
  itemInfo,
  leftOf,
  moneyOf,
  queryForTab,
  toNamed,
  findEmployees,
  usableMoves,
} from './services.ts'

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
      channel: toNamed(entryOf(context, 'purchasingChannels', brought.channelId)),
      attachment: (brought.attachment ?? []).flatMap((id) => toNamed(entryOf(context, 'accessories', id)) ?? []),
    }),
  }
}
function toRow(context: Context, order: ServiceOrder): AppraisalListRow {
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
    appraiser: findEmployees(context, order.appraiserIds),
    organization: toNamed(entryOf(context, 'appraisalOrganizations', order.organizationId)),
    initiator: findEmployees(context, [order.initiatorId])[0]!,
    hasCost,
    hasIncome,
    products: order.items.map((item) => itemOf(context, item)),
  }
}
const toDetail = (context: Context, order: ServiceOrder): AppraisalOrder => ({
  ...toRow(context, order),
  ...moneyOf(order),
  showCode: order.showCode,
  cycle: order.cycle,
  actualDays: actualDays(order),
  customer: customerNamed(context, order.customerId),
  remark: order.remark,
  cancelInfo: cancelInfoOf(context, order),
  editStatus: may(context, 'products_identify_manage') && changesService(context, order) && order.state === 'running',
})

/** The orders of a tab; 0 has those of all statuses. */
function ofTab(context: Context, tab: number, query: AppraisalListQuery) {
  const { appraiser, appraisalStatus } = query.select ?? {}
  return searchServices(context, 'appraisal', queryForTab(codes, tab, query)).filter(
    ({ state, appraiserIds, items }) =>
      (!tab || codes[state] === tab) &&
      among(appraiser, ...appraiserIds) &&
      (!appraisalStatus || items.some(({ result }) => result === appraisalStatus)),
  )
}
const itemsOf = (orders: ServiceOrder[]) => orders.flatMap(({ items }) => items)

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
    accessory?: (string | number)[]
    appraisalStatus?: number
    remark?: string
    imgList?: string[]
    isAsyncRemark?: 1 | 2
  })[]
}
const toServiceValues = (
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
      accessory: accessory?.map(String),
      result: appraisalStatus,
      remark: said,
      pictures: imgList,
      isAsyncRemark,
      ...(type === OrderType.CUSTOMER && { brought: broughtOf(brought) }),
    }),
  ),
})
const addAppraisal = (type: number) => (given: Given, context: Context) => {
  need(context, 'products_identify_manage')
  addService(context, 'appraisal', type, toServiceValues(type, given))
}
const changeAppraisal = (type: number) => (given: Given, context: Context) => {
  need(
    context,
    given.status === AppraisalStatus.DONE ? 'products_identify_manage_complete' : 'products_identify_manage',
  )
  const order = changeableService(context, 'appraisal', given.id!)
  if (order.state === 'done' && given.remark !== undefined) refuse('该鉴定单已完成') // the order was finished on another phone: only corrections of its results come without a remark
  changeService(context, order, toServiceValues(type, given))
}

const sumOf = (orders: ServiceOrder[], of: (order: ServiceOrder) => Big) =>
  Number(orders.reduce((total, order) => total.plus(of(order)), Big(0)))

function toQualityOrder(context: Context, id: string): QualityOrder {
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
    qualityUserName: known?.inspectorId && findEmployees(context, [known.inspectorId])[0]!.name,
    qualityTime: known?.time,
    updateTime: known?.updateTime,
  }
}
const saveInspection = (isNew: boolean) => (form: QualityForm, context: Context) => {
  need(context, 'quality_manage')
  const good = findGood(context, form.product)
  if (isNew && good.quality?.time) refuse('该商品已质检') // it was inspected on another phone
  inspect(context, good, form)
}

export const operations: Operations = {
  '/api/Appraisal/GetAppraisalList': (query, context) => {
    need(context, 'products_identify_manage')
    const { list, total } = paged(inOrder(ofTab(context, query.status ?? 0, query), query), query)
    const [done, running, cancelled] = [codes.done, codes.running, codes.cancelled].map((tab) =>
      ofTab(context, tab, query),
    ) as [ServiceOrder[], ServiceOrder[], ServiceOrder[]]
    const counts: AppraisalCounts = {
      appraising: running.length,
      complete: done.length,
      cancel: cancelled.length,
      inappraisingProduct: itemsOf(running).length,
      appraisedProduct: itemsOf(done).length,
    }
    return { list: list.map((order) => toRow(context, order)), total, ...counts }
  },
  /** The money is that of the listed orders, the items are those of the tabs for open and for finished ones. */
  '/api/Appraisal/GetAppraisalStatistics': (query, context) => {
    need(context, 'products_identify_manage')
    const orders = ofTab(context, query.status ?? 0, query).filter(({ state }) => state !== 'cancelled')
    const done = itemsOf(ofTab(context, codes.done, query))
    return {
      income: sumOf(orders, incomeOf),
      cost: sumOf(orders, costOf),
      appraisedCount: done.length,
      unappraiseCount: itemsOf(ofTab(context, codes.running, query)).length,
      passRate: done.length ? Math.round((done.filter(({ result }) => result === 1).length / done.length) * 100) : 0,
    }
  },
  '/api/Appraisal/GetAppraisalDetails': ({ id }, context) => toDetail(context, findService(context, 'appraisal', id)),
  '/api/Appraisal/GetOperationRecord': ({ id, ...page }, context) =>
    paged(findService(context, 'appraisal', id).log, page),
  '/api/Appraisal/AddInteriorAppraisal': addAppraisal(OrderType.STOCK),
  '/api/Appraisal/AddExternalAppraisal': addAppraisal(OrderType.CUSTOMER),
  '/api/Appraisal/SaveInteriorAppraisal': changeAppraisal(OrderType.STOCK),
  '/api/Appraisal/SaveExternalAppraisal': changeAppraisal(OrderType.CUSTOMER),
  '/api/Appraisal/SaveOutProduct': ({ id, ...given }, context) => {
    need(context, 'products_identify_manage')
    const isIt = (one: ServiceItem) => one.id === id && !!one.brought
    const order = context.merchant.services.find(({ items }) => items.some(isIt)) ?? refuse('商品不存在')
    changeableService(context, 'appraisal', order.id).items.find(isIt)!.brought = broughtOf(given)
  },
  '/api/Appraisal/CancelAppraisal': ({ id, ...given }, context) => {
    need(context, 'products_identify_manage')
    cancelService(context, findService(context, 'appraisal', id), { id, ...given })
  },

  '/Api/AppraisalStocktransfer/GetStocktransferSettings': (_, context) =>
    usableMoves(context, context.merchant.appraisalMoves),
  '/Api/AppraisalStocktransfer/SaveStocktransferSettings': (setting, context) => {
    need(context, 'sysconfig_set')
    context.merchant.appraisalMoves = setting
  },

  '/api/Dictionary/GetDictionatryList': ({ select }) =>
    select.type === 'Quality' ? { list: [{ options: qualityChecks }], total: 1 } : { list: [], total: 0 },
  '/api/QualityOrder/GetQualityOrderDetail': ({ id }, context) => toQualityOrder(context, id),
  '/api/QualityOrder/GetQualityOrderLogs': ({ id }, context) =>
    (visibleGoods(context).find((good) => good.quality?.id === id) ?? refuse('质检单不存在')).quality!.log,
  '/api/QualityOrder/AddQualityOrder': saveInspection(true),
  '/api/QualityOrder/SaveQualityOrder': saveInspection(false),
}
