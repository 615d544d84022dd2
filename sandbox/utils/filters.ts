/** A filter that names nothing lets everything pass. */
export const among = <T>(wanted: readonly T[] | undefined, ...values: unknown[]) =>
  !wanted?.length || wanted.some((one) => values.some((value) => String(value) === String(one)))

/** Whole days, either end open; what never happened lies in no range. */
export function within({ startTime, endTime }: { startTime?: string; endTime?: string } = {}, time: string) {
  const day = time.slice(0, 10)
  return (!startTime || day >= startTime) && (!endTime || (day !== '' && day <= endTime))
}

/** Whether words that were searched for stand in one of the texts. */
export const mentioned = (words = '', ...texts: string[]) =>
  texts.some((text) => text.toLowerCase().includes(words.trim().toLowerCase()))
/** Rows that are called so. */
export const named = <Row extends { name: string }>(rows: Row[], words = '') =>
  rows.filter(({ name }) => name.includes(words.trim()))
