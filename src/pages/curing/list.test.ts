import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { periods } from '@/layout-components/filtering/filter/ranges'
import type { MaintainListQuery, MaintainListRow, MaintainRowPatch } from '@/models/maintain'
import { maintainService } from '@/services/maintain'
import { openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { today } from '@/utils/day'
import MaintainList from './list.vue'

const row: MaintainListRow = {
  id: '5',
  maintainStatus: 2,
  remainTime: 3,
  createTime: '2026-12-01',
  initiator: { id: 'u', name: '徐凯' },
  totalCostPrice: 80,
  totalIncome: 0,
  products: {
    imgUrl: '',
    name: 'Kelly 28',
    showCode: '601',
    completeFrequency: 2,
    source: { name: '回收' },
    maintainProjects: '清洁',
  },
}
const figures = { unMaintain: 4, maintainning: 3, complete: 9, costPrice: 80, income: 0 }
const list = vi.spyOn(maintainService, 'loadMaintainList')
const asked = () => JSON.parse(JSON.stringify(list.mock.lastCall![0])) as MaintainListQuery
const text = () => document.querySelector('.summary-list')!.textContent

const created = ['2026-01-01', '2026-01-31']
beforeEach(async () => {
  list.mockReset().mockImplementation(async () => ({
    code: 200,
    msg: '',
    data: { list: [structuredClone(row)], total: 1, ...figures },
  }))
  const filter = {
    setup: () => (
      void useAnswerPage().answer({
        createTimeRange: created,
        completeTimeRange: ['2026-02-01', ''],
        maintainer: [{ id: 'm' }],
        organization: [{ id: 'o' }],
        category: ['7'],
        payStatus: [2],
      }),
      () => null
    ),
  }
  await startPages({ home: { render: () => null }, 'pages/curing/list': MaintainList, 'pages/curing/filter': filter })
  await openPage('pages/curing/list')
  await expect.element(page.getByText('Kelly 28')).toBeVisible()
})

test('a period means the date that its tab is about; other days of the filter go on holding', async () => {
  expect(asked()).toMatchObject({ status: 2, type: 1, sort: 1, pageIndex: 1 })
  await page.getByText('筛选').click()
  await expect
    .poll(() => asked().select)
    .toMatchObject({
      createStartTime: created[0],
      createEndTime: created[1],
      completeStartTime: '2026-02-01',
      maintainer: ['m'],
      organization: ['o'],
      category: [{ ParentCategoryId: '7', children: [] }],
      payStatus: [2],
    })
  await page.getByText('最近创建').click()
  await page.getByText('最早创建').click()
  await expect.poll(() => asked().sort).toBe(2)
  await page.getByRole('tab', { name: '已完成' }).click()
  await page.getByText('本周').click()
  const [from, to] = periods().week
  await expect.poll(asked).toMatchObject({
    status: 1,
    sort: 1,
    select: { createStartTime: created[0], completeStartTime: from, completeEndTime: to },
  })
  await page.getByRole('tab', { name: '已取消' }).click()
  await expect.poll(asked).toMatchObject({ status: 4, select: { cancelStartTime: from, cancelEndTime: to } })
  expect(asked().select).not.toHaveProperty('completeStartTime')
  await expect.poll(text).not.toContain('养护成本0')
})

test('who has looked at what was finished on some days finds all open orders afterwards', async () => {
  await page.getByRole('tab', { name: '已完成' }).click()
  await page.getByText('筛选').click()
  await expect.poll(asked).toMatchObject({ status: 1, select: { completeStartTime: '2026-02-01' } })
  await page.getByRole('tab', { name: '待养护' }).click()
  await expect.poll(asked).toMatchObject({ status: 2, select: { createStartTime: created[0], maintainer: ['m'] } })
  expect(asked().select).not.toHaveProperty('completeStartTime')
})

test("a customer's item that was added shows his orders, also under the next tab", async () => {
  dispatchRefreshEvent('newOutsideMaintenance')
  await expect.poll(asked).toMatchObject({ type: 2, status: 2 })
  await expect.element(page.getByRole('radio', { name: '外部' })).toBeChecked()
  await page.getByRole('tab', { name: '养护中' }).click()
  await expect.poll(asked).toMatchObject({ type: 2, status: 3 })
})

test('an edited order changes in its row; one that has moved on belongs to another tab', async () => {
  const patch: MaintainRowPatch = {
    id: '5',
    startTime: today(),
    cycle: '6',
    hasCost: 2,
    hasIncome: 1,
    totalCostPrice: '80',
    totalIncome: '120',
    maintainStatus: 2,
    products: [{ id: 'g', maintainProjects: '清洁,补色' }],
  }
  dispatchRefreshEvent('maintenance', patch)
  await expect.poll(text).toContain('清洁,补色')
  for (const shown of ['￥120/养护收入', '剩余(5天)', '徐凯']) expect(text()).toContain(shown)
  expect(text()).not.toContain('￥80/')
  list.mockImplementation(async () => ({ code: 200, msg: '', data: { list: [], total: 0, ...figures } }))
  dispatchRefreshEvent('maintenance', { ...patch, maintainStatus: 3 })
  await expect.poll(text).toContain('当前条件下暂无养护单哦~')
})

test('an order whose end was corrected is read anew: it may have been late', async () => {
  const ended = (completeTime: string, remainTime: number) =>
    list.mockImplementation(async () => ({
      code: 200,
      msg: '',
      data: { list: [{ ...row, maintainStatus: 1, completeTime, remainTime }], total: 1, ...figures },
    }))
  ended('2026-12-05', 1)
  await page.getByRole('tab', { name: '已完成' }).click()
  await expect.poll(text).toContain('准时完成')
  ended('2026-12-08', -2)
  dispatchRefreshEvent('maintenance', {
    id: '5',
    hasCost: 2,
    hasIncome: 2,
    maintainStatus: 1,
    completeTime: '2026-12-08',
    products: [{ id: 'g', maintainProjects: '清洁' }],
  })
  await expect.poll(text).toContain('超时(2天)2026-12-08')
})
