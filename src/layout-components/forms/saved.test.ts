import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages, tap } from '@/components/testing'
import { useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import type { ApiResponse } from '@/utils/request/types'

const empty = { render: () => null }

test.each([
  ['closes', undefined, 'close', 'home'],
  ['makes way for its success page', 'success', 'replace', 'success'],
] as const)('a form that was saved under another page %s once the user is back', async (_, success, leaving, after) => {
  let answer = () => {}
  const form = {
    setup() {
      const page = usePage()
      const { save } = useSave({
        send: () => new Promise<ApiResponse>((resolve) => (answer = () => resolve(ok(null)))),
        done: success && (() => showSuccess(page, success as never)),
      })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form, viewer: empty, success: empty })
  await shell.open('form')
  await tap('保存')
  await shell.open('viewer')
  const leave = vi.spyOn(shell, leaving)
  answer()
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce(), 5000)
  await leave.mock.results[0]!.value
  expect(shell.top()!.route.path).toBe('viewer')
  await shell.back()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(after))
})
