import Big from 'big.js'
import {
  type AllocationSetting,
  type AllocationSide,
  type NewAllocation,
  type StorageSetting,
  AllocationPriceType,
  AllocationType,
  ExtractState,
} from '@/models/allocation'
import type { PriceKey } from '@/models/good/price'
import { GoodBusinessRecordType, picturesOf } from '@/models/good/record'
import { isOffShelf } from '@/models/good/states'
import { HIDDEN } from '@/models/hidden'
import { isInUse } from '@/models/in-use'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, countInStock, holdsOf, inStock, noteHistory, noteOperation, stockIn, take } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { addRecord, inLog } from './records.ts'
import { check, chosenGood, need, seesPrice } from './rights.ts'
import { checkLendable, checkNotOwn, isExpired } from './whereabouts.ts'
import type { World } from './world.ts'

/**
 * An item of a batch. `received` is the same item in the receiver's stock, `returned` the number of pieces that he has
 * sent back.
 */
export interface AllocationLine {
  good: Good
  count: number
  price: string
  received?: Good
  returned: number
}
export interface Allocation {
  id: string
  sender: Merchant
  creatorId: string
  setting: AllocationSetting
  lines: AllocationLine[]
  code: string
  /** The time from which the code is valid for a day. */
  codeTime: string
  receiver?: Merchant
  extractorId?: string
  extractTime?: string
  stored?: StorageSetting & { userId: string }
  history: { side: AllocationSide; status: string; user: string; dateTime: string }[]
}

const DAY = 86_400_000
const WRONG_TRIES = 5
const hasReturns = ({ lines }: Allocation) => lines.some(({ returned }) => returned > 0)
/**
 * Whether a peer has a batch. Until he takes it in, he has it for a day, like a code that nobody uses: then the sender can
 * get his goods back.
 */
const isTaken = (batch: Allocation) => !!batch.stored || (!!batch.receiver && !isExpired(batch))
/** The state of a batch for its sender, an `AllocationType`. For its receiver it is an `ExtractState`. */
export const sendState = (batch: Allocation) =>
  !isTaken(batch)
    ? isExpired(batch)
      ? AllocationType.overtime
      : AllocationType.allocating
    : hasReturns(batch)
      ? AllocationType.hasBack
      : AllocationType.allocated
export const extractState = (batch: Allocation) =>
  !batch.stored ? ExtractState.waiting : hasReturns(batch) ? ExtractState.hasBack : ExtractState.stocked
/** The number of pieces that the receiver has sold. The others may lie in several of his warehouses. */
export const soldOf = ({ receiver }: Allocation, { count, returned, received }: AllocationLine) =>
  received
    ? count - returned - countInStock(receiver!.goods.filter(({ showCode }) => showCode === received.showCode))
    : 0
const isLeft = (good: Good) =>
  !isOffShelf(good) && !good.deleteTime && holdsOf(good).every((reason) => reason === 'counting')
/** The pieces of a line that the receiver can take in: the sender may have sold, reserved or deleted them since. */
export const piecesLeft = (batch: Allocation, { good }: AllocationLine) =>
  good.documents.loan === batch && isLeft(good) ? good.productCount : 0
/** The goods of a batch that a merchant has to do with: its receiver may have left some out. */
export const linesFor = (merchant: Merchant, { receiver, stored, lines }: Allocation) =>
  stored && merchant === receiver ? lines.filter(({ received }) => received) : lines
/** The pieces of each item that a merchant sees in a batch: until he takes it in, its receiver sees those that are left. */
export const countsFor =
  (merchant: Merchant, batch: Allocation) =>
  (line: AllocationLine): number =>
    batch.stored || merchant === batch.sender ? line.count : piecesLeft(batch, line) || line.count

/** A new code of eight digits. */
const newCode = (world: World) => String(10_000_000 + ((Number(world.newId('fetchCode')) * 7_368_787) % 90_000_000))
const note = (batch: Allocation, side: AllocationSide, status: string, user: string, dateTime = stamp()) =>
  void batch.history.unshift({ side, status, user, dateTime })

