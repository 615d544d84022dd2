/**
 * Rows are added to the document and removed from it in blocks of so many lines, so that there is nothing to do in most
 * frames of a scroll.
 */
const LINES = 12
/** The first block is as small as the window, so that the list appears sooner. */
const FIRST = 4
/** The estimated height of a block in pixels. If it were too low, the whole first page would be drawn at once. */
export const BLOCK_HEIGHT = 1500

export interface Block<Row> {
  /** The number of lines above it. */
  from: number
  /** Each with the rows that stand side by side. */
  lines: Row[][]
}

export function blocksOf<Row>(list: Row[], perLine: number): Block<Row>[] {
  const rows = [...list] // Vue would watch each row that is cut out of its own
  const lines = Array.from({ length: Math.ceil(rows.length / perLine) }, (_, at) =>
    rows.slice(at * perLine, (at + 1) * perLine),
  )
  const begins = [...lines.keys()].filter((line) => line === FIRST || line % LINES === 0)
  return begins.map((from, at) => ({ from, lines: lines.slice(from, begins[at + 1]) }))
}
