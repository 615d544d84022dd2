/*
 * Lets a request fail for lack of network after the watched query has changed, and counts the
 * toasts: one if only the query changes, none if a reload called inside `quietly` comes with it.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { post } from '@/utils/request/operation'
import { quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'
import { useReloadOnChange } from './reload-on-change'

vi.mock('@/utils/toast', () => ({ showToast: vi.fn() }))

test.each<[string, (change: () => void, reload: () => void) => void, number]>([
  ['the user hears that it failed', (change) => change(), 1],
  ["after a save it doesn't cover what he is told of that", (change, reload) => quietly(() => (change(), reload())), 0],
])('a list loads again because its query has changed: %s', async (_, act, told) => {
  vi.stubGlobal('navigator', { onLine: true })
  const fetch = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'))
  vi.stubGlobal('fetch', fetch)
  // Both cases share this mock, so its count must start anew.
  vi.mocked(showToast).mockClear()
  const type = ref(1)
  const failed = vi.fn()
  const list = post<null, { type: number }>('/api/Maintain/GetMaintainList', { interceptor: false })
  const reload = useReloadOnChange(
    () => ({ type: type.value }),
    (query) => list(query).catch(failed),
  )
  act(() => void type.value++, reload)
  // Once in the second case, too: the change and the reload reach the watcher together and lead to
  // one request.
  await vi.waitFor(() => expect(failed).toHaveBeenCalledOnce())
  expect(vi.mocked(showToast)).toHaveBeenCalledTimes(told)
})
