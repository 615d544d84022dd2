/** A member level that customers reach by what they spend. */
export interface CustomersGrade {
  id: string
  name: string
  /** The least that the level requires, in yuan. */
  minAmount: number | string
  customerCount?: number
  /** Percent of `minAmount` that keeps the level for another period. */
  gradeRatio?: number | string
}
