import { isLockedBy, lockingChannels } from './channels'
import {
  type GoodMarks,
  isAtAppraisal,
  isAtMaintenance,
  isInTransit,
  isLockedByCount,
  isOffShelf,
  isOnShelf,
  isReserved,
  isSourced,
} from './states'

/** The states of an item that can keep it from an action. Lists and scans lack some of them. */
export type Holds = Pick<GoodMarks, 'status' | 'checkStatus' | 'isBooked' | 'isMatched' | 'is_dd' | 'is_fen'> &
  Partial<GoodMarks>

const obstacles = {
  notOnShelf: (good: Holds) => !isOnShelf(good),
  offShelf: isOffShelf,
  inTransit: isInTransit,
  counted: isLockedByCount,
  reserved: isReserved,
  sourced: isSourced,
  dd: (good: Holds) => isLockedBy('dd', good),
  fen: (good: Holds) => isLockedBy('fen', good),
  xianyu: (good: Holds) => isLockedBy('xianyu', good),
  atAppraisal: isAtAppraisal,
  atMaintenance: isAtMaintenance,
} satisfies Record<string, (good: Holds) => boolean>
/** What can keep an item from an action. The key of a channel means that the item is on sale there. */
export type Obstacle = keyof typeof obstacles
export const obstacleTexts: Record<Obstacle, string> = {
  notOnShelf: '商品未上架',
  offShelf: '商品已下架',
  inTransit: '商品在途',
  counted: '盘点锁定中',
  reserved: '商品已被预订',
  sourced: '商品已关联定金找货',
  dd: '抖音锁定中',
  fen: '95分锁定中',
  xianyu: '闲鱼锁定中',
  atAppraisal: '商品已在鉴定中',
  atMaintenance: '商品已在养护中',
}

/** The obstacles to each action, in the order in which users are told. */
export const obstaclesTo = {
  sell: ['notOnShelf', 'counted', 'sourced', ...lockingChannels, 'reserved'],
  reserve: ['notOnShelf', 'sourced', 'counted', ...lockingChannels, 'reserved'],
  sendBack: ['offShelf', 'sourced', 'counted', ...lockingChannels, 'reserved'],
  transfer: ['offShelf', 'inTransit', 'counted'],
  takeOffShelf: ['notOnShelf', ...lockingChannels],
  appraise: ['atAppraisal'],
  maintain: ['atMaintenance'],
} as const satisfies Record<string, readonly Obstacle[]>

/** The first obstacle that applies; undefined if there is none. */
export const firstObstacle = <Name extends Obstacle>(among: readonly Name[], good: Holds) =>
  among.find((name) => obstacles[name](good))
