import { type Field, createFieldContext } from './registry'

export interface FormField extends Field {
  /** Checks the row and shows its message; true when the value holds. */
  validateField: () => boolean
  clearValidate: () => void
}
export const formContext = createFieldContext<FormField>('form')
