/** A record as other records refer to it. */
export interface Named {
  id: string
  name: string
}
