import { expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import { type RefreshKey } from '@/utils/refresh-event'
import { refresh } from './changes'

test.for<[Parameters<typeof refresh>[0], RefreshKey, RefreshKey]>([
  ['customerPage', 'customer-detail', 'customer-list'],
  ['wallet', 'customer-detail', 'customer-list'],
  ['settlement', 'customer-detail', 'customer-list'],
  ['purchaseReturn', 'customer-detail', 'customer-list'],
  ['otherCost', 'good-detail', 'good-list'],
  ['quality', 'good-detail', 'good-list'],
  ['tag', 'good-detail', 'good-list'],
])('a change of %s shows on %s and leaves the place in %s', ([kind, page, list]) => {
  const heard = vi.fn()
  const stop = bus.on(GlobalEvents.REFRESH_EVENT, heard)
  refresh(kind)
  stop()
  const [keys] = heard.mock.calls[0]!
  expect(keys).toContain(page)
  expect(keys).not.toContain(list)
})
