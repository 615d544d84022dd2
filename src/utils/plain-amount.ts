import { plainNumber } from './plain-number'

/**
 * The number that is meant by "¥9,000", "12 000 元", "12." or "３０。５", as Chinese and Japanese keyboards may write 30.5;
 * undefined for a text that is none. A "-" before it is ignored, because no amount is entered with a sign, and so is what
 * stands for a hidden amount ("***"), when somebody types beside it.
 */
export function plainAmount(written: string) {
  const text = plainNumber(written).replaceAll('。', '.').replaceAll('*', '')
  return /^(?:[¥-]+(?=[\d.]))?([\d,]*\.?\d*)元?$/
    .exec(text)?.[1]!
    .replace(/,(\d\d?)$/, '.$1') // the decimal point of some phones; other commas stand between thousands
    .replace(/,|\.$/g, '')
}
/** The same for a number of pieces, of which there are no parts: 3 for "3.7". */
export const plainCount = (written: string) => plainAmount(written)?.replace(/\..*/, '')
