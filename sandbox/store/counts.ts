import { type NewPlan, isQuantity } from '@/models/count'
import { GoodBusinessRecordType } from '@/models/good/record'
import { isInTransit, isOffShelf } from '@/models/good/states'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, noteOperation, goodsOf, noteHistory, inStock, unlinkHistory } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { addRecord, inLog } from './records.ts'
import { check, may, need, seesGood, seesMove, seesWarehouse } from './rights.ts'
import { isHere } from './whereabouts.ts'

/**
 * An item in a stock count: `quantity` is the expected number of pieces, `found` the counted one. `outside`: the item
 * was found, but isn't in the warehouses of the plan.
 */
export interface CountLine {
  good: Good
  quantity: number
  outside?: boolean
  found?: number
  /** Nobody had counted it when the count ended. */
  missed?: boolean
  remark: string
  operatorId?: string
  time?: string
  /** The warehouse where it was counted. */
  place?: string
}
export interface CountPlan {
  id: string
  warehouseIds: string[]
  locks: boolean
  lines: CountLine[]
  creatorId: string
  time: string
  done: boolean
}

export const isThere = (good: Good) => !isOffShelf(good) && !isInTransit(good)
/** The warehouse of a line: what was counted there may have been moved since. */
export const placeOf = ({ place, good }: CountLine) => place ?? good.wareHouseId
export const isFound = ({ found }: CountLine) => found !== undefined
/** Whether somebody has counted the item. */
export const isCounted = (line: CountLine) => isFound(line) && !line.missed
/** The pieces of an item that lie in its warehouse: those that a peer has don't. */
export const piecesThere = (good: Good) => (isThere(good) && isHere(good) ? good.productCount : 0)
/** The pieces of an item that should lie in the plan's warehouses. */
const expectedPieces = ({ warehouseIds }: CountPlan, good: Good) =>
  !good.deleteTime && warehouseIds.includes(good.wareHouseId) ? piecesThere(good) : 0
export const lineByGood = (lines: CountLine[]) => new Map(lines.map((line) => [line.good, line]))
/** A line with the pieces that are expected now: they may have been sold, moved or lent since the count began. */
export const lineNow = (plan: CountPlan, line: CountLine): CountLine =>
  isFound(line) ? line : { ...line, quantity: expectedPieces(plan, line.good) }
/** The plan's lines now. Items that were sold, moved or lent before anybody has counted them are left out. */
export const linesOf = (plan: CountPlan) =>
  plan.lines.map((line) => lineNow(plan, line)).filter((line) => isFound(line) || line.quantity)

const openPlans = ({ countPlans }: Merchant) => countPlans.filter(({ done }) => !done)
const lookedFor = (merchant: Merchant) =>
  openPlans(merchant)
    .flatMap(linesOf)
    .filter(({ outside }) => !outside)
    .map(({ good }) => good)
/** The warehouses that are being counted. */
export const underCount = (merchant: Merchant) =>
  new Set(openPlans(merchant).flatMap(({ warehouseIds }) => warehouseIds))
/** The warehouses of a plan that the user doesn't see. */
const unseenPlaces = (asker: Asker, { warehouseIds }: CountPlan) =>
  asker.merchant.warehouses.filter((one) => warehouseIds.includes(one.warehouseId) && !seesWarehouse(asker)(one))
/** Whether the user takes part in a count: he has the right for it and sees one of its warehouses. */
const counts = (asker: Asker) => (plan: CountPlan) =>
  may(asker, 'products_stockcheck') && unseenPlaces(asker, plan).length < plan.warehouseIds.length
/**
 * The lines of a plan that the user sees: those of the goods and warehouses that he sees, and what he has found himself.
 */
