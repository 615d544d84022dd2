import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'

async function startApp() {
  vi.resetModules()
  const { storage } = await import('@/device/storage')
  return { storage, ...(await import('./attempts')) }
}

test("what earlier sessions have sent isn't overwritten while the phone can't read it", async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await (await startApp()).attemptsAt('gift', '方巾').remember('earlier')
  const { storage, attemptsAt } = await startApp()
  const lost = (['getStorage', 'updateStorage'] as const).map((step) =>
    vi.spyOn(storage, step).mockRejectedValue(new Error('connection lost')),
  )
  await attemptsAt('gift', '丝带').remember('now')
  expect(await attemptsAt('gift', '丝带').find()).toMatchObject({ sent: 'now' })
  for (const step of lost) step.mockRestore()
  await attemptsAt('gift', '胸针').remember('later')
  const next = await startApp()
  const kept = await Promise.all(['方巾', '丝带', '胸针'].map((name) => next.attemptsAt('gift', name).find()))
  expect(kept.map((attempt) => attempt?.sent)).toEqual(['earlier', 'now', 'later'])
})

test('tabs know of each other what they have sent, and what is settled', async () => {
  const [one, other] = [await startApp(), await startApp()]
  await one.attemptsAt('sale', '张三').remember('one')
  await Promise.all([
    one.attemptsAt('sale', '李四').remember('one'),
    other.attemptsAt('sale', '王五').remember('other'),
  ])
  await other.attemptsAt('sale', '张三').forget()
  const found = await Promise.all(['张三', '李四', '王五'].map((name) => one.attemptsAt('sale', name).find()))
  expect(found.map((attempt) => attempt?.sent)).toEqual([undefined, 'one', 'other'])
})
