import type { Price } from './good/record'

/** What a report counts: one day in some shops. */
export interface StatementQuery {
  shopId: string[]
  date: string
}

/** Figures with their unit, such as "3.2/万", and their change since the day before. */
export interface SaleCondition {
  sales?: string
  yesterdaySales?: string
  salesVolume?: string
  yesterdaySalesVolume?: string
  profit?: string
  yesterdayProfit?: string
  profitRate?: string
  yesterdayProfitRate?: string
}

/** What was sold through a channel, or to a type of customers. */
export interface StatementRow {
  id: string | number
  name: string
  salesVolume: number
  sales: Price
  profit: Price
  /** The channels that belong to this one. */
  children?: StatementRow[]
}

export interface PopularSkuRow {
  id: string
  name: string
  imgUrl?: string
  salesVolume: number
  profitRate: Price
}

export interface SellerRankRow {
  name: string
  salesVolume: number
  sales: Price
  profit: Price
  profitRate: Price
}

export interface BuyerRankRow {
  name: string
  /** How many of the pieces that the employee had bought were sold. */
  beSalesVolume: number
  profit: Price
  /** Profit in percent of the cost. */
  feedbackRate: Price
}

/** A figure and its unit. */
export function splitFigure(text = '') {
  const [figure = '', unit = ''] = text.split('/')
  return { figure, unit }
}
