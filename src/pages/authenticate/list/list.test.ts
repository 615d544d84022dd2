/*
 * Runs the appraisal list in a browser page and checks both what it asks of the service and what
 * it shows. The two service calls are spied on and get new answers before each test, after which
 * the page is opened again. The filter route gets a stub page that hands back `answer` as soon as
 * it is set up and leaves the status it was opened with in `told`, so a test has to set `answer`
 * before it taps 筛选. Changes to an order arrive through the refresh event instead of a second
 * request.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { periods } from '@/layout-components/filtering/filter/ranges'
import type { AppraisalListRow } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'
import { ok } from '@/services/testing'
import { openPage, usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { today } from '@/utils/day'
import AppraisalList from './list.vue'

/**
 * The negative `remainTime` is what the row shows as 超时 (3天), and the two products give the edit
 * test one that changes and one that does not.
 */
const row: AppraisalListRow = {
  id: '5',
  type: 1,
  status: 2,
  remainTime: -3,
  createTime: '2026-12-01',
  serverType: 1,
  appraiser: [],
  initiator: { id: '1', name: '徐凯' },
  hasCost: 2,
  hasIncome: 2,
  products: [
    { id: 'a', name: 'Kelly 28' },
    { id: 'b', name: 'Santos' },
  ],
}
const list = vi.spyOn(authenticateService, 'getAppraisalList')
const figures = vi.spyOn(authenticateService, 'getAppraisalSummary')
/**
 * The last request as it would look in JSON. The round trip drops keys whose value is undefined,
 * so `not.toHaveProperty('status')` holds whether the page leaves the key out or sets it to
 * undefined.
 */
const asked = () =>
  JSON.parse(JSON.stringify(list.mock.lastCall![0])) as Record<string, unknown> & { select: Record<string, unknown> }
const dates = () => Object.fromEntries(Object.entries(asked().select).filter(([key]) => key.endsWith('Time')))
const month = periods().month
/** What the page with all filters answers, and for which tab it was opened. */
let answer = {}
let told: unknown

// The reset also empties the recorded calls, so `lastCall` belongs to the running test. Waiting
// for the row at the end makes sure that the first list request has been made and answered.
beforeEach(async () => {
  list
    .mockReset()
    .mockResolvedValue(
      ok({ list: [row], total: 1, appraising: 4, complete: 2, cancel: 0, inappraisingProduct: 5, appraisedProduct: 2 }),
    )
  figures
    .mockReset()
    .mockResolvedValue(ok({ income: 0, cost: 80, passRate: 50, unappraiseCount: 5, appraisedCount: 2 }))
  // Reads the query and answers within `setup`, then renders nothing, so one tap on 筛选 stands for
  // opening the filters, choosing and confirming.
  const filter = {
    setup: () => (void (told = usePage().query.status), void useAnswerPage().answer(answer), () => null),
  }
  await startPages({
    home: { render: () => null },
    'pages/authenticate/list/list': AppraisalList,
    'pages/authenticate/list/filter': filter,
  })
  await openPage('pages/authenticate/list/list')
  await expect.element(page.getByText('Kelly 28')).toBeVisible()
})

test("each tab has its own dates: the chip means them, and ranges that it can't show are dropped", async () => {
  expect(asked()).toMatchObject({ status: 2, sort: 1, type: 1 })
  expect(dates()).toEqual({ createStartTime: month[0], createEndTime: month[1] })
  await expect
    .poll(() => figures.mock.lastCall?.[0])
    .toMatchObject({ status: 2, sort: 1, type: 1, select: { createStartTime: month[0] } })

  await page.getByRole('tab', { name: '已鉴定(2)' }).click()
  await expect.poll(() => asked().status).toBe(1)
  expect(dates()).toEqual({ completeStartTime: month[0], completeEndTime: month[1] })
  await expect.element(page.getByText('最近完成')).toBeVisible()

  // The open end of the creation range must not be sent as a date: only `createStartTime` is
  // expected for it, while the completion range gives both of its ends.
  answer = {
    createTimeRange: ['2026-01-01', null],
    completeTimeRange: ['2026-02-01', '2026-02-03'],
    appraisalStatus: 3,
    category: ['1'],
    brand: [{ id: '7', name: '' }],
  }
  await page.getByText('筛选').click()
  await expect
    .poll(dates)
    .toEqual({ createStartTime: '2026-01-01', completeStartTime: '2026-02-01', completeEndTime: '2026-02-03' })
  expect(told).toBe(1)
  expect(asked().select).toMatchObject({
    appraisalStatus: 3,
    category: [{ parentCategoryId: '1', children: [] }],
    brand: ['7'],
  })

  // Without a status the completion dates no longer apply and are dropped, but the start of
  // creation that was chosen on the other tab stays.
  await page.getByRole('tab', { name: '全部' }).click()
  await expect.poll(dates).toEqual({ createStartTime: '2026-01-01' })
  expect(asked()).not.toHaveProperty('status')
  // The chip replaces the half-open range with today at both ends; a second tap takes it off and
  // leaves no dates at all.
  await page.getByText('今日').click()
  await expect.poll(dates).toEqual({ createStartTime: today(), createEndTime: today() })
  await page.getByText('今日').click()
  await expect.poll(dates).toEqual({})
})

test('an edited order changes in its row', async () => {
  const before = list.mock.calls.length
  await expect.element(page.getByText('超时 (3天)')).toBeVisible()
  // Nine days from today leave eight after today, hence 剩余(8天). The event names only product b, so
  // Santos gets its cost of 80 while Kelly 28 stays in the row at 0.
  dispatchRefreshEvent('appraisal', {
    id: '5',
    startDate: today(),
    cycle: '9',
    hasCost: 1,
    hasIncome: 2,
    products: [{ id: 'b', cost: '80' }],
  })
  await expect.element(page.getByText('剩余(8天)')).toBeVisible()
  expect([...document.querySelectorAll('.form-good')].map(({ textContent }) => textContent.replace(/\s/g, ''))).toEqual(
    ['Kelly28¥0/鉴定成本', 'Santos¥80/鉴定成本'],
  )
  await expect.element(page.getByText('徐凯')).toBeVisible()
  // An equal number of calls proves that the row was changed in place and the list was not loaded
  // again.
  expect(list.mock.calls.length).toBe(before)
})

test('figures that the server has left out are missing in their drawer, too', async () => {
  // Replaces the answer for later calls only; changing the tab makes the page ask for the figures
  // again.
  figures.mockResolvedValue(ok({} as never))
  await page.getByRole('tab', { name: '全部' }).click()
  await page.getByRole('button', { name: '未鉴定' }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/通过率.*- %.*商品总量\s*-件/)
})
