import type { FormField } from '../form-fields'
import type { KeyedValue } from '../good/record'
import type { SourceItem } from '../source-item'
import type { Named } from '../named'

export const Sex: SourceItem<number>[] = [
  { id: 2, name: '女' },
  { id: 1, name: '男' },
]
export const CustomerType: SourceItem<number>[] = [
  { id: 1, name: '直客' },
  { id: 2, name: '同行' },
]

/** What a customer is interested in. */
export const IntentionType: SourceItem<number>[] = [
  { id: 1, name: '消费' },
  { id: 2, name: '回收' },
  { id: 3, name: '寄卖' },
]

/** What a customer is picked for; chooses the picker's title and its list. */
export const SelectCustomerType = { instore: 1, sell: 2, apparaisal: 3, nurse: 4 } as const

/** Keys of the customer analysis settings. */
export const CustomerAnalysisType = {
  consumerLoss: 1,
  consumerActive: 2,
  sellLoss: 3,
  sellActive: 4,
  consumerWaitFollow: 5,
  sellWaitFollow: 6,
} as const

/** The message for a wrong order of the days: a customer can't be lost before he is inactive. */
export function analysisError(days: number[]): string | undefined {
  if (!days.every((count) => count > 0)) return '时间不可为空'
  const [consumerLoss, consumerActive, sellLoss, sellActive] = days as [number, number, number, number]
  if (consumerLoss < consumerActive) return '消费流失间隔不可小于活跃间隔'
  if (sellLoss < sellActive) return '寄卖流失间隔不可小于活跃间隔'
}

/** The same names, numbered as texts from "0" like the overdue rules of goods. */
export const CustomerAnalysisTypei = {
  consumerLoss: '0',
  consumerActive: '1',
  sellLoss: '2',
  sellActive: '3',
  consumerWaitFollow: '4',
  sellWaitFollow: '5',
} as const

/** A customer as the pickers list them. */
export interface CustomerRow {
  customerId: string
  name: string
  codeName: string
  logo?: string
  shopName?: string
}
/** A customer for sales, in a list. */
export interface BuyerRow extends CustomerRow {
  customerGrade?: string
  points?: number
}
/** What pickers look for; `type` is a `SelectCustomerType`. */
export interface CustomerSearch {
  name?: string
  customerType: number
  type?: number
}

export interface CustomerPickItem {
  id: string
  /** The name with the customer's code: 张三(0001). */
  name: string
  customerGrade?: string
  points?: number
}

/** The level of a customer or, without one, his state, as lists and cards show it. */
export const levelName = ({
  customerAttribute,
  customerGrade,
}: {
  customerAttribute: number
  customerGrade?: string
}) => (customerAttribute === 1 ? '潜在客户' : customerGrade || '正式客户')

/** The marks of a customer in the server's words: his habits, and whether a follow-up is due. */
interface CustomerMarks {
  buyActivationTag?: string
  sellActivationTag?: string
  activeType?: string
  lossType?: string
  consumptionClock?: string
  consignmentClock?: string
  /** 1: a reminder is set. */
  clock: number
}
interface CustomerHead extends CustomerMarks {
  id: string
  name: string
  codeName: string
  customerLogo?: string
  /** `Sex` */
  sex: number
  customerTypeName: string
  /** 1 enabled, 2 frozen */
  userStatus: number
  /** 1: has done no business yet. */
  customerAttribute: number
  /** The name of the member level. */
  customerGrade?: string
}

/** A customer in the list. */
export interface CustomerListRow extends CustomerHead {
  usePoints?: number
  shopName?: string
  maintainer?: string
  lumeaBindStatus?: boolean
  createTime?: string
}
/** Texts such as "48/人". */
export interface CustomerListSummary {
  customerCount: string
  rebuyRate: string
  resaleRate: string
}

/** The card of a customer's page. */
export interface CustomerCard extends CustomerHead {
  mobile?: string
  wechat?: string
  /** Points, and yuan in the wallet. */
  integral: number
  remainingSum: number
  /** The user may change this customer. */
  editStatus?: boolean
}
export interface CustomerBaseInfo {
  createTime: string
  shopName?: string
  /** The customer's unique number. */
  customerShowCode: string
  createUser?: string
  maintainer?: string
  assistList?: Named[]
  customerSource?: string
  account?: string
  /** The merchant's own fields, in words. */
  choosable?: { label: string; content: string }[]
  remark?: string
  imgUrlList?: string[]
}
export interface CustomerPortrait {
  tagList?: { tagId: string; tagName: string }[]
  intention?: string
  intentionContent?: string
}
/** The goods that a customer prefers to buy, or to sell to the shop. */
export interface CustomerPreference {
  category?: { children?: { name: string } }
  brand?: { name: string }
  priceRange?: { low: number; high: number }
  consumerPeriod?: number
}

