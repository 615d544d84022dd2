/*
 * Drives the picture viewer, the cropper and the pages that download and share, and checks both
 * what the user sees and which files come out. Before each test a phone gets clipboard rights and
 * a share sheet that records, then loads the small page and waits for its `ready` flag. The tests
 * open pages through the shell inside the browser, act on them by touch and read the outcome back
 * with `evaluate`. Whatever crosses between test and browser is passed as plain data.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { beforeEach, describe, expect, inject, test } from 'vitest'
import type { Query } from '@/shell'
import { openPhone, pageOnTop, pass, swipe } from '../phone'

declare global {
  const shared: number[][]
  const previewImages: (urls: string[]) => Promise<void>
}

/**
 * The digit in each file name is the index of the picture. The aborted routes and the check of the
 * download order rely on it.
 */
const goods = [0, 1, 2, 3].map((view) => `${inject('url')}storage/goods/flap-black-gold/${view}.jpg`)

let phone: Page
beforeEach(async () => {
  phone = await openPhone()
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // An init script runs only in documents that load after it is added, so this has to come before
  // `goto`.
  await phone.addInitScript(() => {
    const shared: number[][] = []
    // The phone's share sheet, which records the sizes of the pictures that it gets.
    Object.assign(navigator, {
      canShare: () => true,
      // Each call adds one array with a width for each file, so its length is the number of
      // pictures shared. A file that can't be decoded as a picture makes the share fail.
      share: async ({ files = [] }: ShareData) =>
        void shared.push(await Promise.all(files.map(async (file) => (await createImageBitmap(file)).width))),
    })
    Object.assign(window, { shared })
  })
  await phone.goto('roads/pictures/')
  await phone.waitForFunction(() => 'ready' in window)
})
/**
 * Both `opened` and `open` wait here, so that they don't read the page list or go on while the
 * shell is marked as busy.
 */
const still = () => phone.waitForFunction(() => !document.querySelector('.shell.busy'))
const opened = async () => {
  await still()
  return phone.evaluate(() => shell.openPages().map(({ route }) => route.path))
}
async function open(path: string, query: Query) {
  // `void` drops the promise, so `evaluate` returns at once; the arrival of the page is awaited
  // through its container instead.
  await phone.evaluate(([path, query]) => void shell.openPage(path, query), [path, query] as const)
  await phone.locator(`[data-path="${path}"] .vnx-page-container`).waitFor()
  await still()
}
/** Taps a button and waits for the short message that follows. */
const tapAndRead = (name: string, message: string) =>
  Promise.all([phone.getByText(message).waitFor(), phone.getByRole('button', { name, exact: true }).tap()])
const title = () => pageOnTop(phone).locator('h1').textContent()

/** Moves two fingers apart or together around a point. */
async function pinch([x, y]: [number, number], from: number, to: number) {
  const cdp = await phone.context().newCDPSession(phone)
  // The ids stay the same in every event, which makes the points two continuing fingers. Around x
  // = 180 a gap of 80 puts them at 140 and 220, a gap of 240 at 60 and 300.
  const fingers = (gap: number) => [
    { x: x - gap / 2, y, id: 0 },
    { x: x + gap / 2, y, id: 1 },
  ]
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: fingers(from) })
  // Ten even moves instead of one jump: from 80 to 240 the first gap is 96 and the last is exactly
  // 240.
  for (let step = 1; step <= 10; step++) {
    await phone.waitForTimeout(16)
    await cdp.send('Input.dispatchTouchEvent', {
      type: 'touchMove',
      touchPoints: fingers(from + ((to - from) * step) / 10),
    })
  }
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
/** Waits until an element no longer moves. */
const rests = async (selector: string) => (await phone.waitForSelector(selector)).waitForElementState('stable')

