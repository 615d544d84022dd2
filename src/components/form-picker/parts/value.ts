import { type Ref, ref, watch } from 'vue'
import { type FormControlType, useField } from '../../form/registry'

/** The value of a field that opens a choice: bound by the page, or kept for the form around. */
export function usePickedValue<Value>(type: FormControlType, bound: () => unknown, { take, give = (value) => value }: { take: (value: any) => Value; give?: (value: Value) => unknown }) { // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever the page or the form brings
  const value = ref(take(undefined)) as Ref<Value>
  const { clearValidate } = useField({ type, getValue: () => give(value.value), setValue: (now) => void (value.value = take(now)) })
  watch(bound, (now) => now !== undefined && ((value.value = take(now)), clearValidate()), { immediate: true })
  return {
    value,
    /** The user's choice. */
    pick(picked: Value) {
      value.value = picked
      clearValidate()
    },
  }
}
