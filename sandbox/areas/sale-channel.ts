/*
 * Keeps the two-level list of sale channels: groups with their channels as children. The requests
 * for reading shape this tree for pickers, for the list of settings and for a single channel.
 * Those for writing check the right and the input first and then change the merchant's tree in
 * place, so a refused request leaves it as it was. Orders and deposits point to channels by id,
 * which is why a channel in use can't be deleted.
 */
import { isInUse } from '@/models/in-use'
import type { SaleChannelInfo } from '@/models/order/sale-channel'
import { type Context, refuse } from '../store/context.ts'
import { need } from '../store/rights.ts'
import type { Operations } from './operations.ts'

/**
 * Answers the stored objects, not copies, together with the group, which callers need to take a
 * channel out of its children.
 */
function findChannel({ merchant }: Context, id: string) {
  for (const group of merchant.saleChannels) {
    const channel = group.children.find((one) => one.id === id)
    if (channel) return { group, channel }
  }
  return refuse('该途径已被删除')
}

/** The group for a new or changed channel; refused if it has another channel with this name. */
function groupFor(context: Context, { name, parentId }: SaleChannelInfo, id?: string) {
  // The right is checked here, so adding and saving are both covered by calling this function.
  need(context, 'sysconfig_set')
  const group = context.merchant.saleChannels.find((one) => one.id === parentId) ?? refuse('请选择一级销售途径')
  // The code goes on after refuse without a return, so it relies on refuse throwing.
  if (!name?.trim()) refuse('请输入名称')
  // The channel's own id is left out of the comparison, or saving it with an unchanged name would
  // be refused. A new channel has no id yet and is compared with the whole group. Other groups may
  // use the same name.
  if (group.children.some((one) => one.name === name && one.id !== id)) refuse('名称已存在')
  return group
}

export const operations: Operations = {
  /** The enabled channels for pickers, with those of most sales as `common`. */
  '/api/SaleChannel/GetSaleChannelSelect': (_, { merchant }) => {
    // A group without an enabled channel gives an empty array, which flatMap drops.
    const list = merchant.saleChannels.flatMap(({ id, name, children }) => {
      const option = children.filter(isInUse).map((child) => ({ id: child.id, name: child.name }))
      return option.length ? [{ id, name, option }] : []
    })
    const sales = (id: string) => merchant.orders.filter(({ channelId }) => channelId === id).length
    // Starts from the enabled channels, so a stopped one is never common, however many sales it
    // had. Channels without sales are dropped too: sales of 5, 0, 9, 2 and 1 leave 9, 5 and 2
    // after the cut to three.
    const used = list
      .flatMap(({ name, option }) => option.map((one) => ({ ...one, parentName: name, sales: sales(one.id) })))
      .filter((one) => one.sales)
      .sort((a, b) => b.sales - a.sales)
    return { list, common: used.slice(0, 3).map(({ id, name, parentName }) => ({ id, name, parentName })) }
  },

  /** Groups without a result of the search are left out. */
  '/api/SaleChannel/GetSaleChannelList': ({ name: words = '' }, { merchant }) =>
    merchant.saleChannels
      .map(({ id, name, children }) => ({
        id,
        name,
        option: children
          .filter((one) => one.name.includes(words.trim()))
          .map((one) => ({ saleChannelId: one.id, saleChannelName: one.name, saleChannelStatus: one.status })),
      }))
      .filter(({ option }) => !words.trim() || option.length),
  '/api/SaleChannel/GetSaleChannelDetails': ({ id }, context) => {
    const { group, channel } = findChannel(context, id)
    return { name: channel.name, status: channel.status, parentId: group.id }
  },
  '/api/SaleChannel/AddSaleChannelInfo': (given, context) => {
    const id = context.world.newId('channel')
    // The checks in groupFor come before the push, so a refused channel isn't added. A new one
    // starts with status 1.
    groupFor(context, given).children.push({ id, name: given.name, status: 1 })
    return { id }
  },
  '/api/SaleChannel/SaveSaleChannelInfo': ({ id, ...given }, context) => {
    const { group, channel } = findChannel(context, id)
    // Has to come before the assignment below, because it may still refuse the new name or group.
    const next = groupFor(context, given, id)
    Object.assign(channel, { name: given.name, status: given.status })
    // Within the same group the channel keeps its place. Otherwise the same object moves to the
    // end of the new group, with its id unchanged, so orders still find it.
    if (next === group) return
    group.children.splice(group.children.indexOf(channel), 1)
    next.children.push(channel)
  },
  '/api/SaleChannel/DelSaleChannelInfo': ({ id }, context) => {
    need(context, 'sysconfig_set')
    const { group, channel } = findChannel(context, id)
    // Both sales and deposits are asked, since either can refer to the channel by its id.
    if ([...context.merchant.orders, ...context.merchant.deposits].some(({ channelId }) => channelId === id))
      refuse('该途径下有关联订单，不可删除')
    group.children.splice(group.children.indexOf(channel), 1)
  },
}
