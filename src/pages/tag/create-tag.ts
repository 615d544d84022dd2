import { isSameId } from '@/models/source-item'
import { createNamed } from '@/saving/named-records'
import { goodService } from '@/services/good'

interface NewTag {
  name: string
  groupId?: string
}
const first = { pageIndex: 1, pageSize: 100 }

/** Adds a tag, once. One that was found after a loss has its own name. */
export const createTag = createNamed<NewTag, { id: string; name?: string }>({
  kind: 'tag',
  what: '商品标签',
  nameOf: ({ name }) => name,
  send: (tag) => goodService.addTag(tag),
  async search({ name, groupId }, ask) {
    const { list } = await ask(() => goodService.loadTagDataSource({ ...first, name }))
    return list.filter((tag) => !groupId || isSameId(tag.groupId, groupId))
  },
})

/** Adds a group of tags, once. */
export const createTagGroup = createNamed({
  kind: 'tagGroup',
  what: '商品标签组',
  nameOf: ({ name }: { name: string }) => name,
  send: (group) => goodService.addTagGroup(group),
  search: async ({ name: groupName }, ask) =>
    (await ask(() => goodService.loadTagGroupDataSource({ ...first, groupName }))).list,
})
