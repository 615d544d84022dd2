import { type Component, nextTick, shallowReactive } from 'vue'
import { parseUrl } from './address'
import { bus } from './bus'
import { animate } from './motion'
import { type Motion, type Origin, type Page, type Route, noHooks } from './page'
import { pageViews } from './page-views'
import { createQueue } from './queue'

interface StackOptions {
  routes: Route[]
  load: (path: string) => Promise<Component>
  /** The page that replaces the last one when that is closed. */
  home: string
  /** Called after each change, with the addresses to restore after a reload. */
  changed?: (urls: string[]) => void
}

export class ShellError extends Error {}

function run(hooks: Set<() => void>) {
  for (const hook of [...hooks]) {
    try {
      hook()
    } catch (error) {
      console.error(error)
    }
  }
}

function setShown(page: Page | undefined, shown: boolean) {
  if (!page || page.shown === shown) return
  page.shown = shown
  run(shown ? page.hooks.show : page.hooks.hide)
}

export function createStack(options: StackOptions) {
  const routes = new Map(options.routes.map((route) => [route.path, route]))
  const views = pageViews(options.load)
  const state = shallowReactive({
    /**
     * All pages in the document, in the order of opening. They are never reordered, because moving an element resets
     * its scroll position.
     */
    mounted: [] as Page[],
    /** The open pages, the lowest first. */
    stack: [] as Page[],
    /** Pages are moving. Taps are ignored meanwhile, so that a double tap opens or closes one page only. */
    busy: false,
    /** The page that the user is swiping aside. */
    swiped: undefined as Page | undefined,
  })
  let nextId = 1
  const inTurn = createQueue()
  const opening = new Map<string, Promise<Page>>()
  /** How often all pages were closed for a new first one. */
  let launches = 0

  const top = (): Page | undefined => state.stack.at(-1)

  /** Creates a page. `motion` replaces the animation of its route. */
  function make(address: string, motion?: Motion): Page {
    const { path, query, url } = parseUrl(address)
    const registered = routes.get(path)
    if (!registered) throw new ShellError(`no such page: ${path}`)
    const route = motion ? { ...registered, motion } : registered
    return shallowReactive<Page>({
      id: nextId++,
      route,
      query,
      url,
      shown: false,
      settled: false,
      answers: 'eventName' in query,
      hooks: noHooks(),
    })
  }

  /** Shows the pages of `next` and closes the others, except tab pages. With `fresh` these close, too. */
  async function change(next: Page[], { moving = true, fresh = false } = {}): Promise<Page> {
    const before = top()
    const after = next.at(-1)!
    const appears = !state.mounted.includes(after)
    const covered = state.mounted.filter((page) => !next.includes(page) && (fresh || page.route.tab === undefined))
    if (!after.view) await views.fillSoon(after)
    if (before !== after) {
      ;(document.activeElement as HTMLElement | null)?.blur?.()
      setShown(before, false)
    }
    for (const page of covered.toReversed()) run(page.hooks.unload)
    const leaving = moving ? covered.filter(stack.painted) : [] // the page below a dialog closes with it
    for (const page of leaving) page.leaving = appears ? 'below' : 'above'
    if (!appears || !moving) after.settled = true
    state.busy = moving
    state.stack = next
    state.mounted = [
      ...state.mounted.filter((page) => !covered.includes(page) || leaving.includes(page)),
      ...next.filter((page) => !state.mounted.includes(page)),
    ]
    await nextTick()
    setShown(after, true)
    if (!appears && covered.some(({ route }) => !route.transparent)) run(after.hooks.return)
    if (moving && appears) await animate(after, 'in')
    if (!appears) await Promise.all(leaving.map((page) => animate(page, 'out')))
    after.settled = true
    if (leaving.length) state.mounted = state.mounted.filter((page) => !leaving.includes(page))
    state.busy = false
    // Done at the end, because the browser needs more time for an address than a frame has.
    options.changed?.(next.filter((page) => !page.route.transparent && !page.answers).map((page) => page.url))
    return after
  }

  /**
   * A second request for a page that is still being opened is a double tap, and gets the same page. What was requested
   * before all pages have closed doesn't open any more: it would lie over the sign-in page.
   */
  function open(address: string, kind: string, job: () => Promise<Page>): Promise<Page> {
    const key = `${kind} ${address.replace(/\beventName=[^&]*/, '')}`
    let result = opening.get(key)
    if (!result) {
      const launch = launches
      result = inTurn(async () => (launch === launches || kind === 'relaunch' ? job() : top()!)).finally(() =>
        opening.delete(key),
      )
      opening.set(key, result)
    }
    return result
  }

  /** Shows a page of the tab bar, which stays as the user has left it. */
  const toTab = (page: Page) =>
    change([state.mounted.find(({ route }) => route.path === page.route.path) ?? page], { moving: false })
  const blocksOpening = (next: Page) => top()?.letsOpen?.(next.route.path) === false
  /** Whether a back hook of the top page keeps it open. The hook that was registered last is asked first. */
  const refuses = (origin: Origin) => [...(top()?.hooks.back ?? [])].toReversed().some((hook) => hook(origin) === true)

  /** Closes the top pages. The last one is replaced by the home page instead. */
  async function close(count: number, moving = true) {
    if (state.stack.length > 1) await change(state.stack.slice(0, Math.max(1, state.stack.length - count)), { moving })
    else if (!top()?.route.root && top()?.route.path !== parseUrl(options.home).path)
      await change([make(options.home)], { moving: false, fresh: true })
  }

  const stack = {
    state,
    top,
    refuses,
    has: (path: string) => routes.has(path),
    prepare: views.bring,
    /** Tries again to load a page's script. */
    reload: views.fill,
    attach: (page: Page, el: HTMLElement) => void (page.el = el),
    /** Lets an open page load again, because something from outside has led the user to it. */
    renew: (page = top()) => page && run(page.hooks.renew),
    /** Shows a message in place of a page. */
    fail: (page: Page, reason: string) => void (page.failure = reason),

    open: (address: string, motion?: Motion) =>
      open(address, 'open', async () => {
        const page = make(address, motion)
        if (blocksOpening(page)) return top()!
        return page.route.tab === undefined ? change([...state.stack, page]) : toTab(page)
      }),
    replace: (address: string, page: Page) =>
      open(address, 'replace', async () =>
        top() === page ? change([...state.stack.slice(0, -1), make(address)], { moving: false }) : top()!,
      ),
    relaunch: (address: string, motion?: Motion) =>
      open(address, 'relaunch', () => {
        const page = make(address, motion)
        launches++
        return change([page], { moving: !!motion, fresh: true })
      }),
    switchTab: (address: string) =>
      open(address, 'tab', async () => {
        const page = make(address)
        if (page.route.tab === undefined) throw new ShellError(`no tab page: ${page.route.path}`)
        return blocksOpening(page) ? top()! : toTab(page)
      }),
    back: (count = 1) => inTurn(async () => (refuses('navigateBack') ? undefined : close(count))),
    /**
     * Closes a page if it is on top. A dialog also closes below another page, where nobody would see it, but it would
     * take all taps.
     */
    close: (page: Page, count = 1) =>
      inTurn(async () => {
        if (top() === page) return close(count)
        if (page.route.transparent && state.stack.includes(page))
          return change(
            state.stack.filter((other) => other !== page),
            { moving: false },
          )
      }),
    /**
     * Passes a page's answer to its opener. The page closes first, so that the opener's next page lies above the
     * opener.
     */
    answer(page: Page, value: unknown, closes = 1) {
      const closed = closes ? stack.close(page, closes) : Promise.resolve()
      if (page.query.eventName) bus.emit(page.query.eventName, value)
      return closed
    },
    /** Closes a page as the back key does: it may refuse. */
    leave: (page: Page) => inTurn(async () => (top() === page && !refuses('backbutton') ? close(1) : undefined)),
    /** Handles the back key. False: there is nothing to close, so the app may be left. */
    pressBack(moving = true): boolean {
      if (state.busy || refuses('backbutton')) return true
      if (state.stack.length < 2 && (!top() || top()!.route.root)) return false
      void inTurn(() => close(1, moving))
      return true
    },
    /** Restores pages after a reload. Those below the top load when they get there. */
    restore(addresses: string[]) {
      const pages = addresses.filter((address) => routes.has(parseUrl(address).path)).map((address) => make(address))
      return inTurn(async () => (pages.length ? change(pages, { moving: false, fresh: true }) : undefined))
    },

    /** Whether at least a part of the page is visible. */
    painted(page: Page): boolean {
      if (page.leaving) return true
      const at = state.stack.indexOf(page)
      return (
        at >= 0 &&
        !state.stack.slice(at + 1).some((above) => above.settled && !above.route.transparent && above !== state.swiped)
      )
    },
    level: (page: Page): number => (page.leaving === 'above' ? 1000 : Math.max(0, state.stack.indexOf(page) * 2)),
  }

  return stack
}

export type Stack = ReturnType<typeof createStack>
