// The sweep's app has these in place of `@/hooks/edited`. They note which values of a record are just those that the form
// begins with: no test would see it if such a value was no longer read.
import { isSame } from '@/utils/merge'
import * as hooks from '../../src/hooks/edited'

interface Options {
  isTemplate?: boolean
  read: (record: object) => object
}

let seen = new Map<string, boolean>()
const watched = <Hook extends (values: never, options: never) => unknown>(hook: Hook) =>
  ((values: object, options: Options) => {
    const begun = JSON.parse(JSON.stringify(values))
    function read(record: object) {
      const found = options.read(record)
      if (!options.isTemplate)
        for (const [name, value] of Object.entries(found)) seen.set(name, !isSame(value, begun[name]))
      return found
    }
    return hook(values as never, { ...options, read } as never)
  }) as unknown as Hook
export const useEdited = watched(hooks.useEdited)
export const useForm = watched(hooks.useForm)

/** The names of the values that were read since the last call, and whether they differ from those of a new form. */
export function takeRead() {
  const names = [...seen]
  seen = new Map()
  return names
}
