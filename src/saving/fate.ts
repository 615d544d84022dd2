import { beforeSaving } from '@/utils/request/patience'
import { quietly } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import { RequestFailure } from '@/utils/request/transport'
import type { ApiResponse } from '@/utils/request/types'
import type { Attempt } from './attempts'
import { type Origin, isMadeSince, isOwn } from './origin'

// Finds out on the server what has become of a record that was sent.

/** Answers the data of an operation, or throws. The user isn't told of a failure: he hasn't asked for it. */
export type Ask = <Data>(load: () => Promise<ApiResponse<Data>>) => Promise<Data>
const ask: Ask = async (load) => {
  const { code, data } = await quietly(load)
  if (code !== 200 || data === null) throw new Error(`The search for a new record was refused: ${code}`)
  return data
}

/** A record that may be the one that was sent. */
export interface Candidate<Answer> extends Origin {
  /** Stands for the lost answer. */
  found: Answer
  /** What has become of it since, such as "后改为¥600". */
  news?: string
  /** It is of no use any more, such as a cancelled order. */
  isOver?: boolean
}
/** Whether a record may be the new one: it wasn't there before, and no colleague has made it. */
export type IsNew = (record: { id: string; creator?: string }) => boolean
/**
 * Looks on the server for records that are like the one that was sent at `since`: the first one that is new counts. Null if
 * this user may not search. It also runs right before a record is sent, to see which ones are there already: so it asks
 * `isNew` before it loads more of a record.
 */
export type Find<Form, Answer> = (
  form: Form,
  ask: Ask,
  since: number,
  isNew: IsNew,
) => AsyncIterable<Candidate<Answer> | null>

/** What has become of an attempt, as far as the app can find out. */
export type Fate<Answer> =
  /** "alike": it may also be an older one, or somebody has changed it since. */
  | { is: 'found' | 'alike'; made: Candidate<Answer> }
  /** "hidden": this user may not look. */
  | { is: 'missing' | 'hidden' | 'unreached'; made?: undefined }

/** In ms: how long a new record waits for what is like it already. */
const BEFOREHAND = 2000
/** In ms: how long the app looks for what an attempt has made. */
export const PATIENCE = 6000
export const pass = (time: number) => new Promise<undefined>((done) => setTimeout(done, time))

/** The ids of what is like a form before it is sent. Undefined if that can't be found out in time. */
export async function presentLike<Form>(find: Find<Form, unknown>, form: Form, since: number) {
  const ids = new Set<string>()
  let isLate = false
  function isNew({ id }: { id?: string }) {
    if (isLate) throw new Error('The form is sent already') // hundreds of customers may have the same name
    if (id) ids.add(String(id))
    return false
  }
  async function search() {
    for await (const present of find(form, ask, since, isNew)) isNew(present ?? {})
    return [...ids]
  }
  // A single request may get lost.
  const again = (error: unknown) => (error instanceof RequestFailure && !isLate ? search() : undefined)
  const late = pass(BEFOREHAND).then(() => void (isLate = true))
  return Promise.race([beforeSaving(search).catch(again), late]).catch(() => undefined)
}

async function search<Form, Answer>(find: Find<Form, Answer>, attempt: Attempt): Promise<Fate<Answer>> {
  const { sent, since, before } = attempt
  const isKnown = (id: string) => [before, attempt.others].some((ids) => ids?.includes(id))
  const isNew: IsNew = ({ id, creator }) => !isKnown(String(id)) && isOwn(creator)
  let changed: Candidate<Answer> | undefined
  for await (const made of find(JSON.parse(sent) as Form, ask, since, isNew)) {
    if (!made) return { is: 'hidden' }
    const { id = '', maker, time, news } = made
    if (!isNew({ id, creator: maker }) || !isMadeSince(time, since)) continue
    if (!news) return { is: before ? 'found' : 'alike', made }
    changed ??= made
  }
  return changed ? { is: 'alike', made: changed } : { is: 'missing' }
}
/** Looks for what an attempt has made. */
export async function lookFor<Form, Answer>(
  find: Find<Form, Answer>,
  attempt: Attempt,
  patience = PATIENCE,
): Promise<Fate<Answer>> {
  const looking = beforeSaving(async () => (attempt.made ? undefined : search(find, attempt))).catch(
    (error): Fate<Answer> => {
      // No answer, or one from a gateway whose server is away for a moment.
      if (error instanceof RequestFailure && (error.statusCode < 0 || error.statusCode > 500))
        return { is: 'unreached' }
      console.error(error) // it would fail again, such as what an older build of the app has sent
      return { is: 'hidden' }
    },
  )
  const fate = await Promise.race([looking, pass(patience)])
  if (attempt.made) return { is: 'found', made: attempt.made as Candidate<Answer> }
  // Whoever has the phone now isn't told.
  if (attempt.userId !== session.ids().userId) throw new Error('The session has ended')
  return fate ?? { is: 'unreached' }
}
