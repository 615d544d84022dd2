import { expect, it, vi } from 'vitest'
import type { ProductTag } from '@/models/good/tag'
import { creates } from '@/services/changes'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { RequestFailure } from '@/utils/request/transport'
import { createTag } from './create-tag'

it.each([
  ['in its group', '1', 200],
  ['in another group', '2', 0],
  ['in no group', undefined, 0],
])('takes a tag %s for the lost one: %s, %i', async (_, groupId, code) => {
  const add = vi.fn().mockRejectedValue(new RequestFailure(-1, ''))
  vi.spyOn(goodService, 'addTag').mockImplementation(creates('tag', add))
  const tag: ProductTag = { id: crypto.randomUUID(), name: '新款', groupId, inventory: 0, status: 1 }
  vi.spyOn(goodService, 'loadTagDataSource').mockImplementation(async () =>
    ok({ list: add.mock.calls.length ? [tag] : [], total: 1 }),
  )
  expect((await createTag({ name: '新款', groupId: '1' })).code).toBe(code)
})