/** Tells on an item's page which merchant has it, or has returned it; not which of his employees. */
function noteByPeer({ merchant, user }: Asker, good: Good, businessType: string, content: string, time: string) {
  const peer = { merchant, user: { ...user, userName: merchant.name } }
  noteOperation(good, peer, businessType, content, time)
  noteHistory(
    good,
    peer,
    { businessType, type: GoodBusinessRecordType.OTHER, contents: [{ label: '具体内容', content }] },
    time,
  )
}

export function findBatch(context: Pick<Context, 'world' | 'merchant' | 'user'>, id: string, side?: AllocationSide) {
  need(context, 'products_allocate')
  const { world, merchant } = context
  return (
    world.allocations.find(
      (batch) =>
        batch.id === id && ((side !== 2 && batch.sender === merchant) || (side !== 1 && batch.receiver === merchant)),
    ) ?? refuse('调拨单不存在或已删除')
  )
}

/** The key for a kind of price; the merchant's own kinds share one. */
function priceKeyOf(priceType: number): PriceKey | 'otherPrice' {
  const { key } = AllocationPriceType.find(({ id }) => id === priceType) ?? refuse('请选择调拨价使用')
  return priceType > 4 ? 'otherPrice' : (key as PriceKey)
}
/** The price that the receiver will see. The sender needs the right to see it himself. */
function priceOf(context: Context, good: Good, priceType: number) {
  const key = priceKeyOf(priceType)
  check(seesPrice(context)(good, key))
  return (
    (key === 'otherPrice'
      ? good.priceList.find(({ key }) => key === context.merchant.goodForm.prices[priceType - 5]?.id)?.value
      : good[key]) ?? '0'
  )
}
/** The prices of a batch, as far as the user may see them. */
export function pricesIn(asker: Asker, batch: Allocation) {
  const { sender, setting, stored } = batch
  const [lines, countOf] = [linesFor(asker.merchant, batch), countsFor(asker.merchant, batch)]
  const isOwn = sender === asker.merchant
  const [sees, key] = [seesPrice(asker), priceKeyOf(isOwn ? setting.priceType : (stored?.priceType ?? 1))]
  const isSeen = ({ good, received = good }: AllocationLine) => sees(isOwn ? good : received, key)
  return {
    of: (line: AllocationLine) => (isSeen(line) ? line.price : HIDDEN),
    sum: lines.every(isSeen)
      ? lines.reduce((sum, line) => sum.plus(Big(Number(line.price) || 0).times(countOf(line))), Big(0)).toFixed()
      : HIDDEN,
  }
}
export function sendBatch(context: Context, { products, ...setting }: NewAllocation, time = stamp()) {
  const { world, merchant, user } = context
  if (!products.length) refuse('请选择商品')
  const lines = [...new Set(products)].map((id): AllocationLine => {
    const good = chosenGood(context, id)
    checkLendable(good)
    return { good, count: good.productCount, price: priceOf(context, good, setting.priceType), returned: 0 }
  })
  const batch: Allocation = {
    id: world.newId('allocation'),
    sender: merchant,
    creatorId: user.userId,
    setting,
    lines,
    code: newCode(world),
    codeTime: time,
    history: [],
  }
  world.allocations.push(batch)
  for (const { good } of lines) good.documents.loan = batch
  note(batch, 1, '发出', user.userName, time)
  for (const { good } of lines) noteOperation(good, context, '同行调拨', `取件码 ${batch.code}`, time)
  addRecord(merchant, 'sendAllocation', user, { 取件码: batch.code, ...inLog(lines.map(({ good }) => good)) }, time)
  return batch
}
export function renewCode(context: Context, batch: Allocation) {
  if (isTaken(batch)) refuse('该调拨已被提取')
  const left = batch.lines.map(({ good }) => good).filter(isLeft)
  for (const good of left) checkLendable(good, batch)
  for (const good of left) good.documents.loan = batch
  Object.assign(batch, {
    code: newCode(context.world),
    codeTime: stamp(),
    receiver: undefined,
    extractorId: undefined,
    extractTime: undefined,
    history: batch.history.filter(({ side }) => side === 1),
  })
  note(batch, 1, '更新取件码', context.user.userName)
  addRecord(context.merchant, 'renewAllocation', context.user, { 取件码: batch.code })
  return batch.code
}
function endLoan({ documents }: Good, batch: Allocation) {
  if (documents.loan === batch) documents.loan = undefined
}
export function removeBatch({ world, merchant, user }: Context, batch: Allocation) {
  if (isTaken(batch)) refuse('该调拨已被提取，不可删除')
  world.allocations.splice(world.allocations.indexOf(batch), 1)
  for (const { good } of batch.lines) {
    endLoan(good, batch)
    noteOperation(good, { merchant, user }, '取消调拨', `取件码 ${batch.code}`)
  }
  addRecord(merchant, 'deleteAllocation', user, { 取件码: batch.code })
}

