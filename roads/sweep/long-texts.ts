import type { Page } from 'playwright-core'

/** Runs a script if a text is put into the page as HTML. */
export const markup = `<img src=x onerror="console.error('a text runs as script')">`

/** Texts that stay as they are: addresses, records in JSON, figures with their unit. */
const fixed = /^(\w+:)?\/|^[[{]|^[¥+-]?\d/
const isText = (key: string, text: string) =>
  !fixed.test(text) && (/\p{Script=Han}/u.test(text) || (/(name|remark)$/i.test(key) && text))

/**
 * Makes the texts of an answer as long as users could write them, with HTML and a very long word at the end. Ids,
 * addresses, dates, codes and numbers stay.
 */
export function longTexts(value: unknown, key = ''): unknown {
  if (typeof value === 'string') return isText(key, value) ? (value + markup).padEnd(100, 'W') : value
  if (Array.isArray(value)) return value.map((entry) => longTexts(entry, key))
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, longTexts(field, key)]))
}

/**
 * Finds texts and controls that reach over the edge of the window, or are cut without an ellipsis. Rows that can be
 * scrolled sideways may do so.
 */
export const findCuts = (phone: Page) =>
  phone.evaluate(() => {
    const isCut = (from: Element, { left, right, width }: DOMRect) => {
      if (!width || from.closest('[inert]:not(.page), [aria-hidden=true]')) return false
      for (let box: Element | null = from; box; box = box.parentElement) {
        const { overflowX, overflowY, position, textOverflow } = getComputedStyle(box)
        if (overflowX === 'auto' && overflowY === 'hidden') return false
        const edge = box.getBoundingClientRect()
        if (overflowX !== 'visible' && (left < edge.left - 1 || right > edge.right + 1))
          return textOverflow !== 'ellipsis'
        if (position === 'fixed') break
      }
      return left < -1 || right > innerWidth + 1
    }
    const found = new Set<Element>()
    const app = document.querySelector('#app')!
    for (const control of app.querySelectorAll('button, input, textarea, [role=button]'))
      if (isCut(control.parentElement!, control.getBoundingClientRect())) found.add(control)
    const texts = document.createTreeWalker(app, NodeFilter.SHOW_TEXT)
    const range = document.createRange()
    while (texts.nextNode()) {
      range.selectNodeContents(texts.currentNode)
      const parent = texts.currentNode.parentElement!
      if (isCut(parent, range.getBoundingClientRect())) found.add(parent)
    }
    return [...found].map((one) => one.outerHTML.slice(0, 200))
  })
