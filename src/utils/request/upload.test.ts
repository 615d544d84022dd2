import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { keepFile } from '@/device/files'
import { recompressImage } from '@/device/images'
import type { UploadToken } from '@/models/upload'
import { showToast } from '../toast'
import { get } from './operation'
import { session, setSession } from './session'
import { useSandbox } from './testing'
import { uploadFile, uploadVideo } from './upload'

vi.mock('../toast', () => ({ showToast: vi.fn() }))
// Vitest moves this above the imports. `keepFile` may still be used, because it is only called
// once a picture is converted. The changed text shows which version was stored.
vi.mock('@/device/images', () => ({
  recompressImage: vi.fn(async () => keepFile(new Blob(['GIF8 smaller'], { type: 'image/jpeg' }), 'image.jpg')),
}))

/** The time limits that uploads were given, in ms. */
const limits: number[] = []
/** Node has none: this one sends through `fetch`. */
class Sender {
  set timeout(ms: number) {
    limits.push(ms)
  }
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  status = 0
  responseText = ''
  onload = () => {}
  onerror = () => {}
  onabort = () => {}
  /**
   * Looks up `onabort` when called, because `sendForm` replaces the handler after construction.
   */
  abort = () => this.onabort()
  private address = ''
  open(_: string, address: string) {
    this.address = address
  }
  send(body: FormData) {
    // Reports one part before anything is fetched, so each upload with a progress callback gets
    // exactly one call: 1 of 3, which is 33 percent.
    this.upload.onprogress?.({ loaded: 1, total: 3 })
    fetch(this.address, { method: 'POST', body })
      .then(async (answer) => {
        this.status = answer.status
        this.responseText = await answer.text()
        this.onload()
      })
      .catch(() => this.onerror())
  }
}

let sandbox: ReturnType<typeof useSandbox>
beforeEach(() => {
  vi.clearAllMocks()
  // Must be taken before `useSandbox` replaces it: local files have `blob:` addresses, which only
  // the real `fetch` can read.
  const { fetch } = globalThis
  sandbox = useSandbox()
  // Kept before the mock gets its new implementation, which would otherwise call itself.
  const toServer = sandbox.fetch.getMockImplementation()!
  sandbox.fetch.mockImplementation((url, init) =>
    url.startsWith('blob:') ? fetch(url.split('#')[0]!) : toServer(url, init),
  )
  vi.stubGlobal('XMLHttpRequest', Sender)
  setSession({ ...session, uploadToken: async () => (await get<UploadToken>('/api/Open/GetQNToken')()).data! })
})
afterEach(() => vi.unstubAllGlobals())

const stored = async (address: string) => (await sandbox.fetch(address)).text()

test('the same file twice has two addresses, and its path outlives a failure', async () => {
  const path = keepFile(new Blob(['GIF8 moving'], { type: 'video/mp4' }), 'bag.mp4')
  // The fault is bound to the upload's path, so the request for the upload token before it still
  // succeeds.
  await sandbox.fail({ path: '/storage/upload', status: 401 })
  await expect(uploadVideo(path)).rejects.toMatchObject({ statusCode: 401 })
  expect(showToast).toHaveBeenCalledExactlyOnceWith({ message: '网络错误，请稍后重试' })

  const progress = vi.fn()
  const [first, second] = [await uploadVideo(path, progress), await uploadVideo(path)]
  expect(first).toMatchObject({
    code: 200,
    msg: 'ok',
    data: expect.stringMatching(/^http:\/\/localhost\/storage\/[\da-f-]{36}$/),
  })
  expect(second.data).not.toBe(first.data)
  expect(await stored(first.data)).toBe('GIF8 moving')
  expect(progress).toHaveBeenCalledWith({ progress: 33 })
})

