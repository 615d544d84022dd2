/** A field that the form for goods or customers can have; `checked` 1: it has the field. */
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
/** The chosen fields with their positions, as they are saved. */
export const toFieldOrder = (ids: string[]) => ids.map((id, at) => ({ id, sort: at + 1 }))
