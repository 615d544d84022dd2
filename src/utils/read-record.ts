/** A record as a page was given it: whole, or as the JSON that web pages and messages write. Anything else is none. */
export function readRecord(value: unknown): Record<string, unknown> | undefined {
  let read = value
  if (typeof value === 'string' && value) {
    try {
      read = JSON.parse(value.startsWith('%') ? decodeURIComponent(value) : value)
    } catch (error) {
      console.error('not a record:', error)
    }
  }
  return typeof read === 'object' && read && !Array.isArray(read) ? (read as Record<string, unknown>) : undefined
}
