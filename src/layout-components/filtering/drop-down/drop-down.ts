import { type InjectionKey, type Ref, inject, nextTick, ref, shallowRef, watch } from 'vue'

/** Drawers take 200 ms; the next one sets out just before the last has gone. */
const WAIT = 180

/** Whoever holds rows of buttons hears that a drawer will drop, may still move its row, and can close it. */
export const aroundDropDowns: InjectionKey<(close: () => void) => void> = Symbol('around drop-downs')

/** What a drawer is bound to. */
export interface DrawerBinding<Value> {
  visible: boolean
  top: number
  modelValue: Value
  'onUpdate:modelValue'(value: Value): void
  onCancel(): void
}

/**
 * The drawers under a row of buttons, one open at a time. Each begins with the value that counts and
 * keeps what is picked to itself until that is confirmed.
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
