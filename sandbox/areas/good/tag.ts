/*
 * Manages tags, the groups they are sorted into, and the tags of a single item. A group holds the
 * ids of its tags in `tagIds`, while a tag doesn't know its group, so `groupWith` has to look it
 * up. Changes follow one path: test the right, look up what is named, change it, then write a
 * record with `noteTag` or `noteOperation`. The lists show what the user may see, so two users can
 * get different tags and counts.
 */
import { type ProductTag, type ProductTagGroup, TagMove } from '@/models/good/tag'
import { isInUse } from '@/models/in-use'
import { type Context, refuse } from '../../store/context.ts'
import { saveEntry } from '../../store/entries.ts'
import { noteOperation, setTags } from '../../store/goods.ts'
import {
  changesGood,
  check,
  findGood,
  need,
  seesTag,
  tagGroupsOf,
  visibleGoods,
  withHiddenTags,
} from '../../store/rights.ts'
import { type TagGroup, groupOf, groupWith, noteTag, putIntoGroup, removeTag, tagOf } from '../../store/tags.ts'
import { named } from '../../utils/filters.ts'
import { type Operations, paged } from '../operations.ts'

/** The tags that the user sees. */
const visibleTags = (context: Context) => {
  const sees = seesTag(context)
  return context.merchant.entries.goodTags.filter(({ id }) => sees(id))
}
function tagRows(context: Context, tags: Context['merchant']['entries']['goodTags']) {
  // Fetched once for all rows. As these are the goods that this user sees, `inventory` may be
  // lower than the number of goods that really carry the tag.
  const goods = visibleGoods(context)
  return tags.map((tag): ProductTag => {
    const group = groupWith(context.merchant, tag.id)
    return {
      ...tag,
      groupId: group?.id,
      groupName: group?.name,
      inventory: goods.filter(({ tagList }) => tagList.includes(tag.id)).length,
    }
  })
}
/**
 * Returns the name if a group may take it, and refuses a blank one or one that another group has.
 * When renaming, `id` exempts the group itself, so saving it with its name unchanged passes; for a
 * new group there is no `id`, and each existing group counts.
 */
function freeName({ merchant }: Context, name: string, id?: string) {
  if (!name?.trim()) refuse('请输入名称')
  if (merchant.tagGroups.some((group) => group.name === name && group.id !== id)) refuse('名称已存在')
  return name
}
/** The most tags that can be moved at a time. */
const MOST = 50

