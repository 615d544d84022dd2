/** What the server sends in place of a value that the user may not see. It is never sent back. */
export const HIDDEN = '***'
export const isHidden = (value: unknown) => value === HIDDEN
/** The visible one of several values for the same thing; undefined if all are hidden. */
export const knownOf = <Value>(...values: Value[]) =>
  values.find((value) => value !== undefined && !isHidden(value)) as Exclude<Value, undefined> | undefined
