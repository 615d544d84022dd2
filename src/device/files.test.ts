/*
 * Reads a body that comes in three parts on a fake clock. Pauses of 20 s add up to more than half
 * a minute and still succeed, so the patience has to start afresh with each part.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readFile } from './read-file'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Answers with a part every `pause` ms, three in all. */
const slowly = (pause: number) =>
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    // Three pulls give a byte each and the fourth closes the body: with 20 s pauses that takes 80
    // s of the 100 s allowed.
    let left = 3
    const body = new ReadableStream({
      async pull(stream) {
        await new Promise((done) => setTimeout(done, pause))
        if (signal!.aborted) stream.error(signal!.reason)
        else if (left--) stream.enqueue(new Uint8Array(1))
        else stream.close()
      },
    })
    return new Response(body, { headers: { 'content-type': 'image/png' } })
  })

test.each([
  ['arrives in pieces on a slow line', 20_000, 'image/png 3'],
  ['is given up if nothing arrives for half a minute', 31_000, 'TimeoutError: nothing arrives'],
])('a picture %s', async (_, pause, outcome) => {
  slowly(pause)
  const reading = readFile('https://a.example/1').then(({ type, size }) => `${type} ${size}`, String)
  await vi.advanceTimersByTimeAsync(5 * pause)
  expect(await reading).toBe(outcome)
})
