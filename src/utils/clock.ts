/**
 * The server's clock is this many ms ahead of the phone's, at least and at most. There are two limits because the dates
 * in answers have whole seconds only.
 */
let minAhead = -Infinity
let maxAhead = Infinity

/** Learns the difference from the date of an answer, which servers of other origins may keep to themselves. */
export function learnServerTime(date: string | null, asked: number, answered = Date.now()) {
  const second = Date.parse(date ?? '')
  if (!second) return
  const [from, to] = [second - answered, second + 999 - asked]
  // If the limits contradict the former ones, somebody has set one of the clocks.
  if (from > maxAhead || to < minAhead) [minAhead, maxAhead] = [from, to]
  else [minAhead, maxAhead] = [Math.max(minAhead, from), Math.min(maxAhead, to)]
}

/**
 * Converts a time of the phone's clock to the server's. Until answers prove a difference, the phone's clock counts as
 * right.
 */
export const toServerTime = (moment: number) => moment + Math.min(Math.max(0, minAhead), maxAhead)

/** The current time by the server's clock, for days that are sent and for comparing with the server's times. */
export const serverNow = () => toServerTime(Date.now())
