import { afterEach, expect, test, vi } from 'vitest'
import { saveToAlbum } from './album'

const click = vi.fn()
const link = { click, download: '' }
vi.stubGlobal('document', { createElement: () => link })
afterEach(() => vi.clearAllMocks())

test.for([
  ['a picture', { headers: { 'content-type': 'image/jpeg' } }, 1],
  ['a picture that a peer calls an app', { headers: { 'content-type': 'image/apk' } }, 1],
  ['a missing picture', { status: 404, headers: { 'content-type': 'image/png' } }, 0],
  ['a page in place of a picture', { headers: { 'content-type': 'text/html' } }, 0],
  ['a drawing that may run a script', { headers: { 'content-type': 'image/svg+xml' } }, 0],
  ['what the browser would have to guess', { headers: { 'content-type': '' } }, 0],
] as const)('%s', async ([, answer, saved]) => {
  vi.stubGlobal('fetch', async () => new Response('bytes', answer))
  const result = saveToAlbum('https://a.example/1', 'image')
  await (saved ? result : expect(result).rejects.toThrow())
  expect(click).toHaveBeenCalledTimes(saved)
  if (saved) expect(link.download).toMatch(/\.(jpeg|png)$/)
})
