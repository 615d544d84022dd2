import { type InjectionKey, type Ref, inject, onMounted, ref, watch } from 'vue'
import { type Field, createFieldContext } from '@/components/form/registry'

/** A list's filter: a value for each section's name. */
export type FilterValues = Record<string, unknown>

/** A section as the filter form has it. */
export interface FilterField extends Field {
  title: string
  sort: number
  el: HTMLElement
}
export const filterContext = createFieldContext<FilterField>('filter')

/** The values to begin with, also for sections that appear later. */
export const firstValues: InjectionKey<Ref<FilterValues>> = Symbol('first values')

interface Options<Value> {
  /** The key of the section's value, which may change; the value then moves to the new key. */
  name: () => string | undefined
  title: () => string
  sort: () => number | undefined
  el: () => HTMLElement
  bound: () => unknown
  /** Turns a value from the list's filter into the section's own. */
  fromModel: (value: any) => Value // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever that was
  toModel?: (value: Value) => unknown
}

/** The value of a section, which the filter form sets and reads. */
export function useSection<Value>({
  name,
  title,
  sort,
  el,
  bound,
  fromModel,
  toModel = (value) => value,
}: Options<Value>) {
  const value = ref(fromModel(inject(firstValues, undefined)?.value[name() ?? ''])) as Ref<Value>
  watch(bound, (now) => now !== undefined && (value.value = fromModel(now)), { immediate: true })
  const form = filterContext.join()
  function enter() {
    const key = name()
    if (!key) return form.leave()
    form.enter({
      name: key,
      title: title(),
      sort: sort() ?? 0,
      el: el(),
      getValue: () => toModel(value.value),
      setValue: (now) => void (value.value = fromModel(now)),
    })
  }
  onMounted(enter)
  watch([name, sort], enter, { flush: 'post' }) // a section above it may appear late
  return value
}
