import type { SaleChannelInfo } from '@/models/order/sale-channel'
import { isSameId } from '@/models/source-item'
import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import { orderService } from '@/services/order'

/** Adds a sales channel, once: a lost one is recognised by name and group. */
export const createChannel = createOnce({
  kind: 'sale-channel',
  subject: ({ name, parentId }: SaleChannelInfo) => [name, parentId],
  send: (channel) => orderService.addSaleChannel(channel),
  async *find({ name, parentId }, ask) {
    const groups = await ask(orderService.getSaleChannelList({ name }))
    const { option = [] } = groups.find(({ id }) => isSameId(id, parentId)) ?? {}
    const alike = option.filter(({ saleChannelName }) => saleChannelName === name)
    yield* ofUnknownOrigin(alike.map(({ saleChannelId: id }) => ({ id })))
  },
  question: sameName('销售途径'),
})
