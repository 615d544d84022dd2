import { type Component, type InjectionKey, inject, onBeforeMount, onBeforeUnmount, onMounted } from 'vue'
import type { Query } from './address'

export type Motion = 'push' | 'fade-in' | 'slide-in-bottom' | 'none'

/** The settings of a page in the route table. */
export interface Route {
  path: string
  /** The page's index in the tab bar. */
  tab?: number
  /** The back key leaves the app from here. */
  root?: boolean
  /** The page below stays visible. */
  transparent?: boolean
  motion?: Motion
  /** False: a swipe from the left edge does not close the page. */
  swipeBack?: boolean
  /** An open keyboard moves the page up ("pan", the default) or makes it smaller. */
  keyboard?: 'pan' | 'resize'
  scrollBar?: boolean
  scrollLock?: boolean
  background?: string
  /** Only the page below says whose record it changes, so no link from outside may open it. */
  nameless?: boolean
}

/** What closes the page: the user's back key or swipe, or the app's code. */
export type Origin = 'backbutton' | 'navigateBack'

interface Hooks {
  show: Set<() => void>
  hide: Set<() => void>
  return: Set<() => void>
  unload: Set<() => void>
  renew: Set<() => void>
  back: Set<(origin: Origin) => unknown>
}

export const noHooks = (): Hooks => ({
  show: new Set(),
  hide: new Set(),
  return: new Set(),
  unload: new Set(),
  renew: new Set(),
  back: new Set(),
})

export interface Page {
  id: number
  route: Route
  /** The values that the page was opened with, also those that aren't props. */
  query: Query
  url: string
  hooks: Hooks
  /** Undefined until the page's script has loaded. */
  view?: Component
  /** The message in place of a page that can't be shown. */
  failure?: string
  /** Trying again wouldn't help: only reloading the app brings the page. */
  needsRefresh?: boolean
  el?: HTMLElement
  shown: boolean
  /** The opening animation has ended, and the page covers those below. */
  settled: boolean
  /** The page is closed, but still visible during the animation: above the next page, or below it. */
  leaving?: 'above' | 'below'
  /** Another page waits for its answer. A reload ends that, so the page isn't restored. */
  answers: boolean
  /** What the user reads while he waits for a save, and can touch nothing else. */
  saving?: string
  /** What the user has entered is saved. */
  done?: boolean
  /** Decides which pages may be opened above this one. */
  letsOpen?: (path: string) => boolean
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/**
 * The page that a component belongs to. Pages get their query as props; a frame that several pages share reads it here,
 * and names its type.
 */
export function usePage<Given extends object = Record<string, unknown>>(): Omit<Page, 'query'> & { query: Given } {
  const page = inject(pageKey)
  if (!page) throw new Error('page hooks work only inside a page')
  return page as Omit<Page, 'query'> & { query: Given }
}

function register<K extends keyof Hooks>(name: K, hook: Hooks[K] extends Set<infer F> ? F : never) {
  const page = usePage()
  const hooks = page.hooks[name] as Set<unknown>
  onMounted(() => {
    hooks.add(hook)
    // If the page is shown already, a component that appears later has missed the event.
    if (name === 'show' && page.shown) (hook as () => void)()
  })
  onBeforeUnmount(() => hooks.delete(hook))
}

/** Called after setup and before the page is first drawn. */
export function onLoad(hook: (query: Query) => void) {
  const page = usePage()
  onBeforeMount(() => hook(page.query))
}
export const onShow = (hook: () => void) => register('show', hook)
export const onHide = (hook: () => void) => register('hide', hook)
/** Called when the user comes back from another page that was opened over this one; a dialog is none. */
export const onReturn = (hook: () => void) => register('return', hook)
export const onUnload = (hook: () => void) => register('unload', hook)
/** Called when something from outside, such as a push message, leads the user to the page that is open already. */
export const onRenew = (hook: () => void) => register('renew', hook)
/** Called when the page is about to close. If the hook returns true, the page stays open. */
export const onBackPress = (hook: (origin: Origin) => unknown) => register('back', hook)
