/*
 * Both rows run without `mediaDevices`, so `openCamera` rejects with the same NotFoundError, and
 * only `isSecureContext` decides which trouble `troubleOf` makes of it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { openCamera, troubleOf } from './camera-stream'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['without https, where browsers offer no camera', false, 'insecure'],
  ['with https', true, 'missing'],
])('a page %s says why there is none', async (_, isSecureContext, trouble) => {
  vi.stubGlobal('isSecureContext', isSecureContext)
  vi.stubGlobal('navigator', {})
  expect(troubleOf(await openCamera().catch((error) => error))).toBe(trouble)
})
