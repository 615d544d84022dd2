/*
 * Mounts the web page under a faked `fetch` and a mocked web host, and checks with which address
 * the host is opened when the session's token has to be renewed first. Server answers are held
 * back in `asked`, so the test decides whether the user is still on the page when the new token
 * arrives.
 */
import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { openWebHost } from '@/device/web-host'
import { goBack } from '@/shell'
import { useUserStore } from '@/store/user'
import { connectSession } from '@/store/session'
import WebPage from './web-page.vue'

vi.mock('@/device/web-host', () => ({ openWebHost: vi.fn(() => ({ lay() {}, close() {} })) }))

test('a page of ours waits for the token that replaces an expired one, unless the user leaves', async () => {
  connectSession()
  const session = { token: 'old', accessToken: 'old', reToken: '1', timeSpan: 1 } as never
  const renewed = { token: 'new', accessToken: 'new', reToken: '2', timeSpan: Date.now() / 1000 + 7200 }
  const asked: (() => void)[] = []
  const server = () => new Promise((done) => asked.push(() => done(Response.json({ code: 200, data: renewed }))))
  vi.stubGlobal('fetch', server)
  const { open } = await startPages({ home: { render: () => null }, web: WebPage })
  const url = encodeURIComponent(`${location.origin}/embed/help`)
  // The round in which the user leaves comes first: had it opened a host too, the addresses at the
  // end would have two entries instead of one.
  for (const leaves of [true, false]) {
    useUserStore().setUser(session)
    await open(`web?url=${url}`)
    await vi.waitUntil(() => asked.length)
    if (leaves) await goBack()
    asked.pop()!()
    await vi.waitUntil(() => useUserStore().user.token === 'new')
  }
  await vi.waitUntil(() => vi.mocked(openWebHost).mock.calls.length)
  expect(vi.mocked(openWebHost).mock.calls.map(([, address]) => address)).toEqual([
    `${location.origin}/embed/help?token=new`,
  ])
  vi.unstubAllGlobals()
})
