import { type InjectionKey, type Ref, inject, onMounted, ref, watch } from 'vue'
import { type Field, createFieldContext } from '@/components/form/registry'

/** What a filter page hands back to its list: a value for each section's name. */
export type FilterValues = Record<string, unknown>

/** A section as its form knows it. */
export interface FilterField extends Field {
  title: string
  sort: number
  el: HTMLElement
}
export const filterContext = createFieldContext<FilterField>('filter')

/** The values that sections begin with, those that appear later included. */
export const firstValues: InjectionKey<Ref<FilterValues>> = Symbol('first values')

interface Options<Value> {
  /** The key of its value; a section that can change it takes its value along. */
  name: () => string | undefined
  title: () => string
  sort: () => number | undefined
  el: () => HTMLElement
  bound: () => unknown
  /** Makes a value of what the page or the list's filter brings. */
  fromModel: (value: any) => Value // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever that was
  toModel?: (value: Value) => unknown
}

/** The value of one section, which the filter page fills and reads. */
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
  watch(name, enter, { flush: 'post' })
  return value
}
