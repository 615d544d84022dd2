import type { SourceItem } from './source-item'

export const OrderDeliveryType: SourceItem<number>[] = [{ id: 1, name: '自提' }, { id: 2, name: '顺丰' }, { id: 3, name: '其他' }]

/** For filters only. An order record's own `orderStatus`: 1 sold, 2 with after-sale, 3 cancelled. */
export const OrderStatus: SourceItem<number>[] = [
  { id: 1, name: '已售' },
  { id: 2, name: '换货' },
  { id: 3, name: '部分退货' },
  { id: 4, name: '部分退款' },
  { id: 5, name: '全部退货' },
  { id: 6, name: '已取消' },
]
