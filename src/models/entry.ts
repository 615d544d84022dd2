/** An entry of one of the merchant's small dictionaries; status 1 is enabled, 2 disabled. */
export interface Entry {
  id: string
  name: string
  status: number
}
