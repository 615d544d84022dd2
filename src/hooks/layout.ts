import { onBeforeUnmount, onMounted } from 'vue'

/** Calls back with an element's place and size, after mounting and whenever its size changes. */
export function useLayout(element: () => HTMLElement | null | undefined, changed: (rect: DOMRect) => void) {
  const observer = new ResizeObserver(([entry]) => changed(entry!.target.getBoundingClientRect()))
  onMounted(() => {
    const el = element()
    if (el) observer.observe(el)
  })
  onBeforeUnmount(() => observer.disconnect())
}

/** Calls back with an element's height whenever that changes, unless it is 0. */
export const useLayoutChange = (element: () => HTMLElement | null | undefined, changed: (height: number) => void) =>
  useLayout(element, ({ height }) => height && changed(height))
