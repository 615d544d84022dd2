/*
 * Checks product tags through the sandbox's API, from tagging goods in bulk to deleting tags and
 * groups. A new sandbox and a sign-in as boss precede each test, so no test sees another's tags.
 * The helpers build the requests and unwrap the answers, while the tests compare what several
 * operations say about the same tag. Within a test the order of calls matters, because later
 * figures are measured against those read earlier.
 */
import { beforeEach, expect, it } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { ProductTag, TagGood } from '@/models/good/tag'
import { type Ask, openSandbox } from './testing'

let ask: Ask
beforeEach(async () => (ask = await openSandbox()('boss')))
/**
 * Without a group, `groupId` is undefined and JSON.stringify drops it, so the request doesn't
 * contain the field at all.
 */
const newTag = async (name: string, groupId?: string): Promise<string> =>
  (await ask('ProductTag/AddProductTagInfo', { name, groupId })).data.id
const tagOf = async (id: string) => {
  const { list } = (await ask('ProductTag/GetProductTagList', { pageIndex: -1 })).data
  return list.find((tag: ProductTag) => tag.id === id)
}
const select = { sortType: 1, isDesc: true }
/**
 * `more` is spread last, so a test can add filters or replace the default sorting.
 */
const into = (tagId: string, more: object = {}) => ({ tagId, moveType: 2, select: { ...select, ...more } })
const goodsIn = async (tagId: string, more: object = {}): Promise<{ list: TagGood[]; total: number; stock: number }> =>
  (await ask('Product/GetProductScreenListV2', { tagId, select: { ...select, ...more } })).data

it('moves all that a list has found into a tag, and every page knows it', async () => {
  const tag = await newTag('情人节橱窗')
  const query = into(tag, { status: [1, 3] })
  const {
    data: { list, total },
  } = await ask('Product/GetTagMoveProductList', query)
  const {
    data: { list: warehouses },
  } = await ask('Warehouse/GetTagMoveWarehouseList', query)
  // Only a lower bound holds here: an item with a count of 3 adds 3 to a warehouse's stock but 1
  // to `total`.
  expect(warehouses.reduce((sum: number, { stock }: { stock: number }) => sum + stock, 0)).toBeGreaterThanOrEqual(total)
  // With page -1 the answer is the id of the stored result instead of a list. Passed on with an
  // empty `productid`, it tags everything found, not just one page.
  const { data: resultId } = await ask('Product/GetTagMoveProductList', { ...query, pageIndex: -1 })
  expect((await ask('TagProductMain/AddTagProductMainInfo', { id: tag, productid: [], resultId })).code).toBe(200)

  // `total > 0` is needed because the other comparisons would also hold if nothing had been found.
  expect([total > 0, (await tagOf(tag)).inventory, (await goodsIn(tag)).total]).toEqual([true, total, total])
  // Goods that already have the tag are no longer offered, so the same query now finds none.
  expect((await ask('Product/GetTagMoveProductList', query)).data.total).toBe(0)
  expect(
    (await ask('Product/GetProductDataList', { select: { tagList: { lookList: [tag], lookNotList: [] } } })).data.total,
  ).toBe(total)
  expect((await ask('Product/GetProductBase', { id: list[0].id })).data.tagList).toContainEqual({
    id: tag,
    name: '情人节橱窗',
  })

  const out = list.slice(0, 2).map(({ id }: GoodListItem) => id)
  await ask('TagProductMain/DelTagProductMainById', { id: tag, productid: out })
  expect((await goodsIn(tag)).total).toBe(total - 2)
  const { data: moves } = await ask('ProductRecord/GetProductRecordNew', { id: tag, tagname: '' })
  // The latest move comes first: type 2 is the removal of two goods, type 1 the earlier addition
  // of all.
  expect(moves.data.map(({ productType, prouctnum }: Record<string, number>) => [productType, prouctnum])).toEqual([
    [2, 2],
    [1, total],
  ])
  expect(moves.data[0].productIds).toEqual(out)
})

it('knows who put a tag on an item and when, also by its form, and finds the goods by that', async () => {
  const tag = await newTag('夏季')
  const {
    data: { list },
  } = await ask('Product/GetProductDataList', {})
  const [first, second] = list as [GoodListItem, GoodListItem]
  await ask('Product/SaveProductTags', { id: first.id, tagList: [tag] })
  // The first item already has the tag from its form, and adding it again must not list it twice
  // or fail.
  await ask('TagProductMain/AddTagProductMainInfo', { id: tag, productid: [first.id, second.id] })
  const latest = await goodsIn(tag, { sortType: 2 })
  expect(new Set(latest.list.map(({ id }) => id))).toEqual(new Set([first.id, second.id]))
  const [{ operator }] = latest.list as [TagGood]
  expect(operator).toBe('林婉清')
  expect((await goodsIn(tag, { operators: ['none'] })).total).toBe(0)
  // The tags were put on just now, so a range that ended in 2020 excludes both goods.
  expect((await goodsIn(tag, { operateEndDate: '2020-01-01' })).total).toBe(0)
})

it('keeps a tag in one group at most; who deletes a group frees its tags, who deletes a tag takes it off all goods', async () => {
  const {
    data: {
      list: [one, other],
      noGroup,
    },
  } = await ask('ProductTagGroup/GetProductTagGroupList')
  const tag = await newTag('新春', one.id)
  expect((await ask('ProductTagGroup/MoveTagGroupInfo', { moveType: 2, tagIds: [tag], groupId: other.id })).code).toBe(
    200,
  )
  // The tag is in the other group by now, so taking it out of its former one must change nothing.
  await ask('ProductTagGroup/MoveTagGroupInfo', { moveType: 1, tagIds: [tag], groupId: one.id }) // by somebody who still sees it there
  const groups = (await ask('ProductTagGroup/GetProductTagGroupList')).data
  // The new tag raised the first group by one and its move lowered it again, so only the second
  // group has grown since the counts were read.
  expect(groups.list.map(({ tgCount }: { tgCount: number }) => tgCount)).toEqual([one.tgCount, other.tgCount + 1])
  // The limit applies to the entries sent, not to different tags: 51 times the same id is refused.
  expect(
    (await ask('ProductTagGroup/MoveTagGroupInfo', { moveType: 2, tagIds: Array(51).fill(tag), groupId: one.id })).msg,
  ).toBe('单次最多可选50个')

  await ask('ProductTagGroup/DelProductTagGroupById', { id: other.id })
  // With 4 ungrouped tags and 2 in the group at first, this expects 4 + 2 + 1 = 7, the last being
  // the moved tag.
  expect((await ask('ProductTagGroup/GetProductTagGroupList')).data.noGroup).toBe(noGroup + other.tgCount + 1)
  expect((await tagOf(tag)).groupId).toBeNull()

  const {
    data: {
      list: [good],
    },
  } = await ask('Product/GetProductDataList', {})
  await ask('TagProductMain/AddTagProductMainInfo', { id: tag, productid: [good.id] })
  await ask('ProductTag/DelProductTagById', { id: tag })
  expect((await ask('Product/GetProductBase', { id: good.id })).data.tagList).not.toContainEqual({
    id: tag,
    name: '新春',
  })
  // A page opened earlier may still send the deleted tag's id, so both adding to a tag and saving
  // a new item must refuse it.
  expect((await ask('TagProductMain/AddTagProductMainInfo', { id: tag, productid: [good.id] })).msg).toBe(
    '该标签已被删除',
  )
  expect((await ask('Product/AddProductInfo', { name: '手袋', tagList: [tag] })).msg).toBe('该标签已被删除')
})