describe('the viewer', () => {
  beforeEach(() => open('pages/image-preview-nv/index', { urls: goods, current: 2 }))
  // Slides out of view are `aria-hidden`, so this finds the picture on show. The bounding box
  // includes the zoom, unlike the layout width.
  const width = () =>
    phone.locator('.pswp__item[aria-hidden=false] img').evaluate((el) => Math.round(el.getBoundingClientRect().width))
  const middle: [number, number] = [180, 430]

  test('moves from picture to picture, but not past the last', async () => {
    // `current: 2` counts from zero, so the third of four pictures is shown.
    expect(await title()).toBe('3/4')
    const next = () => swipe(phone, [300, 430], [60, 430], 150)
    await next()
    await expect.poll(title).toBe('4/4')
    // This swipe should change nothing, so there is no new title to poll for. A fixed pause and a
    // picture at rest come before the check instead.
    await next()
    await pass(phone, 600)
    await rests('.pswp__item[aria-hidden=false] img')
    expect(await title()).toBe('4/4')
    await phone.getByRole('button', { name: '分享' }).tap()
    await expect.poll(() => phone.evaluate(() => shared)).toHaveLength(1)
    // The wait for the download starts before the tap, so that the event can't be missed.
    await Promise.all([phone.waitForEvent('download'), tapAndRead('保存', '保存成功')])
  })

  test("tells of a picture that doesn't come to be shared", async () => {
    // The viewer is already open on picture 2, so the abort meets only requests made from here on.
    await phone.route(/\/2\.jpg/, (route) => route.abort())
    await tapAndRead('分享', '图片下载失败，请重试')
  })

  test('two fingers zoom; a tap closes, but not a picture that is zoomed in', async () => {
    // 375 is the width before any zoom. The fingers then move apart threefold, which would give
    // about 1125, so 900 leaves some room.
    expect(await width()).toBe(375)
    await pinch(middle, 80, 240)
    await expect.poll(width).toBeGreaterThan(900)
    await phone.touchscreen.tap(...middle)
    // The pause gives a wrongly closed page time to vanish before the two open pages are counted.
    await pass(phone, 500)
    expect(await opened()).toHaveLength(2)
    // Two taps together make a double tap, which takes the picture back to 375. Only then does a
    // single tap close the viewer.
    await Promise.all([phone.touchscreen.tap(...middle), phone.touchscreen.tap(...middle)])
    await expect.poll(width).toBe(375)
    await phone.touchscreen.tap(...middle)
    await expect.poll(opened).toEqual(['home'])
  })
})

test('a preview covers its page; the back key closes the preview alone', async () => {
  await open('pages/image-download/image-download', { images: goods })
  await phone
    .getByRole('button', { name: '查看图片' })
    .nth(1)
    .tap({ position: { x: 20, y: 80 } })
  await phone.getByText('2/4').waitFor()
  await rests('.pswp__item[aria-hidden=false] img')
  await phone.goBack()
  await phone.getByText('2/4').waitFor({ state: 'detached' })
  // Home and the download page remain, so the one step back was spent on the preview.
  expect(await opened()).toHaveLength(2)
})

test('a preview closes also if the back key is pressed while it opens', async () => {
  await open('pages/image-download/image-download', { images: goods })
  await phone.evaluate(async (goods) => {
    // Going back in the same `evaluate` leaves no round trip to the test in between, so the key
    // comes as early as it can.
    await previewImages(goods)
    history.back()
  }, goods)
  await phone.locator('.pswp').waitFor({ state: 'detached' })
  expect(await opened()).toHaveLength(2)
})

describe('the cropper', () => {
  let photo: string
  beforeEach(async () => {
    // The red of a pixel is its distance from the left edge, the green that from the upper edge.
    const pixels = Buffer.alloc(800 * 600 * 3)
    // Pixels run row by row, so the remainder is x and the quotient is y. Pixel 80400 is x = 400,
    // y = 100 and gets red 127 and green 42, since the buffer drops fractions.
    for (let at = 0; at < 800 * 600; at++)
      pixels.set([((at % 800) / 800) * 255, (Math.floor(at / 800) / 600) * 255, 0], at * 3)
    const file = await sharp(pixels, { raw: { width: 800, height: 600, channels: 3 } })
      .png()
      .toBuffer()
    photo = `data:image/png;base64,${file.toString('base64')}`
  })

  /** Answers where the cut begins in the photo, and its size. */
  async function crop(move: () => Promise<unknown>) {
    // Not awaited here: the call stays pending until the cropper answers, and `move` has to act in
    // the meantime.
    const answer = phone.evaluate(async (data) => {
      const url = URL.createObjectURL(await (await fetch(data)).blob())
      const path = await shell.openForAnswer<string>('pages/cropper/cropper', { url }, 'slide-in-bottom')
      // The bytes travel as a plain array of numbers. An empty answer is passed on unchanged, so a
      // cancelled cut reaches the test as undefined.
      return path && [...new Uint8Array(await (await fetch(path)).arrayBuffer())]
    }, photo)
    await still()
    await rests('cropper-image')
    await move()
    const file = await answer
    if (!file) return file
    const image = sharp(Buffer.from(file as number[]))
    const { width, height, format } = await image.metadata()
    // Averaging a small patch just inside the corner evens out the noise of JPEG. The colour then
    // gives the place back: red 41 means 41 / 255 * 800, so about 129 from the left.
    const [red = 0, green = 0] = await image
      .extract({ left: 4, top: 4, width: 4, height: 4 })
      .resize(1, 1)
      .raw()
      .toBuffer()
    return { format, width, height, left: Math.round((red / 255) * 800), top: Math.round((green / 255) * 600) }
  }
  const done = () => phone.getByRole('button', { name: '完成' }).tap()
  // `toEqual` calls `asymmetricMatch` on such an object, which turns an exact value into a range:
  // `near(130)` accepts 115 to 145.
  const near = (value: number, by = 15) => ({ asymmetricMatch: (other: number) => Math.abs(other - value) <= by })

  test('cuts out what the square shows', async () => {
    // A square of 540 in the middle of 800 by 600 begins at (800 - 540) / 2 = 130 and (600 - 540)
    // / 2 = 30.
    expect(await crop(done)).toEqual({ format: 'jpeg', width: 540, height: 540, left: near(130), top: near(30) })
  })

  test('two fingers enlarge the photo under the square', async () => {
    const cut = await crop(async () => {
      await pinch([187, 380], 80, 160)
      await done()
    })
    // Doubling the gap halves what the square covers: 540 / 2 = 270, which begins at (800 - 270) /
    // 2 = 265 and (600 - 270) / 2 = 165 when centred.
    expect(cut).toEqual({
      format: 'jpeg',
      width: near(270),
      height: near(270),
      left: near(265, 30),
      top: near(165, 30),
    })
  })

  test('a square beyond the edge keeps its size', async () => {
    const cut = await crop(async () => {
      // The swipe goes 100 pixels left and up. The file must still be 540 by 540, and the colour
      // at its corner must read as about 0, 0.
      await swipe(phone, [187, 380], [87, 280])
      await phone.getByRole('button', { name: '完成' }).click() // right after a swipe a tap only stops the movement
    })
    expect(cut).toEqual({ format: 'jpeg', width: 540, height: 540, left: near(0), top: near(0) })
  })

  test('gives nothing when it is left', async () => {
    expect(await crop(() => phone.getByRole('button', { name: '取消' }).tap())).toBeUndefined()
  })
})

