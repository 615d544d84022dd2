import { type InjectionKey, type Ref, computed, inject, onBeforeUnmount, provide, ref } from 'vue'

const barsKey: InjectionKey<Ref<number>> = Symbol('bars')

/** Whether the page has a bar at its bottom. */
export function watchBars() {
  const bars = ref(0)
  provide(barsKey, bars)
  return computed(() => bars.value > 0)
}

/** Tells the page that this bar covers the phone's area below it, so that nothing above has to keep clear of that. */
export function coverEnd() {
  const bars = inject(barsKey, undefined)
  if (!bars) return
  bars.value++
  onBeforeUnmount(() => void bars.value--)
}
