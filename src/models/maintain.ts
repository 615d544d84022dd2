/*
 * Turns a maintenance form into what is sent for a new or a saved order, and carries a saved
 * order's values back into its list. toSavedMaintenance picks its keys by mode; toMaintainPatch
 * reads its result together with the form, because the request holds ids where the row needs
 * names, and patchedRow lays the patch over the row. hasMoved has to see the row as it was before
 * patchedRow, since afterwards the two agree. Both builders need a form whose item is set.
 */
import { flag } from './flag'
import type { Price } from './good/record'
import { type SourceItem, namesOf } from './source-item'
import {
  type CancelInfo,
  type MoneyState,
  type MoneyValues,
  OrderType,
  ServerType,
  cleanAmount,
  daysLeft,
  paceOf,
  sentMoney,
} from './service-order'
import type { Named } from './named'

/**
 * The numbers don't follow the course of the work (2 waits, 3 runs, 1 is done), so they can't be
 * compared by size.
 */
export const MaintainStatus = { DONE: 1, WAITING: 2, RUNNING: 3, CANCELLED: 4 } as const
/**
 * In the order of the work, not of the ids.
 */
export const maintainStatuses: SourceItem<number>[] = [
  { id: 2, name: '待养护' },
  { id: 3, name: '养护中' },
  { id: 1, name: '已完成' },
  { id: 4, name: '已取消' },
]
/** `ServerType` */
export const maintainWays: SourceItem<number>[] = [
  { id: ServerType.IN_HOUSE, name: '内部养护' },
  { id: ServerType.ORGANIZATION, name: '养护机构' },
]

/** The warehouses to which goods are moved: `done` before the work, `todo` whenever it is saved. */
export type MaintainTransferSetting = Partial<Record<'done' | 'todo' | 'cancel', Named>>

/** A project of maintenance, and the people who did it. */
export interface MaintainOrderProject extends Named {
  /**
   * progressOf counts a project as finished once somebody is listed here; missing and empty are
   * the same.
   */
  maintainers?: Named[]
}
export interface MaintainOrderItem {
  id: string
  showCode: string
  name: string
  imageUrl: string
  /** For customers' items. */
  productImgList?: string[]
  completeFrequency: number
  category?: { parent?: Named; children?: Named }
  brand?: Named
  newOrOld?: string
  source?: Named
  warehouse?: Named
  projects?: MaintainOrderProject[]
  cost?: Price
  income?: Price
  imgList?: string[]
  afterImgList?: string[]
  remark?: string
}
export interface MaintainOrder extends MoneyState {
  id: string
  showCode: string
  /** `OrderType` */
  type: number
  /** `MaintainStatus` */
  status: number
  /** `ServerType` */
  serverType: number
  organization?: Named
  initiator?: Named
  customer?: Named & { codeName: string }
  startTime: string
  cycle: number
  /** Days; below 0 when overdue. */
  remainTime: number | string
  completeTime?: string
  remark?: string
  totalCost?: Price
  totalIncome?: Price
  cancelInfo?: CancelInfo
  /** 1: the item has a quality order. */
  qualityStatus: number
  editStatus: boolean
  /** The list always has one item. */
  products: MaintainOrderItem[]
}
type Progress = Pick<MaintainOrder, 'status'>
export const isMaintained = ({ status }: Progress) => status === MaintainStatus.DONE
export const isMaintenanceCancelled = ({ status }: Progress) => status === MaintainStatus.CANCELLED
export const maintainPace = ({ status, remainTime }: Pick<MaintainOrder, 'status' | 'remainTime'>) =>
  paceOf(remainTime, { done: isMaintained({ status }), cancelled: isMaintenanceCancelled({ status }) })
/** The number of finished projects, out of all. */
export function progressOf({
  serverType,
  status,
  products,
}: Pick<MaintainOrder, 'serverType' | 'status' | 'products'>) {
  // An order without an item or without projects gives 0 of 0.
  const projects = products[0]?.projects ?? []
  // Work outside the shop is saved without maintainers, so counting people would leave it at 0.
  // There the order's status decides: three projects are 0 of 3 until it is done, then 3 of 3. In
  // the shop, three projects of which two have people are 2 of 3, whatever the status.
  const allDone = serverType !== ServerType.IN_HOUSE && isMaintained({ status })
  return {
    done: allDone ? projects.length : projects.filter(({ maintainers }) => maintainers?.length).length,
    all: projects.length,
  }
}

/** An order in its list. */
export interface MaintainListRow {
  id: string
  /** `MaintainStatus` */
  maintainStatus: number
  remainTime: number | string
  createTime: string
  completeTime?: string
  cancelTime?: string
  initiator?: Named
  totalCostPrice?: Price
  totalIncome?: Price
  /** One item, without its id. */
  products: {
    imgUrl?: string
    name: string
    showCode: string
    completeFrequency: number
    source?: { name: string }
    category?: { name: string }
    brand?: { name: string }
    /** Their names. */
    maintainProjects?: string
  }
}
export type MaintainStatistics = Record<'unMaintain' | 'maintainning' | 'complete', number> &
  Record<'costPrice' | 'income', Price>
