/*
 * Tests that the customer analysis page saves its six periods only when they fit together. Each
 * case loads the days by kind, taps save and compares all requests made with the expected one, or
 * with none.
 */
import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import AnalysisPage from './analysis-setting.vue'

const save = vi.spyOn(customerService, 'updateCustomerAnalysisSetting').mockResolvedValue(ok(null))

test.each([
  ['all days in the order of their kinds; equal ones pass', [30, 30, 40, 30, 7, 8], true],
  ['not while somebody is lost before he stops being active', [90, 30, 29, 30, 7, 8], false],
  ['not while a buyer is lost before that', [29, 30, 40, 30, 7, 8], false],
  ['not while a kind has no days', [90, 30, 90, 30, 7], false],
])('saves %s', async (_, days, saved) => {
  save.mockClear()
  vi.spyOn(customerService, 'getCustomerAnalysisSetting').mockResolvedValue(
    ok(days.map((analyseDay, at) => ({ id: `rule-${at + 1}`, analyseType: at + 1, analyseDay })).reverse()),
  )
  // The rules were served in reverse, so the expected order shows that the page sorts them by
  // kind.
  await startPages({ settings: AnalysisPage })
  await tap('保存配置')
  // A refused save gives nothing to wait for, so a fixed pause leaves time for a request that
  // shouldn't come.
  await new Promise((done) => setTimeout(done, 100))
  expect(save.mock.calls).toEqual(saved ? [[days.map((analyseDay, at) => ({ id: `rule-${at + 1}`, analyseDay }))]] : [])
})
