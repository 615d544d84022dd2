import type { Named } from '../named'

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

/** The channel of an order in words, with its group. */
export const channelOf = ({ saleChannel1, saleChannel2 }: { saleChannel1?: Named; saleChannel2?: Named }) =>
  [saleChannel1?.name, saleChannel2?.name].filter(Boolean).join('-')
