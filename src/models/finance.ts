import type { SourceItem } from './source-item'

export const PayStatus: SourceItem<number>[] = [{ id: 1, name: '未付款' }, { id: 2, name: '已付款' }]
export const ReceiveStatus: SourceItem<number>[] = [{ id: 1, name: '未收款' }, { id: 2, name: '已收款' }]
export const ProceedsType: SourceItem<number>[] = [{ id: 1, name: '未收款' }, { id: 2, name: '已收款' }]
export const ReceiptVoucher: SourceItem<number>[] = [{ id: 1, name: '有图' }, { id: 2, name: '无图' }]

/** How far a record's money has come in or gone out. */
export const ReceiptType = { UnGet: 1, Get: 2, ShouldntGet: 3, PortionGet: 5 } as const

/** Where the merchant's money lies. */
export interface SettlementAccount {
  id: string
  name: string
  typeName: string
  /** 1: frozen. */
  status: number
}