/** Fetches a batch by its code. After too many wrong codes the merchant is blocked for a day. */
export function fetchBatch(context: Pick<Context, 'world' | 'merchant' | 'user'>, code: string, time = stamp()) {
  const { world, merchant, user } = context
  const wrong = (merchant.wrongCodes = merchant.wrongCodes.filter((at) => Date.now() - at < DAY))
  const blocked = () => ({ result: 3, riskTime: stamp(wrong.at(-1)! + DAY) })
  if (wrong.length > WRONG_TRIES) return blocked()
  const batch = world.allocations.find((one) => one.code === code.trim())
  if (!batch) {
    wrong.push(Date.now())
    if (wrong.length <= WRONG_TRIES) return { result: 2, remainNumber: wrong.length }
    wrong.fill(Date.now()) // the day begins with the last wrong code
    return blocked()
  }
  if (batch.sender === merchant) refuse('不可提取自己发出的调拨')
  if (batch.receiver) return { result: 4 }
  if (isExpired(batch)) return { result: 5 }
  checkNotOwn(context, batch)
  Object.assign(batch, { receiver: merchant, extractorId: user.userId, extractTime: time })
  for (const { good } of batch.lines) noteByPeer(context, good, '同行提取', `取件码 ${code}`, time)
  note(batch, 1, '已提取', merchant.name, time)
  note(batch, 2, '已提取', user.userName, time)
  addRecord(merchant, 'fetchAllocation', user, { 取件码: code, 来自: batch.sender.name }, time)
  return { result: 1, id: batch.id }
}

/** The pictures of an item that its sender lets the receiver have. */
export function picturesFor({ setting: { imgType } }: Allocation, { imgUrlList, showimgUrlList }: Good) {
  if (imgType === 3)
    return picturesOf(imgUrlList)
      .slice(0, 1)
      .map((url) => ({ url, type: 1 as const }))
  return imgType === 2
    ? showimgUrlList
    : imgType === 4
      ? imgUrlList
      : [...imgUrlList, ...showimgUrlList.filter(({ url }) => imgUrlList.every((one) => one.url !== url))]
}
const described = [
  'name',
  'productCategoryId',
  'parentCategoryId',
  'brandId',
  'productNewOrOld',
  'sku',
  'productType',
  'size',
  'dimension',
  'materialDescription',
  'color',
  'material',
  'articleContent',
] as const
/** What a peer's item has in common with the sender's. */
const descriptionOf = (good: Good) =>
  Object.fromEntries(described.map((key) => [key, good[key]])) as Pick<Good, (typeof described)[number]>

/** The goods to take in, with their numbers: those that the sender still has. */
function comingLines(batch: Allocation) {
  const coming = batch.lines.flatMap((line) => {
    const count = piecesLeft(batch, line)
    return count ? [{ line, count }] : []
  })
  return coming.length ? coming : refuse('对方已下架该调拨中的商品')
}
/**
 * Takes a fetched batch into the receiver's stock, once. The sender's provider, dates and warehouse are not passed on.
 */
