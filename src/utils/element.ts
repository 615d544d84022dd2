import type { ComponentPublicInstance } from 'vue'

/** Where something lies in the window, in pixels; nothing while it is not there. It is named by its reference: an id may stand on several open pages. */
export const getElRect = (target?: Element | ComponentPublicInstance | null): DOMRect | undefined =>
  (target instanceof Element ? target : (target?.$el as Element | undefined))?.getBoundingClientRect()
