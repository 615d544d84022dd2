const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Adds what others have saved to what somebody has entered since he read `before`. Where both have changed the same, his stays, and `disputed` names it. */
export function merge<Values extends object>(entered: Values, before: Values, now: Values) {
  const foreign = (Object.keys(now) as (keyof Values)[]).filter(
    (key) => !isSame(now[key], before[key]) && !isSame(now[key], entered[key]),
  )
  const disputed = foreign.filter((key) => !isSame(entered[key], before[key]))
  const merged = { ...entered }
  for (const key of foreign) if (!disputed.includes(key)) merged[key] = now[key]
  return { merged, disputed }
}
