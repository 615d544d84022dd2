/** For a card that opens a page wherever it is tapped: keyboards and screen readers take it for a link, around buttons of its own. */
export const asLink = {
  role: 'link',
  tabindex: 0,
  onKeydown({ key, target, currentTarget }: KeyboardEvent) {
    if (key === 'Enter' && target === currentTarget) (currentTarget as HTMLElement).click()
  },
}
/** The same for a card that is chosen by a tap. */
export const asButton = { ...asLink, role: 'button' }
