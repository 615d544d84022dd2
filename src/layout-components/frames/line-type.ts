/** The line of a timeline begins at its first entry and ends at its last; a single one has none. */
export function lineType(index: number, total: number) {
  if (total === 1) return 'none'
  if (index === 0) return 'bottom'
  return index === total - 1 ? 'top' : 'full'
}
