import { computed } from 'vue'
import { toGroups } from '@/models/collection'
import { orderService } from '@/services/order'
import { getSourceParentId } from '@/utils/dictionary'
import { useRecord } from './record'

const USUAL = '常用途径'
/** For the filters of lists. */
export const loadSaleChannels = async () => toGroups((await orderService.getSaleChannelPickerList()).data ?? {}, USUAL)

/** Where sales come from, in two levels for a picker; the usual ones stand in front. Until they have come there are none to choose from. */
export function useSaleChannels() {
  const { record, state, reload } = useRecord(orderService.getSaleChannelPickerList, { initial: {} })
  const channels = computed(() => toGroups(record.value!, USUAL))
  /** The first level of a channel, which the usual ones have too. */
  const groupOf = (id: string) =>
    getSourceParentId(
      channels.value.filter((group) => group.id !== 'usual'),
      id,
    )
  return { channels, groupOf, state, reload }
}
