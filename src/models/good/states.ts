import type { SourceItem } from '../source-item'

export const InstoreType: SourceItem<number>[] = [{ id: 1, name: '到货入库' }, { id: 2, name: '在途入库' }]
export const GoodType: SourceItem<number>[] = [{ id: 1, name: '现代' }, { id: 2, name: '中古' }]

/** The marketplace counts these differently: see `B2BTargetType`. */
export const GoodTargetType: SourceItem<number>[] = [{ id: 1, name: '通用' }, { id: 2, name: '女' }, { id: 3, name: '男' }]

export const GoodStatus: SourceItem<number>[] = [
  { id: 2, name: '在途' },
  { id: 1, name: '待上架' },
  { id: 3, name: '已上架' },
  { id: 4, name: '已下架' },
]

export const GoodLockStatus: SourceItem<number>[] = [{ id: 1, name: '已锁定' }, { id: 2, name: '未锁定' }]
export const GoodMaintainStatus: SourceItem<number>[] = [{ id: 2, name: '未养护' }, { id: 3, name: '养护中' }, { id: 1, name: '已养护' }]
export const GoodAuthStatus: SourceItem<number>[] = [{ id: 2, name: '未鉴定' }, { id: 3, name: '鉴定中' }, { id: 1, name: '已鉴定' }]
export const GoodPaymentType: SourceItem<number>[] = [{ id: 2, name: '成本已付' }, { id: 1, name: '成本未付' }]
export const OverdueStatus: SourceItem<number>[] = [{ id: 1, name: '已超期' }, { id: 2, name: '未超期' }]

export const BusinessStatus: SourceItem<number>[] = [
  { id: 1, name: '有销售' },
  { id: 2, name: '有退货' },
  { id: 3, name: '有退还' },
  { id: 4, name: '有预订' },
  { id: 5, name: '找货锁定' },
  { id: 6, name: '抖店锁定' },
  { id: 7, name: '95分锁定' },
]

/** A deleted item in the recycle bin. */
export interface RecycledGood {
  productCode: string
  mainMap: string
  productName: string
  productShowCode: string
  productSource: string
  deleteTime: string
}
