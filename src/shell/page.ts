import { type InjectionKey, inject, onBeforeMount, onBeforeUnmount, onMounted } from 'vue'
import type { Query } from './address'
import type { Hooks, Origin, Page } from './stack'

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
