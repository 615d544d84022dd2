import type { SourceItem } from './source-item'

/** Goods records count these differently: see `GoodTargetType`. */
export const B2BTargetType: SourceItem<number>[] = [{ id: 3, name: '通用' }, { id: 2, name: '女' }, { id: 1, name: '男' }]

/** The marketplace's own option lists. */
export interface B2bDictionary {
  attachments: unknown[]
  category: unknown[]
  models: unknown[]
  useBrands: unknown[]
  conditionType: SourceItem[]
  imgBrands: unknown[]
  source: unknown[]
}

export interface B2BSetting {
  /** Whether the shop's goods go onto the marketplace: 1 on, 2 off. */
  syncInformation: number
  defaultUpload: number
}
