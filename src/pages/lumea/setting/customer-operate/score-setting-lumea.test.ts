import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import type { PointRuleNew } from '@/models/points'
import { customerOperateService } from '@/services/customer-operate'
import PointsPage from './score-setting-lumea.vue'

const rules: PointRuleNew = {
  getScore: 1,
  useScore: 2,
  useRule: { use: 100, deduct: 10, limit: 20 },
  pointValidDays: 365,
  getRules: [
    { expense: 100, get: 1, pointOrderTypes: [3, 4] },
    { expense: 200, get: 3, pointOrderTypes: [1] },
    { expense: 5, get: 5, pointOrderTypes: [5] },
  ],
}
const save = vi.spyOn(customerOperateService, 'updatePointRuleNew')
beforeEach(() => void save.mockReset().mockResolvedValue({ code: 500, msg: '', data: null }))

async function open(known: PointRuleNew) {
  vi.spyOn(customerOperateService, 'getPointRuleDetailsNew').mockResolvedValue({ code: 200, msg: '', data: known })
  await startPages({ settings: PointsPage })
  await vi.waitFor(() => expect(buttons('保存')).toHaveLength(1))
}
const buttons = (text: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('[data-path=settings] button')].filter(
    (one) => one.textContent!.trim() === text,
  )
const scenario = (name: string) =>
  buttons(name).map(({ ariaPressed, disabled }) => (ariaPressed === 'true' ? 'chosen' : disabled ? 'taken' : 'free'))
const choose = async (text: string, at: number) => (
  buttons(text)[at]!.click(),
  await new Promise((done) => setTimeout(done, 50))
)
const flip = async (at: number) => (
  document.querySelectorAll<HTMLElement>('[data-path=settings] [role=switch]')[at]!.click(),
  await new Promise((done) => setTimeout(done, 50))
)

test('a scenario belongs to one rule, which gives it back to the others', async () => {
  await open(rules)
  expect(scenario('销售订单')).toEqual(['chosen', 'taken', 'taken'])
  await choose('销售订单', 1)
  await choose('销售订单', 0)
  expect(scenario('销售订单')).toEqual(['free', 'free', 'free'])
  await choose('销售订单', 1)
  await choose('删除', 2)
  expect(scenario('销售订单')).toEqual(['taken', 'chosen'])
  await tap('保存')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith({
      grantRuleStatus: 1,
      deductionPointsStatus: 2,
      pointValidDays: 365,
      getPointRules: [
        { perSpentAmount: 100, perGetPoints: 1, pointOrderTypes: [4] },
        { perSpentAmount: 200, perGetPoints: 3, pointOrderTypes: [1, 3] },
      ],
    }),
  )
})

test.each([
  [
    'a rule without a scenario stops the save, also while earning is off',
    { ...rules, getScore: 2, getRules: [{ expense: 1, get: 1 }] },
    false,
  ],
  [
    'with all scenarios taken it passes',
    {
      ...rules,
      getRules: [
        { expense: 1, get: 1, pointOrderTypes: [1, 2, 3, 4, 5] },
        { expense: 1, get: 1 },
      ],
    },
    true,
  ],
  ['earning needs a rule', { ...rules, getRules: [] }, false],
  ['without earning no rule is needed', { ...rules, getScore: 2, getRules: [] }, true],
])('%s', async (_, known, saved) => {
  await open(known)
  await tap('保存')
  expect(save).toHaveBeenCalledTimes(saved ? 1 : 0)
})

test('a deduction that is switched on again has its numbers', async () => {
  await open(rules)
  await flip(1)
  await tap('保存')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith(
      expect.objectContaining({ deductionPointsStatus: 1, points: 100, deductionAmount: 10, deductionLimit: 20 }),
    ),
  )
})
