import type { SourceItem } from './source-item'

export const FindePeriodType: SourceItem<number>[] = [{ id: 2, name: '超时' }, { id: 1, name: '剩余' }]
export const OrderingTime: SourceItem<number>[] = [{ id: 1, name: '最近开始' }, { id: 2, name: '最近找到' }]
export const OrderingTimeTwo: SourceItem<number>[] = [{ id: 1, name: '最近开始' }, { id: 2, name: '最近找到' }, { id: 3, name: '剩余时间最少' }]
export const CancelTime: SourceItem<number>[] = [{ id: 4, name: '最近取消' }]
export const BudgetSorting: SourceItem<number>[] = [{ id: 1, name: '预算最多' }, { id: 2, name: '预算最少' }]
