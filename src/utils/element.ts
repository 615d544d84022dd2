import type { ComponentPublicInstance } from 'vue'

/**
 * The place of an element in the window, in pixels; undefined if it isn't there. It is passed by reference, because an
 * id may exist on several open pages.
 */
export const getElRect = (target?: Element | ComponentPublicInstance | null): DOMRect | undefined =>
  (target instanceof Element ? target : (target?.$el as Element | undefined))?.getBoundingClientRect()
