/** For requests of which only the newest counts. */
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
    /** Tells later whether no newer request has begun since. */
    current,
  }
}
