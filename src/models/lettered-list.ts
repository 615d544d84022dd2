/** Rows whose names begin with the same letter; "#" without one. */
export interface LetterSection<Row> {
  index: string
  /** The section's title, if it isn't the letter. */
  indexKey?: string
  children: Row[]
}

/** Sections by letter, and the records that the user chose lately. */
export interface LetteredList<Row> {
  list?: (Omit<LetterSection<Row>, 'children'> & { children?: Row[] })[]
  common?: Row[]
}
