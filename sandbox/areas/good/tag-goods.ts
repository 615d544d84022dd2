/*
 * Lists the goods that carry a tag, offers goods that can be moved into or out of one, and carries
 * out those moves. Queries of the tag pages are converted by `toGoodQuery` and run by the common
 * goods search, after which the goods are narrowed by their `tagged` links, keyed by tag id.
 * Results are stored with `world.keep`, and the id that comes back lets a later page or a move
 * work on the same result without searching again.
 */
import type { GoodListQuery } from '@/models/good/list'
import { TagMove, type TagGood, type TagGoodsQuery, type TagGoodsSelect, type TagMoveQuery } from '@/models/good/tag'
import type { Context } from '../../store/context.ts'
import { visibleResult, search } from '../../store/good-search.ts'
import { type Good, noteOperation, countInStock } from '../../store/goods.ts'
import { chosenGood, need, seesTag } from '../../store/rights.ts'
import { moveGoods, tagOf } from '../../store/tags.ts'
import { among, within } from '../../utils/filters.ts'
import { type Operations, paged } from '../operations.ts'
import { toRow, stockByWarehouse } from './list.ts'

/**
 * The `sortType` for the time at which the tag was added. Higher values sort by a price, and
 * `toGoodQuery` counts them from here.
 */
const ADDED = 2

/** Converts the query of the tag pages, which has other keys, to the usual one. */
function toGoodQuery({
  keyWords,
  select,
  ...query
}: TagGoodsQuery & Partial<Pick<TagMoveQuery, 'type' | 'wareHousrList'>>): GoodListQuery {
  // A given `wareHousrList` wins over `select.wareHouses` even if it is empty, since `??` falls
  // back only on null and undefined; the warehouse list of the move page relies on that. For a
  // price, `timeSort` becomes -1 and each `sortType` gets two values: 3 gives 2 * 1 - 1 = 1 if
  // descending and 2 if rising, 4 gives 3 and 4.
  const { sortType, isDesc, tagLookList, tagNotLookList = [] } = select
  return {
    keyWords,
    type: query.type,
    shortcut: {
      wareHousrList: query.wareHousrList ?? select.wareHouses,
      timeSort: isDesc ? 1 : 2,
      ...(sortType > ADDED && { timeSort: -1, priceSort: 2 * (sortType - ADDED) - (isDesc ? 1 : 0) }),
    },
    select: {
      ...select,
      brand: select.brands,
      buyer: select.buyers,
      identifierCode: select.identifierCodes,
      maintainerCode: select.maintainerCodes,
      provider: select.providers,
      source: select.sources,
      newOrOld: select.newOrOlds,
      targetUserType: select.targetUserTypes,
      category: select.categorys ?? select.category,
      arrivalStartDate: select.arrivalStartDate ?? select.arrivalDateStartDate,
      arrivalEndDate: select.arrivalEndDate ?? select.arrivalDateEndDate,
      tagList: { lookList: tagLookList, lookNotList: tagNotLookList },
    },
  }
}

/**
 * The item must carry the tag: the `!` hides a missing link from the type check, and reading a
 * field of it would then throw.
 */
