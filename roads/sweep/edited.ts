// The sweep's app has these in place of `@/hooks/edited`. They note what a form reads from its record, and what a new
// one holds: where both are the same, no test would see it if the value was no longer read, or overwritten.
import * as hooks from '../../src/hooks/edited'

interface Options {
  isTemplate?: boolean
  read: (record: object) => object
}

interface Form {
  /** The values that it began with. */
  begun: object
  /** Those that it has now, unless they come from a record. */
  values?: object
}
let read: [name: string, value: unknown][] = []
let forms: Form[] = []
const watched = <Hook extends (values: never, options: never) => unknown>(hook: Hook) =>
  ((values: object, options: Options) => {
    const form: Form = { begun: JSON.parse(JSON.stringify(values)), values }
    forms.push(form)
    function note(record: object) {
      const found = options.read(record)
      if (!options.isTemplate) {
        read.push(...Object.entries(found))
        delete form.values
      }
      return found
    }
    return hook(values as never, { ...options, read: note } as never)
  }) as unknown as Hook
export const useEdited = watched(hooks.useEdited)
export const useForm = watched(hooks.useForm)

/** The values that were read from records since the last call, and what the forms that have opened since hold otherwise. */
export function takeRead() {
  const taken = JSON.stringify({ read, held: forms.flatMap(({ begun, values = {} }) => [begun, values]) })
  read = []
  forms = []
  return taken
}
