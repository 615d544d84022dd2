import type { SaleChannelInfo } from '@/models/order/sale-channel'
import { createOnce, sameName } from '@/saving/create-once'
import { orderService } from '@/services/order'

/** Adds a sales channel, once: a lost one is recognised by name and group. */
export const createChannel = createOnce({
  kind: 'sale-channel',
  subject: ({ name, parentId }: SaleChannelInfo) => [name, parentId],
  send: (channel) => orderService.addSaleChannel(channel),
  async find({ name, parentId }, ask): Promise<unknown> {
    const groups = await ask(orderService.getSaleChannelList({ name }))
    const group = groups.find(({ id }) => id === parentId)
    return group?.option?.find(({ saleChannelName }) => saleChannelName === name)
  },
  question: sameName('销售途径'),
})
