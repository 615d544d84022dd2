import { expect, test, vi } from 'vitest'
import { startPages, openForAnswer } from '@/components/testing'
import { maintainService } from '@/services/maintain'
import ProjectsPage from './maintain-project.vue'

const projects = ['五金抛光', '皮面补色'].map((name, at) => ({ id: String(at), name, status: 1 }))
vi.spyOn(maintainService, 'loadMaintainProject').mockResolvedValue({
  code: 200,
  msg: '',
  data: { list: projects, total: 2 },
})
const rows = () => [...document.querySelectorAll<HTMLElement>('.pane:not([inert]) .item')]
const ticked = () => rows().map(({ ariaPressed }) => ariaPressed === 'true')

test('a project that somebody has worked on is given up only among those chosen', async () => {
  await startPages({ opener: { render: () => 'opener' }, projects: ProjectsPage })
  void openForAnswer('projects', {
    multiple: 1,
    value: [{ ...projects[0], maintainers: [{ id: '1', name: '徐凯' }] }, projects[1]],
  })
  await vi.waitFor(() => expect(ticked()).toEqual([true, true]))
  const [locked, free] = rows().map((row) => getComputedStyle(row.querySelector('.text')!).color)
  expect(locked).not.toBe(free)
  for (const row of rows()) row.click()
  await vi.waitFor(() => expect(ticked()).toEqual([true, false]))
  ;[...document.querySelectorAll('button')].find((button) => button.textContent!.trim() === '已选')!.click()
  await vi.waitFor(() => expect(ticked()).toEqual([true]))
  rows()[0]!.click()
  await vi.waitFor(() => expect(rows()).toEqual([]))
})
