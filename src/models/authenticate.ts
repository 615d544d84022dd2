import { flag } from './flag'
import type { Price } from './good/record'
import { type SourceItem, namesOf } from './source-item'
import {
  type BroughtItem,
  type CancelInfo,
  type MoneyState,
  type MoneyValues,
  OrderType,
  ServerType,
  amountText,
  cleanAmount,
  daysLeft,
  daysTaken,
  paceOf,
  sentMoney,
  totalOf,
} from './service-order'
import type { Named } from './named'

export const AppraisalStatus = { DONE: 1, RUNNING: 2, CANCELLED: 3 } as const
export const appraisalStatuses: SourceItem<number>[] = [
  { id: 2, name: '鉴定中' },
  { id: 1, name: '已鉴定' },
  { id: 3, name: '已取消' },
]
export const AppraisalResult: SourceItem<number>[] = [
  { id: 1, name: '通过' },
  { id: 2, name: '未过' },
  { id: 3, name: '争议' },
]

export const appraisalWays: SourceItem<number>[] = [
  { id: ServerType.IN_HOUSE, name: '内部鉴定' },
  { id: ServerType.ORGANIZATION, name: '鉴定机构' },
]

/** The warehouses to which goods are moved along the way. The first three depend on the result. */
export type AppraisalTransferSetting = Partial<Record<'pass' | 'notPass' | 'dispute' | 'appraising' | 'cancel', Named>>
export const warehouseFor = (setting: AppraisalTransferSetting, result?: number) =>
  result ? setting[(['pass', 'notPass', 'dispute'] as const)[result - 1]!] : undefined

/** An organisation that appraises or maintains goods; status 1 is enabled. */
export interface Organization extends Named {
  status: number
  account?: string
}
/** The query of lists of entries. */
export interface EntrySearch {
  /** 1 enabled, 2 disabled. */
  status: number
  keyWords?: string
}
/** The place where a customer bought an item that he brings. */
export interface PurchasingChannel extends Named {
  status: number
}

/** An item that a customer brings to be appraised. */
export interface AppraisalOutProduct {
  id: string
  showCode?: string
  name: string
  brand?: Named
  category?: Named
  attachment?: Named[]
  /** The place where the customer bought the item. */
  channel?: Named
  price?: Price
  productImgList: string[]
  imgUrl?: string
}
export interface AppraisalOrderItem extends Partial<AppraisalOutProduct> {
  id: string
  name: string
  /** For the shop's own goods. */
  source?: { name: string }
  wareHouse?: { name: string }
  appraisalCount?: number
  /** Ids of the `Accessory` dictionary. */
  accessory?: (string | number)[]
  cost?: Price
  income?: Price
  /** `AppraisalResult`; 0 or undefined before there is one. */
  appraisalStatus?: number
  remark?: string
  imgList?: string[]
}
export interface AppraisalOrder extends MoneyState {
  id: string
  showCode: string
  /** `OrderType` */
  type: number
  /** `AppraisalStatus` */
  status: number
  /** Days; below 0 when overrun. */
  remainTime: number
  cycle: number
  actualDays: number
  createTime: string
  completeTime?: string
  cancelTime?: string
  /** `ServerType` */
  serverType: number
  initiator?: Named
  appraiser?: Named[]
  organization?: Named
  customer?: Named & { codeName: string }
  products: AppraisalOrderItem[]
  remark?: string
  cancelInfo?: CancelInfo
  editStatus: boolean
}

type Progress = Pick<AppraisalOrder, 'status'>
export const isAppraised = ({ status }: Progress) => status === AppraisalStatus.DONE
export const isAtAppraisal = ({ status }: Progress) => status === AppraisalStatus.RUNNING
export const isAppraisalCancelled = ({ status }: Progress) => status === AppraisalStatus.CANCELLED
export function appraisalPace({
  status,
  remainTime,
}: Pick<AppraisalOrder, 'status' | 'remainTime'>): ReturnType<typeof paceOf> {
  const pace = paceOf(remainTime, { done: isAppraised({ status }), cancelled: isAppraisalCancelled({ status }) })
  return pace?.days === undefined
    ? pace
    : { name: `${pace.name}${pace.late ? ' ' : ''}(${pace.days}天)`, late: pace.late }
}