describe('the pages that save and share', () => {
  // The space, `&` and `%` have a meaning in addresses, so the clipboard check also shows that the
  // text survives as a query.
  const query = { images: goods, describe: '黑金链条包 & 100% 正品' }
  const tick = (at: number) => phone.getByRole('checkbox', { name: '选择图片' }).nth(at).tap()
  const copied = () => phone.evaluate(() => navigator.clipboard.readText())

  test('ticked pictures are saved in their order, the description is copied, the page closes', async () => {
    const asked: string[] = []
    // Only addresses with `attname` count, which leaves out the pictures that the page merely
    // displays.
    phone.on(
      'request',
      (request) => request.url().includes('attname') && asked.push(/\d(?=\.jpg)/.exec(request.url())![0]),
    )
    await open('pages/image-download/image-download', query)
    // Ticked as 2, then 0, and expected as 2, 0: the order of the ticks decides, not that of the
    // page.
    await tick(2)
    await tick(0)
    await tapAndRead('确认下载(2)', '商品已下载成功')
    expect([asked, await copied()]).toEqual([['2', '0'], query.describe])
    await expect.poll(opened).toEqual(['home'])
  })

  test.each([
    ['pages/image-download/image-download', '确认下载', '1张图片下载失败'],
    ['pages/image-download/image-share', '确认分享', '图片下载失败，请重试'],
  ])('%s tells of a picture that could not be loaded, and stays', async (path, name, message) => {
    // Matches picture 1 with a bare address or with `?attname`; the same picture with another
    // query still loads.
    await phone.route(/\/1\.jpg(\?attname|$)/, (route) => route.abort())
    await open(path, query)
    const all = phone.getByRole('checkbox', { name: '全选' })
    await all.tap()
    await tapAndRead(`${name}(4)`, message)
    await pass(phone, 2500)
    expect(await opened()).toHaveLength(2)
    // The second tap unticks everything, and the button loses the count in its name.
    await all.tap()
    await phone.getByRole('button', { name, exact: true }).waitFor()
  })

  test('a closed share sheet leaves the page as it is, a shared choice closes it', async () => {
    await open('pages/image-download/image-share', query)
    await tick(3)
    await tick(1)
    // This replacement works once: it puts the recording sheet back, then throws the `AbortError`
    // that browsers give for a dismissed share.
    await phone.evaluate(() => {
      const { share } = navigator
      navigator.share = async () => {
        navigator.share = share
        throw new DOMException('', 'AbortError')
      }
    })
    await phone.getByRole('button', { name: '确认分享(2)' }).tap()
    await pass(phone, 2500)
    expect(await opened()).toHaveLength(2)
    await tapAndRead('确认分享(2)', '商品已分享成功')
    // The dismissed attempt recorded nothing, so the first entry belongs to the second attempt and
    // holds two widths.
    expect(await phone.evaluate(() => shared[0]!.length)).toBe(2)
    await expect.poll(opened).toEqual(['home'])
  })
})
