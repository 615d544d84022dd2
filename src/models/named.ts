/** A record as other records refer to it. */
export interface Named {
  id: string
  name: string
}

/** What a form offers, with the choice of its record: that may have been stopped since. */
export const withStored = (offered: Named[], stored?: Named) =>
  stored?.id && !offered.some(({ id }) => id === stored.id) ? [stored, ...offered] : offered

/**
 * Lists and questions show an item's name in one line, and colleagues search for what they see there. A copied one may
 * have several.
 */
export const inOneLine = (name: string) => name.replace(/\s+/g, ' ').trim()
