/** The distance and the direction of a finger since it touched the screen. */
export function useTouchTracker() {
  let from = { x: 0, y: 0 }
  const tracker = {
    x: 0,
    y: 0,
    direction: '' as '' | 'horizontal' | 'vertical',
    start({ touches: [finger] }: TouchEvent) {
      from = { x: finger!.clientX, y: finger!.clientY }
      Object.assign(tracker, { x: 0, y: 0, direction: '' })
    },
    move({ touches: [finger] }: TouchEvent) {
      tracker.x = finger!.clientX - from.x
      tracker.y = finger!.clientY - from.y
      const [across, down] = [Math.abs(tracker.x), Math.abs(tracker.y)]
      // the direction is clear only after ten pixels
      if (!tracker.direction || (across < 10 && down < 10))
        tracker.direction = across > down ? 'horizontal' : down > across ? 'vertical' : ''
    },
  }
  return tracker
}

/** How far the content follows a pull: less and less beyond the refresher's height. */
export function damped(pull: number, height: number) {
  if (pull <= height) return Math.round(pull)
  if (pull < 2 * height) return Math.round(height + (pull - height) / 2)
  return Math.round(1.5 * height + (pull - 2 * height) / 4)
}
