export type Fields = Record<string, unknown>
export const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The text of a value; undefined, null and an empty text are the same. */
const textOf = (value: unknown) =>
  JSON.stringify(value, (_, part) => (part === null || part === '' ? undefined : part)) ?? ''
export const isSame = (one: unknown, other: unknown) => textOf(one) === textOf(other)

/**
 * The keys by which elements of a list are compared, the most certain first. Elements without any are compared by their
 * whole content.
 */
const names = ['colSetAccId', 'id', 'userId', 'deptId', 'url']
function idOf(element: unknown) {
  const name = isRecord(element) && names.find((key) => element[key])
  return name ? `${name} ${(element as Fields)[name]}` : undefined
}
const nameOf = (element: unknown) => idOf(element) ?? textOf(element)

/** The form may know more of a record than was read, such as a customer's points. */
const isUnchanged = (entered: unknown, before: unknown) =>
  isRecord(entered) && isRecord(before)
    ? Object.keys(before).every((key) => isSame(entered[key], before[key]))
    : isSame(entered, before)

/** What somebody has entered, with what others have saved meanwhile; `disputed` where both have changed the same. */
interface MergeResult<Value> {
  merged: Value
  disputed: boolean
}

function mergeLists(
  entered: unknown[],
  before: unknown[],
  now: unknown[],
  preferTheirs: boolean,
): MergeResult<unknown[]> {
  const find = (list: unknown[], name: string) => list.find((element) => nameOf(element) === name)
  let disputed = false
  const kept = entered.flatMap((element) => {
    const name = nameOf(element)
    const [was, is] = [find(before, name), find(now, name)]
    if (was === undefined) return [element] // the user has added the element
    if (is === undefined) {
      const wasChanged = !isSame(element, was)
      disputed ||= wasChanged
      return wasChanged && !preferTheirs ? [element] : []
    }
    const result = mergeValue(element, was, is, preferTheirs)
    disputed ||= result.disputed
    return [result.merged]
  })
  const added = now.filter(
    (element) => find(before, nameOf(element)) === undefined && find(kept, nameOf(element)) === undefined,
  )
  return { merged: [...kept, ...added], disputed }
}

function mergeRecords(entered: Fields, before: Fields, now: Fields, preferTheirs: boolean): MergeResult<Fields> {
  const merged = { ...entered }
  let disputed = false
  for (const key of Object.keys({ ...before, ...now })) {
    const result = mergeValue(entered[key], before[key], now[key], preferTheirs)
    merged[key] = result.merged
    disputed ||= result.disputed
  }
  return { merged, disputed }
}

function mergeValue(entered: unknown, before: unknown, now: unknown, preferTheirs: boolean): MergeResult<unknown> {
  if (isSame(now, before) || isSame(now, entered)) return { merged: entered, disputed: false }
  // Records with another id are another choice, not the same record with other fields.
  if (isRecord(entered) && isRecord(before) && isRecord(now) && idOf(entered) === idOf(now))
    return mergeRecords(entered, before, now, preferTheirs)
  if (isUnchanged(entered, before)) return { merged: now, disputed: false }
  if (Array.isArray(entered) && Array.isArray(now))
    return mergeLists(entered, Array.isArray(before) ? before : [], now, preferTheirs)
  return { merged: preferTheirs ? now : entered, disputed: true }
}

/**
 * Adds what others have saved to what somebody has entered since he read `before`. Lists are merged by their elements.
 * Where both have changed the same, his stays, or theirs with `preferTheirs`, and `disputed` names it; `foreign` is all
 * that others have changed.
 */
export function merge<Values extends object>(
  entered: Values,
  before: Partial<Values>,
  now: Partial<Values>,
  preferTheirs = false,
) {
  const merged = { ...entered }
  const keys = Object.keys({ ...before, ...now }) as (keyof Values)[] // empty values may be missing
  const foreign = keys.filter((key) => !isSame(now[key], before[key]) && !isSame(now[key], entered[key]))
  const disputed = foreign.filter((key) => {
    const result = mergeValue(entered[key], before[key], now[key], preferTheirs)
    merged[key] = result.merged as Values[typeof key]
    return result.disputed
  })
  return { merged, disputed, foreign }
}
