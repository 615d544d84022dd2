/*
 * Taps through the batch list in a browser and checks what it asks of the server and which page a
 * row opens. Before each test the list request is made to answer one row, the filter page is
 * replaced by one that answers as soon as it is opened, and both detail pages by a stub that notes
 * its query in `opened`. The tests then read the last request or that noted query.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages, openPage, tapText } from '@/components/testing'
import type { PeerAllocation } from '@/models/allocation'
import { allocationService } from '@/services/allocation'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import List from './list.vue'

const row = {
  id: '5',
  fetchCode: '14423935',
  sendStatus: 2,
  extractStatus: 1,
  count: 2,
  price: 8200,
  returnCount: 0,
  salesCount: 1,
  merchantName: '壹藏名品',
} as PeerAllocation
const list = vi.spyOn(allocationService, 'getAllocationList')
const asked = () => list.mock.lastCall![0]
/**
 * Criteria of both sides are expected in a request, as empty lists where nothing is chosen.
 */
const nothing = { sender: [], extractMerchant: [], sendMerchant: [], extractor: [], stockInUser: [] }
let opened: Record<string, unknown>
const target = { setup: () => ((opened = usePage().query), () => null) }

beforeEach(async () => {
  list.mockReset().mockImplementation(async () => ({ code: 200, msg: '', data: { list: [{ ...row }], total: 1 } }))
  const filter = {
    setup: () => (
      void useAnswerPage().answer({
        createTime: ['2026-02-01', null],
        extractionTime: [null, null],
        extractMerchant: [{ id: '9', name: '南城' }],
      }),
      () => null
    ),
  }
  await startPages({
    home: { render: () => null },
    list: List,
    'pages/peer-allocation/filter/filter': filter,
    'pages/peer-allocation/send/detail': target,
    'pages/peer-allocation/receive/extract-detail': target,
  })
  await openPage('list')
  await expect.element(page.getByText('14423935')).toBeVisible()
})

test('the other side begins without the states and criteria of the first', async () => {
  await tapText('调拨状态', '有退回', '确认', '筛选')
  await expect.poll(asked).toMatchObject({
    type: 1,
    status: [4],
    select: { ...nothing, createTimeRange: { startTime: '2026-02-01' }, extractMerchant: ['9'] },
  })
  // `toMatchObject` passes over additional keys, so the absence of a range without start and end
  // is checked in the JSON text.
  expect(JSON.stringify(asked())).not.toContain('extractionTimeRange')
  const before = list.mock.calls.length
  await tapText('我提取的')
  await expect.poll(asked).toMatchObject({ type: 2, status: [], select: nothing })
  // Changing sides costs exactly one request.
  expect([list.mock.calls.length, JSON.stringify(asked())]).toEqual([
    before + 1,
    expect.not.stringContaining('createTimeRange'),
  ])
  await tapText('调拨状态')
  await expect.element(page.getByText('有退货')).toBeVisible()
})

test('a tap on "复制" copies the code and opens nothing; a row opens what its state asks for', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await tapText('复制')
  await vi.waitFor(() => expect(write).toHaveBeenCalledWith('14423935'))
  // Holds as long as no earlier test opens a detail page, since `opened` keeps its value from test
  // to test.
  expect(opened).toBeUndefined()
  await tapText('我提取的')
  await tapText('来自 壹藏名品')
  await expect.poll(() => opened).toMatchObject({ id: '5' })
})
