import type { Page } from 'playwright-core'

/**
 * Finds controls of the page on top that a finger would miss, because less than 44 x 44 points answer to it. Less is
 * enough towards a neighbour or the edge of the window.
 */
export const findMissed = (phone: Page) =>
  phone.evaluate(() => {
    const FINGER = 44
    const controls = 'button, a, input, textarea, [role=button]'
    const page = document.querySelector('.page.on-top')!

    const isInside = (x: number, y: number, { left, right, top, bottom }: DOMRect) =>
      left <= x && x <= right && top <= y && y <= bottom

    function faultOf(control: Element) {
      const box = control.getBoundingClientRect()
      const answers = (x: number, y: number) => control.contains(document.elementFromPoint(x, y))
      const parts = [1 / 2, 1 / 4, 3 / 4]
      const aims = parts.flatMap((x) => parts.map((y) => [box.left + x * box.width, box.top + y * box.height] as const))
      const aim = aims.find(([x, y]) => answers(x, y))
      if (!aim) return 'is covered'

      /** Whether something else that can be tapped begins here. The invisible edge of a neighbour may not lie above the control. */
      function isShared(x: number, y: number) {
        const hit = document.elementFromPoint(x, y)
        if (!hit) return true
        const neighbour = hit.closest(controls)
        if (!neighbour || neighbour.contains(control)) return false
        return !isInside(x, y, box) || isInside(x, y, neighbour.getBoundingClientRect())
      }
      /** How far the control answers in a direction. */
      function reach(stepX: number, stepY: number) {
        const at = (far: number) => [aim![0] + stepX * far, aim![1] + stepY * far] as const
        if (answers(...at(FINGER))) return FINGER
        let [inside, outside] = [0, FINGER]
        while (outside - inside > 1) {
          const middle = (inside + outside) >> 1
          if (answers(...at(middle))) inside = middle
          else outside = middle
        }
        return isShared(...at(outside)) ? Math.max(outside, FINGER / 2) : outside
      }
      const [width, height] = [reach(-1, 0) + reach(1, 0), reach(0, -1) + reach(0, 1)]
      if (Math.min(width, height) < FINGER - 2)
        // points are whole, boxes aren't
        return `answers to ${width} x ${height} points`
    }

    const scrolled = [...page.querySelectorAll('*')].map((box) => [box, box.scrollLeft, box.scrollTop] as const)
    const faults: string[] = []
    for (const control of page.querySelectorAll(`:is(${controls}):not(:disabled, [inert] *, [aria-hidden=true] *)`)) {
      const { width, height } = control.getBoundingClientRect()
      if (!width || !height || getComputedStyle(control).visibility === 'hidden') continue
      control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
      const fault = faultOf(control)
      if (fault) faults.push(`${fault}: ${control.outerHTML.slice(0, 200)}`)
    }
    for (const [box, left, top] of scrolled) box.scrollTo({ left, top, behavior: 'instant' })
    return faults
  })
