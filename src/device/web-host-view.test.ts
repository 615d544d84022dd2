/*
 * Drives `openWebView` with a fake of the in-app browser plug-in that only records: listeners,
 * layer steps and scripts land in `phone`. The tests play the phone through `happens`, which fires
 * the recorded listeners, and the page through `webPage`, which runs the recorded scripts and
 * sends their messages back as `messageFromWebview`. `phone` is shared, so its lists are emptied
 * before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openWebView } from './web-host-view'

type Listener = (event: object) => void
/**
 * Hoisted, since the mock factory below moves above the imports and needs it. `pages` is not
 * reset, so each web view gets an id of its own.
 */
const phone = vi.hoisted(() => ({
  listeners: [] as [string, (event: object) => void][],
  done: [] as string[],
  pages: 0,
  scripts: [] as string[],
}))
vi.mock('@capgo/capacitor-inappbrowser', () => {
  const step =
    (name: string) =>
    async ({ id }: { id: string }) =>
      void phone.done.push(`${name} ${id}`)
  return {
    BackgroundColor: {},
    InvisibilityMode: {},
    ToolBarType: {},
    InAppBrowser: {
      addListener: async (event: string, hear: Listener) => (
        phone.listeners.push([event, hear]),
        { remove: async () => {} }
      ),
      openWebView: async () => ({ id: `${++phone.pages}` }),
      executeScript: async ({ code }: { code: string }) => void phone.scripts.push(code),
      show: step('show'),
      hide: step('hide'),
      sendToBack: step('behind'),
      bringToFront: step('front'),
      close: step('close'),
    },
  }
})

// `areLeft` is false, so opening skips `clearAllBrowsingData`, which the fake plug-in doesn't
// have.
vi.mock('./open-web-views', () => ({
  rememberWebView() {},
  forgetWebView() {},
  formerLogins: { areLeft: () => false, areGone() {} },
}))

const OURS = 'https://shop.example'
const place = { toggleAttribute() {}, closest() {} } as never
const settled = () => new Promise((done) => setTimeout(done))
async function happens(event: string, details: object) {
  // The newest web view is meant unless `details` brings another id, as it is spread last.
  for (const [name, hear] of phone.listeners) if (name === event) hear({ id: `${phone.pages}`, ...details })
  await settled()
}

/** A web page that runs what the app has it run; `say` is what it posts to its parent. */
function webPage(origin: string) {
  const listeners: [string, Listener][] = []
  const window: Record<string, unknown> = {
    mobileApp: { postMessage: (message: object) => happens('messageFromWebview', message) },
  }
  const run = (code: string) =>
    new Function('location', 'window', 'document', 'addEventListener', 'setScanQRResult', code)(
      { origin },
      window,
      { readyState: 'complete' },
      (name: string, hear: Listener) => listeners.push([name, hear]),
      window.setScanQRResult,
    )
  const say = async (data: unknown, source: unknown = window) => {
    for (const [name, hear] of listeners) if (name === 'message') hear({ source, data })
    await settled()
  }
  return { window, run, say }
}

const events = { message: vi.fn(), shown: vi.fn(), failed: vi.fn(), back: vi.fn() }
async function open(locked = false) {
  const host = openWebView(place, `${OURS}/a`, locked, events)
  // The listeners are added before the web view opens, and they react only once its id is known.
  // The progress event then has the bridge script recorded, while the state stays `coming`.
  await vi.waitFor(() => expect(phone.listeners).toHaveLength(6))
  await settled()
  await happens('browserPageLoadProgress', { progress: 0.5 })
  return host
}
beforeEach(() => {
  vi.clearAllMocks()
  for (const list of [phone.listeners, phone.done, phone.scripts]) list.length = 0
})

test('a page is heard with its own origin; frames in it and pages elsewhere are not heard as it', async () => {
  await open()
  const page = webPage(OURS)
  phone.scripts.forEach(page.run)
  await settled()
  expect(events.shown).toHaveBeenCalledWith('sure')
  await page.say([{ event: 'Pop' }])
  await page.say([{ event: 'Push' }], 'a frame')
  expect(events.message.mock.calls).toEqual([[[{ event: 'Pop' }], OURS]])

  // A link leads elsewhere.
  const other = webPage('https://evil.test')
  await happens('urlChangeEvent', { url: 'https://evil.test/b' })
  // Both scripts run here, but the first, made for the shop's origin, returns at once. The second
  // carries a key of its own, which leads to the new origin.
  phone.scripts.forEach(other.run)
  await other.say([{ event: 'Pop' }])
  // The origin is not the key, so this message is dropped.
  await happens('messageFromWebview', { detail: { key: OURS, data: [{ event: 'Push' }] } })
  expect(events.message.mock.calls.slice(1)).toEqual([[[{ event: 'Pop' }], 'https://evil.test']])
})

test('a call reaches the function of the page as the very text, and no page of another origin', async () => {
  const host = await open()
  const code = `7'"); alert(1)// \\ \u2028 </script>`
  host.call('setScanQRResult', code, OURS)
  await settled()
  for (const [origin, calls] of [
    ['https://evil.test', []],
    [OURS, [[code]]],
  ] as const) {
    const page = webPage(origin)
    const setScanQRResult = (page.window.setScanQRResult = vi.fn())
    // The last script is the call. It compares the origin itself, so the same script does nothing
    // in one page and calls the function in the other.
    page.run(phone.scripts.at(-1)!)
    expect(setScanQRResult.mock.calls).toEqual(calls)
  }
})

test('only what never came has failed', async () => {
  await open()
  await happens('pageLoadError', {})
  expect(events.failed).toHaveBeenCalledOnce()
  // The bridge reports a page that stands even after the failure, and from then on load errors are
  // ignored.
  phone.scripts.forEach(webPage(OURS).run)
  await settled()
  expect(events.shown).toHaveBeenCalledOnce()
  await happens('pageLoadError', {})
  await happens('pageLoadError', { id: 'another' })
  expect(events.failed).toHaveBeenCalledOnce()
})

test('it changes its place in order until the app closes it', async () => {
  const host = await open()
  host.lay('front')
  host.lay('front')
  host.lay('behind')
  host.lay('hidden')
  await settled()
  host.close()
  await settled()
  await happens('closeEvent', {})
  // The second `front` adds no step, while `front` and `behind` each show the view first. The late
  // `closeEvent` is ignored because the app has closed the view.
  expect(phone.done.map((step) => step.split(' ')[0])).toEqual(['show', 'front', 'show', 'behind', 'hide', 'close'])
  expect(events.back).not.toHaveBeenCalled()
})

test('the back key closes it, and the app does not close it again', async () => {
  const host = await open()
  await happens('closeEvent', {})
  host.close()
  await settled()
  expect(events.back).toHaveBeenCalledOnce()
  expect(phone.done).toEqual([])
})
