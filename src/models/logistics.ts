import type { SourceItem } from './source-item'

export const LogisticsliveryType: SourceItem<number>[] = [{ id: 2, name: '顺丰' }, { id: 1, name: '自提' }, { id: 3, name: '其他' }]

export const LogistisType: SourceItem<number>[] = [
  { id: 4, name: '待发货' },
  { id: 1, name: '运输中' },
  { id: 2, name: '已签收' },
  { id: 3, name: '物流异常' },
]

export const DeliverType: SourceItem<number>[] = [{ id: 2, name: '未发货' }, { id: 1, name: '已发货' }]
export const PuyType: SourceItem<number>[] = [{ id: 2, name: '未收货' }, { id: 1, name: '已收货' }]
