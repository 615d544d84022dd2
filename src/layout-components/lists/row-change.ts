/** A change of one row in a list, made on another page. Without `values` the row is removed. */
export interface RowChange<Row> {
  id: unknown
  values?: (row: Row) => object
  /** Not all changes are in `values`: these are shown until the row has loaded again. */
  more?: boolean
}
