/*
 * Sets up the creation of a sales channel so that, when the outcome of a request is unknown, the
 * channel can be looked up among the existing ones.
 */
import type { SaleChannelInfo } from '@/models/order/sale-channel'
import { isSameId } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { orderService } from '@/services/order'

/** Adds a sales channel, once: a lost one is recognised by name and group. */
export const createChannel = createOnce({
  kind: 'sale-channel',
  tell: ({ name }: SaleChannelInfo) => `销售途径「${name}」`,
  send: (channel) => orderService.addSaleChannel(channel),
  async *find({ name, parentId }, ask) {
    const groups = await ask(() => orderService.getSaleChannelList({ name }))
    // A group that isn't in the answer, or has no options, yields nothing, so the channel counts
    // as not found.
    const { option = [] } = groups.find(({ id }) => isSameId(id, parentId)) ?? {}
    for (const { saleChannelId: id, saleChannelName } of option)
      if (saleChannelName === name) yield { found: { id }, id, maker: undefined, time: undefined }
  },
})
