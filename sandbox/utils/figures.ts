import type Big from 'big.js'

/** An amount and its unit, as the figures over lists and reports show it. */
export const figure = (amount: Big) => (amount.abs().gte(10000) ? `${amount.div(10000).round(2)}/万` : `${amount}/元`)
