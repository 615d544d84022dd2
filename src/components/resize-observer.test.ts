/*
 * Sets a reported height against the real layout of an element: a report of zero is turned down
 * only when the element does have room for content.
 */
import { expect, test } from 'vitest'
import { isLaidOut } from './resize-observer'

test.each([
  ['was measured before it was laid out', 'height: 90px', 0, false],
  ['has a height', 'height: 90px', 90, true],
  ['is empty', '', 0, true],
  ['has nothing but padding', 'padding: 20px', 0, true],
  ['is hidden', 'display: none; height: 90px', 0, true],
])('the height of what %s counts or not', (_, style, height, counts) => {
  document.body.innerHTML = `<div style="${style}"></div>`
  expect(isLaidOut({ target: document.body.firstElementChild!, contentRect: { height } })).toBe(counts)
})
