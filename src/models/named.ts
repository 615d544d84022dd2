/** A record as others refer to it. */
export interface Named {
  id: string
  name: string
}