/** The appraisers: employees of the shop, or an organisation. */
export const expertOf = ({
  serverType,
  appraiser,
  organization,
}: Pick<AppraisalOrder, 'serverType' | 'appraiser' | 'organization'>) =>
  serverType === ServerType.IN_HOUSE
    ? { label: '鉴定师', content: namesOf(appraiser) }
    : { label: '鉴定机构', content: organization?.name }

/** An order in its list. */
export interface AppraisalListRow extends Pick<
  AppraisalOrder,
  | 'id'
  | 'type'
  | 'status'
  | 'remainTime'
  | 'createTime'
  | 'completeTime'
  | 'cancelTime'
  | 'serverType'
  | 'appraiser'
  | 'organization'
  | 'initiator'
  | 'hasCost'
  | 'hasIncome'
> {
  products: AppraisalOrderItem[]
}
/** How many orders each tab has. */
export type AppraisalCounts = Record<
  'appraising' | 'complete' | 'cancel' | 'inappraisingProduct' | 'appraisedProduct',
  number
>
export type AppraisalStatistics = Record<'passRate' | 'unappraiseCount' | 'appraisedCount', number> &
  Partial<Record<'income' | 'cost', Price>>
export interface AppraisalListSelect {
  createStartTime?: string
  createEndTime?: string
  completeStartTime?: string
  completeEndTime?: string
  cancelStartTime?: string
  cancelEndTime?: string
  initiator?: string[]
  appraiser?: string[]
  organization?: string[]
  brand?: string[]
  serverType?: number[]
  receiptVoucher?: number[]
  payVoucher?: number[]
  receiptStatus?: number[]
  payStatus?: number[]
  category?: { parentCategoryId: string; children: string[] }[]
  /** `AppraisalResult` */
  appraisalStatus?: number
}
export interface AppraisalListQuery {
  select: AppraisalListSelect
  status?: number
  /** 1 the newest first, 2 the oldest. */
  sort: number
  keyWords: string
  type: number
}
/** The changed values of an edited order, for its row in the list. */
export interface AppraisalListPatch extends Pick<AppraisalOrder, 'id' | 'hasCost' | 'hasIncome'> {
  startDate: string
  cycle: number | string
  initiator?: Named
  products: (Pick<AppraisalOrderItem, 'id' | 'cost' | 'income' | 'imgUrl'> & { name?: string })[]
}

/** A row with the changed values of its order. Values of items that the patch lacks stay. */
export const patchedAppraisal = (
  row: AppraisalListRow,
  { startDate, cycle, initiator = row.initiator, products, ...patch }: AppraisalListPatch,
): AppraisalListRow => ({
  ...row,
  ...patch,
  initiator,
  createTime: startDate,
  remainTime: daysLeft(startDate, cycle),
  products: row.products.map((item) => ({ ...item, ...products.find(({ id }) => id === item.id) })),
})

/** An item that a customer brings, as its form has it. */
export interface DescribedItem extends BroughtItem, Pick<AppraisalOutProduct, 'attachment' | 'channel' | 'imgUrl'> {
  price: string
}
/** An item in the forms of appraisals. */
export interface AppraisalFormItem extends Omit<AppraisalOutProduct, 'price' | 'productImgList'> {
  source?: string
  appraisalCount?: number
  productImgList?: string[]
  price?: string
  cost: string
  income: string
  appraisalStatus?: number
  warehouse?: Named
  /** The accessories of the shop's own goods. */
  fittings: (string | number)[]
  resultRemark: string
  imgList: string[]
  /** The remark is also added to the item's own. */
  isAsyncRemark: boolean
}
export const newFormItem = (
  item: Pick<AppraisalFormItem, 'id' | 'name'> & Partial<AppraisalFormItem>,
): AppraisalFormItem => ({
  cost: '',
  income: '',
  fittings: [],
  resultRemark: '',
  imgList: [],
  isAsyncRemark: false,
  ...item,
})
export const toFormItem = ({
  source,
  wareHouse: _,
  price,
  accessory,
  cost,
  income,
  productImgList,
  imgUrl,
  remark,
  imgList,
  ...item
}: AppraisalOrderItem) =>
  newFormItem({
    ...item,
    source: source?.name,
    imgUrl: imgUrl || productImgList?.[0],
    productImgList: productImgList ?? [],
    price: amountText(price),
    cost: amountText(cost),
    income: amountText(income),
    fittings: accessory ?? [],
    resultRemark: remark ?? '',
    imgList: imgList ?? [],
  })

