import type { Named } from '@/models/named'
import type { Once } from '@/services/changes'
import type { ApiResponse } from '@/utils/request/types'
import { createOnce } from './create-once'
import type { Ask } from './fate'

interface NamedOptions<Form, Answer> {
  /** The kind of record, such as "gift", under which the phone remembers the attempts. */
  kind: string
  /** What the user calls such a record, such as "赠品". */
  what: string
  nameOf: (form: Form) => string
  send: (form: Once<Form>) => Promise<ApiResponse<Answer>>
  /** The records among which the new one has to be. Each can stand for the lost answer. */
  search: (sent: Form, ask: Ask) => Promise<readonly (Named & NoInfer<Answer>)[]>
}

/** Makes a record once that is recognised by its name: see `createOnce`. */
export const createNamed = <Form extends object, Answer = unknown>({
  what,
  nameOf,
  search,
  ...options
}: NamedOptions<Form, Answer>) =>
  createOnce<Form, Answer>({
    ...options,
    tell: (form) => `${what}「${nameOf(form).trim()}」`,
    async *find(sent, ask) {
      const name = nameOf(sent).trim()
      for (const found of await search(sent, ask))
        if (found.name.trim() === name) yield { found, id: found.id, maker: undefined, time: undefined }
    },
  })
