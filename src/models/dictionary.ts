import type { SourceItem } from './source-item'

/** Option lists that the server keeps. */
export const DictionaryType = {
  ShopType: 'ShopType',
  ProductNewOrOld: 'ProductNewOrOld',
  ProductSource: 'ProductSource',
  CommonCategory: 'CommonCategory',
  ProductSize: 'ProductSize',
  OldProductSource: 'OldProductSource',
  OldProductNewOrOld: 'OldProductNewOrOld',
  Accessory: 'Accessory',
} as const

export type DictionaryName = keyof typeof DictionaryType

export interface DictionaryEntry {
  value: DictionaryName
  option?: SourceItem<number | string>[]
}

export interface SystemConfig {
  dictList: DictionaryEntry[]
  /** The address of the web back office. */
  url?: string
}

/** An option tree as the server sends it; pickers take `SourceItem`s. */
export interface ServerOption {
  id: number | string
  name: string
  option?: ServerOption[]
}

export interface CategoryNode {
  id: number | string
  name: string
  children: CategoryNode[]
}

/** Province, city or district. */
export interface Region {
  id: number | string
  name: string
  children?: Region[]
}
