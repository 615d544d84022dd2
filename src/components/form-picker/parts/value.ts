import { type Ref, ref, watch } from 'vue'
import { type FormControlType, useField } from '../../form/registry'

interface Options<Value> {
  /** The props of the field: the value that the page binds, if it binds one, and whether it may be changed. */
  props: { modelValue?: unknown; disabled?: boolean }
  fromModel: (value: any) => Value // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever the page or the form brings
  toModel?: (value: Value) => unknown
}

/** The value of a field that opens a choice: bound by the page, or kept for the form around. */
export function usePickedValue<Value>(
  type: FormControlType,
  { props, fromModel, toModel = (value) => value }: Options<Value>,
) {
  const value = ref(fromModel(undefined)) as Ref<Value>
  const { clearValidate } = useField({
    type,
    getValue: () => toModel(value.value),
    setValue: (now) => void (value.value = fromModel(now)),
    isLocked: () => props.disabled,
  })
  function pick(picked: Value) {
    value.value = picked
    clearValidate()
  }
  watch(
    () => props.modelValue,
    (now) => pick(fromModel(now)),
    { immediate: true },
  )
  return {
    value,
    /** Takes a value that the user has chosen. */
    pick,
  }
}
