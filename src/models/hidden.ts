import { type Amount, compare } from '@/utils/money'

/** What the server sends in place of a value that the user may not see. It is never sent back. */
export const HIDDEN = '***'
export const isHidden = (value: unknown) => value === HIDDEN
/** The visible one of several values for the same thing; undefined if all are hidden. */
export const knownOf = <Value>(...values: Value[]) =>
  values.find((value) => value !== undefined && !isHidden(value)) as Exclude<Value, undefined> | undefined
/** Whether a record has the amount that was sent. One that the user may not see counts as the same. */
export const hasAmount = (shown: Amount, sent: Amount) => isHidden(shown) || compare(shown, sent) === 0
