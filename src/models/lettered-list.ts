/** Rows whose names begin with the same letter; "#" without one. */
export interface LetterSection<Row> {
  index: string
  /** Its title, where that is not the letter. */
  indexKey?: string
  children: Row[]
}

/** As the server lists what is picked often: by letter, and what the user chose lately. */
export interface LetteredList<Row> {
  list?: (Omit<LetterSection<Row>, 'children'> & { children?: Row[] })[]
  common?: Row[]
}
