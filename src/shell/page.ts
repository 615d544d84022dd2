import { type InjectionKey, inject, onBeforeMount, onBeforeUnmount, onMounted } from 'vue'
import type { Query } from './address'
import type { Hooks, Origin, Page } from './stack'

export const pageKey: InjectionKey<Page> = Symbol('page')

/**
 * The page that a component belongs to. What it was opened with are its props; a frame that several pages share, and
 * that needs to know it too, names the type.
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
    // A component that appears in a page that is already shown must not miss the event.
    if (name === 'show' && page.shown) (hook as () => void)()
  })
  onBeforeUnmount(() => hooks.delete(hook))
}

/** Runs after setup and before the first drawing, so that it may use every value of the page. */
export function onLoad(hook: (query: Query) => void) {
  const page = usePage()
  onBeforeMount(() => hook(page.query))
}
export const onShow = (hook: () => void) => register('show', hook)
export const onHide = (hook: () => void) => register('hide', hook)
export const onUnload = (hook: () => void) => register('unload', hook)
/** A hook that returns true keeps the page open. */
export const onBackPress = (hook: (origin: Origin) => unknown) => register('back', hook)