export interface MaintainListSelect {
  createStartTime?: string
  createEndTime?: string
  completeStartTime?: string
  completeEndTime?: string
  cancelStartTime?: string
  cancelEndTime?: string
  serverType: number[]
  initiator: string[]
  maintainer?: string[]
  organization?: string[]
  maintainProject: string[]
  brand?: string[]
  category: { ParentCategoryId: string; children: string[] }[]
  receiptStatus: number[]
  receiptVoucher: number[]
  payStatus: number[]
  payVoucher: number[]
}
export interface MaintainListQuery {
  /** 0: all. */
  status: number
  type: number
  /** 1 the newest first, 2 the oldest. */
  sort: number
  keyWords: string
  select: MaintainListSelect
}

/** The one item of an order as forms hold it. */
export interface MaintainFormItem {
  id: string
  name: string
  imgUrl?: string
  showCode?: string
  source?: string
  /** How often it was maintained. */
  frequency?: number
  brand?: Named
  category?: Named
  newOrOld?: string
  productImgList?: string[]
}
export interface MaintainForm extends MoneyValues {
  type: number
  serverType: number
  organization?: Named
  /**
   * Counts for stock only, see movesGoods.
   */
  transfers: boolean
  warehouse?: Named
  customer?: Named
  startTime: string
  completeTime: string
  cycle: string
  initiator?: Named
  remark: string
  item?: MaintainFormItem
  projects: MaintainOrderProject[]
  /**
   * Amounts stay text here. One that cleanAmount leaves empty is sent as '0', except for a new
   * customer's item, where its key is undefined.
   */
  cost: string
  income: string
  /** The pictures before and after the work. */
  before: string[]
  after: string[]
  /**
   * Sent as the item's remark, while `remark` above goes to the order itself.
   */
  resultRemark: string
  /** The result's remark is also added to the item's own. */
  isAsyncRemark: boolean
}
const isStock = ({ type }: Pick<MaintainForm, 'type'>) => type === OrderType.STOCK
/**
 * A form for a customer's item may still have `transfers` set. Testing the type as well keeps it
 * from sending a transfer or a warehouse.
 */
const movesGoods = (form: MaintainForm) => isStock(form) && form.transfers
const amountsOf = ({ cost, income }: Pick<MaintainForm, 'cost' | 'income'>) => ({
  cost: cleanAmount(cost) || '0',
  income: cleanAmount(income) || '0',
})

/**
 * An item from stock is sent by its id, with the pictures before the work in imgList. A customer's
 * item has no id to send: it is described by name, brand, category and its own pictures, and
 * imgList stays empty. The order always starts as waiting, and the customer's id is an empty text
 * for stock.
 */
export function toNewMaintenance(form: MaintainForm) {
  const { serverType, organization, customer, startTime, cycle, initiator, remark, item, projects, before, warehouse } =
    form
  // sentMoney gets the income from here for both types, so it sees '0' even where a customer's
  // item leaves its empty income out.
  const amounts = amountsOf(form)
  const projectId = projects.map(({ id }) => id)
  return {
    ...sentMoney(form, amounts.income),
    status: MaintainStatus.WAITING,
    serverType,
    isTransfer: flag(movesGoods(form)),
    customerId: isStock(form) ? '' : customer?.id,
    startTime,
    cycle,
    initiator: initiator?.id,
    maintainer: [] as string[],
    organization: serverType === ServerType.ORGANIZATION ? organization?.id : '',
    remark,
    products: [
      isStock(form)
        ? {
            id: item!.id,
            wareHouseId: movesGoods(form) ? warehouse?.id : undefined,
            ...amounts,
            projectId,
            imgList: before,
          }
        : {
            cost: cleanAmount(form.cost) || undefined,
            income: cleanAmount(form.income) || undefined,
            projectId,
            imgList: [] as string[],
            name: item!.name,
            productImgList: item!.productImgList ?? [],
            brand: item!.brand?.id,
            category: item!.category?.id,
            newOrOld: item!.newOrOld,
          },
    ],
  }
}
/** What is changed about an order: the work, its result, or its values. */
export const MaintainMode = { WORK: 1, RESULT: 2, EDIT: 3 } as const

