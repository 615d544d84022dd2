/** Tells whether a request is still the newest, so that late answers to older ones can be ignored. */
export function newestOnly() {
  let newest = 0
  const current = () => {
    const question = newest
    return () => question === newest
  }
  return {
    /** Begins a request. The returned function tells whether it is still the newest. */
    begin() {
      newest++
      return current()
    },
    /** Returns a function that tells whether no newer request has begun since this call. */
    current,
  }
}
