/**
 * Reads a record that a page was opened with: as it is, or as JSON from one of our web pages. Undefined for anything
 * else.
 */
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
