import type { ChangeHistory } from '@/models/operate-log'
import { serverNow } from '@/utils/clock'
import { readTime } from '@/utils/day'
import { quietly } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

/** Where a record comes from. What the server doesn't say is undefined, and speaks for no other origin. */
export interface Origin {
  id: string | undefined
  /** The name of the employee who has entered it: not of the one who is responsible for it, whom its form lets choose. */
  maker: string | undefined
  /** When it was entered: not the day that its form names. */
  time: string | undefined
}

/**
 * Whether a record was made after an attempt. Two minutes of difference are allowed, because servers answer times
 * without seconds and clocks differ. Some lists only have the day, which counts until its end.
 */
export const isMadeSince = (time = '', since: number) =>
  (readTime(time.includes(':') ? time : `${time} 23:59:59`) ?? since) > since - 120_000

/** Whether the signed-in user may have made what this employee has made. */
export const isOwn = (maker?: string) => !maker || !session.userName() || maker === session.userName()

/** The entries of a history, which servers answer in any order, beginning with the one that says how the record was made. */
export function fromBeginning<Entry>(entries: readonly Entry[], timeOf: (entry: Entry) => string) {
  const moments = new Map(entries.map((entry) => [entry, readTime(timeOf(entry)) ?? 0]))
  return entries.toReversed().toSorted((one, other) => moments.get(one)! - moments.get(other)!)
}
/** The changes of a record, as above; none if the user may not read them. */
export async function historyOf(load: () => Promise<ApiResponse<ChangeHistory>>) {
  const { data } = await quietly(load)
  return fromBeginning(data?.list ?? [], ({ operateTime }) => operateTime)
}
/** Whether a record is still as it was entered. Nobody knows that who may not read its history. */
export const isUntouched = (history: readonly unknown[]) => history.length === 1
/** When a record was made, as its history says. */
export const madeAt = async (load: () => Promise<ApiResponse<ChangeHistory>>) => (await historyOf(load))[0]?.operateTime

/** When this phone has made what since it was started. */
const made = new Map<string, number>()
export const keepMade = (id: string) => void made.set(String(id), serverNow())
export const isMadeHere = (id: string, moment = 0) => (made.get(String(id)) ?? -1) >= moment
