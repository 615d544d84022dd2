/** Questions of which only the newest counts: who asks again no longer wants the earlier answer. */
export function newestOnly() {
  let newest = 0
  const current = () => {
    const question = newest
    return () => question === newest
  }
  return {
    /** Begins a question. The returned function tells whether it is still the newest. */
    begin() {
      newest++
      return current()
    },
    /** The same for what belongs to the newest question without being one. */
    current,
  }
}
