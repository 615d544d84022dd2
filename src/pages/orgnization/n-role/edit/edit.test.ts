import { expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import EditPage from './edit.vue'

test.each([
  ['as they were', ['客户管理', '客户管理'], true],
  ['others', ['客户管理'], false],
])('a new role is left without a question if its rights are %s', async (_, taps, letsGo) => {
  const shell = await startPages({ list: { render: () => null }, edit: EditPage })
  await openPage('edit')
  await tap(...taps, '返回')
  await vi.waitFor(() => {
    const isAsked = document.querySelector('[role=alertdialog]') !== null
    expect([shell.top()!.route.path, isAsked]).toEqual(letsGo ? ['list', false] : ['edit', true])
  })
})
