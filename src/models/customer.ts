import type { SourceItem } from './source-item'

export const Sex: SourceItem<number>[] = [{ id: 2, name: '女' }, { id: 1, name: '男' }]
export const CustomerType: SourceItem<number>[] = [{ id: 1, name: '直客' }, { id: 2, name: '同行' }]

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
  logo: string
  shopName: string
  customerGrade?: string
  points?: number
}

export interface CustomerPickItem {
  id: string
  /** The name with the customer's code: 张三(0001). */
  name: string
  customerGrade?: string
  points?: number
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
