/**
 * Attributes for a card that opens a page when it is tapped. Keyboards and screen readers treat it as a link, although
 * it may contain buttons.
 */
export const asLink = {
  role: 'link',
  tabindex: 0,
  onKeydown({ key, target, currentTarget }: KeyboardEvent) {
    if (key === 'Enter' && target === currentTarget) (currentTarget as HTMLElement).click()
  },
}
/** The same for a card that is chosen by a tap. */
export const asButton = { ...asLink, role: 'button' }
