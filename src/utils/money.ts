import Big from 'big.js'

/** An amount of money, usually as decimal text. Empty, hidden ("***") and unreadable amounts count as 0. */
export type Amount = string | number | null | undefined
/** How many digits an amount may have before its point: with more of them sums wouldn't stay exact. */
export const AMOUNT_DIGITS = 12

function read(amount: Amount): Big {
  try {
    return new Big(amount || 0)
  } catch {
    return new Big(0)
  }
}

export const add = (...amounts: Amount[]) =>
  amounts.reduce((sum: Big, amount) => sum.plus(read(amount)), new Big(0)).toFixed()
export const subtract = (amount: Amount, ...others: Amount[]) =>
  read(amount)
    .minus(add(...others))
    .toFixed()
export const multiply = (amount: Amount, factor: Amount) => read(amount).times(read(factor)).toFixed()
/** Below 0 if the first amount is smaller, 0 if both are equal. */
export const compare = (amount: Amount, other: Amount): number => read(amount).cmp(read(other))
/** Half a cent is rounded up. */
export const round = (amount: Amount, places = 2) => read(amount).toFixed(places)
/** The rounded amount without zeros at its end: 12.5 for 12.50. */
export const shortest = (amount: Amount, places = 2) => new Big(round(amount, places)).toFixed()
/** Divides and rounds up to a whole number; "0" if the divisor is 0. */
export const divideUp = (amount: Amount, divisor: Amount) =>
  read(divisor).eq(0) ? '0' : read(amount).div(read(divisor)).round(0, Big.roundUp).toFixed()
