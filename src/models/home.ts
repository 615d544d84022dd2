export interface HomeBanner {
  id: string
  /** The picture. */
  url: string
  /** A page of the app, a web address, the word for the marketplace's mini-program, or nothing. */
  jumpUrl?: string
}

export interface HelpCenterItem {
  id: string
  name: string
  url: string
}

/** Compared with yesterday: 1 more, 2 less, 3 the same. */
type Trend = 1 | 2 | 3

/** Today's business beside yesterday's. Amounts are a figure and its unit, such as "3.2/万". */
export interface DailyData {
  cost?: string
  yesterdayCost?: string
  costUp: Trend
  sales?: string
  yesterdaySales?: string
  salesUp: Trend
  profit?: string
  yesterdayProfit?: string
  profitUp: Trend
  stockInCount: number
  yesterdayStockInCount: number
  salesVolume: number
  yesterdaySalesVolume: number
  customerCount: number
  yesterdayCustomerCount: number
  /** Goods that were returned to their owners. */
  return: number
  yesterdayReturn: number
  /** Goods that customers have returned. */
  refund: number
  yesterdayRefund: number
}
