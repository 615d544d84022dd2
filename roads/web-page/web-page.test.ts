/*
 * Loads the small app of this folder and opens web pages in its frames, one from its own host and
 * one from another, to see what each may ask of the app. Taps inside the frame make the web page
 * send messages, and the results are read from the stack of open pages, from the text the web page
 * prints, and from a log shared with the app. Sharing and opening a browser are replaced by
 * entries in that log. Each test starts with a fresh phone, and reading the log empties it.
 */
import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, inject, test } from 'vitest'
import { reads } from '../hands'
import { openPhone, pageOnTop, pass, swipe } from '../phone'

const port = new URL(inject('url')).port
/**
 * Both addresses lead to the same server and path and differ only in the host. The build names
 * own.localhost as its own, so plain localhost counts as somebody else's.
 */
const ours = `http://own.localhost:${port}/embed/bridge`
const foreign = `http://localhost:${port}/embed/bridge`

let phone: Page
beforeEach(async () => {
  phone = await openPhone()
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // Runs before the scripts of each document that loads. The log doesn't exist yet at that moment,
  // which is fine because the stubs touch it only when called.
  await phone.addInitScript(() => {
    Object.assign(navigator, {
      canShare: () => true,
      share: async ({ files, ...rest }: ShareData) =>
        void log.push(JSON.stringify([files?.map(({ type }) => type), rest])),
    })
    window.open = (address) => (log.push(`browser ${address}`), {} as Window)
  })
  await phone.goto('roads/web-page/')
  await phone.waitForFunction(() => 'ready' in window)
})

/**
 * While the shell is busy moving between pages, a tap or a step back could meet the wrong page.
 */
const still = () => phone.waitForFunction(() => !document.querySelector('.shell.busy'))
/**
 * Gives one string for each open page, bottom first: path, then address or id, then background
 * colour, leaving out what is missing. A good with id 1 becomes pages/good/detail/detail 1.
 */
const opened = async () => {
  await still()
  return phone.evaluate(() =>
    shell
      .openPages()
      .map(({ route, query }) => [route.path, query.url ?? query.id, query.bgColor].filter(Boolean).join(' ')),
  )
}
/**
 * Takes the entries out of the log, so each check sees only what happened since the last one.
 */
const events = () => phone.evaluate(() => log.splice(0))
const frame = () => pageOnTop(phone).frameLocator('iframe')
const tell = (label: string) => frame().getByRole('button', { name: label, exact: true }).tap()
const says = () => frame().locator('output').textContent()
async function open(url: string, path = 'pages/webview/webview') {
  // The void keeps the promise of openPage from being returned, so the call doesn't wait for it.
  // Readiness is awaited in the next two steps instead.
  await phone.evaluate(([path, url]) => void shell.openPage(path!, { url }), [path, url])
  await pageOnTop(phone).locator('.web-page.ready').waitFor()
  await still()
}

