import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'

async function startApp() {
  vi.resetModules()
  const { storage } = await import('@/device/storage')
  return { storage, ...(await import('./old-attempts')) }
}

test("what earlier sessions have sent isn't overwritten while the phone can't read it", async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await (await startApp()).attemptsAt('gift', '方巾').remember('earlier')
  const { storage, attemptsAt } = await startApp()
  const lost = (['getStorage', 'updateStorage'] as const).map((step) =>
    vi.spyOn(storage, step).mockRejectedValue(new Error('connection lost')),
  )
  await attemptsAt('gift', '丝带').remember('now')
  expect(await attemptsAt('gift', '丝带').find()).toMatchObject([{ sent: 'now' }])
  for (const step of lost) step.mockRestore()
  await attemptsAt('gift', '胸针').remember('later')
  const next = await startApp()
  const kept = await Promise.all(['方巾', '丝带', '胸针'].map((name) => next.attemptsAt('gift', name).find()))
  expect(kept.map(([attempt]) => attempt?.sent)).toEqual(['earlier', 'now', 'later'])
})

test('a tab knows what others have sent, but only settles its own and what closed ones have left', async () => {
  const open: string[] = []
  const openTab = (name: string) => {
    open.push(name)
    vi.doMock('@/device/tabs', () => ({ ownTab: name, otherTabs: async () => open.filter((tab) => tab !== name) }))
    return startApp()
  }
  const [one, other] = [await openTab('one'), await openTab('other')]
  const sentTo = async ({ attemptsAt }: typeof one) =>
    (await attemptsAt('sale', '李四').find()).map(({ sent }) => sent).sort()
  async function settle({ attemptsAt, settle }: typeof one, sent: string) {
    const attempts = await attemptsAt('sale', '李四').find()
    await settle(attempts.filter((attempt) => attempt.sent === sent))
  }
  await Promise.all([
    one.attemptsAt('sale', '李四').remember('first'),
    other.attemptsAt('sale', '李四').remember('second'),
  ])
  expect([await sentTo(one), await sentTo(other)]).toEqual(Array.from({ length: 2 }, () => ['first', 'second']))
  await settle(other, 'first')
  expect([await sentTo(one), await sentTo(other)]).toEqual([['first', 'second'], ['second']])
  await settle(other, 'second')
  expect([await sentTo(one), await sentTo(other)]).toEqual([['first'], []])

  open.shift()
  const later = await openTab('later')
  expect(await sentTo(later)).toEqual(['first'])
  await settle(later, 'first')
  expect(await sentTo(await openTab('last'))).toEqual([])
})
