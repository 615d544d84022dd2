import type { InjectionKey, Ref } from 'vue'

/** How many drawers are open that stand in the page's header. */
export const headerDrawers: InjectionKey<Ref<number>> = Symbol('drawers in the header')
