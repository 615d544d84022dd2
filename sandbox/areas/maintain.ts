import Big from 'big.js'
import {
  type MaintainListQuery,
  type MaintainListRow,
  type MaintainOrder,
  type MaintainOrderItem,
  type MaintainStatistics,
  type NewMaintenance,
  type SavedMaintenance,
  MaintainStatus,
} from '@/models/maintain'
import { OrderType } from '@/models/service-order'
import { type Context, refuse } from '../store/context.ts'
import { findGood, may, need } from '../store/rights.ts'
import {
  type GivenMoney,
  type ServiceItem,
  type ServiceOrder,
  type ServiceState,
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
  done: MaintainStatus.DONE,
  waiting: MaintainStatus.WAITING,
  running: MaintainStatus.RUNNING,
  cancelled: MaintainStatus.CANCELLED,
}
const stateOf = (status: number) => (Object.keys(codes) as ServiceState[]).find((state) => codes[state] === status)!

const projectsOf = (context: Context, { projects }: ServiceItem) =>
  projects.map(({ id, maintainerIds }) => ({
    id,
    name: entryOf(context, 'maintainProjects', id)?.name ?? '',
    maintainers: findEmployees(context, maintainerIds),
  }))

function itemOf(context: Context, item: ServiceItem): MaintainOrderItem {
  const { good, brought, cost, income, pictures, after, remark } = item
  const {
    source,
    warehouse,
    shop: _,
    ...info
  } = { source: undefined, warehouse: undefined, shop: undefined, ...itemInfo(context, item) }
  const place = good && context.merchant.warehouses.find(({ warehouseId }) => warehouseId === good.wareHouseId)
  return {
    ...info,
    completeFrequency: good?.maintainCount ?? 0,
    category: categoryNamed(good?.productCategoryId ?? brought!.categoryId),
    brand: brandNamed(good?.brandId ?? brought!.brandId),
    projects: projectsOf(context, item),
    cost: Number(cost),
    income: Number(income),
    imgList: pictures,
    afterImgList: after,
    remark,
    ...(good && {
      source: { id: good.productSource, name: source!.name },
      warehouse: { id: good.wareHouseId, name: place!.name },
    }),
    ...(brought && { productImgList: brought.pictures, newOrOld: brought.newOrOld }),
  }
}
function toRow(context: Context, order: ServiceOrder): MaintainListRow {
  const item = itemOf(context, order.items[0]!)
  return {
    id: order.id,
    maintainStatus: codes[order.state],
    remainTime: leftOf(order),
    createTime: order.time.slice(0, 10),
    completeTime: order.completeDay,
    cancelTime: order.cancel?.time,
    initiator: findEmployees(context, [order.initiatorId])[0],
    totalCostPrice: Number(costOf(order)),
    totalIncome: Number(incomeOf(order)),
    products: {
      imgUrl: item.imageUrl,
      name: item.name,
      showCode: item.showCode,
      completeFrequency: item.completeFrequency,
      source: item.source,
      category: item.category?.children,
      brand: item.brand,
      maintainProjects: item.projects?.map(({ name }) => name).join(','),
    },
  }
}
const toDetail = (context: Context, order: ServiceOrder): MaintainOrder => ({
  ...moneyOf(order),
  id: order.id,
  showCode: order.showCode,
  type: order.type,
  status: codes[order.state],
  serverType: order.serverType,
  organization: toNamed(entryOf(context, 'maintainOrganizations', order.organizationId)),
  initiator: findEmployees(context, [order.initiatorId])[0],
  customer: customerNamed(context, order.customerId),
  startTime: order.day,
  cycle: order.cycle,
  remainTime: leftOf(order),
  completeTime: order.completeDay,
  remark: order.remark,
  totalCost: Number(costOf(order)),
  totalIncome: Number(incomeOf(order)),
  cancelInfo: cancelInfoOf(context, order),
  qualityStatus: order.items[0]!.good?.quality ? 1 : 2,
  editStatus:
    may(context, 'products_maintain_manage') &&
    changesService(context, order) &&
    (order.state === 'waiting' || order.state === 'running'),
  products: order.items.map((item) => itemOf(context, item)),
})

/** The money that new and changed orders send. */
const moneyIn = ({ hasCost, hasIncome, account, receivablesInfo }: GivenMoney): GivenMoney => ({
  hasCost,
  hasIncome,
  account,
  receivablesInfo,
})
const addMaintenance = (type: number) => (given: NewMaintenance, context: Context) => {
  need(context, 'products_maintain_manage')
  const [{ id, wareHouseId, cost, income, projectId, imgList, ...brought }] = given.products as [
    { id?: string; wareHouseId?: string; cost: string; income: string; projectId: string[]; imgList: string[] },
  ]
  if (!projectId.length) refuse('需选择商品养护的项目')
  addService(context, 'maintenance', type, {
    state: 'waiting',
    serverType: given.serverType,
    organizationId: given.organization || undefined,
    customerId: given.customerId || undefined,
    day: given.startTime,
    cycle: Number(given.cycle),
    initiatorId: given.initiator,
    remark: given.remark,
    isTransfer: given.isTransfer,
    money: moneyIn(given as GivenMoney),
    items: [
      {
        id,
        warehouseId: wareHouseId,
        cost,
        income,
        pictures: imgList,
        projects: projectId.map((one) => ({ id: one, maintainerIds: [] })),
        ...(type === OrderType.CUSTOMER && { brought: broughtOf(brought) }),
      },
    ],
  })
}

