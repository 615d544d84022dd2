/*
 * Runs `permissionCheck` and `mayUseCamera` against a mocked camera plug-in, a faked page and fake
 * timers. `check` plays one permission state through and sums up the outcome as the answer, the
 * notes on the screen and the dialogs, while the shared `shown` set tells whether the explanation
 * is up. `beforeEach` has to set up the container and the platform, since `permissionCheck`
 * answers 1 at once anywhere but in the Android container.
 */
import { Camera } from '@capacitor/camera'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { showModal } from '@/shell'
import { mayUseCamera, permissionCheck } from './permissions'
import { system } from './system'

vi.mock('@/shell', () => ({ showModal: vi.fn(async () => false) }))
vi.mock('@capacitor/camera', () => ({ Camera: { checkPermissions: vi.fn(), requestPermissions: vi.fn() } }))

const shown = new Set()
const element = () => {
  const made = { style: {}, append() {}, remove: () => shown.delete(made) }
  return made
}
beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  vi.stubGlobal('window', { Capacitor: { isNativePlatform: () => true } })
  vi.stubGlobal('document', { createElement: element, body: { append: (note: object) => shown.add(note) } })
  system.platform = 'android'
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * Answers [result, notes on the screen after 999 ms, calls of `showModal` since the mocks were
 * last cleared]. An explanation stands for 1000 ms before the system is asked, so 1 ms earlier a
 * note can be counted and no request may have been made.
 */
async function check(before: string, request?: () => Promise<{ camera: string }>) {
  vi.mocked(Camera.checkPermissions).mockResolvedValue({ camera: before } as never)
  if (request) vi.mocked(Camera.requestPermissions).mockImplementation(request as never)
  const answer = permissionCheck('CAMERA')
  await vi.advanceTimersByTimeAsync(999)
  const explained = shown.size
  expect(Camera.requestPermissions).not.toHaveBeenCalled()
  await vi.runAllTimersAsync()
  expect(shown.size).toBe(0)
  return [await answer, explained, vi.mocked(showModal).mock.calls.length]
}

test('only an open permission is explained and asked for; a refusal for good leads to the settings', async () => {
  expect(await check('granted')).toEqual([1, 0, 0])
  expect(await check('denied')).toEqual([1, 0, 0])
  expect(await check('prompt', async () => ({ camera: 'prompt-with-rationale' }))).toEqual([1, 1, 0])
  // The check before has called `requestPermissions`, and `check` expects no such call in its
  // first 999 ms.
  vi.clearAllMocks()
  expect(await check('prompt', async () => ({ camera: 'denied' }))).toEqual([2, 1, 1])
})

test('a request that fails ends the check and its explanation', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await check('prompt', async () => Promise.reject(new Error('no activity')))).toEqual([1, 1, 0])
})

// A granted or still open state answers yes without a request, so the `denied` beside it never
// comes into play.
test.each([
  ['granted', 'denied', true, 0],
  ['prompt', 'denied', true, 0],
  ['prompt-with-rationale', 'granted', true, 1],
  ['denied', 'denied', false, 1],
])('a camera that is %s, and %s when asked for again', async (before, after, expected, asked) => {
  vi.mocked(Camera.checkPermissions).mockResolvedValue({ camera: before } as never)
  vi.mocked(Camera.requestPermissions).mockResolvedValue({ camera: after } as never)
  expect(await mayUseCamera()).toBe(expected)
  expect(Camera.requestPermissions).toHaveBeenCalledTimes(asked)
})
