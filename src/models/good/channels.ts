/*
 * Keeps one table of sales channels, from which the key type, the key list and the lock check are
 * all derived. An entry's `lock` names the mark on an item that `isLockedBy` reads. Entries
 * without `lock` can't be listed in `lockingChannels`, as the lookup would no longer compile.
 */
import type { PermissionCode } from '../rights'
import type { GoodMarks } from './states'

/** The other sales channels of a shop, by their keys in answers and bindings. */
export const channels = {
  dd: {
    name: '抖音',
    picture: '/static/images/distribution/douyin.png',
    right: 'distribution_douyin',
    price: 'ddPrice',
    lock: 'is_dd',
  },
  fen: {
    name: '95分',
    picture: '/static/images/distribution/95fen.png',
    right: 'distribution_95fen',
    price: 'fenPrice',
    lock: 'is_fen',
  },
  feiyu: {
    name: '妃鱼',
    picture: '/static/images/distribution/feiyu.png',
    right: 'distribution_feiyu',
    price: 'feiYuPrice',
  },
  kwai: {
    name: '快手',
    picture: '/static/images/distribution/kuaishou.png',
    right: 'distribution_kuaishou',
    price: 'kwaiPrice',
  },
  xianyu: {
    name: '闲鱼',
    picture: '/static/images/distribution/xianyu.png',
    right: 'distribution_xianyu',
    price: 'xianyuPrice',
    lock: 'is_xy',
  },
} as const satisfies Record<string, { right: PermissionCode; [about: string]: string }>
export type ChannelKey = keyof typeof channels
/**
 * The cast is needed because `Object.keys` returns plain strings; the order is that of the table.
 */
export const channelKeys = Object.keys(channels) as ChannelKey[]

/** The channels that lock an item while it is on sale there. */
export const lockingChannels = ['dd', 'fen', 'xianyu'] as const
/**
 * Only a mark of exactly 1 locks; a missing mark, as in rows without `is_xy`, counts as not
 * locked.
 */
export const isLockedBy = (
  key: (typeof lockingChannels)[number],
  good: Partial<Pick<GoodMarks, 'is_dd' | 'is_fen' | 'is_xy'>>,
) => good[channels[key].lock] === 1
