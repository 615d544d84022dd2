import type { ProductTag, ProductTagGroup } from '@/models/good/tag'
import { type Operations, type Paging, paged, refuse } from '../../operations.ts'
import { changed, goodsOf } from '../../store/goods.ts'
import { need } from '../../store/rights.ts'

export const operations: Operations = {
  '/api/ProductTag/GetProductTagList': ({ name = '', status, ...page }: Paging & { name?: string; status?: number }, { merchant }) => {
    const found = merchant.entries.goodTags.filter((tag) => tag.name.includes(name) && (!status || tag.status === status))
    return paged(found.map((tag): ProductTag => ({
      ...tag,
      groupName: merchant.tagGroups.find(({ tagIds }) => tagIds.includes(tag.id))?.name,
      inventory: goodsOf(merchant).filter(({ tagList }) => tagList.includes(tag.id)).length,
    })), page)
  },
  '/api/ProductTagGroup/GetProductTagGroupList': ({ groupName = '', ...page }: Paging & { groupName?: string }, { merchant }) =>
    paged(merchant.tagGroups.filter(({ name }) => name.includes(groupName)).map(({ id, name, tagIds }): ProductTagGroup => ({ id, name, tgCount: tagIds.length })), page),

  '/api/Product/SaveProductTags': ({ id, tagList }: { id: string; tagList: string[] }, context) => {
    need(context, 'products_manage_edit')
    const good = goodsOf(context.merchant).find((one) => one.id === id) ?? refuse('该商品已被删除')
    good.tagList = tagList
    changed(good, context, '编辑商品', '修改了标签')
  },
}
