import type { SourceItem } from './source-item'
import type { Named } from './named'

// Whether the goods are really there: a plan covers warehouses, and has a line for each item in them.

/** Pieces by the records, pieces found, and how far both are apart on the lines that are counted. */
export interface CountFigures {
  quantity: number
  actualQuantity: number
  extraQuantity: number
  missingQuantity: number
}
export interface CheckPlan extends CountFigures {
  id: string
  /** None: they have been deleted since. */
  warehouse?: Named[]
  /** 1 in progress, 2 finished. */
  status: number
  /** 1: its goods can't be sold or moved until it ends. */
  lockStatus: number
  createUser: string
  createTime: string
}
export const PlanStatus: SourceItem<number>[] = [
  { id: 1, name: '进行中' },
  { id: 2, name: '已完成' },
]
export const isInProgress = ({ status }: { status?: number }) => status === 1
/** No line is left uncounted. */
export const isAllCounted = ({ quantity, actualQuantity, extraQuantity, missingQuantity }: CountFigures) =>
  quantity === actualQuantity + missingQuantity - extraQuantity

/** What plans are looked for by: their state, and words. */
export interface PlanQuery {
  status?: number
  keyWords?: string
}
/** How many plans there are of each state. */
export interface PlanCounts {
  allCount: number
  underway: number
  finished: number
}
/** Warehouses that a new plan can cover, and those that are empty or being counted. */
export interface CountableWarehouse extends Named {
  /** Its pieces. */ number: number
}
export interface WarehousesToCount {
  usable?: CountableWarehouse[]
  disabled?: CountableWarehouse[]
}
export interface NewPlan {
  lockStatus: 1 | 2
  warehouseId: string[]
}

/** An item in a count. */
interface CountedGood {
  id: string
  imageUrl?: string
  name: string
  showCode: string
  source?: Partial<Named>
  provider?: Partial<Named>
  shop?: Partial<Named>
  warehouse?: Partial<Named>
  /** Pieces by the records. */
  quantity: number
  /** Pieces found. Without a number, what a reader has seen is there as expected. */
  actualQuantity?: number
  /** Who has counted it, if anybody has. */
  operator?: string
  remark?: string
  /** 2: it isn't where the plan looks for goods. */
  planStatus: number
  /** Names of its accessories. */
  annexNames?: string[]
}
export interface CheckItem {
  id: string
  productInfo: CountedGood
}
/** The same as a scan finds it, with the last count of this plan. */
export interface ScannedItem extends CheckItem, Pick<CountedGood, 'quantity' | 'actualQuantity' | 'remark'> {
  operator?: Named
  isStockChecked: boolean
  stockCheckedTime?: string
}
export const isCounted = ({ operator }: Pick<CountedGood, 'operator'>) => !!operator
export const isOutside = ({ planStatus }: Pick<CountedGood, 'planStatus'>) => planStatus === 2
type Found = Pick<CountedGood, 'quantity' | 'actualQuantity'>
export const foundOf = ({ quantity, actualQuantity = quantity }: Found) => actualQuantity
/** Above 0 there are more than expected, below 0 fewer. */
export const differenceOf = (good: Found) => foundOf(good) - good.quantity
/** What all differences come to. */
export function differencesOf(lines: readonly CheckItem[]) {
  const differences = lines.map(({ productInfo }) => differenceOf(productInfo))
  const sum = (own: number[]) => own.reduce((total, one) => total + Math.abs(one), 0)
  return { extra: sum(differences.filter((one) => one > 0)), missing: sum(differences.filter((one) => one < 0)) }
}

/** The lines of a plan come with its state and its figures. */
export interface CheckList extends CountFigures {
  list: CheckItem[]
  total: number
  status: number
  warehouse?: Named[]
  /** Pieces on the lines that are not counted yet. */ remainingQuantity: number
}
/** Which lines are wanted: 1 counted, 2 not yet; 1 too many, 2 too few. */
export interface LineFilter {
  status?: 1 | 2
  checkItemsStatus?: 1 | 2
}
export type CheckListQuery = LineFilter & { id: string; warehouseId?: string[] }
/** Goods that are looked for by words, to be counted. */
export interface CheckSearch {
  id: string
  /** 1 in the whole stock, 2 in the plan. */
  selectAll: number
  keyWords: string
}

/** What a user enters for a line. */
export interface Count {
  quantity: string
  remark: string
}
/** Pieces are whole; an empty field is no number. */
export const isQuantity = (text: string) => /^\d{1,3}$/.test(text)

/** What a line says of its count, as the forms hold it. */
export const countShown = ({ productInfo }: CheckItem): Count => ({
  quantity: String(foundOf(productInfo)),
  remark: productInfo.remark ?? '',
})
/** A count as it is saved for an item, whichever line that has. Without a warehouse the key is left out. */
export const countOf = (
  { id: productId, warehouse }: Pick<CountedGood, 'id' | 'warehouse'>,
  { quantity, remark }: Count,
) => ({ productId, ...(warehouse?.id && { wareHousesId: warehouse.id }), quantity, remark })
export type ItemCount = ReturnType<typeof countOf> & { /** The plan. */ id: string }

/** Tags hold the id of an item behind 16 characters of their maker; others hold none. */
export const goodOfTag = (tag: string) => tag.slice(16)
/** The same as a reader's result has it, which is saved at once. */
export const readCount = ({ line: { productInfo }, count }: { line: CheckItem; count: Count }) => ({
  productId: productInfo.id,
  ...(productInfo.warehouse?.id && { WareHousesId: productInfo.warehouse.id }),
  quantity: Number(count.quantity),
  remark: count.remark,
})
export interface ReaderCounts {
  id: string
  checkProducts: ReturnType<typeof readCount>[]
}

/** What a line shows once it is counted. */
export const counted = ({ quantity, remark }: Count, operator: string) => ({
  actualQuantity: Number(quantity),
  remark,
  operator,
})
