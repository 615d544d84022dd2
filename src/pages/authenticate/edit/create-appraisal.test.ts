import { expect, test, vi } from 'vitest'
import { type AppraisalOrder, type NewAppraisal, AppraisalStatus } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'
import { creates } from '@/services/changes'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { RequestFailure } from '@/utils/request/transport'
import { createAppraisal } from './create-appraisal'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const { RUNNING, DONE, CANCELLED } = AppraisalStatus
const watch = { name: '手表', productImgList: ['/watch.jpg'] }
const corrected = { name: '劳力士 手表', productImgList: ['/back.jpg', 'https://files.example/watch.jpg'] }
test.each([
  ['is running: it is found', RUNNING, watch, [], 1],
  ['was corrected and finished by a colleague: it is found', DONE, corrected, [], 1],
  ["isn't there, but another one of its name", RUNNING, { ...watch, productImgList: ['/other.jpg'] }, [], 2],
  [
    'was cancelled, so that its fee may lie in the wallet: it is asked about',
    CANCELLED,
    watch,
    [expect.stringMatching(/JD1（手表）.*随后被取消.*仍要提交/)],
    2,
  ],
])("an appraisal of a customer's watch got no answer and %s", async (_, status, item, questions, times) => {
  vi.spyOn(authenticateService, 'getAppraisalList').mockImplementation(
    async () => ok({ list: send.mock.calls.map(() => ({ id: '1', status, products: [item] })), total: 1 }) as never,
  )
  vi.spyOn(authenticateService, 'getAppraisalRecord').mockResolvedValue(ok({ list: [], total: 0 }))
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(
    ok({ showCode: 'JD1', status, products: [item] } as unknown as AppraisalOrder),
  )
  const send = vi.fn().mockRejectedValueOnce(new RequestFailure(-1, '')).mockResolvedValue(ok(null))
  vi.spyOn(authenticateService, 'addExternalAppraisal').mockImplementation(creates('appraisal', send))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  const appraisal = { customer: 'c1', startTime: '2026-12-31', products: [watch] } as NewAppraisal
  const { code } = await createAppraisal(appraisal)
  if (code !== 200) await createAppraisal(appraisal)
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(questions)
  expect(send).toHaveBeenCalledTimes(times)
})
