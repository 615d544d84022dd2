import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'

/** Opens the app in a further tab, or anew. */
async function openTab() {
  vi.resetModules()
  const { storage } = await import('@/device/storage')
  const attempts = await import('./attempts')
  const sent = async (kind: string) => (await attempts.openAttempts(kind)).map(({ sent }) => sent)
  return { ...attempts, storage, sent }
}

test("what was sent before isn't overwritten while the phone can't read it", async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await (await openTab()).remember('gift', 'earlier')
  const { storage, remember, sent } = await openTab()
  const lost = (['getStorage', 'updateStorage'] as const).map((step) =>
    vi.spyOn(storage, step).mockRejectedValue(new Error('connection lost')),
  )
  await remember('gift', 'now')
  expect(await sent('gift')).toEqual(['now'])
  for (const step of lost) step.mockRestore()
  await remember('gift', 'later')
  expect(await sent('gift')).toEqual(['now', 'later', 'earlier'])
  expect(await (await openTab()).sent('gift')).toEqual(['earlier', 'later'])
})

test('a tab goes on knowing what it has sent, whatever others settle', async () => {
  const [one, other] = [await openTab(), await openTab()]
  const attempt = await one.remember('sale', 'bag')
  expect(await other.sent('sale')).toEqual(['bag'])
  await other.settle(attempt)
  expect([await one.sent('sale'), await other.sent('sale'), await (await openTab()).sent('sale')]).toEqual([
    ['bag'],
    [],
    [],
  ])
  await one.settle(attempt)
  expect(await one.sent('sale')).toEqual([])
})
