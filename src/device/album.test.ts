import { afterEach, expect, test, vi } from 'vitest'
import { saveToAlbum } from './album'

const click = vi.fn()
vi.stubGlobal('document', { createElement: () => ({ click }) })
afterEach(() => vi.clearAllMocks())

test.for([
  ['a picture', { headers: { 'content-type': 'image/jpeg' } }, 1],
  ['a missing picture', { status: 404, headers: { 'content-type': 'image/png' } }, 0],
  ['a page in place of a picture', { headers: { 'content-type': 'text/html' } }, 0],
  ['a drawing that may run a script', { headers: { 'content-type': 'image/svg+xml' } }, 0],
  ['what the browser would have to guess', { headers: { 'content-type': '' } }, 0],
] as const)('%s', async ([, answer, saved]) => {
  vi.stubGlobal('fetch', async () => new Response('bytes', answer))
  const result = saveToAlbum('https://a.example/1', 'image')
  await (saved ? result : expect(result).rejects.toThrow('no picture'))
  expect(click).toHaveBeenCalledTimes(saved)
})
