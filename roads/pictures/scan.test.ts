/*
 * Runs the scanner in the browser against a fake camera and compares its answers with the texts of
 * the codes held before it. `fakeCamera` is added before the page loads; it paints a canvas, hands
 * out its stream in place of a real one and keeps count of the streams in use. A scan stays
 * pending while the test acts, so it is often started first and awaited last. An absent answer is
 * turned into 'nothing'.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { beforeEach, expect, test } from 'vitest'
import type { mpaasScan as Scan } from '@/utils/scan'
import { choosePictures, reads } from '../hands'
import { openPhone, pass } from '../phone'
import { photoOf } from './codes'

declare global {
  const mpaasScan: typeof Scan
  const camera: {
    live: number
    lit: boolean
    trouble: string
    show: (picture: string, x: number, y: number) => Promise<void>
  }
}

/** A stand-in for the phone's camera, which films the picture that the test holds before it. */
function fakeCamera() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1080, height: 1920 })
  const context = canvas.getContext('2d')!
  const picture = new Image()
  let place: [x: number, y: number] = [0, 0]
  const fake = {
    live: 0,
    lit: false,
    trouble: '',
    // The offset is set at once, and the returned promise resolves when the picture is decoded.
    // `hold` therefore returns only when the picture can be drawn.
    show: (source: string, x: number, y: number) => ((place = [x, y]), (picture.src = source), picture.decode()),
  }
  // The fill wipes out the last picture where the next one doesn't cover it. Painting again and
  // again also keeps frames coming, since a captured canvas yields new ones only when it is
  // painted.
  setInterval(() => {
    context.fillRect(0, 0, 1080, 1920)
    context.drawImage(picture, ...place)
  }, 50)
  navigator.mediaDevices.getUserMedia = async () => {
    // Read at each request, so a test can set the trouble after the page has loaded. The second
    // argument becomes the name of the error.
    if (fake.trouble) throw new DOMException('', fake.trouble)
    const stream = canvas.captureStream(20)
    const [track] = stream.getVideoTracks()
    // Bound before `stop` is replaced below, or the replacement would end up calling itself.
    const stop = track!.stop.bind(track)
    fake.live++
    Object.assign(track!, {
      getCapabilities: () => ({ torch: true }),
      applyConstraints: async ({ advanced }: { advanced: { torch: boolean }[] }) =>
        void (fake.lit = advanced[0]!.torch),
      // `live` goes up with each stream and down with each stop, so 0 means that every stream
      // handed out was stopped.
      stop: () => (fake.live--, stop()),
    })
    return stream
  }
  Object.assign(window, { camera: fake })
}

let phone: Page
beforeEach(async () => {
  phone = await openPhone()
  await phone.addInitScript(fakeCamera)
  await phone.goto('roads/pictures/')
  await phone.waitForFunction(() => 'ready' in window)
})
const opened = () => phone.evaluate(() => shell.openPages().map(({ route }) => route.path))
const live = () => phone.evaluate(() => camera.live)
/** Holds a photo before the camera, that many pixels beside its middle. */
const hold = (photo: Buffer, x = 0, y = 0) =>
  phone.evaluate(([source, x, y]) => camera.show(source, x, y), [
    `data:image/jpeg;base64,${photo.toString('base64')}`,
    x,
    y,
  ] as const)
const scan = (options?: Parameters<typeof Scan>[0]) =>
  phone.evaluate(async (options) => (await mpaasScan(options)) ?? 'nothing', options)
/** Opens the scanner and waits for its camera. */
async function open() {
  const answer = scan()
  await phone.locator('video.live').waitFor()
  await phone.waitForFunction(() => !document.querySelector('.shell.busy'))
  // The promise is wrapped in an object because an async function waits for a promise that it
  // returns. Bare, `open` would not finish until the scan had.
  return { answer }
}
const choose = (photo: Buffer) =>
  choosePictures(phone, { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: photo }, () =>
    phone.getByRole('button', { name: '从相册选择' }).last().tap(),
  )

test('the camera reads codes of every format', async () => {
  const codes = [
    ['QRCode', 'NO.2026-包'],
    ['Code128', 'HB.1234'],
    ['Code39', 'AB12'],
    ['Code93', 'AB12'],
    ['Codabar', 'A1234B'],
    ['EAN13', '6901234567892'],
    ['EAN8', '96385074'],
    ['ITF14', '15400141288763'],
    ['UPCA', '012345678905'],
    ['UPCE', '01234565'],
    ['PDF417', 'pdf'],
    ['Aztec', 'aztec'],
    ['DataMatrix', 'matrix'],
  ] as const
  const read: [string, string][] = []
  // One code at a time, since all scans share the one camera and what is held before it.
  for (const [format, text] of codes) {
    await hold(await photoOf(format, text))
    read.push([format, await scan()])
  }
  // The scanner leaves out a leading `NO.` or `HB.`: 'HB.1234' is expected as '1234', and 'AB12'
  // stays as it is.
  expect(read).toEqual(codes.map(([format, text]) => [format, text.replace(/^(NO|HB)\./, '')]))
  expect(await live()).toBe(0)
})

