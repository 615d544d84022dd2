import type { OptionGroups } from '@/models/collection'
import type { Operations } from '../operations.ts'

export const operations: Operations = {
  /** For pickers: what is in use, and in front what was sold by most. */
  '/api/SaleChannel/GetSaleChannelSelect': (_: object, { merchant }): OptionGroups => {
    const list = merchant.saleChannels.flatMap(({ id, name, children }) => {
      const option = children.filter(({ status }) => status === 1).map((child) => ({ id: child.id, name: child.name }))
      return option.length ? [{ id, name, option }] : []
    })
    const sales = (id: string) => merchant.orders.filter(({ channelId }) => channelId === id).length
    const used = list.flatMap(({ name, option }) => option.map((one) => ({ ...one, parentName: name, sales: sales(one.id) }))).filter((one) => one.sales).sort((a, b) => b.sales - a.sales)
    return { list, common: used.slice(0, 3).map(({ id, name, parentName }) => ({ id, name, parentName })) }
  },
}
