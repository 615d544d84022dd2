/*
 * Defines the totals above the list of sales and the breakdown behind two of them. Order and item
 * counts are plain figures, while the sales amount and the profit open into parts with levels. The
 * parts of the sales amount are worked out from an order service request of their own; those of
 * the profit name no request. Signs are put on here, and an amount that is zero, missing or not a
 * number is formatted without one.
 */
import { type Figure, breakdown } from '@/layout-components/lists/summary-list/figures'
import type { Price } from '@/models/good/record'
import { HIDDEN, isHidden } from '@/models/hidden'
import type { SaleOrderListStats } from '@/models/order/record'
import { orderService } from '@/services/order'
import { compare } from '@/utils/money'
import { inYuan } from '@/utils/price'

/** An amount that is added or subtracted. */
const signedAmount = (sign: string, amount?: Price) =>
  inYuan(Number(amount) ? sign + String(amount).replace('-', '') : amount)
/**
 * Turns the comparison with zero into an index, so compare has to answer -1, 0 or 1. For -20 the
 * index is 0 and the sign '-'; signedAmount then drops the amount's own minus, which gives -20 and
 * not --20.
 */
const signOf = (amount?: Price) => ['-', '', '+'][compare(amount, 0) + 1]!
/**
 * A hidden rate is shown as it is, without a percent sign. An undefined, empty or numeric 0 rate
 * becomes '- %'.
 */
const inPercent = (rate?: Price) => (isHidden(rate) ? HIDDEN : `${rate || '-'} %`)

/** The figures over the list of sales, with the parts that each one adds up. */
export const saleFigures: Figure<SaleOrderListStats>[] = [
  { key: 'orderCount', title: '订单量' },
  { key: 'productCount', title: '商品量' },
  {
    key: 'saleAmount',
    title: '订单合计',
    parts: breakdown(orderService.getOrderSellAmountSummaryNew, ({ saleChannel1, ...sums }) => [
      { level: 0, name: '订单合计（元）', value: inYuan(sums.realAmount) },
      { level: 1, name: '成交价合计', value: inYuan(sums.dealAmount) },
      { level: 2, name: '订单原价合计', value: inYuan(sums.originAmount) },
      { level: 2, name: '开单手动增加金额', value: signedAmount('+', sums.increaseAmount) },
      { level: 2, name: '开单手动扣减金额', value: signedAmount('-', sums.reduceAmount) },
      {
        level: 2,
        name: '售后(换货差额/仅退款)',
        value: signedAmount(signOf(sums.aftersalesAmount), sums.aftersalesAmount),
      },
      { level: 1, name: '积分抵扣合计', value: signedAmount('-', sums.pointDeductAmount) },
      { level: 0, name: '一级销售途径销售金额', value: inYuan(saleChannel1?.totalAmount) },
      ...(saleChannel1?.details ?? []).map(({ name, amount }) => ({ level: 1 as const, name, value: inYuan(amount) })),
    ]),
  },
  {
    key: 'profit',
    title: '利润金额',
    parts: breakdown<SaleOrderListStats>(
      undefined,
      ({ profitAmount, sellAmount, costAmount, totalComprehensiveCost, profitRate }) => [
        { level: 0, name: '利润金额', value: inYuan(profitAmount) },
        { level: 1, name: '总销售金额', value: inYuan(sellAmount) },
        { level: 1, name: '总成本金额', value: inYuan(costAmount) },
        { level: 1, name: '总综合成本金额', value: inYuan(totalComprehensiveCost) },
        { level: 0, name: '销售利润率', note: '（利润 / 销售）', value: inPercent(profitRate) },
      ],
    ),
  },
]
