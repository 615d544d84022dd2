import { expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { renewDay } from '@/hooks/current-day'
import { readTime } from '@/utils/day'
import { type DailyFilter, toDailySelect } from './sections'

const nothing = { shopId: [], typeList: [], payStatus: [], receiptStatus: [], receiptVoucher: [], creator: [] }

it.each<[string, DailyFilter, object]>([
  ['this month', { period: 2 }, { startTime: '2028-02-01', endTime: '2028-02-29' }],
  ['this year, incomes only', { period: 3, type: 2 }, { startTime: '2028-01-01', endTime: '2028-12-31', type: 2 }],
  ['all', { period: 1 }, {}],
  ["days of the user's own", { time: ['2027-12-30', undefined], type: 1 }, { startTime: '2027-12-30', type: 1 }],
  ['one category of each kind, the expense first', { period: 1, inType: 'i', typeList: 'e' }, { typeList: ['e', 'i'] }],
  [
    'an income category, a shop and people',
    { period: 1, inType: 'i', shopId: 's', creator: [{ id: '7', name: '周敏' }] },
    { typeList: ['i'], shopId: ['s'], creator: ['7'] },
  ],
])('asks the daily book for %s', (_, filter, expected) => {
  vi.useFakeTimers({ now: readTime('2028-02-20') })
  expect(toDailySelect(filter)).toEqual({ ...nothing, ...expected })
  vi.useRealTimers()
})

it('shows the new month to who comes back to the daily book after the end of the month', () => {
  vi.useFakeTimers({ now: readTime('2028-02-29 22:00:00') })
  const query = computed(() => toDailySelect({ period: 2 }))
  expect(query.value).toMatchObject({ startTime: '2028-02-01' })
  vi.setSystemTime(readTime('2028-03-01 09:00:00')!)
  renewDay()
  expect(query.value).toMatchObject({ startTime: '2028-03-01', endTime: '2028-03-31' })
  vi.useRealTimers()
})
