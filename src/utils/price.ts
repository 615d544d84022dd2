import { HIDDEN, isHidden } from '@/models/rights'

/** A price that the user may not see arrives as null. */
export function priceFormat<Price>(value: Price) {
  if (value === null) return HIDDEN
  return value === undefined || value === '' || value === 0 || value === '0' ? '-' : value
}

/** A price for display: no price, or none that can be read, becomes the fallback; a hidden one stays "***". */
export function strPriceFormat<Fallback extends string | number = number>(
  value: unknown,
  fallback = 0 as Fallback,
  blankMask = false,
) {
  if (isHidden(value)) return blankMask ? '' : HIDDEN
  return parseFloat(String(value)) || fallback
}

/** An amount as a text: "¥500", "¥***", or "¥-" where there is none. Some places are written with a blank behind the sign, or another word for none. */
export const inYuan = (amount: unknown, { gap = false, none = '-' as string | number } = {}) =>
  `¥${gap ? ' ' : ''}${amount === undefined || amount === null || amount === '' ? none : amount}`
