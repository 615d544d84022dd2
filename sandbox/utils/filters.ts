import Big from 'big.js'
import type { Amounts, Counts } from '@/models/order/list'

/** Whether one of the values is wanted. An empty filter accepts everything. */
export const among = <T>(wanted: readonly T[] | undefined, ...values: unknown[]) =>
  !wanted?.length || wanted.some((one) => values.some((value) => String(value) === String(one)))

/** Whether a time lies in a range of days, whose ends may be open. An empty time lies in none. */
export function within({ startTime, endTime }: { startTime?: string; endTime?: string } = {}, time: string) {
  const day = time.slice(0, 10)
  return (!startTime || day >= startTime) && (!endTime || (day !== '' && day <= endTime))
}

/** Whether a number lies in a range of amounts or of counts, whose ends may be open. */
export const isBetween = (
  { lowValue, highValue, minValue = lowValue, maxValue = highValue }: Amounts & Counts = {},
  number: Big | number,
) => (!minValue || Big(number).gte(minValue)) && (!maxValue || Big(number).lte(maxValue))

/** Whether one of the texts contains the searched words; without any the answer is yes. */
export const mentioned = (words = '', ...texts: string[]) =>
  texts.some((text) => text.toLowerCase().includes(words.trim().toLowerCase()))
/** The rows whose name contains the words. */
export const named = <Row extends { name: string }>(rows: Row[], words = '') =>
  rows.filter(({ name }) => name.includes(words.trim()))
