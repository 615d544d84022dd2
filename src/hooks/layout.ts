import { onBeforeUnmount, onMounted } from 'vue'

/** Tells where an element lies and how large it is, after mounting and whenever its size changes. */
export function useLayout(element: () => HTMLElement | null | undefined, changed: (rect: DOMRect) => void) {
  const observer = new ResizeObserver(([entry]) => changed(entry!.target.getBoundingClientRect()))
  onMounted(() => {
    const el = element()
    if (el) observer.observe(el)
  })
  onBeforeUnmount(() => observer.disconnect())
}

/** Tells an element's height whenever it changes and there is one. */
export const useLayoutChange = (element: () => HTMLElement | null | undefined, changed: (height: number) => void) =>
  useLayout(element, ({ height }) => height && changed(height))