/** The values of the forms for a new, an edited and a finished appraisal. */
export interface AppraisalForm extends MoneyValues {
  type: number
  /** `AppraisalStatus`: 1 enters an appraisal that is already finished. */
  status: number
  serverType: number
  appraiser: Named[]
  organization?: Named
  transfers: boolean
  customer?: Named
  startTime: string
  cycle: string
  completeTime?: string
  initiator?: Named
  remark: string
  items: AppraisalFormItem[]
}

const idsOf = (records?: readonly { id: string }[]) => records?.map(({ id }) => id)
const amountsOf = ({ cost, income }: AppraisalFormItem) => ({ cost: cleanAmount(cost), income: cleanAmount(income) })
export const toSentItem = ({
  productImgList = [],
  brand,
  category,
  attachment,
  channel,
  name,
  price = '',
}: Pick<AppraisalFormItem, 'productImgList' | 'brand' | 'category' | 'attachment' | 'channel' | 'name' | 'price'>) => ({
  productImgList,
  brand: brand?.id,
  category: category?.id,
  attachment: idsOf(attachment),
  channel: channel?.id,
  name,
  price: cleanAmount(price),
})
const isStock = ({ type }: Pick<AppraisalForm, 'type'>) => type === OrderType.STOCK
/** What has come out about an item. */
const toResult = (
  form: AppraisalForm,
  { fittings, appraisalStatus, resultRemark, imgList, isAsyncRemark }: AppraisalFormItem,
) => ({
  ...(isStock(form) && { accessory: fittings }),
  appraisalStatus,
  remark: resultRemark,
  imgList,
  isAsyncRemark: flag(isStock(form) && isAsyncRemark),
})

function commonFields(form: AppraisalForm) {
  const { items, initiator, customer, remark, startTime } = form
  return {
    ...sentMoney(form, totalOf(items, 'income')),
    startTime,
    initiator: initiator?.id,
    remark,
    ...(!isStock(form) && { customer: customer?.id }),
  }
}

/** A new order. For one that is already finished, `cycle` is the number of days that it took. */
export function toNewAppraisal(form: AppraisalForm) {
  const { status, serverType, startTime, cycle, organization, appraiser, transfers, items } = form
  const isDone = status === AppraisalStatus.DONE
  return {
    ...commonFields(form),
    status,
    serverType,
    cycle: isDone ? daysTaken(startTime) : cycle,
    organization: serverType === ServerType.ORGANIZATION ? organization?.id : undefined,
    appraiser: isDone && serverType === ServerType.IN_HOUSE ? idsOf(appraiser) : undefined,
    ...(isStock(form) && { isTransfer: flag(transfers) }),
    products: items.map((item) => ({
      ...(isStock(form) ? { id: item.id } : toSentItem(item)),
      ...amountsOf(item),
      warehouseId: item.warehouse?.id,
      // The user may have entered a result before he noticed that the appraisal only begins.
      ...(isDone ? toResult(form, item) : { isAsyncRemark: flag(false) }),
    })),
  }
}
/** The changes of an order that is still running; its appraisers and results stay. */
export function toChangedAppraisal(
  { id, serverType, organization }: Pick<AppraisalOrder, 'id' | 'serverType' | 'organization'>,
  form: AppraisalForm,
) {
  return {
    ...commonFields(form),
    id,
    status: AppraisalStatus.RUNNING,
    serverType,
    cycle: form.cycle,
    organization: organization?.id,
    products: form.items.map((item) => ({
      id: item.id,
      ...(isStock(form) ? { accessory: item.fittings } : toSentItem(item)),
      ...amountsOf(item),
    })),
  }
}
/** The results of a finished appraisal. */
export function toFinishedAppraisal(
  {
    id,
    createTime,
    cycle,
    initiator,
    customer,
  }: Pick<AppraisalOrder, 'id' | 'createTime' | 'cycle' | 'initiator' | 'customer'>,
  form: AppraisalForm,
  keepsRemark = false,
) {
  const { serverType, organization, appraiser, transfers, completeTime, remark, items } = form
  return {
    id,
    status: AppraisalStatus.DONE,
    serverType,
    startTime: createTime,
    cycle,
    completeTime,
    initiator: initiator?.id,
    customer: customer?.id,
    organization: serverType === ServerType.ORGANIZATION ? organization?.id : undefined,
    appraiser: serverType === ServerType.IN_HOUSE ? idsOf(appraiser) : undefined,
    ...sentMoney(form, totalOf(items, 'income')),
    ...(!keepsRemark && { remark }),
    ...(isStock(form) && { isTransfer: flag(transfers) }),
    products: items.map((item) => ({
      id: item.id,
      ...(!isStock(form) && toSentItem(item)),
      ...amountsOf(item),
      warehouseId: item.warehouse?.id,
      ...toResult(form, item),
    })),
  }
}
export type NewAppraisal = ReturnType<typeof toNewAppraisal>
export type ChangedAppraisal = ReturnType<typeof toChangedAppraisal> | ReturnType<typeof toFinishedAppraisal>

