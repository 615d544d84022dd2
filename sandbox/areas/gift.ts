/*
 * Answers requests on a merchant's gifts, from listing and adding to editing, stocking, enabling
 * and deleting them. Changes pass through `ownGift` or an own check of the right `sale_gift`,
 * while reading needs no right here. Deleting just sets a mark, which the list skips, so the gift
 * stays in `merchant.gifts`. Adding, editing, restocking and enabling also write to the gift's log
 * through `noteGift`.
 */
import { isInUse } from '@/models/in-use'
import type { Gift, GiftForm } from '@/models/order/record'
import { type Context, refuse } from '../store/context.ts'
import { type StoredGift, findGift, noteGift } from '../store/gifts.ts'
import { need } from '../store/rights.ts'
import { stamp } from '../utils/time.ts'
import { type Operations, paged } from './operations.ts'

/**
 * Takes out the fields that the client doesn't get here; the log has a request of its own. Further
 * fields added to `StoredGift` would be answered unless they are named here too.
 */
const toGift = ({ log, deleted, status, ...gift }: StoredGift): Gift => gift
/** A gift to be changed, which needs a right. Every seller may give gifts away. */
function ownGift(context: Context, id: string) {
  // Comes before the lookup, so a user without the right is refused whether or not the gift
  // exists.
  need(context, 'sale_gift')
  return findGift(context, id)
}

/**
 * `least` is the lowest stock allowed: 1 for a new gift, 0 for an edited one.
 */
function checkedGift({ name, imageUrl, memo = '', count }: GiftForm, least: number) {
  if (!name?.trim()) refuse('请输入赠品名称')
  if (!imageUrl) refuse('请选择赠品图片')
  return { name, imageUrl, memo, count: checkedCount(count, least) }
}
/** Checks the number of pieces. A new stock has to be above 0, an edited gift may have none left. */
function checkedCount(count: number | string, least = 1) {
  // Accepts numbers as text, so "12" becomes 12. Fractions such as 1.5 and texts that give NaN
  // fail `Number.isInteger`.
  const pieces = Number(count)
  return Number.isInteger(pieces) && pieces >= least && pieces <= 999999 ? pieces : refuse(`赠品数量 ${least}-999999`)
}

export const operations: Operations = {
  '/api/Gift/GetGiftList': ({ status, keywords = '', ...page }, { merchant }) => {
    // Without keywords this is '', which each name includes, so no gift is filtered out by text.
    const words = keywords.trim()
    return paged(
      merchant.gifts
        .filter(
          (gift) =>
            !gift.deleted &&
            (!status || gift.status === status) &&
            [gift.name, gift.creator].some((text) => text.includes(words)),
        )
        .map(toGift),
      page,
    )
  },
  '/api/Gift/GetGiftDetails': ({ id }, context) => toGift(findGift(context, id)),
  '/api/Gift/GetGiftLogs': ({ id }, context) => findGift(context, id).log,
  '/api/Gift/AddGiftInfo': (given, context) => {
    need(context, 'sale_gift')
    const gift: StoredGift = {
      ...checkedGift(given, 1),
      id: context.world.newId('gift'),
      useCount: 0,
      createTime: stamp(),
      creator: context.user.userName,
      status: 1,
      log: [],
    }
    // Puts the newest gift first, the order in which the list shows them.
    context.merchant.gifts.unshift(gift)
    noteGift(gift, context, '新增赠品', `${gift.name}，库存${gift.count}件`)
    return { id: gift.id }
  },
  '/api/Gift/SaveGiftInfo': ({ id, ...given }, context) => {
    const gift = ownGift(context, id)
    const now = checkedGift(given, 0)
    // Has to be worked out before `Object.assign`, which overwrites the old values. An empty memo
    // counts as '无' on both sides, so '' and a missing one are no change. A stock going from 5 to
    // 3 is noted as '库存：5 → 3'.
    const changes = [
      ['名称', gift.name, now.name],
      ['库存', gift.count, now.count],
      ['备注', gift.memo || '无', now.memo || '无'],
    ]
      .filter(([, before, after]) => before !== after)
      .map(([label, before, after]) => `${label}：${before} → ${after}`)
    // Notes just that the image was replaced, as its URL would tell a reader of the log little.
    if (gift.imageUrl !== now.imageUrl) changes.push('更换图片')
    Object.assign(gift, now)
    noteGift(gift, context, '编辑赠品', changes.join('，') || '无变更')
  },
  '/api/Gift/SaveGiftCountInfo': ({ id, count }, context) => {
    const gift = ownGift(context, id)
    // Kept for the log, since the next step overwrites it. If `checkedCount` refuses, neither the
    // stock nor the log changes.
    const before = gift.count
    gift.count = checkedCount(count)
    noteGift(gift, context, '修改库存', `库存：${before} → ${gift.count}`)
  },
  '/api/Gift/EnableGift': ({ id, status }, context) => {
    const gift = ownGift(context, id)
    gift.status = status === 1 ? 1 : 2
    // Reads the status set just above, so the log names the new state.
    noteGift(gift, context, isInUse(gift) ? '启用赠品' : '停用赠品', gift.name)
  },
  '/api/Gift/DelGiftById': ({ id }, context) => void (ownGift(context, id).deleted = true),
}
