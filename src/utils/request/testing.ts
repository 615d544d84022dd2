/*
 * Puts a fresh sandbox behind the global `fetch`, so that code under test sends its requests as
 * usual, and hands back the mock together with functions that steer the sandbox's answers.
 */
import { vi } from 'vitest'
import { setShell } from '@/shell/navigation'
import { createSandbox } from '../../../sandbox/app'
import type { Fault } from '../../../sandbox/controls'

/** For tests in Node: a fresh sandbox answers `fetch`, and no page is open. */
export function useSandbox() {
  const sandbox = createSandbox()
  const control = (path: string, wish: object) =>
    sandbox.request(`/sandbox/${path}`, { method: 'POST', body: JSON.stringify(wish) })
  // Never resolves, and rejects only when the caller's signal aborts: in the race below, a time
  // limit can thus end a request that is still being answered.
  const givenUp = (signal?: AbortSignal | null) =>
    new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  const fetch = vi.fn(async (url: string, init?: RequestInit) =>
    Promise.race([sandbox.request(url, init), givenUp(init?.signal)]),
  )
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('navigator', { onLine: true })
  setShell({ top: () => undefined } as never)
  return {
    fetch,
    /** The next answers fail. */
    fail: (wish: Fault) => control('next', wish),
    settings: (wish: { tokenSeconds: number }) => control('settings', wish),
  }
}
