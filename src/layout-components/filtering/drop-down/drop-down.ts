import { type InjectionKey, type Ref, inject, nextTick, ref, shallowRef, watch } from 'vue'

/** In ms. A drawer takes 200 ms to close, and the next one opens shortly before that. */
const WAIT = 180

/**
 * For components around a row of drawers: called before one of them opens, with a function that closes it, so that the
 * row can still be moved.
 */
export const aroundDropDowns: InjectionKey<(close: () => void) => void> = Symbol('around drop-downs')

/** The props and events of a drawer. */
export interface DrawerBinding<Value> {
  visible: boolean
  top: number
  modelValue: Value
  'onUpdate:modelValue'(value: Value): void
  onCancel(): void
}

/**
 * The drawers under a row of buttons, of which one is open at a time. A drawer begins with the current value, and its
 * choice applies when the user confirms it.
 */
export function useDropDown<Values extends object>({
  row,
  values,
}: {
  row: Readonly<Ref<HTMLElement | null>>
  values: () => Values
}) {
  const around = inject(aroundDropDowns, undefined)
  const open = ref() as Ref<keyof Values | undefined>
  const drawer = ref() as Ref<keyof Values | undefined>
  const top = ref(0)
  const picked = shallowRef<Partial<Values>>({})

  watch(open, async (key, before, onCleanup) => {
    let wanted = true
    onCleanup(() => (wanted = false))
    drawer.value = undefined
    if (!key) return
    await (before ? new Promise((done) => setTimeout(done, WAIT)) : nextTick())
    if (!wanted || !row.value) return
    top.value = row.value.getBoundingClientRect().bottom
    picked.value = {}
    drawer.value = key
  })

  const close = () => void (open.value = undefined)
  const pickedOf = <Key extends keyof Values>(key: Key) => ({ ...values(), ...picked.value })[key]
  return {
    open,
    close,
    picked: pickedOf,
    toggle(key: keyof Values) {
      if (open.value === key) return close()
      around?.(close)
      open.value = key
    },
    bind: <Key extends keyof Values>(key: Key): DrawerBinding<Values[Key]> => ({
      visible: drawer.value === key,
      top: top.value,
      modelValue: pickedOf(key),
      'onUpdate:modelValue': (now) => void (picked.value = { ...picked.value, [key]: now }),
      onCancel: close,
    }),
  }
}