export function visibleLines(asker: Asker, plan: CountPlan) {
  const places = new Set(asker.merchant.warehouses.filter(seesWarehouse(asker)).map(({ warehouseId }) => warehouseId))
  const sees = seesGood(asker)
  return linesOf(plan).filter(
    (line) => places.has(placeOf(line)) || sees(line.good) || line.operatorId === asker.user.userId,
  )
}
export const visiblePlans = (asker: Asker) => asker.merchant.countPlans.filter(counts(asker))
/** Others may read the counts that contain goods that they see. */
export function findPlan(asker: Asker, id: string) {
  const plan = asker.merchant.countPlans.find((one) => one.id === id) ?? refuse('该盘点已删除')
  check(counts(asker)(plan) || seesMove(asker)(plan))
  return plan
}
const openPlan = (context: Asker, id: string) => {
  const plan = findPlan(context, id)
  check(counts(context)(plan))
  return plan.done ? refuse('该盘点已结束') : plan
}
/** Only who sees all warehouses of a count may end or delete it, because that concerns the goods in all of them. */
function checkPlaces(asker: Asker, plan: CountPlan) {
  const [unseen] = unseenPlaces(asker, plan)
  if (unseen) refuse(`「${unseen.name}」不在您可查看的范围内，请联系管理员`)
}

/** Begins to count the goods of some warehouses. */
export function beginCount(context: Context, { warehouseId: ids, lockStatus }: NewPlan, time = stamp()): CountPlan {
  const { world, merchant, user } = context
  need(context, 'products_stockcheck')
  const warehouses = [...new Set(ids)].map(
    (id) => merchant.warehouses.find(({ warehouseId }) => warehouseId === id) ?? refuse('仓库不存在', 0),
  )
  if (!warehouses.length) refuse('请选择盘点仓库', 0)
  check(warehouses.every(seesWarehouse(context)))
  const busy = warehouses.find(({ warehouseId }) => underCount(merchant).has(warehouseId))
  if (busy) refuse(`「${busy.name}」正在盘点中`, 0)
  const goods = goodsOf(merchant).filter((good) => ids.includes(good.wareHouseId) && isThere(good))
  const stocked = new Set(goods.filter((good) => piecesThere(good)).map(({ wareHouseId }) => wareHouseId))
  const empty = warehouses.find(({ warehouseId }) => !stocked.has(warehouseId))
  if (empty) refuse(`「${empty.name}」没有库存商品`, 0)

  const plan: CountPlan = {
    id: world.newId('count'),
    warehouseIds: warehouses.map(({ warehouseId }) => warehouseId),
    locks: lockStatus === 1,
    creatorId: user.userId,
    time,
    done: false,
    lines: goods.map((good) => ({ good, quantity: piecesThere(good), remark: '' })),
  }
  merchant.countPlans.push(plan)
  for (const good of goods) good.documents.count = plan
  addRecord(
    merchant,
    'addCount',
    user,
    { 仓库: warehouses.map(({ name }) => name).join('、'), 商品数: String(goods.length) },
    time,
  )
  return plan
}
/** Ends the marks of the goods. What has gone to another warehouse since may be counted there. */
function setFree(plan: CountPlan) {
  for (const { good } of plan.lines) if (good.documents.count === plan) good.documents.count = undefined
}

