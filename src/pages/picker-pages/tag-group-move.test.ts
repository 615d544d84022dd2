import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, openPage } from '@/components/testing'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { request } from '@/utils/request/request'
import ListPage from '../tag/list.vue'
import MovePage from './tag-group-move.vue'

vi.mock('@/utils/request/request', async (original) => ({
  ...(await original<object>()),
  request: vi.fn(async () => ({ code: 200, msg: '', data: null })),
}))
const tags = Array.from({ length: 51 }, (_, at) => ({ id: String(at), name: `标签${at}` }))

beforeEach(() => void vi.clearAllMocks())

test.each([
  [1, 60 - 50],
  [2, 60 + 50],
])(
  'fifty tags at most move at once (%i), and their group counts them before the list has come again',
  async (type, count) => {
    const groups = vi
      .spyOn(goodService, 'loadTagGroupDataSource')
      .mockResolvedValueOnce(ok({ list: [{ id: '7', name: '陈列', tgCount: 60 }], total: 1, noGroup: 0 }))
      .mockReturnValue(new Promise(() => {}))
    vi.spyOn(goodService, 'loadTagDataSource').mockResolvedValue(ok({ list: [], total: 0 }))
    vi.spyOn(goodService, 'getTagGroupMoveList').mockResolvedValue(ok({ list: tags.slice(49), total: 2 }))
    await startPages({ tags: ListPage, move: MovePage })
    const button = (text: string) =>
      vi.waitUntil(() =>
        [...document.querySelectorAll<HTMLButtonElement>('button:enabled')].find((one) =>
          one.textContent!.trim().startsWith(text),
        ),
      )
    ;(await button('按分组')).click()
    await button('陈列')
    await openPage('move', { id: '7', type, multiple: 1, value: tags.slice(0, 49) })
    for (const { name } of tags.slice(49)) (await button(name)).click()
    ;(await button('确认')).click()
    await vi.waitFor(() => expect(document.querySelector('[data-path=tags]')!.textContent).toContain(`${count} 标签`))
    expect(vi.mocked(request).mock.calls.map(([{ data }]) => data)).toEqual([
      { moveType: type, groupId: '7', tagIds: tags.slice(0, 50).map(({ id }) => id) },
    ])
    expect(groups).toHaveBeenCalledTimes(2)
  },
)
