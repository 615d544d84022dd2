import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { customerOperateService } from '@/services/customer-operate'
import { ok } from '@/services/testing'
import LevelEditor from './level-editor.vue'

test.each([
  ['1000.', '1000'],
  ['.5', '0.5'],
  ['12.345', '12.35'],
])('the least spending of a level that is typed as %s is saved as an amount: %s', async (typed, saved) => {
  const add = vi.fn().mockResolvedValue(ok(null))
  vi.spyOn(customerOperateService, 'addGradeInfo').mockImplementation(add)
  const shell = await startPages({ list: { render: () => null }, edit: LevelEditor })
  await shell.open('edit')
  for (const [at, text] of [`等级${saved}`, typed].entries()) {
    const field = document.querySelectorAll<HTMLInputElement>('[data-path=edit] input')[at]!
    field.value = text
    field.dispatchEvent(new Event('input'))
  }
  await tap('保存')
  await vi.waitFor(() => expect(add.mock.lastCall?.[0]).toMatchObject({ minAmount: saved }))
})