interface GivenCount {
  productId: string
  quantity: string | number
  remark?: string
}
/** Saves the counted pieces of some items: all of them, or none if one is refused. */
export function saveCounts(context: Asker, planId: string, given: GivenCount[], time = stamp()) {
  const { merchant, user } = context
  const plan = openPlan(context, planId)
  // A reader finds thousands of goods at once.
  const goods = new Map(goodsOf(merchant).map((good) => [good.id, good]))
  const lines = lineByGood(plan.lines)
  const counts = given.map(({ productId, quantity, remark = '' }) => {
    const good = goods.get(productId) ?? refuse('该商品已被删除')
    if (!isQuantity(String(quantity))) refuse(`${called(good)}盘点数量有误`)
    return { good, found: Number(quantity), remark }
  })
  for (const { good, ...values } of counts) {
    const line: CountLine = lines.get(good) ?? { good, quantity: 0, outside: true, remark: '' }
    if (!lines.has(good)) plan.lines.push(line)
    lines.set(good, line)
    // Who adds a remark to a right result later hasn't found the pieces too many that were sold or moved since.
    const stays = values.found === line.found && !surplusOf(line)
    // It has gone to another warehouse since the count began, and is found here all the same.
    if (!stays && !plan.warehouseIds.includes(good.wareHouseId)) line.outside = true
    // What isn't found of an item that should lie elsewhere isn't missing here.
    const expected = line.outside ? Math.min(inStock(good), values.found) : expectedPieces(plan, good)
    Object.assign(line, values, {
      quantity: stays ? line.quantity : expected,
      operatorId: user.userId,
      time,
      place: stays ? line.place : good.wareHouseId,
    })
    note(context, plan, line, '库存盘点', time)
  }
  addRecord(merchant, 'count', user, inLog(counts.map(({ good }) => good)), time)
}
function note(
  context: Asker,
  { id }: CountPlan,
  { good, quantity, found, remark }: CountLine,
  name: string,
  time: string,
) {
  const contents = [
    { label: '应盘数量', content: String(quantity) },
    { label: '实盘数量', content: String(found) },
    ...(remark ? [{ label: '盘点备注', content: remark }] : []),
  ]
  noteHistory(good, context, { businessType: name, type: GoodBusinessRecordType.COUNT, businessId: id, contents }, time)
  noteOperation(good, context, name, `实盘数量 ${found}`, time)
}

/** Ends a count. Items that nobody has counted are noted as missing, but the stock isn't changed. */
export function endCount(context: Asker, id: string, time = stamp()) {
  const plan = openPlan(context, id)
  checkPlaces(context, plan)
  setFree(plan)
  plan.lines = linesOf(plan)
  for (const line of plan.lines.filter((one) => !isFound(one))) {
    Object.assign(line, { found: 0, missed: true, operatorId: context.user.userId, time, place: line.good.wareHouseId })
    note(context, plan, line, '结束盘点', time)
  }
  plan.done = true
  addRecord(context.merchant, 'endCount', context.user, { 商品数: String(plan.lines.length) }, time)
}
export function removeCount(context: Asker, id: string) {
  need(context, 'products_stockcheck')
  const plan = findPlan(context, id)
  checkPlaces(context, plan)
  if (!plan.done) setFree(plan)
  context.merchant.countPlans.splice(context.merchant.countPlans.indexOf(plan), 1)
  unlinkHistory(context.merchant, plan.id)
  addRecord(context.merchant, 'deleteCount', context.user, { 商品数: String(plan.lines.length) })
}

/**
 * The tags that a stand-in for an RFID reader finds: those of most goods that are being counted, without the last two,
 * and one of another item.
 */
export function tagsAround(merchant: Merchant) {
  const counting = lookedFor(merchant)
  const elsewhere = goodsOf(merchant).find((good) => isThere(good) && !counting.includes(good))
  return [...counting.slice(0, -2), ...(elsewhere ? [elsewhere] : [])].map(({ id }) => `E280116060000207${id}`)
}

const sum = (lines: CountLine[], of: (line: CountLine) => number) => lines.reduce((total, line) => total + of(line), 0)
export const surplusOf = ({ found, quantity }: CountLine) => (found === undefined ? 0 : found - quantity)
export const figuresOf = (lines: CountLine[]) => ({
  quantity: sum(lines, ({ quantity }) => quantity),
  actualQuantity: sum(lines, ({ found = 0 }) => found),
  remainingQuantity: sum(
    lines.filter((line) => !isCounted(line)),
    ({ quantity }) => quantity,
  ),
  extraQuantity: sum(lines, (line) => Math.max(surplusOf(line), 0)),
  missingQuantity: sum(lines, (line) => Math.max(-surplusOf(line), 0)),
})
