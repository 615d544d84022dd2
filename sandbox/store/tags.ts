import { TagMove, type TagMoveType, type TagOperationRecord } from '@/models/good/tag'
import { stamp } from '../utils/time.ts'
import { type Asker, refuse } from './context.ts'
import { type Good, setTags } from './goods.ts'
import type { Merchant } from './merchant.ts'

export interface TagGroup {
  id: string
  name: string
  tagIds: string[]
}
/** An entry in the history of tags and groups, the latest first. */
export interface TagChange extends TagOperationRecord {
  tagRecordType: number
  tagId?: string
}
/** Goods that were moved together into a tag or out of it. */
export interface TagGoodsMove {
  tagId: string
  tagName: string
  goodIds: string[]
  type: TagMoveType
  operator: string
  time: string
}

export const tagOf = ({ entries }: Merchant, id: string) =>
  entries.goodTags.find((tag) => tag.id === id) ?? refuse('该标签已被删除')
export const groupOf = ({ tagGroups }: Merchant, id: string) =>
  tagGroups.find((group) => group.id === id) ?? refuse('该标签组已被删除')
export const groupWith = ({ tagGroups }: Merchant, tagId: string) =>
  tagGroups.find(({ tagIds }) => tagIds.includes(tagId))

/** Moves a tag into a group, or out of its group. A tag has at most one. */
export function putIntoGroup({ tagGroups }: Merchant, tagId: string, group?: TagGroup) {
  if (group?.tagIds.includes(tagId)) return
  for (const one of tagGroups) one.tagIds = one.tagIds.filter((id) => id !== tagId)
  group?.tagIds.push(tagId)
}

export function noteTag({ merchant, user }: Asker, tagRecordType: number, specificContent: string, tagId?: string) {
  merchant.tagChanges.unshift({ tagRecordType, specificContent, tagId, operator: user.userName, operateTime: stamp() })
}

export function moveGoods({ merchant, user }: Asker, tagId: string, goods: Good[], type: TagMoveType, time = stamp()) {
  const { name } = tagOf(merchant, tagId)
  const others = ({ tagList }: Good) => tagList.filter((id) => id !== tagId)
  for (const good of goods) setTags(good, type === TagMove.in ? [...others(good), tagId] : others(good), user, time)
  merchant.tagMoves.unshift({
    tagId,
    tagName: name,
    goodIds: goods.map(({ id }) => id),
    type,
    operator: user.userName,
    time,
  })
}

/** Deletes a tag, and removes it from all goods. */
export function removeTag(merchant: Merchant, tagId: string) {
  merchant.entries.goodTags = merchant.entries.goodTags.filter(({ id }) => id !== tagId)
  putIntoGroup(merchant, tagId)
  for (const good of merchant.goods)
    if (good.tagList.includes(tagId))
      setTags(
        good,
        good.tagList.filter((id) => id !== tagId),
        { userId: '' },
      )
}
