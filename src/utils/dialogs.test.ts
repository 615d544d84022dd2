/*
 * Checks how dialogs turn answers into results and how long a drawer is listened to. The functions
 * that open pages are mocks while the bus is real, so the tests play the drawer: they take the
 * event name from the mocked call and emit answers under it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { bus, openForAnswer, openPage } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { type DrawerResult, GlobalDrawerTypes, confirm, openGlobalDrawer } from './dialogs'

// The original is spread first, so that only the two openers are replaced and `bus` stays the one
// that the dialogs listen on.
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openPage: vi.fn(), openForAnswer: vi.fn() }))
beforeEach(() => vi.resetAllMocks())

test.for([
  ['confirm', 'confirm', 'confirm'],
  ['cancel', 'cancel', 'cancel'],
  [undefined, 'cancel', 'dismiss'],
])('a dialog left with %j answers %j, or %j to those who ask for it', async ([given, usual, told]) => {
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValue(given)
  expect([await confirm({ message: '删除?' }), await confirm({ message: '删除?', tellDismissal: true })]).toEqual([
    usual,
    told,
  ])
})

test('a drawer answers until it is closed', async () => {
  // The page carries the query it was opened with; another event name in it would end the
  // listening at once.
  vi.mocked(openPage as OwnPages['openPage']).mockImplementation(async (_, query) => ({ query }) as never)
  const answers: DrawerResult[] = []
  await openGlobalDrawer(GlobalDrawerTypes.CHANGE_PASSWORD, (answer) => answers.push(answer))
  const { eventName } = vi.mocked(openPage as OwnPages['openPage']).mock.calls[0]![1]!
  const close = vi.fn()
  bus.emit(eventName, { type: 'confirm', result: 1, close })
  // Without `close` this is passed over, hence the results 1 and 2.
  bus.emit(eventName, { type: 'confirm' })
  bus.emit(eventName, { type: 'confirm', result: 2, close })
  expect(answers.map(({ result }) => result)).toEqual([1, 2])
  // Closing the second answer also stops the listener, so the last emit reaches nobody.
  answers[1]!.close()
  expect(close).toHaveBeenCalledOnce()
  expect(bus.emit(eventName, { type: 'cancel', close })).toBe(0)
})

test('a drawer that could not be opened, or is open already, is not listened to', async () => {
  for (const page of [undefined, { query: { eventName: 'of the first tap' } }]) {
    vi.mocked(openPage as OwnPages['openPage']).mockResolvedValueOnce(page as never)
    await openGlobalDrawer(GlobalDrawerTypes.GOOD_IN, () => {})
    expect(bus.emit(vi.mocked(openPage as OwnPages['openPage']).mock.lastCall![1]!.eventName)).toBe(0)
  }
})
