import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import { goodService } from '@/services/good'

interface NewTag {
  name: string
  groupId?: string
}
const first = { pageIndex: 1, pageSize: 100 }

/** Adds a tag, once: a lost one is recognised by its name. */
export const createTag = createOnce({
  kind: 'tag',
  subject: ({ name }: NewTag) => name,
  send: (tag) => goodService.addTag(tag),
  async *find({ name }, ask) {
    const { list } = await ask(goodService.loadTagDataSource({ ...first, name }))
    yield* ofUnknownOrigin(list.filter((tag) => tag.name === name))
  },
  question: sameName('商品标签'),
})

/** Adds a group of tags, once: a lost one is recognised by its name. */
export const createTagGroup = createOnce({
  kind: 'tagGroup',
  subject: ({ name }: { name: string }) => name,
  send: (group) => goodService.addTagGroup(group),
  async *find({ name }, ask) {
    const { list } = await ask(goodService.loadTagGroupDataSource({ ...first, groupName: name }))
    yield* ofUnknownOrigin(list.filter((group) => group.name === name))
  },
  question: sameName('商品标签组'),
})
