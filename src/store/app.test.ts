/*
 * Checks that what the app store loads outlives a restart and a failing server, that an option is
 * found only under its exact id, and that the upload token is shared and renewed in time. Before
 * each test the sandbox is set up, a user signs in, and the requests made so far are forgotten, so
 * a test counts only its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useDictionary } from '@/hooks/dictionary'
import { session } from '@/utils/request/session'
import { useAppStore } from './app'
import { firstStart, signIn, startAgain } from './testing'

vi.mock('@/utils/toast', () => ({ showToast: vi.fn() }))

let sandbox: Awaited<ReturnType<typeof firstStart>>
beforeEach(async () => {
  sandbox = await firstStart()
  await signIn()
  sandbox.fetch.mockClear()
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('option lists are there at the next start, also when the server fails', async () => {
  const load = () => {
    const app = useAppStore()
    return Promise.all([app.initialDictionary(), app.initialCategory(), app.initialRegions(), app.initB2bDictionary()])
  }
  const lists = () => {
    const { getDics, getCategory, getRegions, getPriorityBrand, backgroundUrl, b2bDictionary } = useAppStore()
    return [getDics, getCategory, getRegions, getPriorityBrand, backgroundUrl, b2bDictionary.conditionType]
  }
  await load()
  const before = lists()
  for (const list of before) expect(list.length).toBeGreaterThan(0)
  expect(useAppStore().getCategory[0]!.children[0]).toMatchObject({ children: expect.any(Array) })

  startAgain()
  // Everything begins empty again, so what the next load brings while the server fails must come
  // from the device. The address is a string, but has a length like the lists.
  expect(lists().map((list) => list.length)).toEqual(Array(6).fill(0))
  await sandbox.fail({ code: 500, times: 4 })
  await load()
  expect(lists()).toEqual(before)
})

test('the dictionary lookup finds options by their exact id', async () => {
  const { getDicByName, getDicOptionById } = useDictionary()
  expect(getDicByName('ProductSource')).toEqual([])
  await useAppStore().initialDictionary()
  // Takes the second option, so a lookup that just returned the first would fail.
  const [, option] = getDicByName('ProductSource')
  expect(getDicOptionById('ProductSource', option!.id)).toBe(option)
  expect(getDicOptionById('ProductSource', `${option!.id} `)).toEqual({ id: '', name: '' })
})

test('uploads share one token, renewed when less than 50 seconds are left', async () => {
  const tokens = await Promise.all([session.uploadToken(), session.uploadToken()])
  expect(tokens[0]).toMatchObject({ token: expect.stringMatching(/./), host: expect.stringMatching(/./) })
  expect(tokens[1]).toBe(tokens[0])

  startAgain() // the device remembers it
  const end = tokens[0]!.lastdate * 1000
  // With exactly 50 seconds left, `end - 50000 < now` is still false, so the stored token serves
  // and no second request goes out.
  vi.useFakeTimers({ toFake: ['Date'], now: end - 50_000 })
  expect(await session.uploadToken()).toEqual(tokens[0])
  expect(sandbox.fetch).toHaveBeenCalledOnce()

  // One millisecond later the token is due.
  vi.setSystemTime(end - 49_999)
  await sandbox.fail({ path: 'GetQNToken', drop: true })
  expect(await session.uploadToken()).toEqual(tokens[0]) // better than none
  expect((await session.uploadToken()).lastdate).toBeGreaterThan(tokens[0]!.lastdate)
})
