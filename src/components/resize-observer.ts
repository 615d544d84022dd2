/** Whether the height that is told of an element is its present one, or it has none. */
export function isLaidOut({
  target,
  contentRect,
}: Pick<ResizeObserverEntry, 'target'> & { contentRect: { height: number } }) {
  if (contentRect.height > 0) return true
  const { paddingTop, paddingBottom } = getComputedStyle(target)
  return target.clientHeight - parseFloat(paddingTop) - parseFloat(paddingBottom) <= 0
}

/**
 * While an iPhone is busy, it may say of something that it hasn't laid out yet that it has no height, and soon afterwards
 * which. A virtual list would take such rows out of the document in between, and never show them: so the first message is
 * left out.
 */
export class LayoutObserver extends ResizeObserver {
  constructor(callback: ResizeObserverCallback) {
    super((entries, observer) => {
      const laidOut = entries.filter(isLaidOut)
      if (laidOut.length) callback(laidOut, observer)
    })
  }
}
