import type { SourceItem } from './source-item'
import type { Named } from './named'

// Stock counts compare the records with the goods in the warehouses. A plan covers warehouses and has a line for each
// item in them.

/** The recorded and the counted pieces, and the differences on counted lines. */
export interface CountFigures {
  quantity: number
  actualQuantity: number
  extraQuantity: number
  missingQuantity: number
}
export interface CheckPlan extends CountFigures {
  id: string
  /** Undefined if the warehouses were deleted. */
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
/** Whether all lines are counted. */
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
/** A warehouse for a new plan; empty ones and those that are being counted can't be chosen. */
export interface CountableWarehouse extends Named {
  /** The number of pieces in the warehouse. */ number: number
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
  /** The recorded number of pieces. */
  quantity: number
  /** The counted number of pieces, or those that a reader has found; 0 as long as nobody has. */
  actualQuantity?: number
  /** The person who has counted the item, if it is counted. */
  operator?: string
  remark?: string
  /** 2: the item isn't in the warehouses of the plan. */
  planStatus: number
  /** Names of its accessories. */
  annexNames?: string[]
}
export interface CheckItem {
  id: string
  productInfo: CountedGood
}
/** A scanned item, with its last result in this count. */
export interface ScannedItem extends CheckItem, Pick<CountedGood, 'quantity' | 'actualQuantity' | 'remark'> {
  operator?: Named
  isStockChecked: boolean
  stockCheckedTime?: string
}
export const isCounted = ({ operator }: Pick<CountedGood, 'operator'>) => !!operator
export const isOutside = ({ planStatus }: Pick<CountedGood, 'planStatus'>) => planStatus === 2
type Found = Pick<CountedGood, 'quantity' | 'actualQuantity' | 'operator'>
/**
 * The pieces that are there, as the server reports them. Without a report goods that were found, but not counted, are there
 * as recorded; if they should lie elsewhere, one of them is.
 */
export const foundOf = ({ quantity, actualQuantity, operator }: Found) =>
  isCounted({ operator }) ? (actualQuantity ?? quantity) : actualQuantity || quantity || 1
/** Above 0: more pieces than recorded, below 0: fewer. */
export const differenceOf = (good: Found) => foundOf(good) - good.quantity
/** The sums of missing and of surplus pieces. */
export function differencesOf(lines: readonly CheckItem[]) {
  const differences = lines.map(({ productInfo }) => differenceOf(productInfo))
  const sum = (values: number[]) => values.reduce((total, value) => total + Math.abs(value), 0)
  return {
    extra: sum(differences.filter((value) => value > 0)),
    missing: sum(differences.filter((value) => value < 0)),
  }
}

/** The lines of a plan, with its status and its figures. */
export interface CheckList extends CountFigures {
  list: CheckItem[]
  total: number
  status: number
  warehouse?: Named[]
  /** Pieces on the lines that are not counted yet. */ remainingQuantity: number
}
/** Which lines to load: 1 counted, 2 not counted; 1 surplus, 2 missing. */
export interface LineFilter {
  status?: 1 | 2
  checkItemsStatus?: 1 | 2
}
export type CheckListQuery = LineFilter & { id: string; warehouseId?: string[] }
/** The query for goods to count. */
export interface CheckSearch {
  id: string
  /** 1 in the whole stock, 2 in the plan. */
  selectAll: number
  keyWords: string
}

/** The result that a user enters for a line. */
export interface Count {
  quantity: string
  remark: string
}
/** Pieces are whole; an empty field is no number. */
export const isQuantity = (text: string) => /^\d{1,3}$/.test(text)

/** The result of a line, for the form. */
export const countShown = ({ productInfo }: CheckItem): Count => ({
  quantity: String(foundOf(productInfo)),
  remark: productInfo.remark ?? '',
})
/**
 * The result of an item as it is saved, whichever kind of line it comes from. Without a warehouse the key is left out.
 */
export const countOf = (
  { id: productId, warehouse }: Pick<CountedGood, 'id' | 'warehouse'>,
  { quantity, remark }: Count,
) => ({ productId, ...(warehouse?.id && { wareHousesId: warehouse.id }), quantity, remark })
export type ItemCount = ReturnType<typeof countOf> & { /** The plan. */ id: string }

/** A line that the RFID reader has found. Whoever has counted none of it hadn't found it yet, so it counts as new. */
export function lineRead(line: CheckItem): CheckItem {
  const { operator, actualQuantity } = line.productInfo
  const isMissing = isCounted({ operator }) && !actualQuantity
  return isMissing
    ? { ...line, productInfo: { ...line.productInfo, operator: undefined, actualQuantity: undefined, remark: '' } }
    : line
}
/** The item's id in an RFID tag, behind 16 characters of the maker. Other tags have none. */
export const goodOfTag = (tag: string) => tag.slice(16)
/** The result of a line that the RFID reader has found. */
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

/** The values that a line shows once it is counted. */
export const countedValues = ({ quantity, remark }: Count, operator: string) => ({
  actualQuantity: Number(quantity),
  remark,
  operator,
})