test('only the wanted kind of code is read', async () => {
  await hold(await photoOf('QRCode', 'qr'))
  const answer = scan({ scanType: ['barCode'] })
  await phone.locator('video.live').waitFor()
  // Half a second with the unwanted code in view; had it been read, the answer would be 'qr'.
  await pass(phone, 500)
  await hold(await photoOf('EAN13', '6901234567892'))
  expect(await answer).toBe('6901234567892')
})

test('a barcode that comes into the picture is not taken for the shorter one that its first half looks like', async () => {
  const label = await photoOf('EAN13', '6908640293773')
  // Shifted 410 pixels to the right, the label runs out of the 1080 wide frame. It stays cut off
  // for half a second before it is shown whole.
  await hold(label, 410)
  const answer = scan()
  await phone.locator('video.live').waitFor()
  await pass(phone, 500)
  await hold(label)
  expect(await answer).toBe('6908640293773')
})

test('a code is read wherever the user sees it', async () => {
  await hold(await photoOf('QRCode', 'above'), 0, -600)
  expect(await scan()).toBe('above')
})

test('the camera rests while the scanner is covered, and lights when asked', async () => {
  const { answer } = await open()
  await phone.getByText('轻触照亮').tap()
  await phone.getByText('轻触关闭').waitFor()
  expect(await phone.evaluate(() => camera.lit)).toBe(true)
  await phone.evaluate(() => void shell.openPage('pages/image-preview/image-preview', { urls: [] }))
  // Covering the scanner must stop the stream, and going back must ask for a new one. The light
  // then starts unlit, which is why the label offers to switch it on again.
  await expect.poll(live).toBe(0)
  await phone.evaluate(() => shell.goBack())
  await expect.poll(live).toBe(1)
  await phone.getByText('轻触照亮').waitFor()
  await phone.getByRole('button', { name: '返回' }).tap()
  expect(await answer).toBe('nothing')
  expect(await live()).toBe(0)
})

test("a camera that can't be released does not keep the page open", async () => {
  const { answer } = await open()
  // Replaced on the prototype, so that it throws for whichever stream the scanner holds.
  await phone.evaluate(
    () =>
      (MediaStream.prototype.getTracks = () => {
        throw new Error('stuck')
      }),
  )
  await phone.getByRole('button', { name: '返回' }).tap()
  expect(await answer).toBe('nothing')
  expect(await opened()).toEqual(['home'])
})

test.for([
  ['NotAllowedError', '没有相机权限，请在系统设置中允许使用相机'],
  ['NotFoundError', '没有找到可用的相机'],
])('after %s a picture of the album helps', async ([trouble, message]) => {
  await phone.evaluate((trouble) => (camera.trouble = trouble), trouble!)
  const answer = scan()
  await phone.getByText(message!).waitFor()
  // The camera wouldn't trust a short barcode that fills its picture.
  const photo = await sharp(await photoOf('EAN8', '96385074'))
    .extract({ left: 240, top: 660, width: 600, height: 600 })
    .toBuffer()
  // The first 200 bytes are no complete JPEG. The failure must not settle the scan, because the
  // whole photo is given to the same one next.
  await reads(phone, '图片识别失败，请重试', () => choose(photo.subarray(0, 200)))
  await choose(photo)
  expect(await answer).toBe('96385074')
})

test('a transparent picture without a code is not taken for the label that was scanned before', async () => {
  await phone.evaluate(() => (camera.trouble = 'NotAllowedError')) // its film would cover the label
  const answer = scan()
  await choose(await photoOf('QRCode', '60100148'))
  expect(await answer).toBe('60100148')
  const next = scan()
  // Drawn on a canvas that still holds the last photo, a fully transparent picture would leave the
  // old label there to be read.
  const sticker = sharp({ create: { width: 1080, height: 1920, channels: 4, background: 'transparent' } })
  await reads(phone, '图片中没有可识别的码', async () => choose(await sticker.png().toBuffer()))
  await phone.getByRole('button', { name: '返回' }).tap()
  expect(await next).toBe('nothing')
})

test.for(['**/code-reader.worker*', '**/*.wasm*'])('without %s it says so and can be asked again', async (file) => {
  await phone.route(file, (route) => route.abort())
  await hold(await photoOf('EAN8', '96385074'))
  const answer = scan()
  await phone.getByText('扫码组件加载失败，请检查网络后重试').waitFor()
  expect(await live()).toBe(0)
  // The route has to go before the retry, or the file would fail again. The answer then comes from
  // the scan that was started first.
  await phone.unroute(file)
  await phone.getByRole('button', { name: '重试' }).tap()
  expect(await answer).toBe('96385074')
})
