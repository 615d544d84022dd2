/** How far the server's clock is ahead of the phone's, at least and at most. Answers name whole seconds. */
let least = -Infinity
let most = Infinity

/** Learns from the date that an answer carries; servers of other origins may keep it to themselves. */
export function learnServerTime(date: string | null, asked: number, answered = Date.now()) {
  const second = Date.parse(date ?? '')
  if (!second) return
  const [from, to] = [second - answered, second + 999 - asked]
  // Somebody has set one of the clocks.
  if (from > most || to < least) [least, most] = [from, to]
  else [least, most] = [Math.max(least, from), Math.min(most, to)]
}

/** A moment of the phone's clock by the server's clock. The phone is right until answers prove it wrong. */
export const toServerTime = (moment: number) => moment + Math.min(Math.max(0, least), most)

/** The present by the server's clock: for days that are sent, and for what the server has timed. */
export const serverNow = () => toServerTime(Date.now())
