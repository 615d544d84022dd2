import { openForAnswer } from '@/shell'

export interface ChangedPrice {
  price: string
  remark: string
}

/**
 * Opens a small dialog for a new price; undefined if the user leaves it. `type` is the key of a price kind, or the name
 * of one of the merchant's own kinds.
 */
export const goodChangePrice = ({
  price,
  remark = '',
  type = 'sellPrice',
}: { price?: string | number; remark?: string; type?: string } = {}) =>
  openForAnswer('pages/good/batch/change-price', { price: price || '', remark, type })
