import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { goodService } from '@/services/good'
import ExceedPage from './exceed-set.vue'

const answer = <T>(data: T) => ({ code: 200, msg: '', data })
const button = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('button')].find(
    (one) => text === (one.ariaLabel ?? one.textContent!.trim()),
  )!

test('the rules of overdue goods are sent by source, only when all have days', async () => {
  const list = [5, 4, 3, 2, 1].map((type) => ({ id: `rule-${type}`, overdueType: String(type), overdueDay: type * 10 }))
  vi.spyOn(goodService, 'getGoodProductDetails').mockResolvedValue(answer({ overDueStandard: 4, list }))
  const save = vi.spyOn(goodService, 'updateGoodProductDetails').mockResolvedValue(answer(null))
  await startPages({ settings: ExceedPage })
  await vi.waitFor(() => expect(button('保存配置')).toBeDefined())
  button('保存配置').click()
  await new Promise((done) => setTimeout(done, 50))
  expect(save).not.toHaveBeenCalled()
  button('增加').click() // the first source has no rule yet
  button('保存配置').click()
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
