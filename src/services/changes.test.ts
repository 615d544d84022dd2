import { expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import { type RefreshKey } from '@/utils/refresh-event'
import { refresh, refreshDetails, removes } from './changes'
import { ok } from './testing'

/** The keys that the pages hear of while something happens. */
async function heardOf(event: () => unknown) {
  const heard = vi.fn()
  const stop = bus.on(GlobalEvents.REFRESH_EVENT, heard)
  await event()
  stop()
  return heard.mock.calls[0]![0]
}

test.for<[Parameters<typeof refresh>[0], RefreshKey, RefreshKey]>([
  ['customerPage', 'customer-detail', 'customer-list'],
  ['wallet', 'customer-detail', 'customer-list'],
  ['settlement', 'customer-detail', 'customer-list'],
  ['purchaseReturn', 'customer-detail', 'customer-list'],
  ['otherCost', 'good-detail', 'good-list'],
  ['quality', 'good-detail', 'good-list'],
  ['tag', 'good-detail', 'good-list'],
  ['customer', 'sell-detail', 'sell-list'],
  ['good', 'sell-detail', 'sell-list'],
])('a change of %s shows on %s and leaves the place in %s', async ([kind, page, list]) => {
  const keys = await heardOf(() => refresh(kind))
  expect(keys).toContain(page)
  expect(keys).not.toContain(list)
})

test.for<[Parameters<typeof refresh>[0], ...RefreshKey[]]>([
  ['sale', 'good-list', 'reserve-detail', 'find-detail', 'settle-list'],
  ['reservation', 'good-list', 'good-detail'],
  ['afterSale', 'good-list', 'sell-detail', 'settle-list'],
  ['purchaseReturn', 'good-list', 'good-detail'],
  ['parcel', 'sell-list', 'purchase-refresh-detail'],
  ['settlement', 'good-detail'],
  ['collection', 'sell-detail', 'reserve-detail', 'find-detail'],
])('after a change of %s nobody sells, settles or collects by old values', async ([kind, ...pages]) =>
  expect(await heardOf(() => refresh(kind))).toEqual(expect.arrayContaining(pages)),
)

test('who comes back to the app reads the order as it is now, and stays where he was in a long list', async () => {
  const keys = await heardOf(refreshDetails)
  expect(keys).toContain('sell-detail')
  for (const long of ['stock-counting-detail', 'peer-allocation-detail']) expect(keys).not.toContain(long)
})

test.each([
  ['of a deleted record loads no more', ok(null), false],
  ['stays, and loads again, if the deletion was refused', { code: 500, msg: '', data: null }, true],
])('the page %s', async (_, answer, loads) => {
  const keys = await heardOf(() => removes('gift', async () => answer)())
  expect([keys.includes('gift-list'), keys.includes('gift-detail')]).toEqual([true, loads])
})
