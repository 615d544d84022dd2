import { expect, test, vi } from 'vitest'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import type { ComprehensiveCost } from '@/models/good/record'
import type { ChangeRecord } from '@/models/operate-log'
import { creates } from '@/services/changes'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { RequestFailure } from '@/utils/request/transport'
import { session, setSession } from '@/utils/request/session'
import type { PageData } from '@/utils/request/types'
import { createCost } from './create-cost'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

test.each<[string, Partial<OtherCost>, { isOld?: boolean; sent: number; asked: string[] }]>([
  ['has arrived', {}, { sent: 1, asked: [] }],
  ['has arrived and was corrected', { amount: 15 }, { sent: 1, asked: ['后改为¥15'] }],
  ['a colleague has added', { creator: '陈浩' }, { sent: 2, asked: [] }],
  ['was there when the form opened', {}, { isOld: true, sent: 2, asked: [] }],
])('after the answer to a cost got lost, the item has one that %s', async (productId, more, { isOld, sent, asked }) => {
  setSession({ ...session, userName: () => '何欣' })
  const entered = { productId, typeId: 'parcel', amount: '12', date: '2026-12-31' } as OtherCostForm
  const cost = { ...entered, id: productId, type: { id: 'parcel', name: '快递费' }, creator: '何欣', ...more }
  const rows = isOld ? [{ id: productId, type: 1 }] : []
  vi.spyOn(goodService, 'getGoodOtherCostSummary').mockImplementation(async () =>
    ok({ otherCost: 12, otherCostData: [...rows] } as unknown as ComprehensiveCost),
  )
  vi.spyOn(goodService, 'getGoodOtherCostDetail').mockResolvedValue(ok(cost as unknown as OtherCost))
  const history = Array(more.amount ? 2 : 1).fill({ operateTime: timeOf(Date.now()) })
  vi.spyOn(goodService, 'getGoodOtherCostRecord').mockResolvedValue(ok({ list: history } as PageData<ChangeRecord>))
  const add = vi.fn().mockResolvedValue(ok(null))
  vi.spyOn(goodService, 'addGoodOtherCost').mockImplementation(creates('otherCost', add))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')

  add.mockImplementationOnce(async () => {
    if (!isOld) rows.push({ id: productId, type: 1 })
    throw new RequestFailure(-1, 'no answer')
  })
  const { code } = await createCost(entered)
  if (code !== 200) expect((await createCost(entered)).code).toBe(200)
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(
    asked.map((news) => expect.stringContaining(news)),
  )
  expect(add).toHaveBeenCalledTimes(sent)
})