export function takeBatchIntoStock(
  context: Pick<Context, 'world' | 'merchant' | 'user'>,
  batch: Allocation,
  setting: StorageSetting,
  time = stamp(),
) {
  const { merchant, user } = context
  if (batch.stored) refuse('该调拨已入库')
  if (!merchant.customers.some(({ customerId }) => customerId === setting.provider)) refuse('请选择商品来源方')
  if (!isInUse(merchant.warehouses.find(({ warehouseId }) => warehouseId === setting.warehouse)))
    refuse('请选择存放仓库')
  if (!['4', '5'].includes(setting.source)) refuse('请选择商品来源')
  const kind = AllocationPriceType.find(({ id }) => id === (setting.priceType ?? 1))!.key
  const coming = comingLines(batch)
  for (const { line, count } of coming) {
    const { good, price } = line
    const accessories = batch.sender.entries.accessories
      .filter(({ id }) => good.annexList.includes(id))
      .map((entry) => entry.name)
    const number = batch.setting.hasOldProductShowCode === 1 ? `对方商品编号：${good.shopGoodNo || good.showCode}` : ''
    line.received = stockIn(
      context,
      {
        ...descriptionOf(good),
        imgUrlList: picturesFor(batch, good),
        annexList: merchant.entries.accessories.filter((entry) => accessories.includes(entry.name)).map(({ id }) => id),
        memo: number,
        [kind]: price,
        productProvider: setting.provider,
        payAccount: setting.payAccount,
        wareHouseId: setting.warehouse,
        tagList: setting.tag,
        productSource: setting.source,
        buyerId: user.userId,
        arrivalDate: time.slice(0, 10),
        stockInDate: time,
      },
      setting.storageStatus === 1 ? 3 : 1,
      time,
      count,
    )
    line.count = count
    noteByPeer(context, good, '同行入库', `入库${count}件`, time)
  }
  for (const { good, received } of batch.lines) if (!received) endLoan(good, batch)
  batch.stored = { ...setting, userId: user.userId }
  note(batch, 2, '已入库', user.userName, time)
}
/** Whether an item came from a peer's batch. */
export const isLent = ({ world, merchant }: Pick<Context, 'world' | 'merchant'>, { showCode }: Good) =>
  world.allocations.some(
    ({ receiver, lines }) => receiver === merchant && lines.some(({ received }) => received?.showCode === showCode),
  )
/**
 * Ends the loan of as many pieces, which are here again. What he was billed for belongs to its sale, and is only lent again
 * if that is cancelled; once he has none left, nothing is.
 */
function takeHome(world: World, batch: Allocation, { good: sent }: AllocationLine, count: number) {
  const isIt = ({ showCode }: Good) => showCode === sent.showCode
  const lent = batch.sender.goods
    .filter((good) => isIt(good) && good.documents.loan === batch)
    .sort((one, other) => Number(other === sent) - Number(one === sent))
  const isOut = ({ good, received, returned, count }: AllocationLine) => isIt(good) && received && returned < count
  if (!batch.lines.some(isOut)) return lent.forEach((good) => endLoan(good, batch))
  let left = count
  for (const good of lent.filter(inStock)) {
    const pieces = Math.min(left, good.productCount)
    if (pieces) endLoan(take({ world, merchant: batch.sender }, good, pieces), batch)
    left -= pieces
  }
}
/** Notes in the batches from which goods came that their receiver has returned some: once for each return. */
export function noteSentBack(
  { world, merchant, user }: Pick<Context, 'world' | 'merchant' | 'user'>,
  goods: { good: Good; count: number }[],
  time: string,
) {
  for (const batch of world.allocations) {
    const back = batch.lines.flatMap((line) =>
      goods.filter(({ good }) => good.showCode === line.received?.showCode).map(({ count }) => ({ line, count })),
    )
    if (!back.length) continue
    for (const { line, count } of back) {
      line.returned += count
      noteByPeer({ merchant, user }, line.good, '同行退回', `退回${count}件`, time)
      takeHome(world, batch, line, count)
    }
    note(batch, 1, '有退回', batch.receiver!.name, time)
    note(batch, 2, '有退货', user.userName, time)
  }
}
