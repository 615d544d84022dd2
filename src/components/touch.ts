/*
 * Sends touches through the browser's debugging protocol, so that the page gets them as from a
 * finger, with native scrolling.
 */
import { cdp } from 'vitest/browser'

const send = (type: string, points: { x: number; y: number }[]) =>
  (cdp() as unknown as { send(method: string, params: object): Promise<void> }).send('Input.dispatchTouchEvent', { type, touchPoints: points })

/** For tests: a real finger that moves and lifts. */
export async function swipe([x, y]: [number, number], [toX, toY]: [number, number], lift = true) {
  await send('touchStart', [{ x, y }])
  // Ten equal steps: from 200 to 300 they arrive at 210, 220 and so on up to 300.
  for (let step = 1; step <= 10; step++) await send('touchMove', [{ x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }])
  if (lift) await send('touchEnd', [])
}
export const lift = () => send('touchEnd', [])
