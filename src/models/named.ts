/** A record as other records refer to it. */
export interface Named {
  id: string
  name: string
}

/**
 * Lists and questions show an item's name in one line, and colleagues search for what they see there. A copied one may
 * have several.
 */
export const inOneLine = (name: string) => name.replace(/\s+/g, ' ').trim()
