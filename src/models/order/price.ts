import type { Price } from '../good/record'
import { isHidden } from '../hidden'
import { add, compare, subtract } from '@/utils/money'
import type { OrderPriceLine, SaleOrder } from './record'

interface PriceChange {
  title: string
  amount: Price
}

const amountOf = (lines: readonly PriceChange[] | undefined, title: string): Price =>
  lines?.find((line) => line.title === title)?.amount ?? '0'
const withoutSign = (amount: string) => amount.replace('-', '')

/**
 * The changes that led to the price of an order, from the server's lines. Amounts that the user may not see count as 0.
 */
export function priceChanges({ price = [] }: { price?: OrderPriceLine[] }) {
  const deal = price.find(({ title }) => title === '成交价合计')?.children
  const [adjustment, points, afterSale] = [
    amountOf(deal, '手动调整'),
    amountOf(price, '积分抵扣'),
    amountOf(price, '售后合计'),
  ]
  const changes: PriceChange[] = [
    { title: '手动调整', amount: adjustment },
    { title: '积分抵扣', amount: subtract(0, points) },
    { title: '售后', amount: afterSale },
  ]
  return {
    origin: amountOf(deal, '订单原价'),
    afterSale: withoutSign(add(afterSale)),
    /** Below 0 the customer pays less. */
    discount: subtract(adjustment, points),
    changes: changes.filter(({ amount }) => isHidden(amount) || compare(amount, 0) !== 0),
  }
}

/** An amount as a sum shows it: its sign, and the figure behind "¥". A hidden one has no figure. */
export function signed(amount: Price) {
  if (isHidden(amount)) return { sign: '***', figure: '' }
  return { sign: compare(amount, 0) < 0 ? '-' : '+', figure: withoutSign(add(amount)) }
}

/** The points that the customer has used and earned, as the last part of a sum. */
export const pointsPart = ({ usePoint, getPoint }: Pick<SaleOrder, 'usePoint' | 'getPoint'>) => ({
  name: '积分明细',
  text: `使用 ${usePoint || 0} 获得 ${getPoint || 0}`,
})

/** Whether the customer has paid a deposit before. */
export const hasDeposit = ({ isBookedOrder, isDepositMatch }: Pick<SaleOrder, 'isBookedOrder' | 'isDepositMatch'>) =>
  isBookedOrder === 1 || isDepositMatch === 1