describe('a page of ours', () => {
  beforeEach(() => open(ours))

  test('is signed in, and no address of the app tells the token', async () => {
    expect(await says()).toContain('已登录')
    expect(phone.url()).not.toContain('secret')
    // The same page on the other host must not be signed in, though the app around it is.
    await open(`${foreign}?mine`)
    expect(await says()).toContain('未登录')
  })

  test('opens pages of the app and of the web', async () => {
    await tell('打开商品')
    await expect.poll(opened).toEqual(['home', `pages/webview/webview ${ours}`, 'pages/good/detail/detail 1'])
    await phone.evaluate(() => shell.goBack())
    await tell('打开网页，不能侧滑返回')
    await expect
      .poll(opened)
      .toEqual([
        'home',
        `pages/webview/webview ${ours}`,
        `pages/webview/webview-gesture-disabled ${ours}#locked #f3f5f5`,
      ])
    await tell('更新网页') // the web page has sent a message, so the back key now belongs to it
    await pageOnTop(phone).locator('.web-page.ready').waitFor()
    await phone.goBack()
    await pass(phone, 400)
    // The step back went to the web page, so all three pages are still open. The pause before it
    // gives a wrong closing time to happen.
    expect(await opened()).toHaveLength(3)
    await tell('返回两页')
    await expect.poll(opened).toEqual(['home'])
  })

  test('leaves pages of others to the browser', async () => {
    // Sent from within the frame, because the app tells the sender by its window. The address is
    // of another host, so it goes to the browser and no page is opened.
    await frame()
      .locator('body')
      .evaluate((_, url) => parent.postMessage([{ event: 'Push', url }], '*'), foreign)
    await expect.poll(events).toEqual([`browser ${foreign}`])
  })

  test('goes home first and opens the next page there', async () => {
    // A second web page lies on top, so going home has to close two before the next one opens.
    await open(`${ours}#2`)
    await tell('回到首页再打开')
    await expect.poll(opened).toEqual(['home', `pages/webview/webview ${ours}#home`])
  })

  test('gets a scanned code as text, whatever stands in it', async () => {
    await tell('扫码')
    await phone.getByRole('button', { name: 'scan' }).tap()
    // The app's scan answer begins with NO. and the web page gets the rest, with the quote and the
    // bracket unchanged.
    await expect.poll(says).toContain(`setScanQRResult：7'"); alert(1)//`)
  })

  test('copies, shares, saves and leaves for the browser', async () => {
    await reads(phone, '复制成功', () => tell('复制'))
    expect(await phone.evaluate(() => navigator.clipboard.readText())).toBe('来自网页的内容')
    await tell('分享链接')
    // Without files the first entry is undefined, which JSON turns into null on both sides, so the
    // strings still agree.
    await expect.poll(events).toEqual([JSON.stringify([undefined, { title: '好物分享', url: ours, text: '一个网页' }])])
    await tell('分享图片')
    await expect.poll(events).toEqual([JSON.stringify([['image/jpeg'], { text: '好物分享' }])])
    for (const label of ['保存图片', '保存图片和视频']) {
      const [download] = await Promise.all([
        phone.waitForEvent('download'),
        reads(phone, '保存成功', () => tell(label)),
      ])
      expect(download.suggestedFilename()).toMatch(/\.jpeg$/)
    }
    await tell('在浏览器中打开')
    await expect.poll(events).toEqual([`browser ${ours}`])
  })

  test('shares and copies its own address without the token', async () => {
    // Lets the web page send its own location as both url and content, since the address inside
    // the frame may carry more than the one it was opened with. What arrives must equal the plain
    // address.
    const ask = (message: string) =>
      frame()
        .locator('body')
        .evaluate(
          (_, message) =>
            parent.postMessage([{ ...JSON.parse(message), url: location.href, content: location.href }], '*'),
          message,
        )
    await reads(phone, '复制成功', () => ask('{"event":"CopyContentToPastedboard"}'))
    expect(await phone.evaluate(() => navigator.clipboard.readText())).toBe(ours)
    await ask('{"event":"OnekeyShare"}')
    await expect.poll(events).toEqual([JSON.stringify([undefined, { title: '', url: ours, text: ours }])])
  })

  test('a payment that the device lacks ends, and says so', async () => {
    await reads(phone, '当前设备不支持支付宝支付', () => tell('支付宝支付'))
    // The web page is told of the result as well, so it isn't left waiting for a payment that
    // can't happen.
    await expect.poll(says).toContain('setPayResult：')
  })

  test('updates every page of its address, and the lists of the app', async () => {
    // Puts a page with another address between two of the same page, so the update has to reach
    // past the top one.
    await open(`http://own.localhost:${port}/embed/agreement`)
    await open(`${ours}#2`)
    await tell('更新网页')
    await expect.poll(says).toContain('updateElement：remove_1')
    await tell('刷新赠品')
    await expect.poll(events).toEqual(['refresh'])
    // Going back two steps uncovers the first page, which must have received the update while it
    // was covered.
    await phone.evaluate(() => shell.goBack(2))
    await still()
    expect(await says()).toContain('updateElement：remove_1')
    await tell('刷新分销状态')
    await expect.poll(events).toEqual(['distribution'])
  })
})

test('the reduced page opens no browser and no page that keeps the back key', async () => {
  await open(ours, 'pages/webview-nv/webview-nv')
  await tell('在浏览器中打开')
  await tell('打开网页，不能侧滑返回')
  // The page asked for is opened as the ordinary web page and not as the one that can't be swiped
  // away, and nothing is logged for the browser.
  await expect
    .poll(opened)
    .toEqual(['home', `pages/webview-nv/webview-nv ${ours}`, `pages/webview/webview ${ours}#locked #f3f5f5`])
  expect(await events()).toEqual([])
})

test('a page of others may close itself, and nothing else', async () => {
  await open(ours)
  await open(foreign)
  const refusals: string[] = []
  // Keeps the first word of each refusal the app writes to the console, so that they can be
  // counted.
  phone.on('console', (message) => message.text().includes('refused') && refusals.push(message.text().split(' ')[0]!))
  const buttons = await frame().getByRole('button').all()
  for (const button of buttons) if (!['返回', '返回两页'].includes((await button.textContent())!)) await button.tap()
  // Every button but the two for going back must lead to one refusal, hence the total less 2.
  await expect.poll(() => refusals.length).toBe(buttons.length - 2)
  expect(await events()).toEqual([])
  expect(await opened()).toHaveLength(3)
  await tell('返回两页')
  // It asks for two steps back, but only its own page closes: the one below belongs to others.
  await expect.poll(opened).toEqual(['home', `pages/webview/webview ${ours}`])
  // It may have let the user tap as fast as he can: the next tap isn't meant for what lay below.
  const counts = await phone.evaluate(() => {
    // An own property hides the event's real time, so the click looks as if it had been made long
    // before the page closed.
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
    return document.body.dispatchEvent(Object.defineProperty(tap, 'timeStamp', { value: 0 }))
  })
  // Dispatching returns false when a listener has cancelled the event, so the late tap was
  // swallowed.
  expect(counts).toBe(false)
})

