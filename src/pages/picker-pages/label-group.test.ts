import { expect, test, vi } from 'vitest'
import { startPages, openForAnswer } from '@/components/testing'
import { goodService } from '@/services/good'
import GroupsPage from './label-group.vue'

const groups = ['陈列', '活动'].map((name, at) => ({ id: String(at), name, tgCount: 2 }))
vi.spyOn(goodService, 'loadTagGroupDataSource').mockResolvedValue({
  code: 200,
  msg: '',
  data: { list: groups, noGroup: 0, total: 2 },
})
const boxes = () => [...document.querySelectorAll<HTMLElement>('.pane:not([inert]) [role=checkbox]')]
async function open(query: object) {
  await startPages({ opener: { render: () => 'opener' }, groups: GroupsPage })
  const picked = openForAnswer('groups', query)
  await vi.waitFor(() => expect(boxes()).toHaveLength(2))
  return { picked }
}

test('the only group, tapped again, empties the field; another takes its place', async () => {
  for (const [at, answer] of [
    [0, {}],
    [1, groups[1]],
  ] as const) {
    const { picked } = await open({ value: groups[0] })
    expect(boxes()[0]!.ariaChecked).toBe('true')
    boxes()[at]!.click()
    expect(await picked).toEqual(answer)
  }
})

test('chosen groups stand ticked under "已选", where a tap gives them up', async () => {
  await open({ multiple: 1, value: [groups[1]] })
  expect(boxes().map((box) => box.ariaChecked)).toEqual(['false', 'true'])
  ;[...document.querySelectorAll('button')].find((button) => button.textContent!.trim() === '已选')!.click()
  await vi.waitFor(() => expect(boxes().map((box) => box.ariaChecked)).toEqual(['true']))
  boxes()[0]!.click()
  await vi.waitFor(() => expect(boxes()).toEqual([]))
})