const linkOf = ({ tagged }: Good, tagId: string) => tagged[tagId]!
/** The goods with a tag, which can also be filtered and sorted by who has added it, and when. */
function inTag(context: Context, query: TagGoodsQuery): Good[] {
  const { tagId, select } = query
  tagOf(context.merchant, tagId)
  const { operators, operateStartDate: startTime, operateEndDate: endTime, sortType, isDesc } = select as TagGoodsSelect
  // The common search knows nothing of who added the tag or when, so these two filters run on its
  // result. Goods without a link fall out first, which makes `linkOf` usable below.
  const found = search(context, toGoodQuery(query)).filter((good) => {
    const link = good.tagged[tagId]
    return link && among(operators, link.userId) && within({ startTime, endTime }, link.time)
  })
  // Other sort types have already been handled by the search, whose order the filter keeps.
  if (sortType !== ADDED) return found
  const rising = found.toSorted((one, other) => linkOf(one, tagId).time.localeCompare(linkOf(other, tagId).time))
  // `reverse` works in place, which is harmless here because `toSorted` has made a new array.
  return isDesc ? rising.reverse() : rising
}
function movableGoods(context: Context, query: TagMoveQuery): Good[] {
  tagOf(context.merchant, query.tagId)
  // `in` binds tighter than `===`, so this compares whether an item has the tag with whether goods
  // are to be taken out. Moving out offers goods with the tag, moving in those without it.
  return search(context, toGoodQuery(query)).filter(
    ({ tagged }) => query.tagId in tagged === (query.moveType === TagMove.out),
  )
}

interface Move {
  id: string
  productid: string[]
  resultId?: string
}
/** Adds goods to a tag, or removes them from it. Goods for which nothing changes are left out. */
const toMoveOperation =
  (type: 1 | 2) =>
  ({ id, productid, resultId }: Move, context: Context) => {
    need(context, 'products_tag')
    tagOf(context.merchant, id)
    // A stored result takes precedence over the single ids. It may be older than the latest
    // changes, so goods that were deleted or moved meanwhile are dropped here.
    const goods = (
      resultId ? visibleResult(context, resultId) : productid.map((one) => chosenGood(context, one))
    ).filter(({ tagged, deleteTime }) => !deleteTime && id in tagged === (type === TagMove.out))
    // Without this, a repeated request would still record a move, with no goods in it.
    if (!goods.length) return
    moveGoods(context, id, goods, type)
    for (const good of goods) noteOperation(good, context, '编辑商品', '修改了标签')
  }

export const operations: Operations = {
  '/api/Product/GetProductScreenListV2': ({ pageIndex, pageSize, resultId, ...query }, context) => {
    const { merchant, world, user } = context
    // A stored result is filtered by the tag again, because goods may have lost it since; `linkOf`
    // would fail on them below.
    const found = resultId
      ? visibleResult(context, resultId).filter(({ tagged }) => query.tagId in tagged)
      : inTag(context, query)
    const { list, total } = paged(found, { pageIndex, pageSize })
    // Other tags of an item are shown by name only as far as the user may see them.
    const tags = merchant.entries.goodTags.filter(({ id }) => seesTag(context)(id))
    return {
      list: list.map((good): TagGood => ({
        ...toRow(context, good),
        tagList: tags.filter((tag) => tag.id in good.tagged).map(({ name }) => name),
        operator: merchant.employees.find(({ userId }) => userId === linkOf(good, query.tagId).userId)?.userName ?? '',
        stockInDate: linkOf(good, query.tagId).time,
      })),
      total,
      stock: countInStock(found),
      resultId: world.keep(user, found, resultId),
    }
  },
  /** With the page -1 it stores all results and answers only their id, so that all can be moved. */
  '/api/Product/GetTagMoveProductList': ({ pageIndex, pageSize, resultId, ...query }, context) => {
    const { world, user } = context
    // Paging through a stored result doesn't test the tag again, so goods keep their places in the
    // list even after some have been moved.
    const found = resultId ? visibleResult(context, resultId) : movableGoods(context, query)
    if (pageIndex === -1) return world.keep(user, found)
    const { list, total } = paged(found, { pageIndex, pageSize })
    return { list: list.map((good) => toRow(context, good)), total, resultId: world.keep(user, found, resultId) }
  },
  '/api/Warehouse/GetTagMoveWarehouseList': (query, context) => ({
    list: stockByWarehouse(context, movableGoods(context, { ...query, wareHousrList: [] })),
  }),
  '/api/TagProductMain/AddTagProductMainInfo': toMoveOperation(TagMove.in),
  '/api/TagProductMain/DelTagProductMainById': toMoveOperation(TagMove.out),
}
