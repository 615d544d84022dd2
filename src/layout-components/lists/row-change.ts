/** What another page has done to one row of a list. Without new values the row is gone. */
export interface RowChange<Row> {
  id: unknown
  values?: (row: Row) => object
  /** More has changed than the values tell: they are shown until the row has been read again. */
  more?: boolean
}
