import type { SourceItem } from '../source-item'

export const InstoreType: SourceItem<number>[] = [
  { id: 1, name: '到货入库' },
  { id: 2, name: '在途入库' },
]
export const GoodType: SourceItem<number>[] = [
  { id: 1, name: '现代' },
  { id: 2, name: '中古' },
]

/** The options differ from those of the marketplace: see `B2BTargetType`. */
export const GoodTargetType: SourceItem<number>[] = [
  { id: 1, name: '通用' },
  { id: 2, name: '女' },
  { id: 3, name: '男' },
]

export const GoodStatus: SourceItem<number>[] = [
  { id: 2, name: '在途' },
  { id: 1, name: '待上架' },
  { id: 3, name: '已上架' },
  { id: 4, name: '已下架' },
]

export const GoodLockStatus: SourceItem<number>[] = [
  { id: 1, name: '已锁定' },
  { id: 2, name: '未锁定' },
]
export const GoodMaintainStatus: SourceItem<number>[] = [
  { id: 2, name: '未养护' },
  { id: 3, name: '养护中' },
  { id: 1, name: '已养护' },
]
export const GoodAuthStatus: SourceItem<number>[] = [
  { id: 2, name: '未鉴定' },
  { id: 3, name: '鉴定中' },
  { id: 1, name: '已鉴定' },
]
export const GoodPaymentType: SourceItem<number>[] = [
  { id: 2, name: '成本已付' },
  { id: 1, name: '成本未付' },
]
export const OverdueStatus: SourceItem<number>[] = [
  { id: 1, name: '已超期' },
  { id: 2, name: '未超期' },
]

export const BusinessStatus: SourceItem<number>[] = [
  { id: 1, name: '有销售' },
  { id: 2, name: '有退货' },
  { id: 3, name: '有退还' },
  { id: 4, name: '有预订' },
  { id: 5, name: '找货锁定' },
  { id: 6, name: '抖店锁定' },
  { id: 7, name: '95分锁定' },
]

/** The codes of `GoodStatus`. The server also sends 5 for goods in transit. */
export const GoodStatusCode = { WAITING: 1, IN_TRANSIT: 2, ON_SHELF: 3, OFF_SHELF: 4 } as const

/** The states of an item as all answers of the server have them. Use the functions below instead of the codes. */
export interface GoodMarks {
  status: number
  lockStatus: number
  /** 1: locked by a stock count, 2: in a stock count. */
  checkStatus: number
  costPaymentStatus: number
  /** 1 passed, 2 failed, 3 disputed, 4 at appraisal, 5 not appraised. */
  identifyStatus: number
  /** `GoodMaintainStatus` */
  maintainStatus: number
  /** 1: yes. */
  isBooked: number
  isMatched: number
  is_dd: number
  is_fen: number
  is_xy: number
}
type Mark<Key extends keyof GoodMarks> = Partial<Pick<GoodMarks, Key>>

export const isOnShelf = ({ status }: Mark<'status'>) => status === GoodStatusCode.ON_SHELF
/** The item was sold or returned, and is no longer in stock. */
export const isOffShelf = ({ status }: Mark<'status'>) => status === GoodStatusCode.OFF_SHELF
export const isInTransit = ({ status }: Mark<'status'>) => status === GoodStatusCode.IN_TRANSIT || status === 5

/** Locked by hand: source and cost can't be changed, but the item can be sold. */
export const isLocked = ({ lockStatus }: Mark<'lockStatus'>) => lockStatus === 1
/** The provider of the item has been paid. */
export const isCostPaid = ({ costPaymentStatus }: Mark<'costPaymentStatus'>) => costPaymentStatus === 2
interface SettledMark {
  settlemenStauts?: number
}
/** The item is in a settlement with its consignor. */
export const isSettled = ({ settlemenStauts }: SettledMark) => settlemenStauts === 1
export const isCostFixed = (good: Mark<'lockStatus' | 'costPaymentStatus'> & SettledMark) =>
  isLocked(good) || isSettled(good) || isCostPaid(good)

export const isBeingCounted = ({ checkStatus = 3 }: Mark<'checkStatus'>) => checkStatus < 3
/** Locked by a stock count: the item can be neither sold nor moved. */
export const isLockedByCount = ({ checkStatus }: Mark<'checkStatus'>) => checkStatus === 1

export const isReserved = ({ isBooked }: Mark<'isBooked'>) => isBooked === 1
/** Kept for a customer who has paid a deposit for finding it. */
export const isSourced = ({ isMatched }: Mark<'isMatched'>) => isMatched === 1

export const isAtAppraisal = ({ identifyStatus }: Mark<'identifyStatus'>) => identifyStatus === 4
export const isAtMaintenance = ({ maintainStatus }: Mark<'maintainStatus'>) => maintainStatus === 3
/** The names for the states of appraisal and maintenance; undefined if nothing was done. */
export const appraisalNames: Partial<Record<number, string>> = {
  1: '鉴定通过',
  2: '鉴定未过',
  3: '鉴定争议',
  4: '鉴定中',
}
export const maintenanceNames: Partial<Record<number, string>> = { 1: '已养护', 3: '养护中' }

/** A deleted item in the recycle bin. */
export interface RecycledGood {
  productCode: string
  mainMap?: string
  productName: string
  productShowCode: string
  productSource: string
  deleteTime: string
}
