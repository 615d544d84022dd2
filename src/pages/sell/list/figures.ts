import { type Figure, breakdown } from '@/layout-components/lists/summary-list/figures'
import type { Price } from '@/models/good/record'
import type { SaleOrderListStats } from '@/models/order/record'
import { isHidden } from '@/models/rights'
import { orderService } from '@/services/order'
import { compare } from '@/utils/money'

const yuan = (amount: Price = '', sign = '') => `¥${sign}${amount === '' ? '-' : amount}`
/** What is added to a sum or taken from it. */
const part = (sign: string, amount: Price = '') => yuan(String(amount).replace('-', ''), isHidden(amount) ? '' : sign)

/** The figures over the list of sales, and what each is made of. */
export const saleFigures: Figure<SaleOrderListStats>[] = [
  { key: 'orderCount', title: '订单量' },
  { key: 'productCount', title: '商品量' },
  {
    key: 'saleAmount',
    title: '订单合计',
    parts: breakdown(orderService.getOrderSellAmountSummaryNew, ({ saleChannel1, ...sums }) => [
      { level: 0, name: '订单合计（元）', value: yuan(sums.realAmount) },
      { level: 1, name: '成交价合计', value: yuan(sums.dealAmount) },
      { level: 2, name: '订单原价合计', value: yuan(sums.originAmount) },
      { level: 2, name: '开单手动增加金额', value: part('+', sums.increaseAmount) },
      { level: 2, name: '开单手动扣减金额', value: part('-', sums.reduceAmount) },
      {
        level: 2,
        name: '售后(换货差额/仅退款)',
        value: part(['-', '', '+'][compare(sums.aftersalesAmount, 0) + 1]!, sums.aftersalesAmount),
      },
      { level: 1, name: '积分抵扣合计', value: part('-', sums.pointDeductAmount) },
      { level: 0, name: '一级销售途径销售金额', value: yuan(saleChannel1?.totalAmount) },
      ...(saleChannel1?.details ?? []).map(({ name, amount }) => ({ level: 1 as const, name, value: yuan(amount) })),
    ]),
  },
  {
    key: 'profit',
    title: '利润金额',
    parts: breakdown<SaleOrderListStats>(
      undefined,
      ({ profitAmount, sellAmount, costAmount, totalComprehensiveCost, profitRate }) => [
        { level: 0, name: '利润金额', value: yuan(profitAmount) },
        { level: 1, name: '总销售金额', value: yuan(sellAmount) },
        { level: 1, name: '总成本金额', value: yuan(costAmount) },
        { level: 1, name: '总综合成本金额', value: yuan(totalComprehensiveCost) },
        { level: 0, name: '销售利润率', note: '（利润 / 销售）', value: `${profitRate || '-'} %` },
      ],
    ),
  },
]
