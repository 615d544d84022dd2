/** What another page has done to one row of a list. Without new values the row is gone. */
export interface RowChange<Row> {
  id: unknown
  values?: (row: Row) => object
}
