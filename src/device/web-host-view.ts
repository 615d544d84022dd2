import { createQueue } from '@/shell/queue'
import { newId } from './new-id'
import { forgetWebView, formerLogins, rememberWebView } from './open-web-views'
import type { WebHost, WebHostEvents, WebLayer } from './web-host'

/**
 * The script that runs in every page of the web view. It passes the page's messages to the app together with a key,
 * which frames inside the page and pages of other origins don't know. It also reports when the page has loaded, and
 * swipes from the left edge, which the app can't notice there.
 */
const bridge = (origin: string, key: string) => `(() => {
  if (location.origin !== ${JSON.stringify(origin)} || window.appHears) return
  window.appHears = true
  const tell = (what) => window.mobileApp.postMessage({ detail: { key: ${JSON.stringify(key)}, ...what } })
  addEventListener('message', ({ source, data }) => source === window && tell({ data }))
  if (document.readyState === 'loading') addEventListener('DOMContentLoaded', () => tell({ stands: true }))
  else tell({ stands: true })
  let start
  addEventListener('touchstart', ({ touches }) => (start = touches.length === 1 && touches[0].clientX <= 24 ? touches[0] : undefined), { passive: true })
  addEventListener('touchend', ({ changedTouches: [end] }) => {
    const across = start ? end.clientX - start.clientX : 0
    if (across > innerWidth / 3 && across > 2 * Math.abs(end.clientY - start.clientY)) tell({ back: true })
  }, { passive: true })
})()`

interface Detail {
  key?: string
  stands?: boolean
  back?: boolean
  data?: unknown
}

/** Where an element lies once its page has stopped moving, in whole pixels: Android takes no others. */
function frameOf(place: HTMLElement) {
  let [x, y] = [0, 0]
  for (let at: HTMLElement | null = place; at; at = at.offsetParent as HTMLElement | null) {
    x += at.offsetLeft
    y += at.offsetTop
  }
  return { x, y, width: place.offsetWidth, height: place.offsetHeight }
}

/** The phone's own web view. Links stay inside. */
export function openWebView(place: HTMLElement, address: string, locked: boolean, events: WebHostEvents): WebHost {
  /** The key of each origin that was shown. */
  const keys = new Map<string, string>()
  let current = address
  let state: 'coming' | 'stands' | 'failed' = 'coming'
  let closed = false
  /** Closed by the phone. To close it again would hit another one, or call the app to the front. */
  let gone = false
  let layer: WebLayer = 'hidden'

  function stand() {
    state = 'stands'
    events.shown('sure')
  }
  function onMessage({ key, stands, back, data }: Detail) {
    const [origin] = [...keys].find(([, known]) => known === key) ?? []
    if (!origin) return
    if (stands) stand()
    else if (!back) events.message(data, origin)
    else if (!locked) events.back()
  }

  async function open() {
    const { BackgroundColor, InAppBrowser, InvisibilityMode, ToolBarType } =
      await import('@capgo/capacitor-inappbrowser')
    /** Handles events of this web view only, once its id is known. */
    const mine =
      <Event extends { id?: string }>(react: (event: Event, id: string) => unknown) =>
      (event: Event) =>
        void opened.then(({ id }) => event.id === id && !closed && react(event, id)).catch(() => {})
    // Installs the bridge in the present page, again at each step of loading, which may bring a new page.
    function reach(id: string) {
      const { origin } = new URL(current)
      if (!keys.has(origin)) keys.set(origin, newId())
      return InAppBrowser.executeScript({ id, code: bridge(origin, keys.get(origin)!) })
    }
    const listeners = await Promise.all([
      InAppBrowser.addListener(
        'urlChangeEvent',
        mine(({ url }, id) => {
          current = url
          return reach(id)
        }),
      ),
      InAppBrowser.addListener(
        'browserPageLoadProgress',
        mine((_, id) => reach(id)),
      ),
      InAppBrowser.addListener(
        'browserPageLoaded',
        mine((_, id) => {
          if (state === 'coming') stand()
          return reach(id)
        }),
      ),
      InAppBrowser.addListener(
        'messageFromWebview',
        mine(({ detail }) => onMessage(Object(detail))),
      ),
      // Links to other apps count as failures here, too, and so do pages that the user leaves early.
      InAppBrowser.addListener(
        'pageLoadError',
        mine(() => {
          if (state === 'stands') return
          state = 'failed'
          events.failed()
        }),
      ),
      InAppBrowser.addListener(
        'closeEvent',
        mine((_, id) => {
          gone = true
          forgetWebView(id)
          events.back()
        }),
      ),
    ])
    const frame = frameOf(place)
    const clearCookiesOnOpen = formerLogins.areLeft()
    if (clearCookiesOnOpen) await InAppBrowser.clearAllBrowsingData() // newer iPhones also forget what pages have stored
    const { id } = await InAppBrowser.openWebView({
      url: address,
      clearCookiesOnOpen,
      ...frame,
      toolbarType: ToolBarType.BLANK,
      backgroundColor: BackgroundColor.WHITE,
      // With an old web view the app begins below Android's clock, but this one at the top of the screen.
      enabledSafeTopMargin: frame.y === 0,
      isAnimated: false,
      hidden: true,
      invisibilityMode: InvisibilityMode.FAKE_VISIBLE,
      openBlankTargetInWebView: true,
      activeNativeNavigationForWebview: false,
      disableGoBackOnNativeApplication: locked,
    })
    formerLogins.areGone()
    rememberWebView(id)
    return { InAppBrowser, id, listeners }
  }
  const opened = open()
  opened.catch(events.failed)

  // One step after the other. Their errors may hold the address.
  const inTurn = createQueue()
  const next = (step: (view: Awaited<typeof opened>) => Promise<unknown>) =>
    void inTurn(async () => step(await opened)).catch(() => {})

  return {
    // JSON is a literal of the script: no character of the text can end it.
    call: (name, text, origin) =>
      next(({ InAppBrowser, id }) =>
        InAppBrowser.executeScript({
          id,
          code: `if (location.origin === ${JSON.stringify(origin)}) ${name}(${JSON.stringify(text)})`,
        }),
      ),
    lay(wanted) {
      if (wanted === layer) return
      layer = wanted
      for (const el of [place, place.closest('.page')]) el?.toggleAttribute('data-see-through', wanted === 'behind')
      next(async ({ InAppBrowser, id }) => {
        if (wanted === 'hidden') return InAppBrowser.hide({ id })
        await InAppBrowser.show({ id })
        return wanted === 'behind'
          ? InAppBrowser.sendToBack({ id })
          : InAppBrowser.bringToFront({ id, isAnimated: false })
      })
    },
    close() {
      closed = true
      next(async ({ InAppBrowser, id, listeners }) => {
        for (const listener of listeners) void listener.remove()
        if (gone) return
        forgetWebView(id)
        await InAppBrowser.close({ id, isAnimated: false })
      })
    },
  }
}
