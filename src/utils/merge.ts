import { finder } from './finder'
import { type Fields, isRecord } from './is-record'

/** A number as a text, which is what fields make of it, without zeros at its end. */
const plain = (part: unknown) =>
  typeof part === 'number' || (typeof part === 'string' && /^\d+\.\d+$/.test(part)) ? String(Number(part)) : part
const isNothing = (part: unknown) => part === null || part === '' || (Array.isArray(part) && !part.length)
/** The text of a value; undefined, null, an empty text and an empty list are the same. */
export const textOf = (value: unknown) =>
  JSON.stringify(value, (_, part) => (isNothing(part) ? undefined : plain(part))) ?? ''
export const isSame = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/** The fields by which a record is recognised in a list, the most certain first. */
const idFields = ['colSetAccId', 'id', 'userId', 'deptId', 'url']
function idOf(element: unknown) {
  const field = isRecord(element) && idFields.find((name) => element[name])
  return field ? `${field} ${(element as Fields)[field]}` : undefined
}
/** Elements without an id are recognised by their whole content. */
const keyOf = (element: unknown) => idOf(element) ?? textOf(element)

/** Whether the user has left a value as it was. A form may add fields to a record, such as a customer's points. */
export const isUnchanged = (entered: unknown, before: unknown) =>
  isRecord(entered) && isRecord(before)
    ? Object.keys(before).every((key) => isSame(entered[key], before[key]))
    : isSame(entered, before)

/** What the user has entered, with the changes of others. There is a conflict if both have changed the same. */
interface MergeResult<Value> {
  merged: Value
  hasConflict: boolean
}

function mergeLists(
  entered: unknown[],
  before: unknown[],
  now: unknown[],
  preferTheirs: boolean,
): MergeResult<unknown[]> {
  const [findBefore, findNow] = [finder(before, keyOf), finder(now, keyOf)]
  let hasConflict = false
  const kept = entered.flatMap((element) => {
    const key = keyOf(element)
    const [[elementBefore], [elementNow]] = [findBefore(key), findNow(key)]
    if (elementBefore === undefined && elementNow === undefined) return [element] // the user has added it
    if (elementNow === undefined) {
      // Others have removed it.
      const wasChanged = !isSame(element, elementBefore)
      hasConflict ||= wasChanged
      return wasChanged && !preferTheirs ? [element] : []
    }
    const result = mergeValue(element, elementBefore, elementNow, preferTheirs)
    hasConflict ||= result.hasConflict
    return [result.merged]
  })
  const findKept = finder(kept, keyOf)
  const others = now.filter((element) => {
    const key = keyOf(element)
    if (findKept(key)[0] !== undefined) return false
    const [elementBefore] = findBefore(key)
    if (elementBefore === undefined) return true // others have added it
    // The user has removed it.
    const wasChanged = !isSame(element, elementBefore)
    hasConflict ||= wasChanged
    return wasChanged && preferTheirs
  })
  return { merged: [...kept, ...others], hasConflict }
}

function mergeRecords(entered: Fields, before: Fields, now: Fields, preferTheirs: boolean): MergeResult<Fields> {
  const merged = { ...entered }
  let hasConflict = false
  for (const key of Object.keys({ ...before, ...now })) {
    const result = mergeValue(entered[key], before[key], now[key], preferTheirs)
    merged[key] = result.merged
    hasConflict ||= result.hasConflict
  }
  return { merged, hasConflict }
}

function mergeValue(entered: unknown, before: unknown, now: unknown, preferTheirs: boolean): MergeResult<unknown> {
  if (isSame(now, before) || isSame(now, entered)) return { merged: entered, hasConflict: false }
  // Records with another id are another choice, not the same record with other fields.
  if (isRecord(entered) && isRecord(now) && idOf(entered) === idOf(now)) {
    if (isRecord(before)) return mergeRecords(entered, before, now, preferTheirs)
    if (idOf(now)) return mergeRecords(entered, {}, now, preferTheirs) // both have chosen the same
  }
  if (isUnchanged(entered, before)) return { merged: now, hasConflict: false }
  if (Array.isArray(entered) && Array.isArray(now))
    return mergeLists(entered, Array.isArray(before) ? before : [], now, preferTheirs)
  return { merged: preferTheirs ? now : entered, hasConflict: true }
}

/**
 * Merges what the user has entered with the changes of others. Both began with the values in `before`. Lists are merged
 * by their elements. Where both have changed the same, the user's value stays or, with `preferTheirs`, that of the
 * others. `conflicts` has the keys of these values, `changedByOthers` those of all values that others have changed.
 */
export function merge<Values extends object>(
  entered: Values,
  before: Partial<Values>,
  now: Partial<Values>,
  preferTheirs = false,
) {
  const merged = { ...entered }
  // Of two different choices, such as a parcel and a pick-up, no field can be taken over alone.
  const isOtherChoice = idOf(now) !== undefined && idOf(entered) !== idOf(now)
  const keys = Object.keys({ ...before, ...now }) as (keyof Values)[] // empty values may be missing
  const changedByOthers = keys.filter((key) => !isSame(now[key], before[key]) && !isSame(now[key], entered[key]))
  const conflicts = changedByOthers.filter((key) => {
    const result = mergeValue(entered[key], before[key], now[key], preferTheirs)
    merged[key] = result.merged as Values[typeof key]
    return result.hasConflict || isOtherChoice
  })
  return { merged, conflicts, changedByOthers }
}
