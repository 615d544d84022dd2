import type { Named } from '@/models/named'
import { type Kind, createOnce } from './create-once'
import type { Ask } from './fate'

interface NamedKind<Form, Answer> extends Pick<Kind<Form, Answer>, 'kind' | 'send'> {
  /** What the user calls such a record, such as "赠品". */
  what: string
  nameOf: (form: Form) => string
  /** The records among which the new one has to be. Each can stand for the lost answer. */
  search: (sent: Form, ask: Ask) => Promise<readonly (Named & NoInfer<Answer>)[]>
}

/** Makes a record once that is recognised by its name: see `createOnce`. */
export const createNamed = <Form extends object, Answer = unknown>({
  what,
  nameOf,
  search,
  ...options
}: NamedKind<Form, Answer>) =>
  createOnce<Form, Answer>({
    ...options,
    tell: (form) => `${what}「${nameOf(form).trim()}」`,
    async *find(sent, ask) {
      const name = nameOf(sent).trim()
      for (const found of await search(sent, ask))
        if (found.name.trim() === name) yield { found, id: found.id, maker: undefined, time: undefined }
    },
  })