export const operations: Operations = {
  '/api/ProductTag/GetProductTagList': ({ name, status, ...page }, context) => {
    // Paging comes before `tagRows`, so goods are counted for the tags of one page instead of all
    // that were found.
    const { list, total } = paged(
      named(visibleTags(context), name).filter((tag) => !status || tag.status === status),
      page,
    )
    return { list: tagRows(context, list), total }
  },
  '/api/ProductTag/GetProductTagDetails': ({ id }, context) => tagRows(context, [tagOf(context.merchant, id)])[0]!,
  '/api/ProductTag/AddProductTagInfo': ({ name, groupId }, context) => {
    const { world, merchant } = context
    need(context, 'products_tag')
    // The group is looked up before the tag is saved, so that a failing lookup doesn't leave a new
    // tag behind.
    const group = groupId ? groupOf(merchant, groupId) : undefined
    const { id } = saveEntry(world, merchant, 'goodTags', { name })
    putIntoGroup(merchant, id, group)
    noteTag(context, 1, `标签：${name}`, id)
    return { id }
  },
  '/api/ProductTag/SaveProductTagInfo': ({ id, name, status, groupid }, context) => {
    const { world, merchant } = context
    need(context, 'products_tag')
    // The rest pattern makes a copy. It keeps the old name and status for the comparisons below
    // even if `saveEntry` changes the stored entry itself.
    const { ...before } = tagOf(merchant, id)
    // Both groups have to be read before `putIntoGroup`, or `known` would already be the new one.
    // Without a `groupid` the tag ends up in no group.
    const [group, known] = [groupid ? groupOf(merchant, groupid) : undefined, groupWith(merchant, id)]
    saveEntry(world, merchant, 'goodTags', { id, name, status })
    putIntoGroup(merchant, id, group)
    // Each kind of change gets its own record, so a tag that is renamed and moved to another group
    // in one go leaves two, and saving it unchanged leaves none.
    if (before.name !== name) noteTag(context, 3, `标签名称由“${before.name}”改为“${name}”`, id)
    if (group !== known)
      noteTag(context, 3, `标签“${name}”的标签组由“${known?.name ?? '未分组'}”改为“${group?.name ?? '未分组'}”`, id)
    if (before.status !== status) noteTag(context, isInUse({ status }) ? 5 : 4, `标签：${name}`, id)
  },
  '/api/ProductTag/DelProductTagById': ({ id }, context) => {
    need(context, 'products_tag')
    // The name is needed for the record and has to be read while the tag still exists.
    const { name } = tagOf(context.merchant, id)
    removeTag(context.merchant, id)
    noteTag(context, 2, `标签：${name}`, id)
  },

  '/api/ProductTagGroup/GetProductTagGroupList': ({ groupName, ...page }, context) => ({
    ...paged(
      named(tagGroupsOf(context), groupName).map(({ id, name, tagIds }): ProductTagGroup => ({
        id,
        name,
        tgCount: tagIds.length,
      })),
      page,
    ),
    noGroup: visibleTags(context).filter(({ id }) => !groupWith(context.merchant, id)).length,
  }),
  /** Without a group's id: the tags that have no group. */
  '/api/ProductTagGroup/GetProductTagGroupDetails': ({ id, keyword, ...page }, context) => {
    // Without an id `group` is undefined, and so is what `groupWith` finds for a tag outside the
    // groups; the comparison below therefore serves both cases.
    const group = id ? groupOf(context.merchant, id) : undefined
    const { list, total } = paged(
      named(visibleTags(context), keyword).filter((tag) => groupWith(context.merchant, tag.id) === group),
      page,
    )
    return { list: tagRows(context, list), total }
  },
  '/api/ProductTagGroup/AddTagGroupInfo': ({ name }, context) => {
    need(context, 'products_tag')
    // `freeName` refuses while this object is being built, so a bad name stops the call before the
    // list of groups is touched.
    const group: TagGroup = { id: context.world.newId('tag-group'), name: freeName(context, name), tagIds: [] }
    context.merchant.tagGroups.unshift(group)
    noteTag(context, 6, `标签组：${name}`)
  },
  '/api/ProductTagGroup/SaveProductTagGroupInfo': ({ id, name }, context) => {
    need(context, 'products_tag')
    const group = groupOf(context.merchant, id)
    const before = group.name
    // The old name was saved above, because the group is changed in place and the record quotes
    // both names.
    group.name = freeName(context, name, id)
    noteTag(context, 8, `标签组名称由“${before}”改为“${name}”`)
  },
  /** The tags of the group are kept. */
  '/api/ProductTagGroup/DelProductTagGroupById': ({ id }, context) => {
    need(context, 'products_tag')
    const group = groupOf(context.merchant, id)
    // Groups are compared by identity. The links to the tags vanish with the group's `tagIds`,
    // which leaves its tags without a group.
    context.merchant.tagGroups = context.merchant.tagGroups.filter((one) => one !== group)
    noteTag(context, 7, `标签组：${group.name}`)
  },
  '/api/ProductTagGroup/GetTagGroupMoveTagList': ({ moveType, id, keyWords, ...page }, context) => {
    const { tagIds } = groupOf(context.merchant, id)
    // Moving out offers the tags of this group. Moving in offers the others, including those that
    // belong to a different group at the moment.
    const found = named(visibleTags(context), keyWords).filter(
      (tag) => tagIds.includes(tag.id) === (moveType === TagMove.out),
    )
    return paged(
      found.map((tag) => ({ id: tag.id, name: tag.name })),
      page,
    )
  },
  '/api/ProductTagGroup/MoveTagGroupInfo': ({ moveType, tagIds, groupId }, context) => {
    const { merchant } = context
    need(context, 'products_tag')
    // Exactly 50 tags pass, 51 are refused.
    if (tagIds.length > MOST) refuse(`单次最多可选${MOST}个`)
    const group = groupOf(merchant, groupId)
    // The ids are resolved before the first tag is moved, so an unknown one can't leave the move
    // half done. The record below takes the names from here.
    const tags = tagIds.map((id) => tagOf(merchant, id))
    if (moveType === TagMove.in) for (const { id } of tags) putIntoGroup(merchant, id, group)
    else group.tagIds = group.tagIds.filter((id) => !tagIds.includes(id)) // tags that are in another group by now stay there
    noteTag(
      context,
      8,
      `标签组“${group.name}”${moveType === TagMove.in ? '移入' : '移出'}标签：${tags.map(({ name }) => name).join('、')}`,
    )
  },

  '/api/Product/SaveProductTags': ({ id, tagList }, context) => {
    const good = findGood(context, id)
    check(changesGood(context)(good))
    // Called for its check alone, and for the whole list before `setTags`, so that one bad id
    // leaves the item's tags untouched.
    for (const tag of tagList) tagOf(context.merchant, tag)
    setTags(good, withHiddenTags(context, good, tagList), context.user)
    noteOperation(good, context, '编辑商品', '修改了标签')
  },
}
