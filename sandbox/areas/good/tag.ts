import type { ProductTag, ProductTagGroup } from '@/models/good/tag'
import { type Operations, type Paging, paged } from '../../operations.ts'
import { changed } from '../../store/goods.ts'
import { changesGood, check, findGood, seesTag, tagGroupsOf, visibleGoods, withHiddenTags } from '../../store/rights.ts'

export const operations: Operations = {
  '/api/ProductTag/GetProductTagList': ({ name = '', status, ...page }: Paging & { name?: string; status?: number }, context) => {
    const { merchant } = context
    const [sees, goods] = [seesTag(context), visibleGoods(context)]
    const found = merchant.entries.goodTags.filter((tag) => tag.name.includes(name) && (!status || tag.status === status) && sees(tag.id))
    return paged(found.map((tag): ProductTag => ({
      ...tag,
      groupName: merchant.tagGroups.find(({ tagIds }) => tagIds.includes(tag.id))?.name,
      inventory: goods.filter(({ tagList }) => tagList.includes(tag.id)).length,
    })), page)
  },
  '/api/ProductTagGroup/GetProductTagGroupList': ({ groupName = '', ...page }: Paging & { groupName?: string }, context) =>
    paged(tagGroupsOf(context).filter(({ name }) => name.includes(groupName))
      .map(({ id, name, tagIds }): ProductTagGroup => ({ id, name, tgCount: tagIds.length })), page),

  '/api/Product/SaveProductTags': ({ id, tagList }: { id: string; tagList: string[] }, context) => {
    const good = findGood(context, id)
    check(changesGood(context)(good))
    good.tagList = withHiddenTags(context, good, tagList)
    changed(good, context, '编辑商品', '修改了标签')
  },
}