/** Keys that are left out stay as they are. */
export function toSavedMaintenance(
  { id, initiator }: Pick<MaintainOrder, 'id' | 'initiator'>,
  form: MaintainForm,
  mode: number,
  status: number,
) {
  // The mode decides what is sent besides the common values. WORK adds who does the work, EDIT the
  // start, the cycle and a customer's id; the completion time goes with every mode but EDIT. An
  // initiator that was emptied in the form falls back to the order's own, so saving can't remove
  // it.
  const {
    serverType,
    organization,
    customer,
    startTime,
    completeTime,
    cycle,
    remark,
    item,
    projects,
    before,
    after,
    resultRemark,
    isAsyncRemark,
    warehouse,
  } = form
  // A cost or income that was emptied is sent as '0' and not left out, so it replaces the old
  // amount.
  const amounts = amountsOf(form)
  const edits = mode === MaintainMode.EDIT
  // Editing the values of an order must not move its goods: in that mode the transfer flag is off
  // and the warehouse left out, even if the form has `transfers` set.
  const moves = movesGoods(form) && !edits
  return {
    id,
    status,
    ...sentMoney(form, amounts.income),
    remark,
    isTransfer: flag(moves),
    initiator: (form.initiator ?? initiator)?.id,
    serverType: mode === MaintainMode.WORK ? serverType : undefined,
    organization: mode === MaintainMode.WORK && serverType === ServerType.ORGANIZATION ? organization?.id : undefined,
    startTime: edits ? startTime : undefined,
    cycle: edits ? cycle : undefined,
    completeTime: edits ? undefined : completeTime,
    customerId: edits && !isStock(form) ? customer?.id : undefined,
    ...(!isStock(form) && mode !== MaintainMode.WORK && { maintainer: [], productImgList: [], afterImgList: [] }), // the item has its own
    products: [
      {
        id: item!.id,
        name: item!.name,
        ...amounts,
        warehouseId: moves ? warehouse?.id : undefined,
        projects: projects.map((project) => ({
          id: project.id,
          // Nobody of the shop has done what an organisation does.
          maintainerIds: serverType === ServerType.IN_HOUSE ? (project.maintainers ?? []).map(({ id }) => id) : [],
        })),
        productImgList: item!.productImgList ?? [],
        imgList: before,
        afterImgList: after,
        brand: item!.brand?.id,
        category: item!.category?.id,
        remark: resultRemark,
        isAsyncRemark: flag(isAsyncRemark),
      },
    ],
  }
}
/**
 * Both types follow what the builders return, so a key that is renamed there shows up as a type
 * error where it is read, as in toMaintainPatch.
 */
export type NewMaintenance = ReturnType<typeof toNewMaintenance>
export type SavedMaintenance = ReturnType<typeof toSavedMaintenance>

/** The changed values of a saved order, for its row in the list. */
export interface MaintainRowPatch extends Partial<
  Pick<MaintainListRow, 'initiator' | 'totalCostPrice' | 'totalIncome' | 'maintainStatus' | 'completeTime'>
> {
  id: string
  startTime?: string
  cycle?: string
  /**
   * With 1 the row takes the patch's amount; with 2 patchedRow sets it to 0, whatever amount comes
   * along.
   */
  hasCost: 1 | 2
  hasIncome: 1 | 2
  products: { id: string; maintainProjects: string }[]
}
/**
 * The initiator and the projects' names come from the form, the rest from what was sent. A
 * completion time may be sent while the work still runs, so it is passed on only with the status
 * done; otherwise the row would show an end too early. The start and the cycle are there only
 * after an edit of the values.
 */
export const toMaintainPatch = (
  { id, status, startTime, cycle, completeTime, hasCost, hasIncome, products }: SavedMaintenance,
  { initiator, item, projects }: MaintainForm,
) => ({
  id,
  startTime,
  cycle,
  initiator,
  hasCost,
  hasIncome,
  maintainStatus: status,
  completeTime: isMaintained({ status }) ? completeTime : undefined,
  totalCostPrice: products[0]!.cost,
  totalIncome: products[0]!.income,
  products: [{ id: item!.id, maintainProjects: namesOf(projects) }],
})

/** Whether an order's place in the list has changed, with its status or its last day. */
export const hasMoved = (
  row: MaintainListRow,
  { maintainStatus = row.maintainStatus, completeTime = row.completeTime }: MaintainRowPatch,
) => row.maintainStatus !== maintainStatus || row.completeTime !== completeTime

/** A row with the changed values of its order. */
export function patchedRow(
  row: MaintainListRow,
  { startTime, cycle, hasCost, hasIncome, products, totalCostPrice, totalIncome, ...patch }: MaintainRowPatch,
): MaintainListRow {
  // The days left are worked out anew only if both the start and the cycle were sent; otherwise
  // the row keeps its number. A cost of '120' with hasCost 1 becomes '120', with hasCost 2 it
  // becomes 0.
  const changes = {
    ...patch,
    remainTime: startTime && cycle ? daysLeft(startTime, cycle) : undefined,
    totalCostPrice: hasCost === 1 ? totalCostPrice : 0,
    totalIncome: hasIncome === 1 ? totalIncome : 0,
  }
  // Undefined values are dropped first, because spreading them would wipe what the row has. The
  // test is for undefined and not for falsy values, so an amount of 0 or 0 days left still gets
  // through. The item is merged on its own: its new project names replace the old ones, while its
  // picture, name and code stay.
  return {
    ...row,
    ...Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)),
    products: { ...row.products, ...products[0] },
  }
}

/** A customer's item, saved separately from its order. */
export interface SavedMaintainProduct {
  id: string
  product: { id: string; name: string; productImgList: string[]; brand?: string; category?: string; newOrOld?: string }
}
