/** In ms: how long requests wait for their answers. */
const USUAL = 30_000
/** For what pages load again by themselves: one that waits for it can't be used. */
const QUIET = 30_000
/** For what a save loads first: the user can do nothing else meanwhile. */
const SHORT = 10_000

/** How many saves load something at the moment. */
let saves = 0
/** Loads what a save needs before it sends anything, and gives up soon on a line that swallows requests. */
export async function beforeSaving<Loading>(load: () => Promise<Loading>) {
  saves++
  try {
    return await load()
  } finally {
    saves--
  }
}

let isWriting = false
/** Sends what changes something: it is never given up early, whatever is loaded for a save meanwhile. */
export function writing<Sending>(send: () => Sending) {
  isWriting = true
  try {
    return send()
  } finally {
    isWriting = false
  }
}

/** The time that a request has which begins now. */
export function patience(isQuiet: boolean) {
  if (isWriting) return USUAL
  if (saves) return SHORT
  return isQuiet ? QUIET : USUAL
}
