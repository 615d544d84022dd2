/*
 * Walks through a small tree of departments and compares path and rows as one text, so that a path
 * that doesn't fit its rows shows at once. The levels come from a mocked `load` whose single
 * answers can be made to fail or wait; searches either go to the mocked service or along with
 * `load`, depending on `finds`.
 */
import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { mountInPage } from '@/components/testing'
import type { DepartmentNode, DepartmentRow } from '@/models/organisation'
import { LogType } from '@/models/search'
import { orgService } from '@/services/organisation'
import type { ApiResponse } from '@/utils/request/types'
import OrgLevels from './org-levels.vue'

const names: Record<string, string[]> = {
  总部: ['门店', '后台'],
  门店: ['静安', '徐汇'],
  后台: ['财务'],
  静安: [],
  徐汇: [],
  财务: [],
}
const row = (name: string): DepartmentRow => ({ deptId: name, deptName: name, userJoinSize: 1, deptType: 2 })
const answer = (data: unknown, code = 200) => ({ code, msg: '', data }) as ApiResponse<never>
/**
 * Without an id the root is answered, as for a first load that names no level.
 */
const level = (name = '总部') => answer({ ...row(name), children: names[name]!.map(row) } satisfies DepartmentNode)

/** A row is a button that leads down. What is shown reads "path | rows". */
async function open(props: object = {}) {
  const load = vi.fn(async (id?: string) => level(id))
  const page = mountInPage(OrgLevels, {
    props: { title: '部门', placeholder: '部门名称', empty: '没有下级', load, ...props } as never,
    slots: {
      department: ({ item, enter }: { item: DepartmentRow; enter: () => void }) =>
        h('button', { class: 'row', onClick: enter }, item.deptName),
    },
  })
  const texts = (selector: string) =>
    page
      .findAll(selector)
      .map((one) => one.text())
      .join(' ')
  // If there are no rows, the message for an empty level or search takes their place.
  const shown = () => `${texts('nav > :is(button, [aria-current])')} | ${texts('.row') || texts('.no-data p')}`
  const tap = (name: string) =>
    page
      .findAll('nav > button, .row')
      .find((one) => one.text() === name)!
      .trigger('click')
  async function search(words: string) {
    await page.get('input').setValue(words)
    await page.get('input').trigger('blur')
  }
  // Both halves are empty until the first level has arrived.
  await vi.waitFor(() => expect(shown()).not.toBe(' | '))
  return { load, page, shown, tap, search }
}

// Neither a refusal by the server nor a broken connection may move the path, since the rows of the
// old level are still on show.
test('path and rows stay together when a level does not come, or comes too late', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { load, shown, tap } = await open()
  expect(shown()).toBe('总部 | 门店 后台')
  load.mockResolvedValueOnce(answer(null, 500))
  await tap('门店')
  load.mockRejectedValueOnce(new Error('no network'))
  await tap('门店')
  await nextTick()
  expect(shown()).toBe('总部 | 门店 后台')

  // The promise calls its executor at once, so `arrive` is the real resolver before it is used
  // below. 门店 is held back, 后台 overtakes it, and the late answer must then change nothing.
  let arrive = (_: ApiResponse<never>) => {}
  load.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  await tap('门店')
  await tap('后台')
  await vi.waitFor(() => expect(shown()).toBe('总部 后台 | 财务'))
  arrive(level('门店'))
  await nextTick()
  expect(shown()).toBe('总部 后台 | 财务')
  await tap('财务')
  await vi.waitFor(() => expect(shown()).toBe('总部 后台 财务 | 没有下级'))
  await tap('总部')
  await vi.waitFor(() => expect(shown()).toBe('总部 | 门店 后台'))
})

test('a search finds below the start, its finds begin a new path, and an empty box leads back', async () => {
  // The mock compares names only and ignores `deptId`, so it finds 后台 although that isn't below
  // 门店. The start is checked through the arguments of the call instead.
  const find = vi
    .spyOn(orgService, 'orgnizationSearch')
    .mockResolvedValueOnce(answer(null, 500))
    .mockImplementation(async ({ keyWord }) =>
      answer({
        deptData: Object.keys(names)
          .filter((name) => name.includes(keyWord))
          .map(row),
        roleData: [],
      }),
    )
  const { load, shown, tap, search } = await open({
    start: { id: '门店', name: '门店' },
    finds: LogType.department,
    hides: (one: DepartmentRow) => one.deptId === '徐汇',
  })
  expect(shown()).toBe('门店 | 静安')
  // An empty box without a search before it loads nothing, and the failed search after it leaves
  // the level as it was. Hence one call of `load` in all.
  await search('')
  await search('后')
  await nextTick()
  expect(shown()).toBe('门店 | 静安')
  expect(load).toHaveBeenCalledTimes(1)

  // The same words again must ask the server again, because the first attempt failed.
  await search('后')
  await vi.waitFor(() => expect(shown()).toBe(' | 后台'))
  expect(find).toHaveBeenLastCalledWith({ dataType: LogType.department, deptId: '门店', keyWord: '后' })
  await tap('后台')
  await vi.waitFor(() => expect(shown()).toBe('后台 | 财务'))
  await search('')
  await vi.waitFor(() => expect(shown()).toBe('门店 | 静安'))
  // The service does find 徐汇, but `hides` applies to finds as well, so nothing is left to show.
  await search('徐汇')
  await vi.waitFor(() => expect(shown()).toBe(' | 暂无搜索结果哦\n换个关键词试试吧～'))
})

// Without `finds` the words are passed to `load`, here on the way back to 总部 and again on the way
// down to 后台. The mock doesn't filter by them, so the calls are compared and not the rows.
test('words that narrow each level go along, and a new search begins at the start', async () => {
  const { load, shown, tap, search } = await open()
  await tap('门店')
  await vi.waitFor(() => expect(shown()).toBe('总部 门店 | 静安 徐汇'))
  await search('敏')
  await vi.waitFor(() => expect(shown()).toBe('总部 | 门店 后台'))
  await tap('后台')
  expect(load.mock.calls.slice(-2)).toEqual([
    ['总部', '敏'],
    ['后台', '敏'],
  ])
})
