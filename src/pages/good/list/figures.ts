import { type Figure, breakdown } from '@/layout-components/lists/summary-list/figures'
import type { GoodListSummary } from '@/models/good/list'
import type { Price } from '@/models/good/record'
import { goodService } from '@/services/good'
import { openPage } from '@/shell'
import { inPieces, inYuan } from '@/utils/price'

const piecesInYuan = (count?: number, amount?: Price) => `${inPieces(count)} / ${inYuan(amount)}`

/** The figures over the list of goods, with the parts that each one adds up. */
export const goodFigures: Figure<GoodListSummary>[] = [
  {
    key: 'stockCount',
    title: '库存量',
    parts: breakdown(goodService.getGoodStockData, ({ stocks, transit, waitSale, onSale }) => [
      { level: 0, name: '库存量（件）', value: inPieces(stocks) },
      { level: 1, name: '在途数量', value: inPieces(transit) },
      { level: 1, name: '待上架', value: inPieces(waitSale) },
      { level: 1, name: '已上架', value: inPieces(onSale) },
    ]),
  },
  {
    key: 'cost',
    title: '库存成本',
    parts: breakdown(goodService.getGoodStockCostData, (costs) => [
      { level: 0, name: '库存成本（元）', value: inYuan(costs.cost) },
      { level: 1, name: '新品囤货成本', value: inYuan(costs.newProduct) },
      { level: 1, name: '回收成本', value: inYuan(costs.recycle) },
      { level: 2, name: '客户回收成本', value: inYuan(costs.customerRecycle) },
      { level: 2, name: '同行回收成本', value: inYuan(costs.peerRecycle) },
      { level: 1, name: '寄卖成本', value: inYuan(costs.consignment) },
      { level: 2, name: '客户寄卖成本', value: inYuan(costs.customerConsignment) },
      { level: 2, name: '同行寄卖成本', value: inYuan(costs.peerConsignment) },
    ]),
  },
  {
    key: 'totalHistory',
    title: '历史总量',
    missing: '0/件',
    parts: breakdown(goodService.getGoodHistoryData, (counts) => [
      { level: 0, name: '历史总量（件）', note: '（在库+预订+销售）', value: inPieces(counts.totalHistory) },
      { level: 1, name: '在库数量', value: inPieces(counts.stock) },
      { level: 1, name: '预订数量', value: inPieces(counts.book) },
      { level: 1, name: '销售数量', value: inPieces(counts.sale) },
      { level: 0, name: '改库存总量（件）', note: '（退还+其他）', value: inPieces(counts.saveStorage) },
      { level: 1, name: '退还数量', value: inPieces(counts.refund) },
      { level: 1, name: '其他数量', value: inPieces(counts.other) },
      { level: 0, name: '历史入库总量（件）', value: inPieces(counts.historyStock) },
    ]),
  },
  {
    key: 'overdueCount',
    title: '超期情况',
    missing: '0/件',
    parts: breakdown(
      goodService.getGoodOverdueData,
      (overdue) => [
        { level: 0, name: '超期商品（件/元）', value: piecesInYuan(overdue.overduePiece, overdue.overdueCount) },
        { level: 1, name: '新品囤货', value: piecesInYuan(overdue.newProductPiece, overdue.newProduct) },
        { level: 1, name: '回收商品', value: piecesInYuan(overdue.recyclePiece, overdue.recycle) },
        { level: 2, name: '客户回收', value: piecesInYuan(overdue.customerRecyclePiece, overdue.customerRecycle) },
        { level: 2, name: '同行回收', value: piecesInYuan(overdue.peerRecyclePiece, overdue.peerRecycle) },
        { level: 1, name: '寄卖商品', value: piecesInYuan(overdue.consignmentPiece, overdue.consignment) },
        {
          level: 2,
          name: '客户寄卖',
          value: piecesInYuan(overdue.customerConsignmentPiece, overdue.customerConsignment),
        },
        { level: 2, name: '同行寄卖', value: piecesInYuan(overdue.peerConsignmentPiece, overdue.peerConsignment) },
      ],
      {
        name: '规则设置',
        permission: ['products_manage', 'sysconfig_set'],
        open: () => openPage('pages/good/exceed/exceed-set'),
      },
    ),
  },
]
