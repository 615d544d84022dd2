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

/** What a customer wants of the shop. */
export const IntentionType: SourceItem<number>[] = [
  { id: 1, name: '消费' },
  { id: 2, name: '回收' },
  { id: 3, name: '寄卖' },
]

export const isFrozen = ({ userStatus }: { userStatus: number }) => userStatus === 2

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

/** What is wrong with the days of all kinds, in the order of their keys: nobody is lost before he stops being active. */
export function analysisError(days: number[]): string | undefined {
  if (!days.every((count) => count > 0)) return '时间不可为空'
  const [consumerLoss, consumerActive, sellLoss, sellActive] = days as [number, number, number, number]
  if (consumerLoss < consumerActive) return '消费流失间隔不可小于活跃间隔'
  if (sellLoss < sellActive) return '寄卖流失间隔不可小于活跃间隔'
}

/** The same names as the overdue rules of goods number them: as text, from "0". */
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
/** The same for who sells to him. */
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

/** How lists and cards name what a customer has become: by the level, where there is one. */
export const levelName = ({
  customerAttribute,
  customerGrade,
}: {
  customerAttribute: number
  customerGrade?: string
}) => (customerAttribute === 1 ? '潜在客户' : customerGrade || '正式客户')

/** Marks in the server's words: what a customer buys and brings, and whether it is time to call. */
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
/** What the card tells of the customer's row in the list. A level that he has lost goes, too. */
export const listRowOf = ({
  integral: usePoints,
  customerGrade,
  ...customer
}: CustomerCard): Partial<CustomerListRow> => ({
  ...customer,
  usePoints,
  customerGrade,
})
export interface CustomerBaseInfo {
  createTime: string
  shopName?: string
  /** The number that no other customer has. */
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
/** What a customer likes to buy, or to bring. */
export interface CustomerPreference {
  category?: { children?: { name: string } }
  brand?: { name: string }
  priceRange?: { low: number; high: number }
  consumerPeriod?: number
}

/** What the server keeps of a customer. */
interface CustomerRecord {
  /** None: a new customer. */
  id?: string
  name: string
  codeName: string
  mobile?: string
  wechat?: string
  /** Where money for the customer goes. */
  account?: string
  /** `CustomerType`, `Sex` */
  customerType: number
  sex: number
  /** Employee, shop, source and labels by their ids. */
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
/** A customer as the form sends it. Keys left out stay as they are; what `choosable` holds stands here, too. */
export interface SentCustomer extends Customers {
  [configCode: string]: unknown
}
/** What a form holds of a customer exactly as the server does; other records that it names are picked. */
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
/** These fields of a saved customer. The server may leave out those that are empty. */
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
/** After so many days a customer counts as lost, active or due. `analyseType` is a `CustomerAnalysisType`. */
export interface CustomerAnalysisSetting {
  id: string
  analyseType: number
  analyseDay: number
}

/** A call, a message or a visit. */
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
/** All follow-ups, and how many of them are of this week and this month. */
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
