import { type ComputedRef, type InjectionKey, inject, onBeforeUnmount, onMounted, provide } from 'vue'

/** What a control says of itself. "picker" in it asks to choose instead of to type, "multiple" makes an empty list empty. */
export type FormControlType =
  | 'input'
  | 'switch'
  | 'textarea'
  | 'multiple-simple-picker'
  | 'multiple-picker'
  | 'page-picker'
  | 'page-multiple-picker'
  | 'calendar-picker'
  | 'multiple-secondary-picker'
  | 'tab-multiple-picker'

export interface Control {
  type: FormControlType
  getValue: () => unknown
  setValue: (value: any) => void // eslint-disable-line @typescript-eslint/no-explicit-any -- each control has values of its own
  /** The user can't change it now: a required row then takes it empty, too. */
  isLocked?: () => boolean | undefined
}

/** The row around a control. */
export interface Row {
  formRegister: (control: Control) => void
  /** The user has changed the value: the row's message no longer holds. */
  clearValidate: () => void
  aria: ComputedRef<object>
}
export const rowKey: InjectionKey<Row> = Symbol('form row')

/** Makes a control part of the row that it stands in; alone it does nothing. */
export function useField(control: Control) {
  const row = inject(rowKey, undefined)
  onMounted(() => row?.formRegister(control))
  return { clearValidate: () => row?.clearValidate() }
}

/** Gives a text field the name of its row and tells that the row's message is about it: `<input v-bind="aria">`. */
export const useRowAria = () => inject(rowKey, undefined)?.aria

/** What a form knows of each of its parts, in the order in which they came. */
export interface Field {
  name: string
  getValue: () => unknown
  setValue: (value: unknown) => void
}

/** No value, an empty text, 0 and false are empty. */
const orNull = (value: unknown) => value || null

/** The parts of a form by their names; the first of a name counts. */
export function useFields<F extends Field>(fields: F[] = []) {
  const find = (name: string) => fields.find((field) => field.name === name)
  return {
    fields,
    find,
    register: (field: F) => void fields.push(field),
    unregister(name: string) {
      const at = fields.findIndex((field) => field.name === name)
      if (at >= 0) fields.splice(at, 1)
    },
    /** All values as they are, or exactly the named ones with null for an empty one. */
    // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each form knows its own values
    getFields: (names?: string[]): Record<string, any> =>
      names
        ? Object.fromEntries(names.map((name) => [name, orNull(find(name)?.getValue())]))
        : Object.fromEntries(
            fields.filter((field) => field === find(field.name)).map((field) => [field.name, field.getValue()]),
          ),
  }
}

interface Registry<F> {
  register: (field: F) => void
  unregister: (name: string) => void
}
/** The end of a form that its parts hold. */
export function createFieldContext<F extends Field>(description: string) {
  const key: InjectionKey<Registry<F>> = Symbol(description)
  return {
    offer: (registry: Registry<F>) => provide(key, registry),
    /** Joins the form around, if there is one, and leaves it in time. */
    join() {
      const registry = inject(key, undefined)
      let joined: string | undefined
      const leave = () => {
        if (joined !== undefined) registry?.unregister(joined)
        joined = undefined
      }
      onBeforeUnmount(leave)
      return {
        enter(field: F) {
          leave()
          registry?.register(field)
          joined = field.name
        },
        leave,
      }
    },
  }
}
