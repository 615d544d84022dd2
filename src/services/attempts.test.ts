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
  const read = vi.spyOn(storage, 'getStorage').mockRejectedValue(new Error('connection lost'))
  await attemptsAt('gift', '丝带').remember('now')
  read.mockRestore()
  await attemptsAt('gift', '胸针').remember('later')
  const next = await startApp()
  const kept = await Promise.all(['方巾', '丝带', '胸针'].map((name) => next.attemptsAt('gift', name).find()))
  expect(kept.map((attempt) => attempt?.sent)).toEqual(['earlier', 'now', 'later'])
})
