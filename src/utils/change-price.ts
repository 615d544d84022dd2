import { openForAnswer } from '@/shell'

export interface ChangedPrice {
  price: string
  remark: string
}

/** Asks for a new price in a small dialog; nothing when the user leaves it. `type` is the key or the name of a price kind. */
export const goodChangePrice = ({
  price,
  remark = '',
  type = 'sellPrice',
}: { price?: string | number; remark?: string; type?: string } = {}) =>
  openForAnswer('pages/good/batch/change-price', { price: price || '', remark, type })
