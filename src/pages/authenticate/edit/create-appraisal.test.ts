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

/** Orders that the app knows from another test aren't new to it. */
let lastId = 0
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
  const row = { id: String(++lastId), status, products: [item] }
  vi.spyOn(authenticateService, 'getAppraisalList').mockImplementation(
    async () => ok({ list: send.mock.calls.map(() => row), total: 1 }) as never,
  )
  vi.spyOn(authenticateService, 'getAppraisalRecord').mockResolvedValue(ok({ list: [], total: 0 }))
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(
    ok({ showCode: 'JD1', ...row } as unknown as AppraisalOrder),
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

test.each([
  ['the user has begun it: it is found', 'me', 200],
  ["only a colleague has begun one: it isn't saved", 'colleague', 0],
])('an appraisal of a bag got no answer, and %s', async (_, initiator, code) => {
  const send = vi.fn().mockRejectedValue(new RequestFailure(-1, ''))
  const row = { id: String(++lastId), status: RUNNING, initiator: { id: initiator }, products: [{ id: 'bag' }] }
  vi.spyOn(authenticateService, 'getAppraisalList').mockImplementation(
    async () => ok({ list: send.mock.calls.map(() => row), total: 1 }) as never,
  )
  vi.spyOn(authenticateService, 'getAppraisalRecord').mockResolvedValue(ok({ list: [], total: 0 }))
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(ok(row as unknown as AppraisalOrder))
  vi.spyOn(authenticateService, 'addStockAppraisal').mockImplementation(creates('appraisal', send))
  const appraisal = { initiator: 'me', startTime: '2026-12-31', products: [{ id: 'bag' }] } as NewAppraisal
  expect((await createAppraisal(appraisal)).code).toBe(code)
})
