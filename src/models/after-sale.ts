import type { SourceItem } from './source-item'

export const AfterSaleType: SourceItem<number>[] = [
  { id: 1, name: '退货' },
  { id: 2, name: '换货' },
  { id: 3, name: '退款' },
  { id: 4, name: '换货退货' },
]

export const OrderReceiveType: SourceItem<number>[] = [{ id: 2, name: '顺丰' }, { id: 1, name: '送回' }, { id: 3, name: '其他' }]
export const ReceiveGoodStatus: SourceItem<number>[] = [{ id: 1, name: '已收货' }, { id: 2, name: '未收货' }]
export const IsBackWallet: SourceItem<number>[] = [{ id: 1, name: '是' }, { id: 2, name: '否' }]

/** Whether money that is given back goes into the customer's wallet. */
export const DepositType = { Is: 1, Not: 2 } as const
