/*
 * Gives a merchant's goods their tags and the tags their history. Groups are made from the tags'
 * names, then about two thirds of the goods get tags directly, and some of those left without are
 * tagged by bulk moves. The log of changes is written out by hand, not derived from these steps.
 */
import { isOffShelf } from '@/models/good/states'
import { TagMove } from '@/models/good/tag'
import { goodsOf, setTags } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import type { Employee } from '../store/organisation.ts'
import { moveGoods } from '../store/tags.ts'
import { daysAgo } from '../utils/time.ts'

const groups = { 陈列: '橱窗陈列 镇店之宝', 营销活动: '直播专场 节日礼物 特价' }
const changes: [type: number, content: string][] = [
  [10, '标签组：营销活动'],
  [9, '标签组：营销活动'],
  [8, '标签组名称由“活动”改为“营销活动”'],
  [7, '标签组：换季'],
  [6, '标签组：陈列'],
  [5, '标签：特价'],
  [4, '标签：特价'],
  [3, '标签名称由“橱窗”改为“橱窗陈列”'],
  [2, '标签：样品'],
  [1, '标签：待拍照'],
]

/** Puts tags into groups, disables one, and adds some to most goods. */
export function seedTags(merchant: Merchant, user: Employee) {
  const { goodTags } = merchant.entries
  merchant.tagGroups = Object.entries(groups).map(([name, names], at) => ({
    id: String(760 + at),
    name,
    tagIds: goodTags.filter((tag) => names.split(' ').includes(tag.name)).map(({ id }) => id),
  }))
  // Every third good stays untagged for the moves below. Position 5 takes the tags at 5 and 8,
  // wrapping round the list; position 4 names the same tag twice.
  merchant.goods.forEach((good, at) => {
    if (at % 3)
      setTags(
        good,
        [0, at % 2 && 3].map((step) => goodTags[(at + step) % goodTags.length]!.id),
        user,
        daysAgo(at % 20, 10),
      )
  })
  const [news, , window] = goodTags
  // Listed once, before the moves, so that all three of them slice the same goods.
  const untagged = goodsOf(merchant)
    .filter((good) => !isOffShelf(good) && !good.tagList.length)
    .reverse()
  moveGoods({ merchant, user }, news!.id, untagged.slice(0, 24), TagMove.in, daysAgo(3, 15, 20))
  moveGoods({ merchant, user }, window!.id, untagged.slice(0, 5), TagMove.in, daysAgo(2, 11, 5))
  // Takes the tag off two of the five again, so three keep it.
  moveGoods({ merchant, user }, window!.id, untagged.slice(3, 5), TagMove.out, daysAgo(1, 18, 40))
  goodTags.at(-1)!.status = 2
  merchant.tagChanges = changes.map(([tagRecordType, specificContent], at) => {
    // The tag is found by its name inside the text; only types below 6 keep its id.
    const tag = goodTags.find(({ name }) => specificContent.includes(name))
    return {
      tagRecordType,
      specificContent,
      operator: user.userName,
      operateTime: daysAgo(at + 1, 16, 30 - at),
      tagId: tagRecordType < 6 ? tag?.id : undefined,
    }
  })
}
