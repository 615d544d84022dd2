import { expect, test, vi } from 'vitest'
import { button, mountInPage, startPages, tap, textsOf } from '@/components/testing'
import type { DailyExpense } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import Detail from './detail/detail.vue'
import Edit from './edit/edit.vue'
import DailyDay from './list/components/daily-day.vue'

test.each([undefined, 3])('an entry whose kind is %s is shown, opened and edited, and keeps it', async (kind) => {
  const type = { id: '7', name: '转账' }
  const entry = { id: '1', ieType: kind as never, amount: 80, type, creator: '安娜', receiptStatus: 1 }
  const stored: DailyExpense = { ...entry, date: '2026-12-01', account: '工商银行 2', editStatus: true, payInfo: {} }
  useUserStore().shops = [{ id: '5', name: '静安店' }]
  vi.spyOn(dailyIeService, 'getExpenseDetail').mockImplementation(async () => ok({ ...stored }))
  vi.spyOn(dailyIeService, 'getExpenseTypeList').mockResolvedValue(ok({ list: [], total: 0 }))
  const save = vi.spyOn(dailyIeService, 'updateExpense').mockResolvedValue(ok(null))

  const day = mountInPage(DailyDay, { props: { day: { date: '2026-12-01', income: 0, expend: 0, detail: [entry] } } })
  expect(day.get('strong').text()).toBe('¥80') // nobody knows whether it came or went
  day.unmount()
  const { open } = await startPages({ home: { render: () => null }, detail: Detail, 'pages/daily-ie/edit/edit': Edit })
  await open('detail?id=1')
  await vi.waitFor(() => expect(document.querySelector('.amount-head')!.textContent).toMatch(/转账¥80$/))
  await tap('修改')
  await vi.waitUntil(() => button('保存'))
  await tap('保存')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith(
      expect.objectContaining({ ieType: kind, typeId: '7', amount: '80', account: '工商银行 2' }),
    ),
  )
})

test('an income that was lowered below what has come in tells how much that is too much', async () => {
  const receivablesInfo = { receivable: 50, accounts: [{ amount: 60 }] }
  const income = {
    id: '1',
    ieType: 2,
    amount: 50,
    date: '2026-12-01',
    creator: '安娜',
    editStatus: true,
    receivablesInfo,
  }
  vi.spyOn(dailyIeService, 'getExpenseDetail').mockResolvedValue(ok(income as DailyExpense))
  const { open } = await startPages({ home: { render: () => null }, detail: Detail })
  await open('detail?id=1')
  await vi.waitFor(() => expect(textsOf('.row')).toEqual(expect.arrayContaining(['收款明细¥50已收', '多收金额¥10'])))
})
