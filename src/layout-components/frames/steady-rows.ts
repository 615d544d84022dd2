import { type ShallowRef, onBeforeUnmount, watch } from 'vue'

/**
 * Keeps the row that was touched last in place when rows appear above it, for example after a picture was recognised.
 */
export function useSteadyRows(form: Readonly<ShallowRef<{ $el: HTMLElement } | null>>) {
  let row: Element | null = null
  let place = 0
  let scrolled = 0
  const placeOf = (row: Element) => row.getBoundingClientRect().top - form.value!.$el.getBoundingClientRect().top

  const observer = new ResizeObserver(() => {
    if (!row?.isConnected || !form.value) return
    const moved = placeOf(row) - place
    place += moved
    const scroller = form.value.$el.parentElement!
    const before = row.getBoundingClientRect().top - moved
    const seen = before > 0 && before < innerHeight
    if (seen && scroller.scrollTop === scrolled) scroller.scrollTop += moved // unless the browser has done it
  })
  watch(form, (form) => {
    observer.disconnect()
    if (form) observer.observe(form.$el)
  })
  onBeforeUnmount(() => observer.disconnect())

  return {
    touch({ target }: Event) {
      row = (target as Element).closest('.vnx-form-item, .block')
      place = row ? placeOf(row) : 0
    },
    forget: () => void (row = null),
    scroll: (offset: number) => void (scrolled = offset),
  }
}
