import { HIDDEN, isHidden } from '@/models/hidden'

/** A price as a text: "***" for null, which stands for a hidden price, and "-" if there is none. */
export function priceFormat<Price>(value: Price) {
  if (value === null) return HIDDEN
  return value === undefined || value === '' || value === 0 || value === '0' ? '-' : value
}

/**
 * A price for display. A missing, unreadable or zero price becomes the fallback; a hidden one stays "***" or, with
 * `blankMask`, becomes empty.
 */
export function strPriceFormat<Fallback extends string | number = number>(
  value: unknown,
  fallback = 0 as Fallback,
  blankMask = false,
) {
  if (isHidden(value)) return blankMask ? '' : HIDDEN
  return parseFloat(String(value)) || fallback
}

/** A number of goods with its unit: "3件". */
export const inPieces = (count: unknown) => `${count ?? '-'}件`

/**
 * An amount in yuan: "¥500", "-¥500", or "¥***" if it is hidden. `none` is shown without an amount; `gap` puts a blank
 * behind "¥".
 */
export function inYuan(amount: unknown, { gap = false, none = '-' as string | number } = {}) {
  const text = String(amount === undefined || amount === null || amount === '' ? none : amount)
  return text.replace(/^([+-](?=\d))?/, `$1¥${gap ? ' ' : ''}`)
}
