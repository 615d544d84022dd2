import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import ExceedPage from './exceed-set.vue'

test('the rules of overdue goods are sent by source, only when all have days', async () => {
  const list = [5, 4, 3, 2, 1].map((type) => ({ id: `rule-${type}`, overdueType: String(type), overdueDay: type * 10 }))
  vi.spyOn(goodService, 'getGoodProductDetails').mockResolvedValue(ok({ overDueStandard: 4, list }))
  const save = vi.spyOn(goodService, 'updateGoodProductDetails').mockResolvedValue(ok(null))
  await startPages({ settings: ExceedPage })
  await tap('保存配置')
  await new Promise((done) => setTimeout(done, 50))
  expect(save).not.toHaveBeenCalled()
  document.querySelector<HTMLElement>('[aria-label=增加]')!.click() // the first source has no rule yet
  await tap('保存配置')
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(1))
  expect(save.mock.calls[0]![0]).toMatchObject({
    overDueStandard: 4,
    data: [
      ['', 1],
      ['rule-1', 10],
      ['rule-2', 20],
      ['rule-3', 30],
      ['rule-4', 40],
      ['rule-5', 50],
    ].map(([id, overdueDay]) => ({ id, overdueDay })),
  })
})
