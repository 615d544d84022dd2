/** A tag that the merchant puts on goods. */
export interface ProductTag {
  id: string
  name: string
  groupName?: string
  /** The goods that carry it. */
  inventory: number
  /** 1 enabled, 2 stopped. */
  status: number
}
export interface ProductTagGroup {
  id: string
  name: string
  /** The tags in it. */
  tgCount: number
}

/** Goods with the tag are shown, or kept out. */
export const TagLook = { show: 1, hide: 2 } as const
/** A tag in a filter. */
export interface TagFilterPickItem extends ProductTag {
  type: (typeof TagLook)[keyof typeof TagLook]
}
