/*
 * Seeds a merchant with two sample tag groups and puts tags on two of every three goods.
 */
import type { Merchant } from './world.ts'

export interface TagGroup { id: string; name: string; tagIds: string[] }

const groups = { 陈列: '橱窗陈列 镇店之宝', 营销活动: '直播专场 节日礼物 特价' }

/** Some tags stand in a group, and some goods carry some. */
export function seedTags(merchant: Merchant) {
  const { goodTags } = merchant.entries
  merchant.tagGroups = Object.entries(groups).map(([name, names], at) =>
    ({ id: String(760 + at), name, tagIds: goodTags.filter((tag) => names.split(' ').includes(tag.name)).map(({ id }) => id) }))
  merchant.goods.forEach((good, at) => {
    // Goods 0, 3 and 6 stay untagged. Good 1 takes tags 1 and 4, good 2 only tag 2, wrapping at
    // the list's end.
    if (at % 3)
      good.tagList = [0, at % 2 && 3].map((step) => goodTags[(at + step) % goodTags.length]!.id).filter((id, first, ids) => ids.indexOf(id) === first)
  })
}
