/*
 * Answers the history of tags from two lists of the merchant: `tagChanges` for edits of the tags
 * themselves, and `tagMoves` for goods put into or taken out of them. Both are only read here, and
 * their rows are turned into the shape that the client expects.
 */
import { type TagGoodsMoveRecord, TagMove, type TagOperationRecord } from '@/models/good/tag'
import { type TagChange, tagOf } from '../../store/tags.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

/**
 * Taking `tagId` out by destructuring leaves the rest as a new object, so the stored change stays
 * as it is.
 */
const toRecord = ({ tagId: _, ...change }: TagChange): TagOperationRecord => change
/** These operations answer the rows as `data` instead of `list`. */
const pageOf = <Row>(rows: Row[], page: Paging) => {
  const { list, total } = paged(rows, page)
  return { data: list, total }
}

/**
 * The history of a single tag is answered as a plain array without paging. In the search of moves,
 * an empty `tagname` matches each row, since every text includes the empty string.
 */
export const operations: Operations = {
  '/api/ProductTagRecord/GetProductRecordListNew': (page, { merchant }) =>
    pageOf(merchant.tagChanges.map(toRecord), page),
  '/api/ProductTagRecord/GetProductTagRecord': ({ id }, { merchant }) =>
    merchant.tagChanges.filter(({ tagId }) => tagId === tagOf(merchant, id).id).map(toRecord),
  /** Searches for the tag, the person or the time. */
  '/api/ProductRecord/GetProductRecordNew': ({ tagname = '', id, ...page }, { merchant }) =>
    pageOf(
      merchant.tagMoves
        .filter(
          (move) =>
            (!id || move.tagId === tagOf(merchant, id).id) &&
            [move.tagName, move.operator, move.time].some((text) => text.includes(tagname.trim())),
        )
        .map((move): TagGoodsMoveRecord => ({
          tagname: move.tagName,
          prouctnum: move.goodIds.length,
          operator: move.operator,
          productIds: move.goodIds,
          productType: move.type === TagMove.in ? 1 : 2,
          operateTime: move.time,
        })),
      page,
    ),
}
