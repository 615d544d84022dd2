/*
 * Plays out races between a phone's copy and the server. `setUp` stores a copy and builds a load
 * whose requests hang until the test calls the matching entry of `answer`, so the test decides
 * which answer comes first. The IndexedDB lives in memory and outlasts a single test, so a test
 * has to write or remove the copy it starts from.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { storage } from '@/device/storage'
import { session, setSession } from '@/utils/request/session'
import { loadWithCopy, kept } from './kept'

/**
 * `loadWithCopy` reads this when a load begins and compares it later, so raising it ends the
 * session for loads under way. Just the change counts, hence no reset.
 */
let number = 0
setSession({ ...session, number: () => number })

/**
 * The position is the order of asking: `answer[1]` settles the second request, even before the
 * first.
 */
let answer: ((name: string | null, code?: number) => void)[]
const setUp = (copy: string) => {
  const name = kept('name', 'initial')
  const load = loadWithCopy(
    [name],
    () =>
      new Promise<{ code: number; msg: string; data: string }>((resolve) =>
        answer.push((data, code = 200) => resolve({ code, msg: '', data: data! })),
      ),
    name.keep,
  )
  return storage.setStorage('name', copy).then(() => ({ name, load }))
}
/**
 * A request goes out after the copy has been read and the services imported, so `answer[0]` does
 * not exist right after `load()`.
 */
const asked = (times: number) => vi.waitFor(() => expect(answer).toHaveLength(times))
beforeEach(() => void (answer = []))

test.each([
  ['refuses', 'refused', 500, 500],
  ['has nothing', null, 200, undefined],
])('the copy shows until the server has answered, and stays when it %s', async (_, data, code, told) => {
  const { name, load } = await setUp('copy')
  const first = load()
  await asked(1)
  expect(name.value).toBe('copy')
  answer[0]!(data, code)
  expect((await first)?.code).toBe(told)
  expect([name.value, await storage.getStorage('name')]).toEqual(['copy', 'copy'])

  const second = load()
  await asked(2)
  answer[1]!('new')
  await second
  expect([name.value, await storage.getStorage('name')]).toEqual(['new', 'new'])
})

test('a phone that can not read its copies still asks the server', async () => {
  const { name, load } = await setUp('copy')
  vi.spyOn(storage, 'getStorage').mockRejectedValueOnce(new Error('full'))
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const loading = load()
  await asked(1)
  answer[0]!('new')
  await loading
  expect(name.value).toBe('new')
})

// With nothing stored, the first failure waits 5000, the second 2 * 5000 = 10,000, and the third
// request is answered. With a copy, the one timer finds nothing missing and stops there.
test.each([
  ['nothing: it is asked for until it is there', undefined, 'new', [5000, 10_000]],
  ['a copy: the next start asks again', 'copy', 'copy', [5000]],
])('after a failure the phone has %s', async (_, copy, value, pauses) => {
  vi.spyOn(console, 'error').mockReturnValueOnce().mockReturnValueOnce()
  const { setTimeout } = globalThis
  // Records the pause but runs the callback without it. The real `setTimeout` is saved above,
  // otherwise the stub would call itself.
  const wait = vi.fn((run: () => void, _pause: number) => setTimeout(run))
  vi.stubGlobal('setTimeout', wait)
  onTestFinished(() => void vi.unstubAllGlobals())
  await (copy ? storage.setStorage('name', copy) : storage.removeStorage('name'))
  const name = kept('name', 'initial')
  const lost = () => Promise.reject(new Error('no answer'))
  const ask = vi.fn(async () => ({ code: 200, msg: '', data: 'new' }))
  await loadWithCopy([name], ask.mockImplementationOnce(lost).mockImplementationOnce(lost), name.keep)()
  await vi.waitFor(() => expect(name.value).toBe(value))
  // Gives a wrong further request time to show up: with a copy, the value is right before the
  // first timer runs.
  await new Promise((done) => setTimeout(done, 20))
  expect(wait.mock.calls.map(([, pause]) => pause)).toEqual(pauses)
  expect(ask).toHaveBeenCalledTimes(copy ? 1 : 3)
})

test('a late answer does not replace that to a newer question', async () => {
  const { name, load } = await setUp('copy')
  const loads = [load(), load()]
  await asked(2)
  answer[1]!('new')
  await loads[1]
  // The second answer has set `answered` to 2, so request 1 is not taken, though its caller still
  // gets the answer.
  answer[0]!('old')
  expect(await loads[0]).toMatchObject({ code: 200 })
  expect([name.value, await storage.getStorage('name')]).toEqual(['new', 'new'])
})

test('an answer counts also if a newer question gets none', async () => {
  const { name, load } = await setUp('copy')
  const loads = [load(), load()]
  await asked(2)
  // A refusal leaves `answered` at 0, so request 1 still counts.
  answer[1]!(null, 500)
  await loads[1]
  answer[0]!('new')
  await loads[0]
  expect(name.value).toBe('new')
})

test('a late answer does not replace what the user has changed meanwhile', async () => {
  const { name, load } = await setUp('copy')
  const loading = load()
  name.keep('changed') // while the copy is being read
  await asked(1)
  expect(name.value).toBe('changed')
  // Sets `answered` to 1, and request 1 is then no longer greater.
  load.outdate()
  answer[0]!('old')
  await loading
  expect([name.value, await storage.getStorage('name')]).toEqual(['changed', 'changed'])
})

test('nothing arrives in a session that has ended', async () => {
  const { name, load } = await setUp('copy')
  const reading = load()
  number++
  expect(await reading).toBeUndefined()
  expect([name.value, answer.length]).toEqual(['initial', 0])

  // This load starts with the raised number, so it may restore the copy; the next raise discards
  // its answer.
  const asking = load()
  await asked(1)
  number++
  answer[0]!('theirs')
  await asking
  expect([name.value, await storage.getStorage('name')]).toEqual(['copy', 'copy'])
})

test.each([
  ['without a field that is newer', { role: 'boss' }, { role: 'boss', rights: [] }],
  ['with a text where a list stands now', { role: 'boss', rights: 'all' }, { role: 'boss', rights: [] }],
  ['as a list', ['boss'], { role: '', rights: [] }],
  ['as nothing', null, { role: '', rights: [] }],
  ['with a field more', { role: '', rights: [1], scope: 2 }, { role: '', rights: [1], scope: 2 }],
])('a copy that an older build has stored %s is read in the present form', async (_, copy, read) => {
  const rights = kept<object>('rights', { role: '', rights: [] })
  await storage.setStorage('rights', copy)
  // A stored null is not undefined, so it passes as a copy and `inForm` replaces it with the
  // initial value.
  await rights.restore(() => false)
  expect(rights.value).toEqual(read)
})
