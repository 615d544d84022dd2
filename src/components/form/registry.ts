import { type ComputedRef, type InjectionKey, inject, onBeforeUnmount, onMounted, provide } from 'vue'

/**
 * The kind of a control. One with "picker" in it asks to choose instead of to enter, and for one with "multiple" an
 * empty list counts as empty.
 */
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
  /** Whether the user can't change the value now. A required row then accepts an empty one. */
  isLocked?: () => boolean | undefined
}

/** The row around a control. */
export interface Row {
  formRegister: (control: Control) => void
  /** Removes the row's message, because the user has changed the value. */
  clearValidate: () => void
  aria: ComputedRef<object>
}
export const rowKey: InjectionKey<Row> = Symbol('form row')

/** Connects a control with the row around it. Without a row it does nothing. */
export function useField(control: Control) {
  const row = inject(rowKey, undefined)
  onMounted(() => row?.formRegister(control))
  return { clearValidate: () => row?.clearValidate() }
}

/** Labels a text field with its row, and links it to the row's message: `<input v-bind="aria">`. */
export const useRowAria = () => inject(rowKey, undefined)?.aria

/** A part of a form, as the form knows it. */
export interface Field {
  name: string
  getValue: () => unknown
  setValue: (value: unknown) => void
}

/** No value, an empty text, 0 and false are empty. */
const orNull = (value: unknown) => value || null

/** The parts of a form by name. Of several parts with the same name the first counts. */
export function useFields<F extends Field>(fields: F[] = []) {
  const find = (name: string) => fields.find((field) => field.name === name)
  return {
    fields,
    find,
    register: (field: F) => void fields.push(field),
    unregister(field: F) {
      const at = fields.indexOf(field)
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
  unregister: (field: F) => void
}
/** The connection between a form and its parts. */
export function createFieldContext<F extends Field>(description: string) {
  const key: InjectionKey<Registry<F>> = Symbol(description)
  return {
    offer: (registry: Registry<F>) => provide(key, registry),
    /** Registers the part at the form around it, until it is unmounted. */
    join() {
      const registry = inject(key, undefined)
      let joined: F | undefined
      const leave = () => {
        if (joined) registry?.unregister(joined)
        joined = undefined
      }
      onBeforeUnmount(leave)
      return {
        enter(field: F) {
          leave()
          registry?.register(field)
          joined = field
        },
        leave,
      }
    },
  }
}