// The type or the end of the path decides, in capitals or not. In the last row "heic" stands at
// the beginning of the name, which doesn't count.
test.each([
  ['image/heic', 'photo', 'smaller'],
  ['', 'IMG_1.HEIC', 'smaller'],
  ['image/x-adobe-dng', 'IMG_1', 'smaller'],
  ['image/svg+xml', 'drawing', 'smaller'],
  ['image/png', 'heic.png', 'original'],
])('a picture of the type "%s" named %s arrives as %s', async (type, name, content) => {
  const { data } = await uploadFile(keepFile(new Blob(['GIF8 original'], { type }), name))
  expect(await stored(data)).toBe(`GIF8 ${content}`)
  expect(recompressImage).toHaveBeenCalledTimes(content === 'smaller' ? 1 : 0)
})

// The limit is 1,500,000 bytes, and it applies to JPEG only.
test.each([
  [1_000_000, 0],
  [6_000_000, 1],
])('a photo of %i bytes is made smaller %i times, because the line may be slow', async (size, times) => {
  await uploadFile(keepFile(new Blob(['GIF8', new Uint8Array(size)], { type: 'image/jpeg' }), 'IMG_1.jpg'))
  expect(recompressImage).toHaveBeenCalledTimes(times)
})

// In the video, the second box is 0x14 = 20 bytes long: 4 for the length, 4 for `udta` and 12 for
// the text.
test.each([
  ['photo', uploadFile, '\xff\xd8\xff\xfe\0\x0dhome address\xff\xd9'],
  ['video', uploadVideo, '\0\0\0\x08ftyp\0\0\0\x14udtahome address'],
])('a %s does not tell where it was taken', async (_, upload, content) => {
  // Makes one byte of each letter; as a string, "\xff" would become two bytes in UTF-8.
  const file = new Blob([Uint8Array.from(content, (letter) => letter.charCodeAt(0))], { type: 'image/jpeg' })
  const { data } = await upload(keepFile(file))
  // The empty text is excluded too, or an upload that lost everything would pass.
  expect(await stored(data)).not.toMatch(/home|^$/)
})

test('a large file on a slow line has time, as long as parts of it go through', async () => {
  await uploadVideo(keepFile(new Blob(['GIF8'])), () => {})
  // The last limit is the one set on progress: the time elapsed so far plus 120,000.
  expect(limits.at(-1)).toBeGreaterThan(120_000) // browsers count it from the beginning
})

// Answering false aborts the call, which rejects with the one error that `upload` passes on
// without a message.
test('a file that was removed meanwhile takes no more of the line, without a word', async () => {
  await expect(uploadVideo(keepFile(new Blob(['GIF8'])), () => false)).rejects.toThrow('no longer wanted')
  expect(showToast).not.toHaveBeenCalled()
})

test('a picture that this phone can not read goes up as it is', async () => {
  vi.spyOn(console, 'info').mockReturnValueOnce()
  // `toJpeg` catches this, logs it and falls back to the original picture.
  vi.mocked(recompressImage).mockRejectedValueOnce(new Error('no HEIC here'))
  const { data } = await uploadFile(keepFile(new Blob(['GIF8 original'], { type: 'image/heic' })))
  expect(await stored(data)).toBe('GIF8 original')
})

// These fail at different places in `upload`: while sending, in `JSON.parse`, and at the check for
// `key`. Each must lead to a single message.
test.each([
  ['no connection', { drop: true }],
  ['an answer that is no JSON', { broken: true }],
  ['an answer without a key', { code: 200 }],
])('%s is a failure, and the user is told', async (_, fault) => {
  await sandbox.fail({ path: '/storage/upload', ...fault })
  await expect(uploadFile(keepFile(new Blob(['GIF8'])))).rejects.toThrow()
  expect(showToast).toHaveBeenCalledOnce()
})

test('a file that is neither picture nor film is refused with the reason', async () => {
  // The format is checked before the form is sent, so this fails without reaching the object
  // store.
  await expect(uploadVideo(keepFile(new Blob(['%PDF-1.7'])))).rejects.toThrow()
  expect(showToast).toHaveBeenCalledExactlyOnceWith({ message: '不支持该文件格式' })
})
