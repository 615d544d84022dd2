/** Makes a function that runs jobs one after the other, in the order in which they came, also if one of them fails. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(job: () => Promise<Result>): Promise<Result> => {
    const result = last.then(job)
    last = result.catch(() => {})
    return result
  }
}
