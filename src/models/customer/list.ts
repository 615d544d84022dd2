/** The query for customers. An empty list is no filter; a single choice is a list with one value. */
export interface CustomerSelect {
  createMinTime?: string
  createMaxTime?: string
  /** The days of the last business. */
  businessMinTime?: string
  businessMaxTime?: string
  /** The customers with the most purchases or sales: 1 the first 10, 2 50, 3 100, 4 all. */
  consumeRanking?: number[]
  recycleRanking?: number[]
  customerSource?: string[]
  /** Member levels by their ids. */
  customerGrade?: string[]
  customerTag?: string[]
  /** The number of purchases: 0 none, 1 one, 2 two, 3 more. */
  buyActivation?: number[]
  sellActivation?: number[]
  /** 1 as a buyer, 2 as a supplier. */
  followWarning?: number[]
  lossType?: number[]
  activeType?: number[]
  shopId?: string[]
  maintainer?: string[]
  assist?: string[]
  /** 1 enabled, 2 frozen */
  customerStatus?: number[]
  sex?: number[]
}
/** The chips over the list. */
export interface CustomerShortcut {
  /** False is no filter. */
  lumeaBindStatus?: boolean
  /** 1: has done no business yet. */
  customerAttribute?: number
  customerType?: number
  /** 1: a reminder is set. */
  clock?: number
}
export interface CustomerListQuery {
  select?: CustomerSelect
  shortcut?: CustomerShortcut
  keyWords?: string
  type?: number
}
type Picked = 'customerSource' | 'customerTag' | 'maintainer' | 'assist'
/** The query of the list: as another page opens it, or with all filters once one has been used. */
export type CustomerQuestion =
  | (Omit<CustomerListQuery, 'select' | 'shortcut'> & { select?: Pick<CustomerSelect, 'customerGrade'> })
  | (Required<Omit<CustomerListQuery, 'shortcut'>> & {
      select: Required<Pick<CustomerSelect, Picked>>
      shortcut?: CustomerShortcut
    })