export const toAppraisalPatch = (id: string, { startTime, cycle, money, initiator, items, type }: AppraisalForm) => ({
  id,
  startDate: startTime,
  cycle,
  hasCost: flag(money.hasCost),
  hasIncome: flag(money.hasIncome),
  initiator,
  products: items.map(({ id, cost, income, productImgList, name }) => ({
    id,
    cost: cleanAmount(cost),
    income: cleanAmount(income),
    ...(type === OrderType.CUSTOMER && { imgUrl: productImgList?.[0], name }),
  })),
})

/** A customer's item, saved separately from its order. */
export interface SavedOutProduct extends Pick<AppraisalOutProduct, 'id' | 'name' | 'productImgList' | 'imgUrl'> {
  brand?: string
  category?: string
  attachment?: string[]
  channel?: string
  price: string
}

/** The results of appraisal, maintenance and inspection of an item of the shop. */
export interface QualityOrder {
  /** The id for loading the history; undefined without one. */
  qualityId?: string
  /** 1: inspected. */
  qualityOrderStatus: number
  /** `AppraisalResult`, 4 at appraisal, 0 not appraised. */
  appraisalStatus: number
  appraisalRemark?: string
  /** The names of the accessories. */
  accessory?: string[]
  maintainId?: string
  /** 1 maintained, 3 at maintenance, 0 neither. */
  maintainStatus: number
  maintainRemark?: string
  flaw?: Flaw[]
  qualityRemark?: string
  qualityUserName?: string
  qualityTime?: string
  updateTime?: string
}
export const isInspected = ({ qualityOrderStatus }: Pick<QualityOrder, 'qualityOrderStatus'>) =>
  qualityOrderStatus === 1
/** The item's states in short. Only genuine goods need an inspection. */
export const qualityStates = ({
  appraisalStatus,
  maintainStatus,
  ...order
}: Pick<QualityOrder, 'appraisalStatus' | 'maintainStatus' | 'qualityOrderStatus'>) =>
  [
    ['未鉴定', '鉴定通过', '鉴定未过', '鉴定争议', '鉴定中'][appraisalStatus] ?? [],
    appraisalStatus === 1 ? (isInspected(order) ? '已质检' : '未质检') : [],
    { 1: '已养护', 3: '养护中' }[maintainStatus] ?? [],
  ].flat()
/** A row of the checklist as it was answered. */
export interface Flaw {
  name: string
  dictCode: string
  value: string
  remark?: string
}
export interface QualityCheck {
  id: string
  name: string
  remark?: string
  options: { value: string; name: string }[]
}
export interface QualityForm {
  product: string
  qualityOrderContents: (Flaw & { isChanged: 0 | 1 })[]
  isAsyncRemark: 1 | 2
  remark: string
}
/** Answers that mean no flaw, or a flaw without details. */
const BARE = ['0', '10']
/**
 * The flaws for the server. With `saved`, answers without a flaw are sent, too, because they remove an earlier flaw.
 */
export function toFlaws(
  checks: readonly QualityCheck[],
  values: Record<string, string>,
  saved?: readonly Flaw[],
): QualityForm['qualityOrderContents'] {
  return checks.flatMap(({ id, name, remark, options }) => {
    const value = values[id] ?? '0'
    if (!saved && value === '0') return []
    const before = saved?.find(({ dictCode }) => dictCode === id)
    const chosen = options.find((option) => option.value === value)?.name ?? ''
    return [
      {
        name: BARE.includes(value) ? name : `${name}:${chosen} `,
        dictCode: id,
        value,
        remark,
        isChanged: before && before.value !== value ? 1 : 0,
      },
    ]
  })
}