test('only the page itself is heard, not a frame inside it or the app around it', async () => {
  await open(ours)
  // Comes from the app's own window and not from the frame, so the request to close must be
  // ignored.
  await phone.evaluate(() => postMessage([{ event: 'Pop' }], '*'))
  await frame()
    .locator('body')
    .evaluate((body) => {
      // A frame within the web page writes straight to the top window, whose sender is then
      // neither the web page nor the app.
      const inner = document.createElement('iframe')
      inner.srcdoc = `<script>top.postMessage([{ event: 'Pop' }], '*')</script>`
      body.append(inner)
    })
  // Nothing is expected to happen, so there is nothing to wait for but time.
  await pass(phone, 400)
  expect(await opened()).toHaveLength(2)
})

// An address that would run as script, one that carries its own content, and an empty one: none
// may create a frame, and the script must leave no mark in the log.
test.for(['javascript:top.log.push("ran")', 'data:text/html,hi', ''])('no frame for "%s"', async (url) => {
  await phone.evaluate((url) => shell.openPage('pages/webview/webview', { url }), url!)
  expect(await phone.locator('iframe').count()).toBe(0)
  expect(await events()).toEqual([])
})

test('a swipe from the edge closes the page', async () => {
  await open(ours)
  await swipe(phone, [6, 400], [300, 410])
  await expect.poll(opened).toEqual(['home'])
})

test('steps inside a page are gone with it: the back key always does something', async () => {
  await open(ours)
  // Each change of the hash adds a step to the history that the frame shares with the app.
  for (const step of ['#1', '#2', '#3'])
    await frame()
      .locator('body')
      .evaluate((_, step) => void (location.hash = step), step)
  await tell('返回')
  await expect.poll(opened).toEqual(['home'])
  await phone.evaluate(() => void shell.openPage('pages/good/detail/detail', { id: 1 }))
  await expect.poll(opened).toHaveLength(2)
  await still()
  // If steps of the closed page were left over, this would use one of them up and the goods page
  // would stay open.
  await phone.evaluate(() => history.back())
  await expect.poll(opened).toEqual(['home'])
})

describe('a page that would keep the back key', () => {
  const locked = 'pages/webview/webview-gesture-disabled'
  const openLocked = () => phone.evaluate(([path, url]) => void shell.openPage(path!, { url }), [locked, ours])

  test('can be asked for again when it never came, and left while it is on its way', async () => {
    // Breaks off the page itself as well as the root of its host, so nothing at all answers and
    // the page offers to load again.
    await phone.route(`${ours}*`, (route) => route.abort())
    await phone.route(`http://own.localhost:${port}/`, (route) => route.abort())
    await openLocked()
    await phone.getByRole('button', { name: '重新加载' }).waitFor()
    await phone.unrouteAll()
    await phone.getByRole('button', { name: '重新加载' }).tap()
    await frame().getByText('已登录').waitFor()
    await phone.evaluate(() => shell.goBack())
    await expect.poll(opened).toEqual(['home'])

    // This handler never answers, so the request hangs and the page stays in its loading state
    // until it is left.
    await phone.route(`${ours}*`, () => {})
    await openLocked()
    await phone.locator('.web-page.loading').waitFor()
    await still()
    await phone.goBack()
    await expect.poll(opened).toEqual(['home'])
  })

  test('can be left when it refuses to be framed', async () => {
    // The server answers, but the header forbids framing, so the web page can never speak to the
    // app or let the user out. The app has to offer the way back.
    await phone.route(`${ours}*`, (route) =>
      route.fulfill({ headers: { 'x-frame-options': 'DENY' }, contentType: 'text/html', body: 'alone' }),
    )
    // Tries the back key and the app's own button in turn, each on a newly opened page.
    for (const leave of [() => phone.goBack(), () => phone.getByRole('button', { name: '返回', exact: true }).tap()]) {
      await openLocked()
      await phone.locator('.web-page.unsure').waitFor()
      await still()
      await leave()
      await expect.poll(opened).toEqual(['home'])
    }
  })
})

test('a page that has come is never covered, whatever its server says to other questions', async () => {
  // Only the root of the host fails while the page itself loads. The app is unsure, yet the tap on
  // the web page's own button must still get through.
  await phone.route(`http://own.localhost:${port}/`, (route) => route.abort())
  await phone.evaluate((url) => void shell.openPage('pages/webview/webview', { url }), ours)
  await phone.locator('.web-page.unsure').waitFor()
  await tell('返回')
  await expect.poll(opened).toEqual(['home'])
})
