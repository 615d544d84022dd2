import { isLockedBy, lockingChannels } from './channels'
import {
  type GoodMarks,
  isAtAppraisal,
  isAtMaintenance,
  isLockedByCount,
  isOffShelf,
  isOnShelf,
  isReserved,
  isSourced,
} from './states'

/** What must be known of an item before anything is done with it. Scans tell nothing of appraisal and maintenance. */
export type Holds = Pick<
  GoodMarks,
  'status' | 'checkStatus' | 'isBooked' | 'isMatched' | 'is_dd' | 'is_fen' | 'is_xy'
> &
  Partial<GoodMarks>

const obstacles = {
  notOnShelf: (good: Holds) => !isOnShelf(good),
  offShelf: isOffShelf,
  counted: isLockedByCount,
  reserved: isReserved,
  sourced: isSourced,
  dd: (good: Holds) => isLockedBy('dd', good),
  fen: (good: Holds) => isLockedBy('fen', good),
  xianyu: (good: Holds) => isLockedBy('xianyu', good),
  atAppraisal: isAtAppraisal,
  atMaintenance: isAtMaintenance,
} satisfies Record<string, (good: Holds) => boolean>
/** What can be in the way of an item. The pages have the words for it; a channel's key says that it is sold there. */
export type Obstacle = keyof typeof obstacles

/** What is in the way of each action, in the order in which users are told. */
export const obstaclesTo = {
  sell: ['notOnShelf', 'counted', 'sourced', ...lockingChannels],
  /** What other channels offer may go out as well. */
  exchange: ['notOnShelf', 'counted', 'sourced'],
  reserve: ['notOnShelf', 'sourced', 'counted', ...lockingChannels],
  sendBack: ['offShelf', 'sourced', 'counted', ...lockingChannels],
  transfer: ['counted'],
  takeOffShelf: ['notOnShelf', ...lockingChannels],
  appraise: ['atAppraisal'],
  maintain: ['atMaintenance'],
} as const satisfies Record<string, readonly Obstacle[]>

/** The first thing that is in the way; nothing where the item is free. */
export const firstObstacle = <Name extends Obstacle>(among: readonly Name[], good: Holds) =>
  among.find((name) => obstacles[name](good))
