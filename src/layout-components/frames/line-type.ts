/**
 * The line beside an entry of a timeline: it begins at the first entry and ends at the last; a single entry has none.
 */
export function lineType(index: number, total: number) {
  if (total === 1) return 'none'
  if (index === 0) return 'bottom'
  return index === total - 1 ? 'top' : 'full'
}
