import { computed } from 'vue'
import { toGroups } from '@/models/collection'
import { orderService } from '@/services/order'
import { getSourceParentId } from '@/utils/dictionary'
import { useRecord } from './record'

const USUAL = '常用途径'
/** The sales channels for the filters of lists. */
export const loadSaleChannels = async () => toGroups((await orderService.getSaleChannelPickerList()).data ?? {}, USUAL)

/** The sales channels for a picker with two levels. The most used ones stand first. */
export function useSaleChannels() {
  const { record, state, reload } = useRecord(orderService.getSaleChannelPickerList, {
    initial: {},
    refreshOn: ['saleChannel'],
  })
  const channels = computed(() => toGroups(record.value!, USUAL))
  /** The group of a channel, also if it was chosen among the most used ones. */
  const groupOf = (id: string) =>
    getSourceParentId(
      channels.value.filter((group) => group.id !== 'usual'),
      id,
    )
  return { channels, groupOf, state, reload }
}
