// Tests have a day of their own, on which they always find the same. It begins at two in the night by the shops' clocks:
// most other places still have the day before, so that code which mixes them up fails, and no run lasts until midnight.

/** Sets the clock ahead, once, in Node as in browsers. It goes on from there. */
function setClock(ahead) {
  if (Date.ahead) return
  Date.ahead = ahead
  const { now } = Date
  Date.now = () => now() + ahead
  globalThis.Date = new Proxy(Date, {
    construct: (Real, given, type) => Reflect.construct(Real, given.length ? given : [now() + ahead], type),
  })
}

/** The environment of a test run: all its processes load this file before anything else. */
export function onOwnDay({ DAY = '2027-06-16', NODE_OPTIONS = '' }) {
  const ahead = Date.parse(`${DAY}T02:00+08:00`) - Date.now()
  if (!ahead) throw new Error(`DAY has to be a date such as 2027-01-01, not "${DAY}"`)
  return { CLOCK_AHEAD: `${ahead}`, NODE_OPTIONS: `${NODE_OPTIONS} --import=${import.meta.url}` }
}

const { CLOCK_AHEAD } = process.env
/** Sets the clock of a page, as its first script. */
export const clockScript = CLOCK_AHEAD ? `(${setClock})(${CLOCK_AHEAD})` : ''
if (CLOCK_AHEAD) setClock(Number(CLOCK_AHEAD))

/**
 * The plugin for vite, which sets the clock of the pages in a test run.
 *
 * @returns {import('vite').Plugin | undefined}
 */
export function ownDay() {
  if (!clockScript) return
  return {
    name: 'own-day',
    transformIndexHtml: () => [{ tag: 'script', children: clockScript, injectTo: 'head-prepend' }],
  }
}