/** The orders of a tab; 0 has those of all statuses. */
function ofTab(context: Context, tab: number, query: MaintainListQuery) {
  const { maintainProject, maintainer } = query.select ?? {}
  return searchServices(context, 'maintenance', queryForTab(codes, tab, query)).filter(
    ({ state, items }) =>
      (!tab || codes[state] === tab) &&
      items.some(
        ({ projects }) =>
          among(maintainProject, ...projects.map(({ id }) => id)) &&
          among(maintainer, ...projects.flatMap(({ maintainerIds }) => maintainerIds)),
      ),
  )
}

export const operations: Operations = {
  /** The money is that of the listed orders, the numbers are those of the tabs. */
  '/Api/Maintain/GetMaintainList': (query, context) => {
    need(context, 'products_maintain_manage')
    const own = ofTab(context, query.status, query)
    const count = (tab: number) => ofTab(context, tab, query).length
    const sum = (of: (order: ServiceOrder) => Big) =>
      Number(own.filter(({ state }) => state !== 'cancelled').reduce((total, order) => total.plus(of(order)), Big(0)))
    const figures: MaintainStatistics = {
      unMaintain: count(codes.waiting),
      maintainning: count(codes.running),
      complete: count(codes.done),
      costPrice: sum(costOf),
      income: sum(incomeOf),
    }
    const { list, total } = paged(inOrder(own, query), query)
    return { list: list.map((order) => toRow(context, order)), total, ...figures }
  },
  '/Api/Maintain/GetMaintainDetail': ({ id }, context) => toDetail(context, findService(context, 'maintenance', id)),
  /** Puts each entry into one row, with the person as its label. */
  '/Api/Maintain/GetOperationRecord': ({ id, ...page }, context) => {
    const { list, total } = paged(findService(context, 'maintenance', id).log, page)
    return {
      total,
      list: list.map(({ contents, ...entry }) => ({
        ...entry,
        contents: [
          {
            label: contents.find(({ label }) => label === '操作人')?.content ?? '',
            content:
              contents
                .filter(({ label }) => label !== '操作人')
                .map(({ label, content }) => `${label}：${content}`)
                .join('，') || entry.operateTitle,
          },
        ],
      })),
    }
  },
  '/Api/Maintain/AddInnerMaintain': addMaintenance(OrderType.STOCK),
  '/Api/Maintain/AddOuterMaintain': addMaintenance(OrderType.CUSTOMER),
  /** Changes orders for goods of the shop and for customers' items. */
  '/Api/Maintain/SaveInnerMaintain': (given, context) => {
    const order = changeableService(context, 'maintenance', given.id)
    if (order.state === 'done' && given.serverType) refuse('该养护单已完成') // the order was finished on another phone: only work that goes on sends `serverType`
    need(
      context,
      given.status === MaintainStatus.DONE ? 'products_maintain_manage_complete' : 'products_maintain_manage',
    )
    const [
      {
        id,
        cost,
        income,
        warehouseId,
        projects,
        imgList,
        afterImgList,
        remark,
        isAsyncRemark,
        productImgList,
        name,
        brand,
        category,
      },
    ] = given.products as [SavedMaintenance['products'][0]]
    const begun = order.state === 'running' && given.status === MaintainStatus.WAITING // the work has begun on another phone while this one edited the order
    changeService(context, order, {
      state: begun ? 'running' : stateOf(given.status),
      serverType: given.serverType,
      organizationId: given.organization,
      customerId: given.customerId,
      day: given.startTime,
      cycle: given.cycle === undefined ? undefined : Number(given.cycle),
      completeDay: given.status === MaintainStatus.DONE ? given.completeTime : undefined,
      initiatorId: given.initiator,
      remark: given.remark,
      isTransfer: given.isTransfer,
      money: moneyIn(given as GivenMoney),
      items: [
        {
          id,
          cost,
          income,
          warehouseId,
          remark,
          isAsyncRemark,
          pictures: imgList,
          after: afterImgList,
          projects: projects.map((project) => ({ id: project.id, maintainerIds: project.maintainerIds })),
          ...(order.type === OrderType.CUSTOMER && {
            brought: broughtOf({ name, brand, category, productImgList, newOrOld: order.items[0]!.brought!.newOrOld }),
          }),
        },
      ],
    })
  },
  '/Api/Maintain/SaveOuterProduct': ({ id, product }, context) => {
    need(context, 'products_maintain_manage')
    changeableService(context, 'maintenance', id).items[0]!.brought = broughtOf(product)
  },
  '/Api/Maintain/CancelMaintain': (given, context) => {
    need(context, 'products_maintain_manage')
    cancelService(context, findService(context, 'maintenance', given.id), given)
  },
  '/Api/Maintain/GetCompleteFrequency': ({ productIds }, context) => ({
    products: productIds.map((id) => ({ frequency: findGood(context, id).maintainCount })),
  }),

  '/Api/MaintainProject/GetMaintainSTSettings': (_, context) => usableMoves(context, context.merchant.maintainMoves),
  '/Api/MaintainProject/SaveMaintainSTSetting': (setting, context) => {
    need(context, 'sysconfig_set')
    context.merchant.maintainMoves = setting
  },
}
