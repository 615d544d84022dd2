/** Sales channels in two levels: the groups are fixed, the channels in them are the merchant's own. */
export interface SaleChannelGroup {
  id: string
  name: string
  /** `saleChannelStatus`: 1 in use, 2 stopped. */
  option?: { saleChannelId: string; saleChannelName: string; saleChannelStatus: number }[]
}

/** A channel of the second level. */
export interface SaleChannelInfo {
  name: string
  parentId: string
  /** 1 in use, 2 stopped. */
  status: number
}
