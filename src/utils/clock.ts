/**
 * The server's clock is this many ms ahead of the phone's, at least and at most. There are two limits because the dates
 * in answers have whole seconds only.
 */
let minAhead = -Infinity
let maxAhead = Infinity
let lastAnswer = 0

/** Learns the difference from the date of an answer, which servers of other origins may keep to themselves. */
export function learnServerTime(date: string | null, asked: number, answered = Date.now()) {
  const second = Date.parse(date ?? '')
  if (!second) return
  lastAnswer = second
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

/**
 * When the server has answered last. Whatever it makes from now on is younger, also if somebody has just set the phone's
 * clock.
 */
export const lastAnswered = () => lastAnswer || serverNow()