/** The saved values of a customer. */
interface CustomerRecord {
  /** Undefined for a new customer. */
  id?: string
  name: string
  codeName: string
  mobile?: string
  wechat?: string
  /** The customer's account, to which money for him is paid. */
  account?: string
  /** `CustomerType`, `Sex` */
  customerType: number
  sex: number
  /** The ids of employee, shop, source and labels. */
  maintainer?: string
  shopId: string
  customerSource: string
  customerLogo?: string
  remark?: string
  imgUrlList?: string[]
  intentionId?: number[]
  intentionContent?: string
  /** The merchant's own fields, by `configCode`. */
  choosable?: KeyedValue[]
}
/** A customer as he is saved. */
export interface Customers extends CustomerRecord {
  tagList: string[]
  customerLogo: string
  remark: string
  imgUrlList: string[]
  intentionId: number[]
  intentionContent: string
  /** 1: made on the customer pages, 3: by a picker. */
  createWay?: number
}
/**
 * A customer as the form sends him. Keys that are left out stay unchanged; the values of `choosable` stand here, too.
 */
export interface SentCustomer extends Customers {
  [configCode: string]: unknown
}
/** The fields that the form and the server have in the same form; other records are picked. */
type CustomerFormFields = Required<
  Omit<CustomerRecord, 'id' | 'maintainer' | 'shopId' | 'customerSource' | 'choosable'>
>
export const emptyCustomer = (): CustomerFormFields => ({
  name: '',
  codeName: '',
  mobile: '',
  wechat: '',
  account: '',
  customerType: 1,
  sex: 2,
  customerLogo: '',
  remark: '',
  imgUrlList: [],
  intentionId: [],
  intentionContent: '',
})
/** Takes these fields from a saved customer. The server may leave out empty ones. */
export const formFieldsOf = (customer: { [Key in keyof CustomerFormFields]?: CustomerFormFields[Key] | null }) =>
  Object.fromEntries(
    Object.entries(emptyCustomer()).map(([key, empty]) => [key, customer[key as keyof CustomerFormFields] ?? empty]),
  ) as unknown as CustomerFormFields

/** A customer as the form reads it. */
export interface CustomerEditView extends CustomerRecord {
  maintainerName?: string
  customerSourceName?: string
  tagList?: { id: string; tag: string }[]
}
export interface NewCustomer {
  customerCode: string
  customerGrade?: string
  points?: number
}

/** A field that the merchant asks for; the kinds are those of `choosable-component`. */
export interface CustomerFieldConfig {
  configCode: string
  showName: string
  formType: number
  sort: number
  optionList?: { id: string; optionName: string }[]
}
export interface CustomerFieldSetting extends FormField {
  showName: string
}
/**
 * The number of days after which a customer counts as lost, active or due. `analyseType` is a `CustomerAnalysisType`.
 */
export interface CustomerAnalysisSetting {
  id: string
  analyseType: number
  analyseDay: number
}

/** A follow-up of a customer: a call, a message or a visit. */
export interface CustomerFollow {
  id?: string
  customerId: string
  followDate: string
  followTypeId: string
  followTypeName?: string
  followContent: string
  imgList?: string[]
  /** 1: a reminder is set for `remindDate`. */
  followStatus: 1 | 2
  remindDate?: string
}
export type SavedFollow = CustomerFollow & { imgList: string[] }
/** The follow-ups of a customer, and how many there were this week and this month. */
export interface CustomerFollowSummary {
  total: number
  w: number
  m: number
  datas?: (Pick<CustomerFollow, 'followDate' | 'followContent' | 'imgList'> & {
    id: string
    followTypeName: string
    customerFollowPeople: string
  })[]
}
export interface CustomerOperateEntry {
  typeName: string
  operationTime: string
  operator: string
  content: string
}

/** Entries of the merchant's customer dictionaries; status 1 is enabled, 2 stopped. */
export interface CustomerTag {
  id: string
  customerTagName: string
  customerTagStatus: number
}
export interface CustomerSource {
  id: string
  customerSourceName: string
  customerSourceStatus: number
}
export interface CustomerFollowType {
  id: string
  followTypeName: string
  followStatus: number
}
