/**
 * Rows are added to the document and removed from it in blocks of so many lines, so that there is nothing to do in most
 * frames of a scroll.
 */
const LINES = 12
/** The first block is as small as the window, so that the list appears sooner. */
const FIRST = 4
/** The estimated height of a block in pixels. If it were too low, the whole first page would be drawn at once. */
export const BLOCK_HEIGHT = 1500

interface Line<Row> {
  /** Those that stand side by side. */
  rows: Row[]
  /** Which line of its row it is, if that has several. */
  part: number
}
export interface Block<Row> {
  /** The number of lines above it. */
  from: number
  lines: Line<Row>[]
}

/** `perLine` rows stand side by side, or each has `linesIn` lines of its own. */
export function blocksOf<Row>(list: Row[], perLine: number, linesIn: (row: Row) => number = () => 1): Block<Row>[] {
  const rows = [...list] // Vue would watch each row that is cut out of its own
  const lines = rows.flatMap((row, at) =>
    at % perLine
      ? []
      : Array.from({ length: linesIn(row) }, (_, part) => ({ rows: rows.slice(at, at + perLine), part })),
  )
  const begins = [...lines.keys()].filter((line) => line === FIRST || line % LINES === 0)
  return begins.map((from, at) => ({ from, lines: lines.slice(from, begins[at + 1]) }))
}
