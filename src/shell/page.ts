import { type InjectionKey, inject, onBeforeMount, onBeforeUnmount, onMounted } from 'vue'
import type { Query } from './address'
import { bus } from './bus'
import { shell } from './navigation'
import type { Hooks, Origin, Page } from './stack'

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that a component belongs to. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('page hooks work only inside a page')
  return page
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

/**
 * For a page that is opened for an answer. `answer` gives it and closes the page, `leave` closes it
 * without one; with `stay` the page remains open, with `count` pages below it close too. However the
 * page is left, its opener hears of it.
 */
export function useAnswerPage<Answer = unknown>(defaultEvent?: string) {
  const page = usePage()
  const eventName: string | undefined = page.query.eventName ?? defaultEvent
  page.answers = true
  onUnload(() => eventName && bus.emit(eventName))
  return {
    answer(value: Answer, { stay = false, count = 1 } = {}) {
      // Closing comes first in turn: what the opener does next belongs on the page below.
      const closed = stay ? Promise.resolve() : shell().close(page, count)
      if (eventName) bus.emit(eventName, value)
      return closed
    },
    leave: () => shell().close(page),
  }
}
