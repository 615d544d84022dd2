/** A field that the form of a good or a customer could ask for; `checked` 1 is one that it does. */
export interface FormField {
  id: string
  formType: string
  checked: number
  sort: number
}
export const inOrder = <Field extends FormField>(fields: Field[]) =>
  fields.toSorted((one, other) => one.sort - other.sort)
export const chosenFields = (fields: FormField[]) =>
  inOrder(fields)
    .filter(({ checked }) => checked === 1)
    .map(({ id }) => id)
/** The same as they are saved: those that were chosen, with their places. */
export const toFieldOrder = (ids: string[]) => ids.map((id, at) => ({ id, sort: at + 1 }))
