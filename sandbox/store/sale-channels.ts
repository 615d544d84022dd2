/** A group of sales channels; status 1 is enabled, 2 disabled. The channels are the merchant's own. */
export interface SaleChannel {
  id: string
  name: string
  children: { id: string; name: string; status: 1 | 2 }[]
}

export const saleChannels = (): SaleChannel[] =>
  [
    ['门店', '新客到店 老客到店 转介绍'],
    ['直播', '抖音直播 视频号直播'],
    ['私域', '微信朋友圈 微信社群'],
    ['同行', '同行调货'],
  ].map(([name = '', children = ''], index) => ({
    id: String(index + 1),
    name,
    children: children.split(' ').map((child, at) => ({ id: `${index + 1}0${at + 1}`, name: child, status: 1 })),
  }))
