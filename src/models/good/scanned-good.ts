import { inPieces, inYuan } from '@/utils/price'
import { goodOfDocument } from './good-line'
import { type Holds, type Obstacle, firstObstacle, obstacleTexts, obstaclesTo } from './obstacles'
import type { ProductParam } from './product-param'
import type { Price } from './record'
import { GoodStatus, GoodStatusCode, appraisalNames, isInTransit, isReserved, maintenanceNames } from './states'
import { type SourceItem, getDicName } from '../source-item'

/** An item as the scan of its label answers it. Marks such as `isMatched` are 1 if they apply. */
export interface ScannedGood extends Holds {
  /** The good's id. */
  productCode: string
  showCode: string
  /** The shop's own number, where it gives one. */
  shopGoodNo?: string
  name: string
  imgUrl: string
  source?: { name: string }
  shop?: { name: string }
  wareHouse?: { name: string }
  productCount: number
  /** How often it was appraised. */
  identifyCount?: number
  sellPrice?: Price
  costPrice?: Price
}

/** The messages for scanned goods that can't be added to a form. */
const refusals: Record<Obstacle, string> = {
  ...obstacleTexts,
  notOnShelf: '该商品未上架，请上架后再试',
  dd: '商品已被抖店锁定',
  fen: '商品已被95分锁定',
  xianyu: '商品已被闲鱼锁定',
}
const refusalFor = (among: readonly Obstacle[]) => (good: Holds) => {
  const obstacle = firstObstacle(among, good)
  return obstacle && refusals[obstacle]
}
export const obstacleToSale = refusalFor(obstaclesTo.sell)
/** The same for the sale of the sourcing order that the item belongs to. */
export const obstacleToBilling = refusalFor(obstaclesTo.sell.filter((obstacle) => obstacle !== 'sourced'))
export const obstacleToReservation = refusalFor(['notOnShelf', 'reserved', ...obstaclesTo.reserve])
export const obstacleToTransfer = refusalFor(obstaclesTo.transfer)
export const obstacleToAppraisal = refusalFor(obstaclesTo.appraise)
export const obstacleToMaintenance = refusalFor(obstaclesTo.maintain)

/** What tells the pieces of an item from others, which lie elsewhere, are being repaired or have another price. */
export const placeOf = (good: ScannedGood): SourceItem<string> => ({
  id: good.productCode,
  name: good.wareHouse?.name ?? '',
  label: [
    good.shop?.name,
    inPieces(good.productCount),
    getDicName(GoodStatus, isInTransit(good) ? GoodStatusCode.IN_TRANSIT : good.status),
    isReserved(good) && '已预订',
    appraisalNames[good.identifyStatus!],
    maintenanceNames[good.maintainStatus!],
    good.sellPrice && inYuan(good.sellPrice),
  ]
    .filter(Boolean)
    .join(' · '),
})
/** What tells different items with the same shop number apart. */
export function itemOf(good: ScannedGood): SourceItem<string> {
  const { id, name, label } = placeOf(good)
  return { id, name: good.name, label: [good.showCode, name, label].join(' · ') }
}

export const goodOfScan = ({ productCode: id, imgUrl: imageUrl, wareHouse: warehouse, ...good }: ScannedGood) =>
  goodOfDocument({ ...good, id, imageUrl, warehouse })
/** The first line of a new sale. */
export function toOrderLine(good: ScannedGood): ProductParam {
  const price = good.sellPrice ? String(good.sellPrice) : undefined
  return {
    ...goodOfScan(good),
    count: '1',
    productCount: good.productCount,
    isBooked: 2,
    isPayDeposit: 2,
    dealPrice: price,
    sellPrice: price ?? '',
    checked: true,
  }
}
