/** A change of one row in a list, made on another page. Without `values` the row is removed. */
export interface RowChange<Row> {
  id: unknown
  values?: (row: Row) => object
  /**
   * Not all changes are in `values`: these are shown until the row has loaded again. If it no longer meets the list's
   * filter, the list loads again.
   */
  more?: boolean
  /** A row that no longer meets the filter stays, with `values`, so that the user keeps his place in the list. */
  stays?: boolean
}
