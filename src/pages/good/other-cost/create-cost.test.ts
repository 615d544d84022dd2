import { expect, test, vi } from 'vitest'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import type { ComprehensiveCost } from '@/models/good/record'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { session, setSession } from '@/utils/request/session'
import { createCost } from './create-cost'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const [now, before] = [timeOf(Date.now()), '2026-12-31 09:00:00']
test.each<[string, string, number, string[], number, string?]>([
  ['a colleague has added', '陈浩', 12, [now], 0],
  ['was there when the form opened', '何欣', 12, [before], 0],
  ['the user has just added for something else', '何欣', 12, [now], 0, '盒子'],
  ['has arrived', '何欣', 12, [now], 1],
  ['has arrived and was corrected', '何欣', 15, [now, now], 1],
])(
  'after the answer to a cost got lost, the item has one that %s',
  async (productId, creator, amount, times, asked, remark) => {
    setSession({ ...session, userName: () => '何欣' })
    const cost = {
      id: productId,
      type: { id: 'parcel', name: '快递费' },
      amount,
      date: '2026-12-31',
      creator,
      remark,
    } as OtherCost
    vi.spyOn(goodService, 'getGoodOtherCostSummary').mockResolvedValue(
      ok({ otherCost: amount, otherCostData: [{ id: productId, type: 1 }] } as unknown as ComprehensiveCost),
    )
    vi.spyOn(goodService, 'getGoodOtherCostDetail').mockResolvedValue(ok(cost))
    const list = times.map((operateTime) => ({ operateTitle: '', operateTime, contents: [] }))
    vi.spyOn(goodService, 'getGoodOtherCostRecord').mockResolvedValue(ok({ list, total: list.length }))
    const send = vi.spyOn(goodService, 'addGoodOtherCost').mockReset().mockResolvedValue(ok(null))
    vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
    if (times.includes(before)) {
      createCost.learn({ productId })
      await new Promise((done) => setTimeout(done, 20))
    }
    const entered = { productId, typeId: 'parcel', amount: '12', date: '2026-12-31' } as OtherCostForm
    send.mockRejectedValueOnce(new Error('no answer'))
    await expect(createCost(entered)).rejects.toThrow('no answer')
    expect((await createCost(entered)).code).toBe(200)
    expect([vi.mocked(confirm).mock.calls.length, send.mock.calls.length]).toEqual([asked, 2 - asked])
  },
)
