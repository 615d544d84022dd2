import type { ComponentPublicInstance } from 'vue'

/**
 * An element's place and size in the window, in pixels; undefined if there is none. It takes the element itself,
 * because several open pages may use the same id.
 */
export const getElRect = (target?: Element | ComponentPublicInstance | null): DOMRect | undefined =>
  (target instanceof Element ? target : (target?.$el as Element | undefined))?.getBoundingClientRect()
