/*
 * Plays through what `withTap` does when an action succeeds, is refused or fails. Each row lists
 * the outcomes of successive tries, the user's answer and the expected result; an undefined answer
 * means that no question may appear.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showModal } from '@/shell'
import { tapMissing, withTap } from './fresh-tap'

vi.mock('@/shell', () => ({ showModal: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

const broken = new Error('no network')
test.each<[string, (Error | undefined)[], boolean | undefined, unknown]>([
  ['what is allowed asks nothing', [undefined], undefined, true],
  ['what is refused is done after another tap', [tapMissing(), undefined], true, true],
  ['who declines is asked once', [tapMissing()], false, false],
  ['what is refused even then fails', [tapMissing(), broken], true, broken],
  ['another failure needs no tap', [broken], undefined, broken],
])('%s', async (_, outcomes, answer, result) => {
  vi.mocked(showModal).mockResolvedValue(!!answer)
  const act = vi.fn(async () => {
    // The running call is counted already, so the first try takes `outcomes[0]`.
    const error = outcomes[act.mock.calls.length - 1]
    if (error) throw error
  })
  // `toBe` compares identity: the very error that was thrown has to come through.
  expect(await withTap(act, { content: '是否复制？' }).catch((error) => error)).toBe(result)
  expect([act, showModal].map((one) => vi.mocked(one).mock.calls.length)).toEqual([
    outcomes.length,
    answer === undefined ? 0 : 1,
  ])
})
