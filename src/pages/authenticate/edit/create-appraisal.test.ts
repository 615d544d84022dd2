import { expect, test, vi } from 'vitest'
import { type AppraisalOrder, type NewAppraisal, AppraisalStatus } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { createAppraisal } from './create-appraisal'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const watch = { name: '手表', productImgList: ['/watch.jpg'] }
const corrected = { name: '劳力士 手表', productImgList: ['/back.jpg', 'https://files.example/watch.jpg'] }
test.each([
  ['is running', AppraisalStatus.RUNNING, watch, /JD1.*是同一单吗/, 1],
  ['was corrected and finished by a colleague', AppraisalStatus.DONE, corrected, /已完成的鉴定单 JD1.*是同一单吗/, 1],
  [
    'was cancelled, so that its fee may lie in the wallet',
    AppraisalStatus.CANCELLED,
    watch,
    /JD1.*随后被取消.*仍要提交/,
    2,
  ],
])(
  "an appraisal of a customer's watch got lost and %s: it is asked about",
  async (_, status, item, question, times) => {
    vi.spyOn(authenticateService, 'getAppraisalList').mockResolvedValue(
      ok({ list: [{ id: `${status}`, status, products: [item] }], total: 1 }) as never,
    )
    vi.spyOn(authenticateService, 'getAppraisalRecord').mockResolvedValue(ok({ list: [], total: 0 }))
    vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(
      ok({ showCode: 'JD1', status, products: [item] } as unknown as AppraisalOrder),
    )
    const send = vi
      .spyOn(authenticateService, 'addExternalAppraisal')
      .mockReset()
      .mockRejectedValueOnce(new Error('no answer'))
      .mockResolvedValue(ok(null))
    vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
    const appraisal = { customer: `customer ${status}`, startTime: '2026-12-31', products: [watch] } as NewAppraisal
    await expect(createAppraisal(appraisal)).rejects.toThrow('no answer')
    expect((await createAppraisal(appraisal)).code).toBe(200)
    expect(confirm).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ message: expect.stringMatching(question) }),
    )
    expect(send).toHaveBeenCalledTimes(times)
  },
)
